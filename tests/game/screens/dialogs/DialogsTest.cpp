/*
 * Shows dialogs in a running TestGame, taps their buttons by name and checks where the game goes
 * next. GetFrontName tells which state is in front; StartupState there means that the dialog has
 * closed. What the game asked of the phone is read with TakeTold, which gives an empty text when
 * there was no such call. States change over some time, so Settle or a wait comes between a tap
 * and the check of its result.
 */
#include "engine/graphics/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/platform/plugins/Publishing.h"
#include "game/presentation/dialogs/PopupStateData.h"
#include "game/presentation/dialogs/UrlOpener.h"
#include "game/screens/dialogs/Notices.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace DialogsTest {

using namespace Testing;

TEST("a pop-up shows the button of its type, and runs one of its two actions") {
  const struct {
    PopupStateType Type;
    const char* Button;
    const char* Outcome;
  } cases[] = {{PopupStateType::Warning, "PopupAccept", "accepted"},
               {PopupStateType::InfoOneButton, "PopupOk", "accepted"},
               {PopupStateType::InfoNoButton, "PopupClose", "cancelled"}};

  TestGame game;
  for (const auto& row : cases) {
    // The actions append to it, so running both, or one of them twice, would show as a longer
    // text.
    std::string outcome;
    const auto data = MakeShared<PopupStateData>();
    data->PopupType = row.Type;
    data->AcceptAction = [&] { outcome += "accepted"; };
    data->CancelAction = [&] { outcome += "cancelled"; };
    game.Show(SceneSM::Dialog4::PopupState, data);
    // The type without a button must have neither of these two; it is closed with PopupClose
    // instead.
    for (const std::string name : {"PopupAccept", "PopupOk"}) CHECK(bool(Scene::Find(name)) == (name == row.Button));
    game.Tap(row.Button);
    game.Settle();
    CHECK(outcome == row.Outcome);
    CHECK(game.GetFrontName() == "StartupState");
  }

  game.Show(SceneSM::Dialog4::VideoErrorPopupState, MakeShared<VideoErrorPopupStateData>("Oh", "No room."));
  // Back must not close this one, since its button is still needed right after.
  game.PressBack();
  game.Settle();
  game.Tap("VideoErrorOk");
  game.Settle();
  CHECK(game.GetFrontName() == "StartupState");
}

TEST("only web addresses leave the game, and only with a network") {
  // The scheme counts in capitals too, while a path to a file, a text like a command's option and
  // an empty one are refused.
  const struct {
    const char* Url;
    bool IsOnline, Opens;
  } cases[] = {{"https://a.example/b", true, true},
               {"HTTP://a.example", true, true},
               {"file:///etc/passwd", true, false},
               {"--help", true, false},
               {"", true, false},
               {"https://a.example/b", false, false}};

  TestGame game;
  for (const auto& row : cases) {
    CAPTURE(row.Url);
    game.SetIsOnline(row.IsOnline);
    Wait(1.1);
    UrlOpener::TryOpenUrl(row.Url, "eula");
    game.Settle();
    CHECK(TakeTold("openUrl").empty() != row.Opens);
    // A refused address brings up the same state as a missing network, so exactly one of the two
    // happens: the phone opens the address or this state comes.
    CHECK((game.GetFrontName() == "NoInternetState") != row.Opens);
    // Clears the dialog layer, so that the next row doesn't find the state of this one.
    game.Show(SceneSM::Dialog4::DefaultState);
  }

  // Set before the restart, because the game has to start with this store.
  game.Phone.StoreGroup = "chinageneral";
  game.Restart();
  UrlOpener::TryOpenUrl("https://a.example", "eula");
  CHECK(TakeTold("showNativeHtml") == "showNativeHtml(eula)");
  // In this store group the second argument names the page to show. Without it there is nothing to
  // show, and the call throws.
  CHECK_THROWS_AS(UrlOpener::TryOpenUrl("https://a.example"), NotImplementedError);
}

