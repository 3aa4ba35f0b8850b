#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/screens/locks/LockedSceneOverlayComponent.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/TestPhone.h"
#include "tests/support/Town.h"

namespace Testing {

/// The town with a store that sells every shipped pack, and a video that is ready.
struct Resort : Town {
  static constexpr const char* Valley = "Scene-SnowValley-Background";
  static constexpr const char* Lane = "Scene-BoutiqueLane-Background";

  struct Options {
    /// Of the subscription's test: "A" has packs, "B" packs and the club, "C" only the club.
    std::string Group = "A";
    /// Further members of the remote configuration's game section.
    std::string Sections;
    std::string StoreGroup = "googleplay";
    bool HasVideo = true;
  };

  Resort() : Resort(Options()) {}
  explicit Resort(const Options& options) : Town(Configure(options)) {
    LetStoreAnswer();
    if (options.HasVideo) Receive("_OnRewardedAdLoaded");
  }

  Ref<MapComponent> GetMap() const { return GetSession()->GetMap(); }
  Ref<LockedSceneOverlayComponent> GetOverlay() const { return GetLocation()->GetLockedSceneOverlayComponent(); }
  static bool Shows(std::string_view path) { return Scene::Find(path) != nullptr; }
  static Ref<RectTransform> GetRect(std::string_view path) {
    REQUIRE(Shows(path));
    return Scene::Find(path)->GetTransform().As<RectTransform>();
  }

  void LookAt(float x) {
    GetMap()->GetCameraDragComponent()->ScrollTo(x);
    Wait(0.3);
  }
  void Click(std::string_view path) {
    Tap(path);
    Settle();
  }

  /// Of a video that has begun. The next one is ready afterwards.
  void EndVideo(bool wasWatched) {
    REQUIRE(GetFrontName() == "VideoAdNativeDialogState");
    Receive("_OnRewardedAdClosed", Format(R"({{"result":"completed","reward":{0}}})", wasWatched ? "true" : "false"));
    Settle();
    Receive("_OnRewardedAdLoaded");
  }

  void CompletePurchase(const Text& suffix) {
    Town::CompletePurchase(suffix);
    Settle();
  }

  /// How many of the events since the last look hold this text.
  int TakeCount(std::string_view text) {
    const std::string lines = Events.Take();
    int count = 0;
    for (size_t at = lines.find(text); at != lines.npos; at = lines.find(text, at + 1)) ++count;
    return count;
  }

  PostedEvents Events;

 private:
  static Setup Configure(const Options& options) {
    std::string document = Assets::Load<TextAsset>("phone/server")->GetText();
    const std::string empty = R"("cq": {})";
    document.replace(document.find(empty), empty.size(),
                     R"("activeEventGroups": ["ads", "video-offers"], "cq": {)" + options.Sections +
                         (options.Sections.empty() ? "" : ",") +
                         R"("videoPlaybackConfiguration": {"videoPlaybackEnabled": false},)"
                         R"("subscriptionAbTestConfiguration": {"subscriptionAbTestType": ")" +
                         options.Group + "\"}}");
    return {.Configuration = document, .StoreGroup = options.StoreGroup, .Prepare = [](Native::Phone& phone) {
              phone.Provide("getAdManager").DefineConstant("isAdsEnabled", true);
            }};
  }
};

}  // namespace Testing
