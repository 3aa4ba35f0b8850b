#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// For what reaches far to one side, such as a flag: in the hand on the other side it is mirrored, so that it never
/// covers the face of whoever holds it.
class HeldOutwardComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, [this](Ref<PropParent> surface) {
      const auto holder = CharacterActionsAndEmojisComponent::FindOwnerOfHand(surface);
      if (!holder) return;

      const bool isOnLeft = surface->GetTransform()->GetPosition().x < holder->GetTransform()->GetPosition().x;
      if (GetProp()->IsMirrored() != (isOnLeft != _pointsLeft)) GetProp()->MirrorProp(/*force=*/true);
    }));
  }

  bool _pointsLeft = false;  // as it is drawn

  FIELDS(PropTag, _pointsLeft)
};

REGISTER(HeldOutwardComponent)

}  // namespace Corvane::World
