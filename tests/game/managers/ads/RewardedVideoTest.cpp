/*
 * Follows a rewarded video from the request to its result, and checks the offer that a button
 * receives. ShowVideo takes the caller and its callback, ShowVideoClip starts the clip, and an
 * event from the phone or a time limit ends it, after which the callback is told the status.
 * Count, cooldown, loaded ad and configuration together decide the offer. Wait, Pause and
 * Clock::Sleep pass time in different ways, and several tests depend on which one is used.
 */
#include "engine/core/Clock.h"
#include "engine/run/MainLoop.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GameAdManager.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/monetization/ads/VideoAdManager.h"
#include "game/states/SceneSM.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace RewardedVideoTest {

using namespace Testing;
using Status = VideoAdStatus;
using Availability = VideoAdAvailabilityStatus;

constexpr VideoAdPlacementId Slot = VideoAdPlacementId::CharacterSlot;
constexpr const char* Rewarded = R"({"result": "completed", "reward": true, "adProvider": "acme"})";

/// The game for a user who sees ads: two videos a day for a character slot, ten minutes apart. The test stands in for
/// the dialog.
struct Stage : TestGame {
  // The text in ext is put between braces, so it must be a list of JSON members or empty. pUCa is
  // the cap that applies once ads are switched off, 7 in place of the 2 in dC.
  explicit Stage(const std::string& ext = "")
      : TestGame({.Configuration = R"({"activeEventGroups": ["ads"], "ext": {)" + ext +
                                   R"(}, "cq": {"rvc": {"csc": {"dC": 2, "c": 10, "pUCa": 7}}}})",
                  .Prepare = [](auto& phone) { phone.Provide("getAdManager").DefineConstant("isAdsEnabled", true); }}) {
    Prepare();
  }
  // Tests that restart the game call this again, so that the new run has its blank dialog, a live
  // button and a registration. Registering calls the delegate at once, so Offer is filled from the
  // start.
  void Prepare() {
    Replace(SceneSM::NativeDialog::VideoAdNativeDialogState,
            Build(R"({"components": [{"is": "BlankState"}]})")->GetComponent<BaseState>());
    Button = SceneObject::Create("Button");
    GetVideos()->RegisterAndTriggerVideoAvailabilityDelegate(Slot, Button, [this](auto offer) { Offer = offer; });
  }
  Shared<GameVideoAdManager> GetVideos() const { return (*this)->GetGameVideoAdManager(); }

  void Ask(Ref<Object> caller, const std::string& name) {
    // Every report is appended, so one comparison shows who was told, in which order and how
    // often. The provider is empty when the video was cancelled, timed out or gave no reward.
    const auto hear = [=, this](const Text& provider, VideoAdPlacementId, Status status) {
      Heard += name + ":" + ToString(status) + ":" + provider.ToString() + " ";
    };
    GetVideos()->ShowVideo(Slot, hear, caller);
  }
  void Begin() {
    // The blank dialog starts no clip, so the test does it right after the request.
    Ask(Button, "button");
    (*this)->GetVideoAdManager()->ShowVideoClip(Slot);
  }
  void Watch() {
    Begin();
    Receive("_OnRewardedAdClosed", Rewarded);
    // With the next ad loaded, what is offered afterwards depends on cap and cooldown and not on a
    // missing ad.
    Receive("_OnRewardedAdLoaded");
  }
  // Reading also empties the record, so each check sees just what came since the one before.
  std::string TakeHeard() { return std::exchange(Heard, ""); }

  Ref<SceneObject> Button;
  GameVideoAdManager::VideoAdTypeDescriptor Offer;
  std::string Heard;
};

bool Holds(const std::string& text, const char* part) { return text.find(part) != text.npos; }

TEST("A video reports to the one caller, once, and to nobody when that one is gone") {
  Stage stage;
  stage.Ask(stage.Button, "first");
  // The first request is still open, so this one is dropped and its callback isn't called.
  stage.Ask(stage.Button, "second");
  stage.Settle();
  const auto dialog = stage.GetMachine()->GetHighestActiveLayerState();
  CHECK(dialog->GetStateData().As<RewardedVideoStateData>()->VideoAdPlacementId == Slot);
  stage->GetVideoAdManager()->ShowVideoClip(Slot);
  Receive("_OnRewardedAdClosed", Rewarded);
  // The repeated result and the late cancel must neither report again nor count a second video.
  Receive("_OnRewardedAdClosed", Rewarded);
  Receive("_NativeDialogCancelled");
  CHECK(stage.TakeHeard() == "first:Success:acme ");
  CHECK(stage.GetVideos()->GetCurrentVideoTriesLeft(Slot) == 1);

  const Ref<SceneObject> gone = SceneObject::Create("Gone");
  stage.Ask(gone, "gone");
  stage->GetVideoAdManager()->ShowVideoClip(Slot);
  // The caller goes while its clip is on. The result then has nobody to go to, but it must still
  // end the video, or the next request would be dropped.
  DestroyNow(gone);
  Receive("_OnRewardedAdClosed", Rewarded);
  stage.Begin();
  // Clears earlier requests, so that the load found below can come only from the cancel.
  TakeTold();
  Receive("_NativeDialogCancelled");
  CHECK(stage.TakeHeard() == "button:NativeCancel: ");
  CHECK(TakeTold("loadRewardedAd") != "");  // nothing has paused the game, whose return would ask for the next one
}

