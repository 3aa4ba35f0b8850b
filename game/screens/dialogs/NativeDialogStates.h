#pragma once

#include "engine/core/Task.h"
#include "game/managers/ads/AdStateData.h"
#include "game/shell/presentation/BaseState.h"

namespace Corvane::World {

/// Stands on the top layer while the phone shows something of its own. It doesn't outlast a return to the foreground.
class NativeDialogStateComponent : public BaseState {
 public:
  virtual void Close();

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnResume() override { Close(); }
  void OnBackButtonPressed() override { Close(); }

 private:
  Connection _dialogCanceled;

  FIELDS(BaseState)
};

/// Stands behind an ad between two screens.
class InterstitialNativeDialogState : public NativeDialogStateComponent {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;

 private:
  Task<> ShowInterstitial(Shared<InterstitialStateData> data);

  FIELDS(NativeDialogStateComponent)
};

/// Stands behind a rewarded video until its outcome is known, which may be long after the game is back.
class VideoAdNativeDialogState : public NativeDialogStateComponent {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnResume() override {}

 private:
  Ref<SceneObject> _deviceUi;

  Connection _videoCompleted;

  FIELDS(NativeDialogStateComponent, _deviceUi)
};

/// Opens the phone's support centre, and is gone at once.
class UserSupportState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override {}

  FIELDS(BaseState)
};

}  // namespace Corvane::World
