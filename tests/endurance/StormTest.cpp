#include <cstdlib>
#include <map>
#include <set>

#include "engine/core/Format.h"
#include "engine/device/Window.h"
#include "engine/run/Script.h"
#include "engine/run/TouchLayer.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/shell/ui/ButtonUI.h"
#include "game/startup/DeepLinkManager.h"
#include "tests/support/TestPhone.h"
#include "tests/support/Town.h"

namespace StormTest {

using namespace Testing;

/// A child who knows the game, and whose screen is small, since films draw every frame.
class Storm : public Town {
 public:
  static constexpr const char* WorldMap = "WorldMapState";

  Storm() { Begin(); }
  void BeginAnew() {
    TakeErrors();
    KillAndRestart();
    ShowFirstScreen();
    Begin();
  }

  static void Play(const std::string& lines) { Script("lines", lines).Play(); }

  /// Until nothing has changed for a second: a door opens first.
  static void Rest() {
    int calmFrames = 0;
    std::string found;
    for (int frames = 0; frames < 5 * 60 && calmFrames < 60; ++frames) {
      Play("");
      ScriptWords none("");
      const ScriptFinding ready = ScriptCondition::Find("ready")(none);
      calmFrames = ready.Holds ? calmFrames + 1 : 0;
      found = ready.Found;
    }
    if (calmFrames == 0) throw ScriptError(found);
  }

  /// Back keys up to the map.
  void Retreat() {
    for (int tries = 0; GetFrontName() != WorldMap; ++tries) {
      if (tries == 6) throw ScriptError("no way back from " + GetFrontName());
      Play("back");
      Rest();
    }
  }

  /// Those whom the creator has made. Else it would be full after a while.
  static void ForgetPeople() {
    const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
    for (const auto& [id, person] : Current::UserData()->Characters.Clone()) {
      if (person->CharacterCustomization->CharacterRecipe->CreatedByUser)
        ManagerSystem::Instance()->GetSaveGameManager()->DeleteCharacter(id, loader);
    }
    loader->Dispose();
  }

  /// Its state, or which place it is.
  std::string NameScreen() const {
    const Ref<GameplayState> place = GetFront().As<GameplayState>();
    return place ? *place->GetMapEntry()->GetId() : GetFrontName();
  }

  /// The buttons that would get a finger, and whether the things of the world would.
  static std::set<std::string> ListWhatTakesFingers() {
    std::set<std::string> names;
    for (const Ref<ButtonUI> button : Scene::FindComponents<ButtonUI>()) {
      const auto area = TouchLayer::FindArea(button->GetOwner());
      const Ref<SceneObject> receiver = area ? TouchLayer::FindReceiver(area->GetCenter()) : nullptr;
      const bool comesAndGoes = button->GetName().ends_with("Banner");
      if (!comesAndGoes && receiver && receiver->GetTransform()->IsChildOf(button->GetTransform()))
        names.insert(button->GetName());
    }
    for (const Ref<PlayerTouchManager> world : Scene::FindComponents<PlayerTouchManager>()) {
      if (world->IsEnabled()) names.insert("the world");
    }
    return names;
  }