TEST("A video that ends without its reward isn't counted, and one that never answers is given up") {
  Stage stage;
  stage.Begin();
  Receive("_OnRewardedAdClosed", R"({"result": "completed"})");
  CHECK(stage.TakeHeard() == "button:NoReward: ");

  stage.Begin();
  // After a return from a pause the phone has about 5 seconds to answer: nothing at 4.8, given up
  // at 5.1. The 6 seconds before the pause don't count towards it.
  Wait(6);
  stage.Pause(30);
  // An unreadable answer is logged as one error and doesn't end the video, which goes on waiting.
  Receive("_OnRewardedAdClosed", "{broken");
  CHECK(TakeErrors().size() == 1);
  Wait(4.8);
  CHECK(stage.TakeHeard() == "");
  Wait(0.3);
  // A reward that arrives after the time limit is neither reported nor counted.
  Receive("_OnRewardedAdClosed", Rewarded);
  CHECK(stage.TakeHeard() == "button:TimeOut: ");

  // A phone that forgets the request never sends the game to sleep.
  stage.Begin();
  // Without a pause the limit is longer: 59 seconds pass quietly, and by 61 the video is given up.
  Wait(59);
  CHECK(stage.TakeHeard() == "");
  Wait(2);
  CHECK(stage.TakeHeard() == "button:TimeOut: ");

  // The limit is also one of frames, which take longer on a slow device.
  stage.Begin();
  stage.Pause();
  // The 10 seconds alone exceed the 5, yet the video is held through 150 frames and given up on
  // the next. Sleep passes time without frames, which keeps the two limits apart.
  Clock::Sleep(10);
  Step(150);
  CHECK(stage.TakeHeard() == "");
  Step();
  CHECK(stage.TakeHeard() == "button:TimeOut: ");
  // Despite its name the method returns how many videos have been counted, and none of the four so
  // far brought a reward in time.
  CHECK(stage.GetVideos()->GetCurrentVideoTriesLeft(Slot) == 0);

  // While it is on, the game sleeps, however long that is.
  stage.Begin();
  MainLoop::SetIsCovered(true);
  // This is longer than the 60 seconds of the limit without a pause, but covered time isn't held
  // against the video.
  Wait(61);
  MainLoop::SetIsCovered(false);
  Receive("_OnRewardedAdClosed", Rewarded);
  CHECK(stage.TakeHeard() == "button:Success:acme ");
}

TEST("A video that meets another of the phone's dialogs is off at once, and the next one comes") {
  Stage stage;
  stage.GetMachine()->QueueStateChange(SceneSM::NativeDialog::RateThisAppNativeDialogState);
  stage.Ask(stage.Button, "late");
  // There is no step between the request and this check, so the refusal is reported from within
  // ShowVideo.
  CHECK(stage.TakeHeard() == "late:NativeCancel: ");
  CHECK(!stage.GetVideos()->IsVideoUnderWay());
}

TEST("A caller that fails keeps neither the dialog from hearing of the end nor the next video from coming") {
  Stage stage;
  stage.GetVideos()->ShowVideo(
      Slot, [](auto...) { throw InvalidOperationError("no room"); }, stage.Button);
  const Connection dialog =
      stage->GetVideoAdManager()->OnVideoClipCompletion.Add([&](auto...) { stage.Heard += "dialog "; });
  stage->GetVideoAdManager()->ShowVideoClip(Slot);
  Receive("_OnRewardedAdClosed", Rewarded);
  // The exception from the callback ends up as a logged error and doesn't escape through Receive.
  ExpectError("no room");

  stage.Watch();
  CHECK(stage.TakeHeard() == "dialog button:Success:acme ");
}

