#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class ICrossPromoPlugin {
 public:
  virtual ~ICrossPromoPlugin() = default;
};

/// The wall of the publisher's other games, and the screens that welcome a player from one of them.
class CrossPromoPlugin : public Component, public ICrossPromoPlugin {
 public:
  Event<> OnWelcomeScreenOpened;
  Event<Text> OnWelcomeScreenClosed;
  Event<Text> OnAppInstalled;
  Event<Text> OnGameWallAdsLoaded;
  Event<Text> OnGameWallAdClosed;

  void LoadGameWallIconAds();
  void ShowGameWallIconAd(const Text& adId);

 private:
  static constexpr const char* Getter = "getHubMapPlugin";

  // The phone's messages.
  void _OnWelcomeScreenOpened();
  void _OnWelcomeScreenClosed(const Text& target);
  void _OnAppInstalled(const Text& appId);
  void OnGameWallIconAdsLoaded(const Text& icons);
  void OnGameWallIconAdClosed(const Text& adId);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