 private:
  static void Begin() {
    Window::SetSize(320, 180);
    Play("tutorial tray\ntutorial creator\ntutorial builder\nscroll Home\ntap Home\nwait 3.1");  // it was wrapped up
  }
};

// What is played: each way to a screen, with each disturbance, at each moment.

/// `enter cover`, `enter club` and `enter code`: pages that a test shop has no way to.
const ScriptCommand enterCommand("enter", [](ScriptWords& words) {
  const Ref<BaseState> front =
      BaseState::Of(ManagerSystem::Instance()->GetStateMachineManager()->GetHighestActiveLayerState());
  const std::string page = words.Take("a page");
  if (page == "cover") front->QueueStateChange(SceneSM::Base::CoverPageState, MakeShared<CoverPageStateData>(true));
  if (page == "code") front->QueueStateChange(SceneSM::Dialog4::GiftCodeInputState);
  if (page == "club")
    front->QueueStateChange(SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>());
});

struct Opening {
  std::string Name;
  std::string WayThere;
  std::string Tap;
};

const std::string Gate = "visit WorldMap\ntap Settings\nuntil ready 3\n";
const std::string Settings =
    Gate + "tap Key1\ntap Key9\ntap Key8\ntap Key4\nuntil screen SettingsState 3\nuntil ready 3\n";
const std::string Shop = "visit WorldMap\ntap Shop\nuntil ready 3\n";
const std::string Selector = "visit WorldMap\nscroll DressingStudio\ntap DressingStudio\nuntil ready 3\n";
const std::string Tray = "visit HouseBackground\ntap Buttons/Tray\nuntil ready 3\n";
const std::string Builder = "visit Scene-OwnHouse-Background\ntap Buttons/Builder\nuntil ready 3\n";

const Opening openings[] = {
    {"gate", "visit WorldMap", "tap Settings"},
    {"settings", Gate + "tap Key1\ntap Key9\ntap Key8", "tap Key4"},
    {"question", Settings + "tap Options\nwait 0.3", "tap ResetWorld"},
    {"shop", "visit WorldMap", "tap Shop"},
    {"pack", Shop + "drag 900,100 900,700 0.4\nwait 1", "tap 250,340"},
    {"gift code", Shop, "enter code"},
    {"cover page", "visit WorldMap", "enter cover"},
    {"club page", Selector + "tap 853,380\nuntil screen CharacterCustomizationState 3\nuntil ready 3", "enter club"},
    {"selector", "visit WorldMap\nscroll DressingStudio", "tap DressingStudio"},
    {"creator", Selector, "tap 853,380"},
    {"place", "visit WorldMap\nscroll Home", "tap Home"},
    {"map", "visit HouseBackground", "tap Exit"},
    {"door", "own sunny_shop\nvisit Scene-BoutiqueLane-Background\nscroll to 12", "tap SunnyDoor"},
    {"tray", "visit HouseBackground", "tap Buttons/Tray"},
    {"creator of tray", Tray, "tap AddCharacter"},
    {"builder", "visit Scene-OwnHouse-Background", "tap Buttons/Builder"},
    {"shop of builder", Builder, "tap Tabs/BuilderShop"},
    {"painting", "visit Scene-BeautyStudio-Background", "attend FacePaintingChair"},
    {"dentist", "visit Scene-Doctor-Background", "attend DentistChair"},
};

struct Disturbance {
  std::string Name;
  void (*Come)(Storm& storm);
  /// Whether it can come here at all.
  bool (*Prepare)(Storm& storm) = [](Storm&) { return true; };
  std::string Before = "";   // played before the way there
  std::string Opens = "";    // the dialog that it must bring, on the map at the latest, and that is then closed
  std::string LeadsTo = "";  // the screen that it may lead to
  bool AlwaysLeads = false;
};

bool BeginFilm(Storm&) {
  const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
  if (!recorder->HasStopButtonLocatorBehaviour()) return false;
  if (!recorder->TrySetupTempRecordingFolder()) throw ScriptError("no folder for films");
  recorder->StartCountdown();
  Storm::Play("wait 3.3");
  return recorder->IsRecording();
}

void LoseNetwork(Storm& storm) {
  for (const bool isOnline : {false, true}) {
    storm.SetIsOnline(isOnline);
    Storm::Play("wait 1.2");
  }
}

void FollowLink(Storm&) {
  const auto links = PresentationSystem::Instance()->GetDeepLinkManager();
  links->SetEventIdDbg(std::string("map-") + Town::Home);
  Storm::Play("pause 0:00:05");
  links->SetEventIdDbg(nullptr);
}

void ShowAd(Storm& storm) {
  storm.GetMachine()->QueueStateChange(SceneSM::NativeDialog::InterstitialNativeDialogState,
                                       MakeShared<InterstitialStateData>("GameplayState", Storm::WorldMap));
  Storm::Play("wait 0.5");
  Receive("_OnInterstitialAdClosed");
}

void AskForRating(Storm& storm) {
  const auto layer = storm.GetMachine()->GetHighestActiveLayerState();
  storm.GetMachine()->QueueStateChange(SceneSM::NativeDialog::RateThisAppNativeDialogState,
                                       MakeShared<GamePopUpManager::RateUsPopupStateData>(Storm::WorldMap, layer));
}

const Disturbance disturbances[] = {
    {.Name = "dialog",
     .Come =
         [](Storm& storm) {
           storm.GetFront()->OpenNoInternetState();
           Storm::Rest();
           if (storm.GetFrontName() == "NoInternetState") Storm::Play("back");
         }},
    {.Name = "film",
     .Come = [](Storm&) { VideoRecorderManager::Instance()->HandleStopButtonClicked(); },
     .Prepare = BeginFilm,
     .Opens = "SaveShareState"},
    {.Name = "refund",
     .Come = [](Storm&) { Receive("_OnIapRefundReceived", "com.corvane.klwworld.dress_up"); },
     .LeadsTo = Storm::WorldMap,
     .AlwaysLeads = true},
    {.Name = "club",
     .Come = [](Storm& storm) { storm->GetRefundManager()->HandleSubscriptionDeactivation(); },
     .LeadsTo = Storm::WorldMap,
     .AlwaysLeads = true},
    {.Name = "purchase",
     .Come =
         [](Storm&) {
           Current::UserData()->DidStartBuyingAtLeastOnce = true;
           Storm::CompletePurchase("dream_castle");
         },
     .Before = "lose dream_castle\n",
     .Opens = "IapPurchaseConfirmState"},
    {.Name = "ad", .Come = ShowAd, .Opens = "InterstitialNativeDialogState"},
    {.Name = "rating", .Come = AskForRating, .Opens = "RateThisAppNativeDialogState"},
    {.Name = "pause", .Come = [](Storm&) { Storm::Play("pause 0:00:05"); }},
    {.Name = "network", .Come = LoseNetwork},
    {.Name = "link", .Come = FollowLink, .LeadsTo = Town::Home},
    {.Name = "finger", .Come = [](Storm&) { Storm::Play("finger 1 down 853,300\nwait 0.1\nfinger 1 lost"); }},
};

/// Seconds after the tap that opens the screen, then after the back key that leaves it.
constexpr float momentsOfOpening[] = {0, 0.05f, 0.12f, 0.24f, 0.4f, 0.6f, 0.9f, 2.5f};
constexpr float momentsOfLeaving[] = {0, 0.15f};
constexpr int openingCount = std::size(momentsOfOpening);
constexpr int momentCount = openingCount + std::size(momentsOfLeaving);

/// What takes fingers on each screen that an opening passes while nothing disturbs it.
using Calm = std::map<std::string, std::set<std::string>>;

Calm PlayCalmly(Storm& storm, const Opening& opening) {
  Calm calm;
  for (const std::string& lines : {"own dress_up\n" + opening.WayThere, opening.Tap, std::string("retreat")}) {
    Storm::Play(lines);
    Storm::Rest();
    calm[storm.NameScreen()] = Storm::ListWhatTakesFingers();
  }
  storm.Retreat();
  storm.ForgetPeople();
  calm[Storm::WorldMap] = Storm::ListWhatTakesFingers();
  return calm;
}

void CheckFingers(const Storm& storm, const Calm& calm) {
  const auto usual = calm.find(storm.NameScreen());
  if (usual == calm.end()) return;
  const std::set<std::string> now = Storm::ListWhatTakesFingers();
  for (const std::string& name : usual->second) {
    if (!now.contains(name)) throw ScriptError(Format("{0} of {1} takes no finger", name, usual->first));
  }
}

void PlayDisturbed(Storm& storm, const Opening& opening, const Calm& calm, const Disturbance& disturbance, int moment) {
  Storm::Play("own dress_up\n" + disturbance.Before + opening.WayThere);
  Storm::Rest();
  if (!disturbance.Prepare(storm)) return;
  bool hasOpened = disturbance.Opens.empty();
  const Connection entered = storm.GetMachine()->OnAfterStateEnter.Add(
      [&](const auto&, const auto& state) { hasOpened |= state->GetName() == disturbance.Opens; });

  Storm::Play(opening.Tap);
  if (moment < openingCount) {
    Storm::Play(Format("wait {0}", momentsOfOpening[moment]));
  } else {
    Storm::Rest();
    Storm::Play(Format("retreat\nwait {0}", momentsOfLeaving[moment - openingCount]));
  }
  disturbance.Come(storm);
  Storm::Rest();

  if (storm.GetFrontName() == disturbance.Opens) Storm::Play("back");
  Storm::Rest();
  const std::string screen = storm.NameScreen();
  if (screen != disturbance.LeadsTo && (disturbance.AlwaysLeads || !calm.contains(screen)))
    throw ScriptError("ended on " + screen);
  if (Current::UserData()->ShouldHandleRefund) throw ScriptError("left the world unmended");
  CheckFingers(storm, calm);
  storm.Retreat();
  if (!hasOpened) throw ScriptError("found no " + disturbance.Opens);
  CheckFingers(storm, calm);
  storm.ForgetPeople();
}

TEST("whatever comes over a screen, and whenever, the game goes on") {
  // "builder, refund, 3" plays one combination, "builder" those of a screen, and "" all.
  const char* wanted = std::getenv("STORM");
  constexpr int share = 21;  // one of so many is played otherwise: each time another screen, moment and disturbance
  Storm storm;
  int number = 0;
  for (const Opening& opening : openings) {
    std::optional<Calm> calm;
    for (const Disturbance& disturbance : disturbances) {
      for (int moment = 0; moment < momentCount; ++moment) {
        const std::string name = Format("{0}, {1}, {2}", opening.Name, disturbance.Name, moment);
        if (wanted ? !name.starts_with(wanted) : ++number % share != 0) continue;
        try {
          if (!calm) calm = PlayCalmly(storm, opening);
          PlayDisturbed(storm, opening, *calm, disturbance, moment);
        } catch (const std::exception& fault) {
          FAIL_CHECK(name << ": " << std::string(fault.what()));
          storm.BeginAnew();
        }
      }
    }
  }
}

}  // namespace StormTest
