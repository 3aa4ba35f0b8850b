/*
 * Runs the life of an effect on a prop, from appearing to destroying its own object.
 * `InitializeWithProp` ties followers, decorators, lighting and masks to the prop, then plays the
 * appear timelines. If it is set to vanish by itself, the end of the last of these leads to
 * `StartDisappear`, and the end of the disappear timeline to `Remove`. `_pendingPlayers` holds the
 * timelines still awaited, and `_isDisappearing` makes the way out run once.
 */
#include "game/Gameplay/covers/MudMachineVFX.h"

#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/masking/MaskedBehaviour.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/props/VfxCatalog.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void MudMachineVFX::Created() {
  // Lists filled in by content are kept; only empty ones are gathered from the children, inactive
  // ones included.
  if (_synchronizeTransformWithJointComponents.IsEmpty()) {
    _synchronizeTransformWithJointComponents =
        GetComponentsInChildren<SynchronizeTransformWithJointComponent>(Inactive::Include);
  }
  if (_vfxDecorators.IsEmpty()) _vfxDecorators = GetComponentsInChildren<VfxDecorator>(Inactive::Include);

  SetEnabled(false);
  if (_applyTimeline) _applyTimeline->PlayFromStart();
}

// May run again for a living effect: the ties to the prop are renewed and the appearing starts
// over, unless the effect is already on its way out.
void MudMachineVFX::InitializeWithProp(Shared<GameplaySession> session, Ref<PropComponent> prop, bool triggeredByUser) {
  if (_lightingBehaviour && !_lightingBehaviour->GetProp()) {
    _lightingBehaviour->JoinProp(prop);
    _lightingBehaviour->ForceUpdateLitState();
  }
  _propComponent = prop;

  // Needs `_propComponent`, and comes before `StartSync` so that the followers start with the
  // right offsets.
  ApplyBodyHeightOffsets();
  for (const auto& follower : _synchronizeTransformWithJointComponents) {
    follower->SetParent(prop->GetTransform());
    follower->StartSync();
  }
  for (const Ref<VfxDecorator>& decorator : _vfxDecorators) decorator->Decorate(session, GetOwner(), prop, nullptr);
  FollowMask();
  if (_isDisappearing) return;

  // Players left from an earlier call would keep the list from emptying, and the effect would wait
  // for them.
  _pendingPlayers.Clear();
  _appeared.clear();
  Appear(_appearTimeline);
  if (triggeredByUser && _userTriggeredAppearAddonsTimeline) Appear(_userTriggeredAppearAddonsTimeline);
  SetEnabled(true);
}

void MudMachineVFX::ApplyBodyHeightOffsets() {
  if (!_propComponent->GetCharacterPropComponent()) return;

  const auto customization = _propComponent->GetCharacterCustomizationComponent();
  Ref<CharacterBodyHeightOption> height = customization->GetCurrentBodyHeightOption();
  // A character that is being restored wears nothing yet.
  if (!height) height = customization->GetUnsavedCharacterRecipe()->GetBodyHeightOptionDefinition();

  // The first entry for the character's height is applied and ends the search. Without one the
  // offsets stay as they are.
  for (const auto& overrides : _synchronizeTransformWithJointComponentsConfigOverrides) {
    if (overrides.CategoryOption != height) continue;
    for (const SynchronizeTransformComponentConfigPair& pair : overrides.SynchronizeTransformComponentConfig) {
      pair.SynchronizeTransformComponent->SetPositionOffset(pair.SynchronizeTransformComponentConfig.PositionOffset);
      pair.SynchronizeTransformComponent->SetScaleOffset(pair.SynchronizeTransformComponentConfig.ScaleOffset);
    }
    return;
  }
}

// Builds a chain: the prop's mask is master of the first mask, and that one of the nested mask. A
// missing link ends it, so the nested mask gets no master without the first.
void MudMachineVFX::FollowMask() {
  Ref<MaskedBehaviour> master = _propComponent->GetMaskedBehaviour();
  for (const Ref<MaskedBehaviour>& masked : {_maskedBehaviour, _nestedMaskBehaviour}) {
    if (!master || !masked) return;
    masked->SetMasterMaskedBehaviour(master);
    masked->UpdateMaskedState();
    master = masked;
  }
}

void MudMachineVFX::Appear(Ref<TimelineDirector> timeline) {
  const Shared<ITimelineDirector> player = timeline->GetPlayer();
  if (_autoDisappearAfterAppear) {
    // Noted and connected before it plays, so that its end can't be missed.
    _pendingPlayers.Add(player);
    _appeared.push_back(player->Completed.Add(this, &MudMachineVFX::HandleAppeared));
  }
  player->PlayFromStart();
}

void MudMachineVFX::HandleAppeared(Shared<ITimelineDirector> player) {
  _pendingPlayers.Remove(player);
  // With two timelines, the first to end leaves one pending and nothing happens; the second
  // empties the list and starts the disappearing.
  if (_pendingPlayers.IsEmpty()) StartDisappear();
}

void MudMachineVFX::StartDisappear() {
  // The exchange sets the flag and returns its old value, so only the first call gets past this
  // line.
  if (std::exchange(_isDisappearing, true)) return;
  if (!_disappearTimeline) return Remove();

  const Shared<ITimelineDirector> player = _disappearTimeline->GetPlayer();
  _disappeared = player->Completed.Add(this, [this](auto&) { Remove(); });
  player->PlayFromStart();
}

void MudMachineVFX::Remove() {
  _isGone = true;
  _disappeared.Disconnect();
  // Detached first, so that an inactive parent no longer keeps the object from being switched on
  // and off below.
  GetTransform()->SetParent(nullptr);
  // Decorators undo their work when they are disabled, which they never are below a prop that is switched off.
  GetOwner()->SetActive(true);
  GetOwner()->SetActive(false);
  Destroy(GetOwner());
}

void MudMachineVFX::Destroyed() {
  if (_lightingBehaviour && _lightingBehaviour->GetProp().IsSet()) _lightingBehaviour->LeaveProp();
  for (const Ref<MaskedBehaviour>& masked : {_maskedBehaviour, _nestedMaskBehaviour}) {
    if (masked) masked->RemoveMasterMaskedBehaviour();
  }
}

REGISTER(SynchronizeTransformComponentConfigPair)
REGISTER(SynchronizeTransformComponentConfigPairByBodyType)
REGISTER(MudMachineVFX)

}  // namespace Corvane::World
