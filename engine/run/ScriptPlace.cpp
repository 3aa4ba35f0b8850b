/*
 * Turns the words of a script into a place on the screen, and finds the spot where a finger would
 * reach the object meant. `Take` reads a point or looks up an object; the object's area is worked
 * out only when `GetPoint` or `Aim` is called, so it follows an object that moves. Points are kept
 * in screen pixels and go back to reference pixels for messages.
 */
#include "engine/run/ScriptPlace.h"

#include "engine/core/Format.h"
#include "engine/device/Window.h"
#include "engine/graphics/Renderer.h"
#include "engine/run/ColliderTouchLayer.h"
#include "engine/run/TouchLayer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

bool IsOnScreen(Vector2 point) { return Rect::FromMinMax({}, Window::GetSize()).Contains(point); }

}  // namespace

ScriptPlace ScriptPlace::Take(ScriptWords& words) {
  ScriptPlace place;
  if (words.TakeIfPoint(place._point)) {
    // In a window of 853 by 480, half the reference size, `100,200` becomes 50,100.
    place._point *= Window::GetSize() / ReferenceSize;
  } else {
    place._object = TakeObject(words);
  }
  return place;
}

Ref<SceneObject> ScriptPlace::TakeObject(ScriptWords& words) {
  const std::string path = words.Take("an object");
  const List<Ref<SceneObject>> found = Scene::FindAll(path);
  if (found.IsEmpty()) throw ScriptError(Format("found no active object {0}", path));
  if (found.Count() > 1) {
    const std::string one = found[0]->GetPath(), other = found[1]->GetPath();
    // With equal paths no longer path could tell the two apart, so only a point helps.
    if (one == other) throw ScriptError(Format("found {0} twice: give a point", one));
    throw ScriptError(Format("found {0} and {1}: give a path", one, other));
  }
  return found[0];
}

Rect ScriptPlace::GetArea(Ref<SceneObject> object) {
  if (const std::optional<Rect> area = TouchLayer::FindArea(object)) return *area;

  const Ref<Renderer> renderer = object->GetComponent<Renderer>();
  // Without a renderer the bounds have no size and lie at the object's position.
  const Bounds bounds = renderer ? renderer->GetBounds() : Bounds(object->GetTransform()->GetPosition(), {});
  return FindScreenArea(bounds, object->GetLayer()).value_or(Rect());
}

Vector2 ScriptPlace::ToReference(Vector2 screenPoint) { return screenPoint * ReferenceSize / Window::GetSize(); }

std::string ScriptPlace::Describe(Vector2 screenPoint) {
  const Vector2 point = ToReference(screenPoint);
  return Format("{0:F0},{1:F0}", point.x, point.y);
}

Vector2 ScriptPlace::GetPoint() const {
  // `IsSet` tells whether an object was ever given, the plain test whether it still exists. The
  // two differ once it has been destroyed.
  if (!_object.IsSet()) return _point;
  if (!_object) throw ScriptError("found that object gone");
  return GetArea(_object).GetCenter();
}

Vector2 ScriptPlace::Aim() const {
  if (const ScriptCondition::Question ready = ScriptCondition::Find("ready")) {
    ScriptWords none("");
    const ScriptFinding finding = ready(none);
    if (!finding.Holds) throw ScriptError("fingers are not answered; found " + finding.Found);
  }
  if (!_object) return _point;

  // Like a child, it takes what sticks out when the middle is covered.
  const Rect area = GetArea(_object);
  // Shares of the area's size, counted from its middle. The middle is tried first, then its row,
  // then the rows 0.2 above and below, then those at 0.4: 25 points at most. In an area 100 wide
  // the outermost lie 40 from the middle, so 10 inside the edge.
  constexpr float offsets[] = {0, 0.2f, -0.2f, 0.4f, -0.4f};
  for (float up : offsets) {
    for (float right : offsets) {
      const Vector2 point = area.GetCenter() + area.GetSize() * Vector2(right, up);
      const Ref<SceneObject> receiver = IsOnScreen(point) ? TouchLayer::FindReceiver(point) : nullptr;
      if (receiver && receiver->GetTransform()->IsChildOf(_object->GetTransform())) return point;
    }
  }

  // No point would do, so the error tells what is the matter with the middle.
  const Vector2 middle = area.GetCenter();
  if (!IsOnScreen(middle)) throw ScriptError(Format("found it off the screen, at {0}", Describe(middle)));
  const Ref<SceneObject> other = TouchLayer::FindReceiver(middle);
  throw ScriptError(Format("{0} would get the finger at {1}", other ? other->GetPath() : "nothing", Describe(middle)));
}

}  // namespace Engine
