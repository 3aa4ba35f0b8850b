#pragma once

#include "game/screens/minigames/MiniGameState.h"

namespace Corvane::World {

class FacePaintingMiniGameController;

/// Paints the face of a character, who wears the paint from then on.
class FacePaintingMiniGameState : public MiniGameState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnPause() override;
  void OnTransitionOutStarted() override;

 private:
  void SaveFacePaintToCharacter();
  void SaveRecipe() const;

  Ref<FacePaintingMiniGameController> _facePaintingMiniGameController;
  Ref<Transform> _facePaintViewLocator;  // moved to the patient's eyes
  Ref<Transform> _bigCharacterEyesJointTransform;
  Ref<Transform> _miniCharacterEyesJointTransform;

  FIELDS(MiniGameState, _facePaintingMiniGameController, _facePaintViewLocator, _bigCharacterEyesJointTransform,
         _miniCharacterEyesJointTransform)
};

}  // namespace Corvane::World
