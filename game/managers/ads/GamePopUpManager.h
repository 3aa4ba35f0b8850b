#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/states/SceneStateMachine.h"
#include "game/states/StateData.h"

namespace Corvane::Enterprise {
class InterstitialAdManager;
class PopUp;
class PopUpManager;
}  // namespace Corvane::Enterprise

namespace Corvane::World {

class GameAdManager;

/// Opens the game's two pop-ups where the rules allow: the interstitial by itself between two screens, the question for
/// a rating when a screen asks. One is open at a time.
class GamePopUpManager : public SharedObject {
 public:
  struct RateUsPopupStateData : StateData {
    RateUsPopupStateData(Text previousStateName, Shared<LayerState> currentLayerState)
        : PreviousStateName(std::move(previousStateName)), CurrentLayerState(std::move(currentLayerState)) {}

    Text PreviousStateName;
    Shared<LayerState> CurrentLayerState;
  };

  Event<> OnBeforeInterstitialShow;

  static bool GetDeveloperMenuForceDisableRateUsPopup() { return s_developerMenuForceDisableRateUsPopUp; }
  static void SetDeveloperMenuForceDisableRateUsPopup(bool disable) {
    s_developerMenuForceDisableRateUsPopUp = disable;
  }

  /// For the developer menu: so many more active days since the installation, for those who ask for a rating.
  int DevMenuRateUsPopUpSkipDays = 0;

  /// In a store group without interstitials, their two managers are none.
  GamePopUpManager(Ref<StateMachineManager> stateMachineManager,
                   const Shared<InterstitialAdManager>& interstitialAdManager, Shared<PopUpManager> popUpManager,
                   Shared<GameAdManager> gameAdManager, Ref<PopUp> interstitialPopup, Ref<PopUp> rateThisAppPopUp);

  /// Whether none is open.
  bool CanShowPopUps() const { return !_openedPopUp; }
  /// True when its dialog has been queued.
  bool TryShowRateUsPopUp(Shared<SceneStateMachine::State> previousState, Shared<SceneStateMachine::State> currentState,
                          Shared<LayerState> currentLayerState, bool allowOnTransitionFromWorldMap);
  /// The game's own conditions: nothing else wants the player's attention, and it was not asked too often.
  bool CanShowRateThisApp(const Text& previousStateName, bool allowOnTransitionFromWorldMap) const;

 private:
  static constexpr int MostRateUsShows = 3;
  static constexpr double HoursBetweenRateUsShows = 24;

  void TryToAutoOpenPopUp(const Text& previousStateName, const Text& currentStateName);
  void OnAfterStateEnter(const Shared<LayerState>& layer, const Shared<SceneStateMachine::State>& state);
  void OnAfterStateExit(const Shared<LayerState>& layer, const Shared<SceneStateMachine::State>& state);

  static inline bool s_developerMenuForceDisableRateUsPopUp = false;

  Ref<StateMachineManager> _stateMachineManager;
  Shared<PopUpManager> _popUpManager;
  Shared<GameAdManager> _gameAdManager;
  Ref<PopUp> _interstitialPopup;
  Ref<PopUp> _rateThisAppPopUp;
  Ref<PopUp> _openedPopUp;
  int _checkedFrameCount = -1;
};

}  // namespace Corvane::World
