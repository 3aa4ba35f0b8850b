// For scripts: `scroll OBJECT` brings it as near to the middle of the picture as the ends of its place, or of its list
// on a screen, allow; `scroll to 12.5` brings that x of whatever place is shown, be it the world map.

#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"
#include "engine/scene/Scene.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {
namespace {

/// Of the place that is shown. Between two places there is none for a while.
List<Ref<CameraDragComponent>> FindViews() {
  constexpr int longestWait = 10 * 60;
  for (int frames = 0; frames < longestWait; ++frames) {
    const List<Ref<CameraDragComponent>> views = Scene::FindComponents<CameraDragComponent>();
    if (!views.IsEmpty()) return views;
    Script::Step();
  }
  throw ScriptError("found no place");
}

/// To the middle of the list's viewport.
void ScrollList(const Ref<ScrollView>& list, const Ref<SceneObject>& object) {
  const Ref<RectTransform> content = list->GetContent();
  const auto corners = object->GetTransform().Cast<RectTransform>()->GetWorldCorners();
  const Vector2 middle = content->InverseTransformPoint((corners[0] + corners[2]) * 0.5f);
  const Vector2 room = list->GetViewport()->GetSize() * 0.5f;
  if (list->Scrolls(Axis::Horizontal)) list->SetOffset(Axis::Horizontal, middle.x - content->GetRect().X - room.x);
  if (list->Scrolls(Axis::Vertical)) list->SetOffset(Axis::Vertical, content->GetRect().GetYMax() - middle.y - room.y);
  Script::Step();
}

const ScriptCommand scrollCommand("scroll", [](ScriptWords& words) {
  if (words.TakeIf("to")) {
    const float x = words.TakeCoordinate("an x");
    for (const Ref<CameraDragComponent> view : FindViews()) view->ScrollTo(x);
    return Script::Step();
  }

  const Ref<SceneObject> object = ScriptPlace::TakeObject(words);
  if (const Ref<ScrollView> list = object->GetComponentInParent<ScrollView>()) return ScrollList(list, object);

  const Ref<PropComponent> prop = object->GetComponentInParent<PropComponent>();
  if (!prop) throw ScriptError("found it outside a place that scrolls");

  prop->GetGameplaySession()->GetWorldCameraAnimator()->SetPositionX(object->GetTransform()->GetPosition().x);
  Script::Wait(0.1f);
});

}  // namespace
}  // namespace Corvane::World
