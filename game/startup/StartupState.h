#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/core/Task.h"
#include "game/presentation/BaseState.h"

namespace Corvane::World {

struct CoverPageStateData;

/// The screen behind the phone's loading screen. It loads the language, runs the progress bar, and chooses the first
/// screen once the player has closed the phone's dialog.
class StartupState : public BaseState {
 public:
  /// Whether the first screen is chosen, and the phone's loading screen still covers it.
  static bool IsHandingOver() { return _isHandingOver; }
  static void Reset() { _isHandingOver = false; }

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnBackButtonPressed() override {}
  void OnUpdate() override;

 private:
  Task<> OnPostLoadingDialogClosed();
  static Shared<CoverPageStateData> FindCoverPage();
  void ShowFirstState();
  static Task<> HideLoadingScreenAfterNextEnter(AssetReference developerMenu);
  static void TryInitializeDeveloperMenu(const AssetReference& developerMenu);
  void TryInitializeFpsCounter() const;

  static inline bool _isHandingOver = false;

  float _loadingScreenDuration = 2;  // seconds
  AssetReference _developerMenuAssetReference;
  AssetReference _fpsCounterAssetReference;

  Task<> _loadApplicationResourcesTask;
  float _loadingScreenTimer = 0;
  bool _hasAskedForDialog = false;
  Connection _dialogClosed;

  FIELDS(BaseState, _loadingScreenDuration, _developerMenuAssetReference, _fpsCounterAssetReference)
};

}  // namespace Corvane::World
