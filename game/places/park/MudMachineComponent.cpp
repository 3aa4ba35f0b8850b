/*
 * Takes a machine from the press of a button, through its timeline, to the effect on the character
 * inside. The button passes the touch to its machine, which notes the button's index, locks all
 * buttons and plays the timeline. OnMudMachineTransformationEnd then releases the buttons and
 * hands the effect to the first child of the character surface. _isTransforming pairs each
 * accepted press with one end. A derived machine changes the choice of effect by overriding
 * ApplyVfxToCharacter.
 */
#include "game/places/park/MudMachineComponent.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/covers/MudMachineVFX.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/VfxCatalog.h"
#include "game/log/CvLog.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void MudMachineButton::HandlePointerDown(Shared<TouchEventData>) {
  _mudMachineComponent->OnMudMachineButtonPressed(this);
}

void MudMachineButton::SetButtonPressed(bool pressed, bool instant) {
  const StatePair& pair = pressed ? _pressedStates : _unpressedStates;
  // ShowPressedStates sets every button on each press, so the flag keeps those already in the
  // wanted state from entering it again.
  _stateMachineComponent->EnterStateSafe(instant ? pair.GetDefaultOrNormal() : pair.GetState(),
                                         /*preventReenteringCurrentState=*/true);
}

void MudMachineButton::ToggleColliderObject(bool enable) { _buttonCollider->SetEnabled(enable); }

void MudMachineButton::PlayMudTransformationAfterEffect() { _mudMachineAfterEffect->Play(); }

void MudMachineButton::PlayMudTransformationSfx() { AudioManager::PlayOneShot(_mudMachinEffectSfx, GetTransform()); }

void MudMachineComponent::OnPropInitialized(Shared<SavedProp>) {
  // The index is still -1 here, which matches no button, so all are shown unpressed.
  ShowPressedStates(/*instant=*/true);
  SetButtonsTouchable(true);
}

void MudMachineComponent::OnMudMachineButtonPressed(Ref<MudMachineButton> button) {
  // A second finger may have been on its button before the colliders went off.
  if (std::exchange(_isTransforming, true)) return;

  // The index must be set before ShowPressedStates, which compares each button with it, and it is
  // read again at the end to pick the effect.
  _currentMudMachineButton = _mudMachineButtons.IndexOf(button);
  ShowPressedStates(/*instant=*/false);
  SetButtonsTouchable(false);
  _mudMachineTimeline->PlayFromStart();
  button->PlayMudTransformationSfx();
}

void MudMachineComponent::OnMudMachineTransformationEnd() {
  CvLog::Report.LeaveBreadcrumb("OnMudMachineTransformationEnd");
  // An end without a running transformation is ignored. Clearing the flag here is what lets the
  // next press through.
  if (!std::exchange(_isTransforming, false)) return;

  const Ref<MudMachineButton> button = _mudMachineButtons[_currentMudMachineButton];
  button->SetButtonPressed(false, /*instant=*/false);
  button->PlayMudTransformationAfterEffect();
  SetButtonsTouchable(true);

  const auto& inside = _characterSurface->GetChildren();
  // With nobody inside, or a first child that is no character, the run ends without an effect, but
  // the buttons are already usable again.
  if (const auto character = inside.IsEmpty() ? nullptr : inside.First()->GetCharacterPropComponent()) {
    ApplyVfxToCharacter(character);
  }
}

void MudMachineComponent::ApplyVfxToCharacter(Ref<CharacterPropComponent> character) {
  character->GetProp()->GetTag<MudMachineVFXHolder>()->ApplyVfx(_mudMachineVfx[_currentMudMachineButton],
                                                                /*triggeredByUser=*/true, /*instant=*/true,
                                                                /*reapplyIfAlreadyActive=*/true);
}

void MudMachineComponent::ShowPressedStates(bool instant) {
  for (int i = 0; i < _mudMachineButtons.Count(); ++i) {
    _mudMachineButtons[i]->SetButtonPressed(i == _currentMudMachineButton, instant);
  }
}

void MudMachineComponent::SetButtonsTouchable(bool isTouchable) {
  for (const Ref<MudMachineButton>& button : _mudMachineButtons) button->ToggleColliderObject(isTouchable);
}

void SlimeMachineComponent::ApplyVfxToCharacter(Ref<CharacterPropComponent> character) {
  const auto holder = character->GetProp()->GetTag<MudMachineVFXHolder>();
  const Ref<MudMachineVFX> worn = holder->GetCurrentVfx();
  // The effect worn now decides the next one, not the button. With three effects, index 0 leads to
  // 1, while index 2 gives 3, which is past the end and wraps to 0. A character wearing none
  // starts at 0.
  const int next = worn ? _mudMachineVfx.IndexOf(worn->GetVfxCatalogEntry()) + 1 : 0;
  holder->ApplyVfx(_mudMachineVfx[next < _mudMachineVfx.Count() ? next : 0], /*triggeredByUser=*/true,
                   /*instant=*/true, /*reapplyIfAlreadyActive=*/true);
}

REGISTER(MudMachineButton, &MudMachineButton::ToggleColliderObject, &MudMachineButton::PlayMudTransformationAfterEffect,
         &MudMachineButton::PlayMudTransformationSfx)
REGISTER(MudMachineComponent, &MudMachineComponent::OnMudMachineTransformationEnd)
REGISTER(SlimeMachineComponent)

}  // namespace Corvane::World
