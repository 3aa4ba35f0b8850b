/*
 * Changes how a hand holds this prop, depending on what the hand's owner is doing. A change of
 * parent first restores the old hand, then looks for the owner of the new one and listens to its
 * actions. Each reported action turns the custom settings on if it is in _supportedActions, and
 * off otherwise. Outside a hand both _hand and _actionSet are empty.
 */
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

/// A flag or ribbon that swings while whoever holds it waves, and is held still otherwise. The hand that it leaves
/// holds the next thing as ever.
class WavableComponent : public PropTag {
 protected:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &WavableComponent::OnParentChanged));
  }

 private:
  void OnParentChanged(Ref<PropParent> surface) {
    // Has to come before _hand is cleared: the settings sit on the hand, not on this prop, and
    // would otherwise stay for whatever it holds next.
    if (_hand) SetCustomHoldSettingsEnabled(false);
    _hand = nullptr;
    _actionSet = {};

    const auto holder = CharacterActionsAndEmojisComponent::FindOwnerOfHand(surface);
    if (!holder) return;
    _hand = surface;
    _actionSet = holder->OnCharacterActionSet.Add(this, [this](Ref<CharacterActionBase> action) {
      SetCustomHoldSettingsEnabled(_supportedActions.Contains(action));
    });
  }

  void SetCustomHoldSettingsEnabled(bool enable) {
    // The rotation is unlocked only when both the action and this prop's own setting ask for it.
    // In all other cases it is locked.
    _hand->SetLockChildRotation(!(enable && _shouldUnlockChildRotation));

    // Both stay empty when disabling, which takes the override back. When enabling, each is filled
    // by its own setting, so one can be given without the other.
    std::optional<Vector3> offset;
    std::optional<OffsetMode> mode;
    if (enable && _setsCustomChildOffsetPosition) offset = _customChildOffset;
    if (enable && _setsCustomChildOffsetMode) mode = _customChildOffsetMode;
    _hand->RequireComponent<SynchronizeTransformComponent>()->SetOverridePositionOffset(offset, mode);
  }

  List<Ref<CharacterActionBase>> _supportedActions;
  bool _shouldUnlockChildRotation = false;
  bool _setsCustomChildOffsetMode = false;
  bool _setsCustomChildOffsetPosition = false;
  OffsetMode _customChildOffsetMode = OffsetMode::Local;
  Vector3 _customChildOffset;

  Ref<PropParent> _hand;  // none elsewhere
  Connection _actionSet;

  FIELDS(PropTag, _supportedActions, _shouldUnlockChildRotation, _setsCustomChildOffsetMode,
         _setsCustomChildOffsetPosition, _customChildOffsetMode, _customChildOffset)
};

REGISTER(WavableComponent)

}  // namespace Corvane::World
