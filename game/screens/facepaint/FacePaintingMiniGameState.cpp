/*
 * Lets the player paint a patient's face and carries the result into that patient's recipe, and
 * from there into the saved character with the same id. Pausing and leaving both store the paint,
 * through different calls of the controller, and SaveRecipe follows only when the controller
 * reports success. A transition out that will end in the state's destruction first has the
 * controller prepare for saving.
 */
#include "game/screens/facepaint/FacePaintingMiniGameState.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/screens/facepaint/FacePaintingMiniGameController.h"

namespace Corvane::World {

void FacePaintingMiniGameState::OnEnter(Shared<StateData> stateData) {
  MiniGameState::OnEnter(stateData);
  // Babies and big characters have separate eye joints, so the locator is placed anew at each
  // entry.
  const Ref<Transform> eyes = IsBaby() ? _miniCharacterEyesJointTransform : _bigCharacterEyesJointTransform;
  _facePaintViewLocator->SetPosition(eyes->GetPosition());
  _facePaintingMiniGameController->Initialize(GetPatient(), GetPatientData()->CharacterRecipe, IsBaby(),
                                              GetAssetLoader());
}

void FacePaintingMiniGameState::OnTransitionOutStarted() {
  MiniGameState::OnTransitionOutStarted();
  if (WillStateBeDestroyed()) _facePaintingMiniGameController->PrepareToSave();
}

/// The game may never wake again, so the paint is saved now.
void FacePaintingMiniGameState::OnPause() {
  MiniGameState::OnPause();
  // Without patient data there is no recipe to put the paint on, and nothing is saved.
  const Shared<MiniGameStateData> patient = GetPatientData();
  if (patient && _facePaintingMiniGameController->SaveAndEquipPaint(patient->CharacterRecipe)) SaveRecipe();
}

/// The paint is stored first: what it consists of ends with the screen's assets.
void FacePaintingMiniGameState::OnExit() {
  Barrier([this] { SaveFacePaintToCharacter(); });
  MiniGameState::OnExit();
}

void FacePaintingMiniGameState::SaveFacePaintToCharacter() {
  const Shared<MiniGameStateData> patient = GetPatientData();
  if (patient && _facePaintingMiniGameController->SaveAndEquipCurrentTexture(patient->CharacterRecipe)) SaveRecipe();
}

void FacePaintingMiniGameState::SaveRecipe() const {
  const Shared<MiniGameStateData> patient = GetPatientData();
  // A patient without an id can't be looked up among the saved characters, so the recipe then
  // stays in the state's data alone.
  if (patient->PatientId.IsNullOrEmpty()) return;
  const Shared<SavedProp> character = Current::UserData()->Characters.GetOrDefault(*patient->PatientId);
  if (character && character->CharacterCustomization)
    character->CharacterCustomization->CharacterRecipe = patient->CharacterRecipe;
}

REGISTER(FacePaintingMiniGameState)

}  // namespace Corvane::World
