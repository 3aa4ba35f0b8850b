/*
 * Searches the components around a scene object and ends objects and components, at once or later
 * in the frame. The typed lookups of the header come down to one walk that a visitor can stop.
 * Destroy only queues an element; steps of the frame run the queue through DestroyNow, which
 * refuses what belongs to a template.
 */
#include "engine/scene/SceneElement.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

std::vector<Ref<SceneElement>> elementsToEnd;

// DestroyNow takes its element by value, so a queue that grows during the call can't pull it away.
void EndDestroyedElements() {
  // By index: what ends may destroy more.
  for (size_t i = 0; i < elementsToEnd.size(); ++i) Barrier([&] { DestroyNow(elementsToEnd[i]); });
  elementsToEnd.clear();
}

}  // namespace

Ref<Transform> SceneElement::GetTransform() const { return _owner->_transform; }

const std::string& SceneElement::GetName() const { return _owner->_name; }

bool SceneElement::Search(Reach reach, void* result, Visitor visit) const {
  const SceneObject& object = *_owner;
  for (Component* component : object._components) {
    if (visit(*component, result)) return true;
  }

  if (reach == Reach::Own) return false;
  if (reach == Reach::Above) return object._parent && object._parent->Search(reach, result, visit);
  // Only children are tested for being switched off; the object the search starts from counts even
  // when inactive.
  for (SceneObject* child : object._children) {
    if ((reach == Reach::AllBelow || child->_active) && child->Search(reach, result, visit)) return true;
  }
  return false;
}

void SceneElement::ThrowMissing(const std::type_info& type) const {
  throw MissingComponentError(Format("{0} has no {1}.", _owner->GetPath(), ShortNameOf(type)));
}

void Destroy(Ref<SceneElement> element) {
  if (element) elementsToEnd.push_back(element);
}

void DestroyNow(Ref<SceneElement> element) {
  if (!element) return;
  if (element->_owner->IsPartOfTemplate())
    throw InvalidOperationError("What belongs to a template can't be destroyed.");
  element->End();
}

FRAME_STEP(Ending, &EndDestroyedElements)
FRAME_STEP(Flush, &EndDestroyedElements)  // what layout, drawing and the end of the frame have destroyed
ON_RESET(Engine, [] { elementsToEnd.clear(); })

}  // namespace Engine
