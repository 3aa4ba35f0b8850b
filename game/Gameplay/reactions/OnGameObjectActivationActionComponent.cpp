#include "engine/scene/SceneObject.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Makes calls when its object is switched on and off, as a state does with what shows it. An object that is on from
/// the start tells so once its prop is there; one that ends is not switched off.
class OnGameObjectActivationActionComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    if (std::exchange(_pendingEnableEvent, false)) _onEnableEvent.Raise();
  }

  void Enabled() override {
    _pendingEnableEvent = !GetProp();
    if (!_pendingEnableEvent) _onEnableEvent.Raise();
  }

  void Disabled() override {
    _pendingEnableEvent = false;
    if (!GetOwner()->IsActiveInHierarchy()) _onDisableEvent.Raise();
  }

  AuthoredEvent<> _onEnableEvent;
  AuthoredEvent<> _onDisableEvent;

  bool _pendingEnableEvent = false;

  FIELDS(PropTag, _onEnableEvent, _onDisableEvent)
};

REGISTER(OnGameObjectActivationActionComponent)

}  // namespace Corvane::World
