// For scripts: `scroll OBJECT` brings it as near to the middle of the picture as the place's ends allow.

#include "engine/graphics/Camera.h"
#include "engine/run/Script.h"
#include "engine/run/ScriptPlace.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/WorldCameraAnimator.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {
namespace {

const ScriptCommand scrollCommand("scroll", [](ScriptWords& words) {
  const Ref<SceneObject> object = ScriptPlace::TakeObject(words);
  const Ref<PropComponent> prop = object->GetComponentInParent<PropComponent>();
  if (!prop) throw ScriptError("found it outside a place that scrolls");

  prop->GetGameplaySession()->GetWorldCameraAnimator()->SetPositionX(object->GetTransform()->GetPosition().x);
  Script::Wait(0.1f);
});

}  // namespace
}  // namespace Corvane::World
