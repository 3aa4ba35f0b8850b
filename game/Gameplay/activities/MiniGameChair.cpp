/*
 * Shows a chair as empty, being taken, taken or being left, through three timelines that follow
 * the events of its seat. On loading, it picks the look that fits whoever sits there already. It
 * also gathers the patient's recipe, id and the map's unlock status for an activity, and asks the
 * session to start it.
 */
#include "game/Gameplay/activities/MiniGameChair.h"

#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/unlocks/IReadOnlyInventory.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void MiniGameChair::OnPropInitialized(Shared<SavedProp> savedProp) {
  // Without saved state the setup runs at once; otherwise it is left to OnPropLoaded.
  if (!savedProp) OnPropLoaded();
}

void MiniGameChair::OnPropLoaded() {
  UntilDespawn(_seatParent->OnChildLanded.Add(this, [this](Ref<PropComponent>) { OnChildLanded(); }));
  UntilDespawn(_seatParent->OnChildRemoved.Add(this, [this](Ref<PropComponent>) {
    // While the place closes, the timelines must not be started again by people being removed.
    if (IsPlaceLeft()) return;
    _seatOnState->Stop();
    _seatSittingState->Stop();
    _seatOffState->PlayFromStart();
  }));

  if (_seatParent->GetChildren().IsEmpty()) {
    // The last frame shows the empty chair at once, without anybody seen getting up.
    _seatOffState->PlayLastFrame();
  } else if (IsBackFromMiniGame()) {
    _seatSittingState->PlayFromStart();
  } else {
    _seatSittingState->PlayLastFrame();
  }
}

/// Whether the player leaves the place. Its people then go one by one, after its timelines have ended.
bool MiniGameChair::IsPlaceLeft() {
  const auto machine = BaseState::GetSceneStateMachineManager();
  if (!machine) return false;
  const Ref<BaseState> place = BaseState::Of(machine->GetLayerState(SceneSM::Layer::Base));
  // A transition out isn't enough: a state that will be kept is not being left for good. A missing
  // state counts as left.
  return !place || (place->IsInTransitionOut() && place->WillStateBeDestroyed());
}

void MiniGameChair::OnChildLanded() {
  // The timeline of getting up may still run, and would play on along with the next one.
  _seatOffState->Stop();
  if (IsGameplayStateInFront()) {
    _seatOnState->PlayFromStart();
  } else {
    // With something else in front, the chair goes straight to its taken look.
    _seatSittingState->PlayLastFrame();
  }
}

bool MiniGameChair::IsBackFromMiniGame() const {
  const auto machine = BaseState::GetSceneStateMachineManager();
  return machine && machine->GetLayerState(SceneSM::Layer::Base)->IsPreviousState(GetMiniGameState());
}

Ref<CharacterPropComponent> MiniGameChair::GetPatient() const {
  const auto& children = _seatParent->GetChildren();
  // Only the first child of the seat is considered.
  return children.IsEmpty() ? nullptr : children.First()->GetCharacterPropComponent();
}

// This and GetRecipe need somebody on the seat, which the LoadMiniGame template checks before
// calling them.
Text MiniGameChair::GetPatientId() const { return GetPatient()->GetProp()->GetId(); }

bool MiniGameChair::IsGameplayStateInFront() {
  const auto machine = BaseState::GetSceneStateMachineManager();
  if (!machine) return false;
  // The topmost active layer decides, so a dialog above the gameplay makes this false although the
  // gameplay state is still there.
  const Shared<LayerState> front = machine->GetHighestActiveLayerState();
  return front->IsCurrentState(SceneSM::Base::GameplayState) ||
         front->IsCurrentState(SceneSM::CharacterTray::CharacterTrayState);
}

Shared<CharacterRecipe> MiniGameChair::GetRecipe() const {
  return GetPatient()->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe();
}

bool MiniGameChair::IsMapUnlocked() const {
  const Ref<PropComponent> map = GetGameplaySession()->GetMap()->GetProp();
  return GetGameplaySession()->GetInventoryManager()->GetItemStatus(map->GetPropCatalogEntry()).IsAvailable;
}

void MiniGameChair::LoadMiniGame(Shared<MiniGameStateData> data) const {
  // The camera's goal is set before the request is raised, so that whoever handles the request
  // finds it in place.
  GetGameplaySession()->GetMap()->SetCameraTransitionPosition(GetPatient()->GetDefaultMouthTransform()->GetPosition());
  GetGameplaySession()->OnMiniGameRequested.Raise(data);
}

REGISTER(MiniGameChair)

}  // namespace Corvane::World
