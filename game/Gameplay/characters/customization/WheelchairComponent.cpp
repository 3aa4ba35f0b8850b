/*
 * Tells the animator whether its character sits in a wheelchair. The pose depends on the surface
 * the prop is on and on whether the frame has a skin part, so it is worked out anew whenever
 * either changes.
 */
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/ParentVisualType.h"

namespace Corvane::World {

/// Seats a character in the wheelchair of its recipe wherever others would stand. For a bed, a seat or the water it
/// leaves the chair.
class WheelchairComponent : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(_frame->OnMaterialChanged.Add(this, [this](Ref<CharacterSkinPartComponent>) { TakePose(); }));
    UntilDespawn(GetGameEventBus()->OnPropParentChanged.Add(this, &WheelchairComponent::OnParentChanged));
  }

  void OnParentChanged(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent>) {
    // The event comes from the bus for any prop, so changes of others are filtered out.
    if (prop == GetProp()) TakePose();
  }

  void TakePose() {
    const Ref<PropParent> surface = GetProp()->GetParentSurface();
    const ParentVisualType type = surface ? surface->GetVisualType() : ParentVisualType::Default;
    const bool wouldStand = type == ParentVisualType::Default || type == ParentVisualType::Hopscotch;
    // Both are needed: without a skin part on the frame there is no chair to sit in, even where
    // the character would stand.
    _animator->SetInWheelchair(wouldStand && _frame->GetSkinPart());
  }

  Ref<CharacterSkinPartComponent> _frame;
  Ref<CharacterAnimatorController> _animator;

  FIELDS(PropTag, _frame, _animator)
};

REGISTER(WheelchairComponent)

}  // namespace Corvane::World
