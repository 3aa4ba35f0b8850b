#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// For what reaches far to one side, such as a flag: in the hand on the other side it is mirrored, so that it never
/// covers the face of whoever holds it.
class HeldOutwardComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    SetEnabled(false);
    UntilDespawn(GetGameEventBus()->OnPropParentChanged.Add(this, [this](Ref<PropComponent> prop, auto&&...) {
      if (prop == GetProp() || prop == GetProp()->GetParentProp()) SetEnabled(true);
    }));
  }

  /// By then whoever holds it has taken the pose, which may have turned the hands round.
  void LateUpdate() override {
    SetEnabled(false);
    const Ref<PropParent> hand = GetProp()->GetParentSurface();
    const auto holder = CharacterActionsAndEmojisComponent::FindOwnerOfHand(hand);
    if (!holder) return;

    const bool isOnLeft = hand->GetTransform()->GetPosition().x < holder->GetTransform()->GetPosition().x;
    if (GetProp()->IsMirrored() != (isOnLeft != _pointsLeft)) GetProp()->MirrorProp(/*force=*/true);
  }

  bool _pointsLeft = false;  // as it is drawn

  FIELDS(PropTag, _pointsLeft)
};

REGISTER(HeldOutwardComponent)

}  // namespace Corvane::World
