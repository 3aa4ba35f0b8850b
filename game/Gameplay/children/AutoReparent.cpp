#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Hands what is dropped on one surface on to another, as a door lets people in.
class AutoReparent : public PropTag {
  void OnPropInitialized(Shared<SavedProp>) override {
    _propParent = NamedOrOwn(_propParent, *this);
    _propParent->SetBounceAnimationEnabled(false);
    UntilDespawn(_propParent->OnChildAdded.Add(this, [this](Ref<PropComponent> child) {
      SetDown(child, _targetParent, _position->GetPosition(), /*animate=*/true, Mover::Game);
    }));
  }

  Ref<PropParent> _propParent;  // left out: that of its object
  Ref<PropParent> _targetParent;
  Ref<Transform> _position;

  FIELDS(PropTag, _propParent, _targetParent, _position)
};

REGISTER(AutoReparent)

}  // namespace Corvane::World
