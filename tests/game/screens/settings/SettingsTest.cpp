/*
 * Drives the settings screen through its visible controls and checks what reaches the mixer, the
 * posted events, the clipboard and the saved games. Each test has a TestGame of its own, opens
 * SettingsState, taps objects by name or path, and lets time run with Step, Wait or Settle before
 * it looks. Three tests also restart the game, to check what was saved or to make a changed phone
 * setup count.
 */
#include "engine/assets/Assets.h"
#include "engine/audio/AudioMixer.h"
#include "engine/device/Clipboard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Label.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/screens/settings/SettingsControls.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestPhone.h"

namespace SettingsTest {

using namespace Testing;

void OpenPage(TestGame& game, const char* page) {
  game.Show(SceneSM::Dialog::SettingsState);
  game.Tap(page);
  Step();
}

/// In the row that says so.
Ref<SettingsToggle> FindSwitch(const std::string& words) {
  // The label is matched by its whole text and the toggle is looked up among its parents, so the
  // words must be those shown in the current language. Callers use the result unchecked.
  for (const Ref<Label>& label : Scene::FindComponents<Label>()) {
    if (label->GetText() == words) return label->GetComponentInParent<SettingsToggle>();
  }
  return nullptr;
}

TEST("each sound switch changes its own half of the mixer, and holds after a restart") {
  TestGame game;
  PostedEvents events;
  const auto press = [&](const char* words) { game.Tap(FindSwitch(words)->GetOwner()->GetPath()); };
  const auto heard = [] {
    Wait(0.4);
    std::string groups;
    for (const std::string name : {"music", "effects"}) {
      // The order is fixed and a space follows each name: with both groups audible the result
      // would be "music effects ", with both silent it is empty.
      if (Assets::Load<AudioMixerGroup>("sounds/mixer/" + name)->GetGain() > 0.01f) groups += name + " ";
    }
    return groups;
  };
  OpenPage(game, "Options");
  press("Music");
  CHECK(events.Take().find(R"("p1":"music","p2":"off")") != std::string::npos);
  CHECK(heard() == "effects ");
  press("Sounds");
  CHECK(heard() == "");
  press("Music");
  CHECK(heard() == "music ");

  game.Restart();
  // The mixer is read before the page is opened again, so the saved choice has to be applied
  // without the help of the settings screen.
  CHECK(heard() == "music ");
  OpenPage(game, "Options");
  CHECK(FindSwitch("Music")->IsChecked());
  CHECK(!FindSwitch("Sounds")->IsChecked());
}

TEST("a row runs from the side where its language begins") {
  const auto getX = [](const char* part) { return Scene::Find(part)->GetTransform()->GetPosition().x; };
  TestGame game;
  OpenPage(game, "Options");
  CHECK(getX("Music/Look/Emblem") < getX("Music/Look/Off"));

  // Arabic runs from right to left, so the same two parts must change sides. The language is set
  // before the restart and the page is opened anew.
  game.Phone.Language = "ar";
  game.Restart();
  OpenPage(game, "Options");
  CHECK(getX("Music/Look/Emblem") > getX("Music/Look/Off"));
}

TEST("store and remote configuration choose the rows") {
  // The first case is the plain setup; the others change only the store group or only the
  // configuration. In the third, the disabled subscription button takes Subscription away.
  const struct {
    TestGame::Setup Setup;
    std::string Shown;
  } cases[] = {{{}, "Contact Subscription "},
               {{.StoreGroup = "chinageneral"}, "PersonalInfo CleanAccount Filing Subscription "},
               {{.Configuration = R"({"pGURL":"https://a.example","cq":{
                    "personalizedRecommendationConfiguration":{"ePRC":true},
                    "manageSubscriptionButtonConfiguration":{"_manageSubscriptionButtonEnabled":false}}})"},
                "Contact Certificate PersonalAds "}};

  TestGame game;
  for (const auto& row : cases) {
    game.Phone = row.Setup;
    game.Restart();
    game.Show(SceneSM::Dialog::SettingsState);
    std::string shown;
    for (const std::string name :
         {"Contact", "PersonalInfo", "CleanAccount", "Filing", "Certificate", "PersonalAds", "Subscription"}) {
      // Hidden rows are searched too, so each name must exist in every case and only IsActive
      // decides. The text follows the order of the names above, not the places on the screen.
      if (Scene::FindAll(name, Inactive::Include).First()->IsActive()) shown += name + " ";
    }
    CHECK(shown == row.Shown);
  }
}

TEST("the help page opens the support centre and stays usable, and copies the user's id with one notice") {
  TestGame game({.Prepare = [](Native::Phone& phone) { phone.GetActivity()->DefineConstant("getUid", "abc"); }});
  OpenPage(game, "Help");
  game.Tap("Questions");
  Wait(0.5);
  CHECK(TakeTold("showCenter") != "");
  CHECK(game.GetFrontName() == "SettingsState");

  game.Tap("CopyUid");
  // The second tap comes while the first notice is still up and must not add another.
  game.Tap("CopyUid");
  CHECK(Clipboard::GetText() == "abc");
  CHECK(Scene::FindAll("Toast").Count() == 1);
  Wait(3);
  CHECK(!Scene::Find("Toast"));
}

TEST("resetting the world asks first; the settings close behind the loading dialog") {
  TestGame game;
  // The object itself is the marker: as long as the lookup returns this very pointer, the world
  // hasn't been reset.
  const auto visit = MakeShared<SavedGame>();
  Current::UserData()->SavedGamePerMap.Set("HouseBackground", visit);
  OpenPage(game, "Options");

  game.Tap("ResetWorld");
  game.Settle();
  // Going back from the question counts as a refusal.
  game.PressBack();
  game.Settle();
  CHECK(Current::UserData()->FindSavedGame("HouseBackground") == visit);

  game.Tap("ResetWorld");
  game.Settle();
  game.Tap("PopupAccept");
  CHECK(Current::UserData()->FindSavedGame("HouseBackground") != visit);
  Wait(1.2);
  CHECK(!Scene::Find("SettingsScreen"));
  // Back must not close the loading dialog: it is still in front after 2.7 seconds of waiting in
  // all, and gives way to StartupState within the next 0.7.
  game.PressBack();
  Wait(1.5);
  CHECK(game.GetFrontName() == "LoadingState");
  Wait(0.7);
  CHECK(game.GetFrontName() == "StartupState");
}

}  // namespace SettingsTest
