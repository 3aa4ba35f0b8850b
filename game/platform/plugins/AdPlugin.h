#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Full-screen ads, and whether this user sees ads at all.
class IAdPlugin {
 public:
  Event<bool> OnAdsEnabledChanged;
  /// True when one is loaded, false when one was closed.
  Event<bool> OnInterstitialAdStatusChanged;

  virtual ~IAdPlugin() = default;

  /// The phone is asked once; after that its messages tell of changes.
  virtual bool GetAdsEnabled() = 0;
  virtual void LoadInterstitialAd() = 0;
  virtual void ShowInterstitialAd() = 0;
};

/// IAdPlugin on the phone.
class AdPlugin : public Component, public IAdPlugin {
 public:
  /// With the ad's id.
  Event<Text> OnOfflineBannerAdClicked;
  Event<int> OnBannerAdHeightChanged;
  Event<int> OnBannerAdWidthChanged;

  bool GetAdsEnabled() override;
  void LoadInterstitialAd() override;
  void ShowInterstitialAd() override;

  void SetBannerAdVisible(bool visible);
  void SetBannerAdPosition(int position);

  static constexpr const char* Getter = "getAdManager";

 private:
  // The phone's messages.
  void _OnAdsEnabled(const Text& flag);
  void _SetBannerAdHeight(const Text& pixels);
  void _SetBannerAdWidth(const Text& pixels);
  void _OnOfflineBannerAdClicked(const Text& adId);
  void _OnInterstitialAdLoaded();
  void _OnInterstitialAdClosed();

  std::optional<bool> _adsEnabled;

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
