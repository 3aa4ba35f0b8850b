#pragma once

#include <optional>

#include "engine/core/Task.h"
#include "game/managers/ads/AdStateData.h"
#include "game/monetization/ads/VideoAdTypes.h"
#include "game/presentation/BaseState.h"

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

/// Stands behind a rewarded video until its outcome is known, which may be long after the game is back. The developer
/// menu can have it ask for the outcome instead.
class VideoAdNativeDialogState : public NativeDialogStateComponent {
 public:
  /// For the outcomes' buttons.
  void EndAs(VideoAdStatus status);

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnResume() override {}

 private:
  Ref<SceneObject> _deviceUi;
  Ref<SceneObject> _outcomes;

  std::optional<VideoAdPlacementId> _pretendedVideo;  // until its outcome is chosen
  Connection _videoCompleted;

  FIELDS(NativeDialogStateComponent, _deviceUi, _outcomes)
};

/// Opens the phone's support centre, and is gone at once.
class UserSupportState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override {}

  FIELDS(BaseState)
};

}  // namespace Corvane::World
