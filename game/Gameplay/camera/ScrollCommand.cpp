// For scripts: `scroll OBJECT` brings it as near to the middle of the picture as the place's ends allow, and `scroll
// to 12.5` that x of whatever place is shown, be it the world map.

#include "engine/graphics/Camera.h"
#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"
#include "engine/scene/Scene.h"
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

const ScriptCommand scrollCommand("scroll", [](ScriptWords& words) {
  if (words.TakeIf("to")) {
    const float x = words.TakeNumber("an x");
    for (const Ref<CameraDragComponent> view : FindViews()) view->ScrollTo(x);
    return Script::Step();
  }

  const Ref<SceneObject> object = ScriptPlace::TakeObject(words);
  const Ref<PropComponent> prop = object->GetComponentInParent<PropComponent>();
  if (!prop) throw ScriptError("found it outside a place that scrolls");

  prop->GetGameplaySession()->GetWorldCameraAnimator()->SetPositionX(object->GetTransform()->GetPosition().x);
  Script::Wait(0.1f);
});

}  // namespace
}  // namespace Corvane::World
