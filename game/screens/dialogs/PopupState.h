#pragma once

#include "game/presentation/BaseState.h"
#include "game/presentation/dialogs/PopupStateData.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

/// A message or a question. Its actions run before it closes, so they may queue other screens.
class PopupState : public BaseState {
 public:
  Event<> OnAccept;
  Event<> OnCancel;

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { OnCancelButtonPressed(); }

 private:
  void Show(const PopupStateData& data);
  void OnAcceptButtonPressed();
  void OnCancelButtonPressed();

  Ref<Label> _description;
  Ref<Label> _greenAcceptButtonText;
  Ref<Label> _orangeAcceptButtonText;
  Ref<SceneObject> _greenAcceptButton;
  Ref<SceneObject> _orangeAcceptButton;
  Ref<SceneObject> _warningImage;

  FIELDS(BaseState, _description, _greenAcceptButtonText, _orangeAcceptButtonText, _greenAcceptButton,
         _orangeAcceptButton, _warningImage)
};

}  // namespace Corvane::World
