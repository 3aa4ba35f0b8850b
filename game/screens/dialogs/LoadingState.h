#pragma once

#include "game/presentation/BaseState.h"

namespace Engine {
class Image;
class Label;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

/// The loading dialog's texts, localized, and for how many seconds it shows each.
struct LoadingStateData : StateData {
  Text LoadingText;
  Text LoadingDoneText;
  float LoadingDuration = 0;
  float LoadingDoneDuration = 0;
  Event<> OnTransitionInCompleted;
};

/// A bar with a figure that rides on the edge of its filling.
class LoadingBar : public Component {
 public:
  /// From 0 to 1.
  void SetProgress(float progress);

 private:
  Ref<Image> _filling;
  Ref<RectTransform> _duck;  // anchored to the filling's left edge

  FIELDS(Component, _filling, _duck)
};

/// Fills a bar for a fixed time, says that it is done, and closes itself.
class LoadingState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnTransitionInCompleted() override;
  void OnBackButtonPressed() override {}
  void OnUpdate() override;

 private:
  void ShowText();

  Ref<Label> _loadingText;
  Ref<Label> _loadingDoneText;
  Ref<LoadingBar> _loadingBar;
  Ref<SceneObject> _loadingDoneScreen;

  Shared<LoadingStateData> _loadingStateData;
  SimpleTimer _loadingTimer;
  SimpleTimer _loadingDoneTimer;

  FIELDS(BaseState, _loadingText, _loadingDoneText, _loadingBar, _loadingDoneScreen)
};

}  // namespace Corvane::World
