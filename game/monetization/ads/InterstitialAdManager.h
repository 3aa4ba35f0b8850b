#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class AdManager;
class IAdPlugin;
class IDialogsPlugin;

/// The names of the screen that is left and of the one that is entered.
struct ScreenTransition {
  Text From;
  Text To;

  std::string ToString() const { return "[" + From.ToString() + " -> " + To.ToString() + "]"; }
  bool operator==(const ScreenTransition&) const = default;
};

/// Keeps one full-screen ad loaded, shows it between two screens, and reports the occasions that were missed.
class InterstitialAdManager : public SharedObject {
 public:
  /// True when the phone has loaded one, false when it has closed one.
  Event<bool> InterstitialAvailabilityChanged;

  InterstitialAdManager(Ref<IAdPlugin> adPlugin, Ref<IDialogsPlugin> dialogsPlugin, Shared<AdManager> adManager);

  bool GetAdReady() const;
  /// Also ends the wait for a load. Until then, one that the phone never answers is not asked for again.
  void SetAdReady(bool isReady);
  /// Is asked before every load.
  void SetCanPrepare(std::function<bool()> canPrepare) { _canPrepare = std::move(canPrepare); }
  bool CanPrepare() const { return _canPrepare && _canPrepare(); }
  /// Absent when one is ready.
  Text CannotShowReason() const { return GetAdReady() ? nullptr : "not-ready"; }

  /// Whether one is ready or not. HideInterstitial follows, however it ends.
  void ShowInterstitial(const ScreenTransition& transition);
  void HideInterstitial();

  /// Not when it is the same as the last.
  void ReportOpportunityMissReason(const ScreenTransition& transition, const Text& reason);
  void ResetLastMissOpportunity();

 private:
  void OnUpdate();
  void HandleInterstitialAdStatusChanged(bool ready);
  void OnNativeDialogCanceled();

  Shared<AdManager> _adManager;
  Ref<IAdPlugin> _adPlugin;
  Ref<IDialogsPlugin> _dialogsPlugin;
  std::function<bool()> _canPrepare;
  ScreenTransition _screenTransition;
  ScreenTransition _lastOpportunityMissScreenTransition;
  Text _lastOpportunityMissReason;
  bool _adPreparing = false;
  bool _adReady = false;
  bool _adShown = false;
  Connection _dialogCanceled;
};

}  // namespace Corvane::Enterprise
