#pragma once

#include "game/screens/minigames/MiniGameState.h"

namespace Engine {
class MeshRenderer;
}

namespace Corvane::World {

class ToolHandler;

/// Looks into the mouth of a character, above a tray of tools.
class DentistMiniGameState : public MiniGameState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnCameraPlaced() override;

 private:
  void PlaceMouth() const;
  Ref<ToolHandler> GetToolHandler() const;

  // The mouths of the two patients. Each has a small mesh of its own, since that of a face is as large as the body.
  Ref<MeshRenderer> _bigCharacterMouthTarget;
  Ref<MeshRenderer> _miniCharacterMouthTarget;
  Ref<PropComponent> _mouthProp;
  Ref<PropComponent> _toolHandlerPropComponent;  // the tray
  Ref<Transform> _toolTrayTransform;             // kept on the lower edge of the view

  FIELDS(MiniGameState, _bigCharacterMouthTarget, _miniCharacterMouthTarget, _mouthProp, _toolHandlerPropComponent,
         _toolTrayTransform)
};

}  // namespace Corvane::World
