/*
 * Declares a desk whose private actions send requests and whose On methods take the answers, with
 * the preferences as the memory between runs.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/showroom/PackTile.h"

namespace Corvane::Showroom {

/// Tries the phone through the plug-ins, as the game's managers do, and shows what it answers and was last told.
class PhoneDesk : public Component {
 protected:
  void Started() override;
  void Update() override;
  void ApplicationPaused(bool isPaused) override;

 private:
  void OpenStore();
  void ListenToOthers();
  void Say(const std::string& news);
  // Changes the stored ownership as well as the tiles.
  void SetStage(const Text& packId, PackTile::Stage stage);

  void OnStoreDataLoad(const Text& json);
  void OnBuyComplete(const Text& json);
  void OnBuyPending(const Text& json);
  void OnBuyFail(const Text& json);
  void OnRefund(const Text& packId);
  void OnVideoClosed(const Text& json);

  Task<> PlayLoadingScreen();
  void WatchVideo();
  void WatchAd();
  void AskForMicrophone();
  void AskForReview();
  void AskForConsent();

  Ref<Label> _news;
  Ref<Label> _told;
  // In seconds; at 2, the bar is half full after one second.
  float _loadingSeconds = 2;

  Shared<Enterprise::IPreferences> _preferences;
  // Holds what each Add in OpenStore and ListenToOthers returned, for as long as the desk lives.
  std::vector<Connection> _connections;

  FIELDS(Component, _news, _told, _loadingSeconds)
};

}  // namespace Corvane::Showroom