TEST("Cap and cooldown survive a restart; local midnight resets the count, not the cooldown") {
  // 21:44 UTC is 23:44 local time, 16 minutes before midnight. The clock has to be set before the
  // game starts.
  Clock::UseVirtual(DateTime(2026, 1, 1, 21, 44, 0, DateTimeKind::Utc), 1.0 / 60, TimeSpan::FromHours(2));
  Stage stage;
  CHECK(stage.Offer.Availability == Availability::UnavailableDueToNoFill);
  Receive("_OnRewardedAdLoaded");
  CHECK(stage.Offer.Availability == Availability::Available);

  PostedEvents events;
  stage.Watch();
  // The event names what now withholds the offer. After the second video both cooldown and cap
  // apply, and the cap is the one named.
  CHECK(Holds(events.Take(), R"("p1":"character-slot","p2":"on-cooldown")"));
  stage.Pause(10 * 60);
  Step();
  CHECK(stage.Offer.Availability == Availability::Available);
  // It is 23:54 here, so the cooldown runs until 00:04 while the count is cleared at 00:00.
  stage.Watch();
  CHECK(Holds(events.Take(), "daily-cap-reached"));

  stage.KillAndRestart();
  stage.Prepare();
  Receive("_OnRewardedAdLoaded");
  CHECK(!stage.GetVideos()->CanVideoBeShown(Slot));
  stage.Pause(7 * 60);
  Step();
  // At 00:01 the count is new, so CanVideoBeShown agrees, but it doesn't look at the cooldown. The
  // offer does, and stays unavailable until 00:04.
  CHECK(stage.GetVideos()->CanVideoBeShown(Slot));
  CHECK(stage.Offer.Availability == Availability::Unavailable);
  stage.Pause(3 * 60);
  Step();
  CHECK(stage.Offer.Availability == Availability::Available);

  // This is about 1157 days ahead. The video leaves a cooldown that lies far in the future once
  // the clock is set back, and such a one must not block the offer.
  Clock::Sleep(1e8);  // while the tablet's date is wrong
  stage.Watch();
  Clock::Sleep(-1e8);
  Step();
  CHECK(stage.Offer.Availability == Availability::Available);
}

TEST("A user without ads has the paid limits, and the count begins anew when the ads come back") {
  Stage stage;
  stage.Watch();
  Receive("_OnAdsEnabled", "false");
  CHECK(stage.GetVideos()->GetVideoCap(Slot) == 7);
  // This is the number of videos counted, so the one already watched is kept when the cap becomes
  // 7, and it drops to 0 when the ads return.
  CHECK(stage.GetVideos()->GetCurrentVideoTriesLeft(Slot) == 1);
  Receive("_OnAdsEnabled", "true");
  CHECK(stage.GetVideos()->GetCurrentVideoTriesLeft(Slot) == 0);

  ReceiveConfiguration(R"({"cq": {}})");
  // A configuration that says nothing about the slot still gives a cap of 2. A dC of 0 turns off
  // this slot and leaves the others alone.
  CHECK(stage.GetVideos()->GetVideoCap(Slot) == 2);
  ReceiveConfiguration(R"({"cq": {"rvc": {"csc": {"dC": 0}}}})");
  CHECK(!stage.GetVideos()->IsVideoPositionEnabled(Slot));
  CHECK(stage.GetVideos()->IsVideoPositionEnabled(VideoAdPlacementId::Scene));
}

TEST("A new player is offered nothing until the silence has passed, and then with the last label that was named") {
  // The slot is listed twice with a null between: the null must be skipped, and the later label
  // wins.
  Stage stage(R"("rVC": {"iST": 600, "iSSs": 1},
    "aAPCs": [{"pId": "character-slot", "lT": "caru"}, null, {"pId": "character-slot", "lT": "caru_ad"}])");
  TakeTold();
  // The second call comes while the first request is unanswered and must not send another.
  for (int i = 0; i < 2; ++i) stage->GetVideoAdManager()->TryLoadFirstRewardedVideoAd();
  CHECK(TakeTold("loadRewardedAd") == "getAdManager.loadRewardedAd()");
  Receive("_OnRewardedAdLoaded");
  // An ad is loaded, so it is the silence that withholds the offer, and the status isn't the one
  // for a missing ad.
  CHECK(stage.Offer.Availability == Availability::Unavailable);

  // The 600 seconds equal iST, and a second session begins as well. The new run then requests an
  // ad without being told to.
  stage.Restart(600);
  stage.Prepare();
  CHECK(TakeTold("loadRewardedAd") != "");
  Receive("_OnRewardedAdLoaded");
  CHECK(stage.Offer.Availability == Availability::Available);
  CHECK(stage.Offer.VideoButtonStyle == VideoButtonStyle::CaruAdLabel);

  // With its button gone the delegate is no longer called, so the clip leaves Offer as it was.
  DestroyNow(stage.Button);
  stage->GetVideoAdManager()->ShowVideoClip(Slot);
  Step();
  CHECK(stage.Offer.Availability == Availability::Available);
}

}  // namespace RewardedVideoTest
