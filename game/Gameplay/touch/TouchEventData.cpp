#include "game/Gameplay/touch/TouchEventData.h"

#include "engine/scene/Component.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

void TouchEventData::ReplaceEventHandler(Ref<ITouchHandler> fromHandler, Ref<ITouchHandler> toHandler) {
  const Ref<SceneObject> object = fromHandler->GetHandlerComponent()->GetOwner();
  _eventHandlers.RemoveAll(
      [&](Ref<ITouchHandler> each) { return !each || each->GetHandlerComponent()->GetOwner() != object; });
  if (const int index = _eventHandlers.IndexOf(fromHandler); index >= 0) _eventHandlers.Set(index, toHandler);
}

}  // namespace Corvane::World
