/*
 * Shows at each finger what the collider queries find there. FingerProbes gives a finger that has
 * just gone down to an inactive probe, and the probe's being active is itself the sign that it is
 * taken. The probe then makes its marks anew in LateUpdate until the finger is gone, and switches
 * itself off.
 */
#include "samples/components/FingerProbes.h"

#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/queries/Queries.h"
#include "engine/scene/Template.h"

namespace Corvane::Showroom {

void FingerProbe::Follow(int fingerId) {
  _fingerId = fingerId;
  GetOwner()->SetActive(true);
}

void FingerProbe::LateUpdate() {
  // The old marks go before the finger is looked up, so none remain when the probe switches off.
  for (const Ref<SceneObject>& mark : _marks) Destroy(mark);
  _marks.Clear();

  const std::optional<Touch> touch = Input::FindTouch(_fingerId);
  if (!touch || touch->IsLifted()) return GetOwner()->SetActive(false);

  const Vector2 point = Camera::GetMain()->ScreenToWorldPoint(touch->Position);
  GetTransform()->SetPosition({point, 0});
  MarkAnswers(point);
}

void FingerProbe::MarkAnswers(Vector2 point) {
  List<RayHit> hits;
  const Vector3 ray = _ray->GetPoint(1);
  Queries::RayCast(point, ray, glm::length(ray), {}, hits);
  for (const RayHit& hit : hits) {
    if (hit.Distance > 0) Mark(_hitMark, "Hits" + hit.Collider->GetName(), hit.Point);
  }

  for (const Ref<Collider>& collider : Queries::OverlapBox(point, Vector2(2 * _reach), 0)) {
    if (collider->Contains(point)) {
      Mark(_insideMark, "In" + collider->GetName(), point);
    } else {
      Mark(_nearMark, "Near" + collider->GetName(), collider->ClosestPoint(point));
    }
  }
}

void FingerProbe::Mark(Ref<SceneObject> model, const std::string& name, Vector2 point) {
  const Ref<SceneObject> mark = Instantiate(model, GetTransform(), {point, 0});
  mark->SetName(name);
  mark->SetActive(true);
  _marks.Add(mark);
}

void FingerProbes::Update() {
  for (const Touch& touch : Input::GetTouches()) {
    if (touch.Phase != TouchPhase::Began) continue;

    // Inactive probes must be included, as they are the free ones. Follow activates the probe, so
    // a second finger in the same frame gets the next; with none free, the finger is ignored.
    for (const Ref<FingerProbe>& probe : GetComponentsInChildren<FingerProbe>(Inactive::Include)) {
      if (!probe->IsFree()) continue;
      probe->Follow(touch.FingerId);
      break;
    }
  }
}

REGISTER(FingerProbe)
REGISTER(FingerProbes)

}  // namespace Corvane::Showroom