TEST("the Chinese stores have sprites and objects of their own") {
  const std::pair<const char*, std::string> stores[] = {{"googleplay", "art/ui/icon-star shown"},
                                                        {"chinageneral", "art/ui/icon-heart hidden"}};
  for (const auto& [store, expected] : stores) {
    // Makes the second row ask the phone again instead of going on with the store of the first.
    Publishing::Reset();
    Native::Phone::Get().GetActivity()->DefineConstant("getStoreGroup", store);
    const auto badge = Build(R"({ "components": [{ "is": "Image" },
      { "is": "CNSpriteSwitchController", "targetImage": "#", "defaultSprite": "art/ui/icon-star", "cnSprite": "art/ui/icon-heart" },
      { "is": "CNVisibilityController", "visibleForRow": true, "visibleForCnIos": true }] })");
    CHECK(badge->GetComponent<Image>()->GetSprite()->GetName() + (badge->IsActive() ? " shown" : " hidden") ==
          expected);
  }
}

TEST("four stars lead through the gate to the store's review, two do not") {
  TestGame game;
  PostedEvents events;
  const auto ask = [&] {
    game.Show(SceneSM::NativeDialog::RateThisAppNativeDialogState,
              MakeShared<GamePopUpManager::RateUsPopupStateData>("GameplayState", game.GetMachine()->GetLayerState(0)));
  };
  ask();
  game.Tap("Star2");
  game.Tap("RateUsClose");  // too early
  // After a second the same button that was tapped in vain above does close the question.
  Wait(1);
  CHECK(game.GetFrontName() == "RateThisAppNativeDialogState");
  game.Tap("RateUsClose");
  game.Settle();
  CHECK(game.GetFrontName() == "StartupState");
  CHECK(events.Take().find(R"("p1":"close","p5":"2")") != std::string::npos);

  ask();
  game.Tap("Star4");
  Wait(1.5);
  CHECK(game.GetFrontName() == "ParentalGateState");
  // The fourth star alone must not start the review; first the gate wants its keys.
  CHECK(TakeTold("launchInAppReview") == "");
  for (const char* key : {"Key1", "Key9", "Key8", "Key0"}) game.Tap(key);
  CHECK(TakeTold("launchInAppReview") != "");

  game.KillAndRestart();
  // Both questions were counted, and the number has survived the end of the process.
  CHECK(Current::UserData()->RateUsPopUpData->PopUpShowCount == 2);
  // Emptied, so that the date checked at the end can come only from the third question.
  Current::UserData()->RateUsPopUpData->LastTimeShown = {};
  ask();
  game.KillAndRestart();  // over the question
  // The game was killed with the question still open, so the date must have been saved when it was
  // shown and not when it was closed.
  CHECK(Current::UserData()->RateUsPopUpData->LastTimeShown.GetYear() == 2026);
}

TEST("a return to the foreground ends the state behind an ad, but not that behind a rewarded video") {
  TestGame game;
  game.Show(SceneSM::NativeDialog::InterstitialNativeDialogState, MakeShared<InterstitialStateData>("A", "B"));
  Step(2);
  CHECK(TakeTold("showInterstitial") != "");
  game.Pause();
  game.Settle();
  CHECK(game.GetFrontName() == "StartupState");

  game.Show(SceneSM::NativeDialog::VideoAdNativeDialogState,
            MakeShared<RewardedVideoStateData>(VideoAdPlacementId::Scene));
  CHECK(TakeTold("showRewardedAd") != "");
  // The outcome of a rewarded video is still to come, so a return alone must not end the wait for
  // it.
  game.Pause();
  Wait(1);
  CHECK(game.GetFrontName() == "VideoAdNativeDialogState");
  // Seven seconds after the return the state gives up by itself, so a silent phone can't hold the
  // game forever.
  Wait(6);  // the phone never tells the outcome
  CHECK(game.GetFrontName() == "StartupState");
}

}  // namespace DialogsTest
