// What scripts can ask about props.

#include "engine/json/JsonValue.h"
#include "engine/run/ObjectTree.h"
#include "engine/run/ScriptPlace.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {
namespace {

/// "Fridge/Shelf": the prop, and the object of the surface.
std::string DescribeWhatPropRestsOn(Ref<PropComponent> prop) {
  const Ref<PropParent> surface = prop->GetParentSurface();
  return surface ? prop->GetParentPropName() + "/" + surface->GetName() : "nothing";
}

/// `on CHILD PARENT`: the parent is the prop that it rests on, or the object of the very surface. A falling prop isn't
/// there yet.
const ScriptCondition propOnCondition("on", [](ScriptWords& words) {
  const Ref<SceneObject> object = ScriptPlace::TakeObject(words);
  const Ref<SceneObject> parent = ScriptPlace::TakeObject(words);
  const Ref<PropComponent> child = object->GetComponent<PropComponent>();
  if (!child) throw ScriptError(object->GetPath() + " is no prop");

  const Ref<PropParent> surface = child->GetParentSurface();
  const bool isThere = surface && (surface->GetOwner() == parent || surface->GetProp()->GetOwner() == parent);
  return ScriptFinding{isThere && !child->IsFallingDown(),
                       (child->IsFallingDown() ? "it falling onto " : "it on ") + DescribeWhatPropRestsOn(child)};
});

const ObjectTreeDetail propTreeDetail([](Ref<SceneObject> object, JsonValue& line) {
  const Ref<PropComponent> prop = object->GetComponent<PropComponent>();
  if (!prop) return;
  line.Set("id", prop->GetId().ToString());
  line.Set("on", DescribeWhatPropRestsOn(prop));
});

}  // namespace
}  // namespace Corvane::World
