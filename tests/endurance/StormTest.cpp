#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>
#include <sstream>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/Window.h"
#include "engine/run/TouchLayer.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "tests/endurance/Veteran.h"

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
      const bool comesAndGoes = button->GetName().ends_with("Banner") || button->GetName() == "PrivacyButton";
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
    Current::UserData()->DidStartBuyingAtLeastOnce = true;
    GamePopUpManager::SetDeveloperMenuForceDisableRateUsPopup(true);  // it would ask by itself on another date
    Play("own sunny_shop\ntutorial tray\ntutorial creator\ntutorial builder");
    Play("scroll Home\ntap Home\nwait 3.1");  // it was wrapped up
  }
};

// What is played: each way to a screen, with each interruption, at each moment.

struct Opening {
  std::string Name;
  std::string WayThere;
  std::string Tap;  // opens it
};

/// A file beside this one, whose lines read `NAME: COMMAND;COMMAND...`.
std::vector<std::pair<std::string, std::string>> ReadStormLines(const std::string& file) {
  std::vector<std::pair<std::string, std::string>> lines;
  std::istringstream text(ReadFile("tests/endurance/" + file));
  for (std::string name, commands; std::getline(text, name, ':') && std::getline(text >> std::ws, commands);) {
    std::ranges::replace(commands, ';', '\n');
    lines.emplace_back(name, commands);
  }
  return lines;
}

std::vector<Opening> ReadOpenings() {
  std::vector<Opening> openings;
  for (const auto& [name, commands] : ReadStormLines("activities")) {
    const size_t last = commands.rfind('\n');
    openings.push_back({name, commands.substr(0, last), commands.substr(last + 1)});
  }
  return openings;
}

const std::string JoinClub = R"(phone send _OnBuyComplete "{\"id\": \"com.corvane.klwworld.club\"}"
wait 1
)";

bool BeginFilm() {
  Play("bring film\nwait 3.3");
  return VideoRecorderManager::Instance()->IsRecording();
}

/// What an interruption needs, and does to the screens.
struct Outcome {
  std::string Before = "";                  // played before the way there
  bool (*Prepare)() = [] { return true; };  // whether it can come here at all
  std::string Answer = "";                  // what a real phone would send by itself
  std::string Opens = "";                   // the dialog that it may bring, and that is then closed
  bool AlwaysOpens = !Opens.empty();        // on the map at the latest
  std::string LeadsTo = "";                 // the screen that it may lead to
  bool AlwaysLeads = LeadsTo == Storm::WorldMap;
};

const std::map<std::string, Outcome> outcomes = {
    {"dialog", {.Opens = "NoInternetState", .AlwaysOpens = false}},
    {"film", {.Prepare = BeginFilm, .Opens = "SaveShareState"}},
    {"refund", {.LeadsTo = Storm::WorldMap}},
    {"club", {.Before = JoinClub, .LeadsTo = Storm::WorldMap}},
    {"purchase", {.Before = "try lose dream_castle\n", .Opens = "IapPurchaseConfirmState"}},
    {"ad", {.Answer = "wait 0.5\nphone send _OnInterstitialAdClosed", .Opens = "InterstitialNativeDialogState"}},
    {"rating", {.Opens = "RateThisAppNativeDialogState"}},
    {"pause", {}},
    {"date", {}},
    {"network", {}},
    {"link", {.LeadsTo = Town::Home}},
    {"finger", {}},
};

/// Seconds after the tap that opens the screen, then after the back key that leaves it.
constexpr float momentsOfOpening[] = {0, 0.05f, 0.12f, 0.24f, 0.4f, 0.6f, 0.9f, 2.5f};
constexpr float momentsOfLeaving[] = {0, 0.15f};
constexpr int openingCount = std::size(momentsOfOpening);
constexpr int momentCount = openingCount + std::size(momentsOfLeaving);

/// What takes fingers on each screen that an opening passes while nothing interrupts it.
using Calm = std::map<std::string, std::set<std::string>>;

Calm PlayCalmly(Storm& storm, const Opening& opening) {
  Calm calm;
  for (const std::string& lines : {"own dress_up\n" + opening.WayThere, opening.Tap, std::string("retreat")}) {
    Play(lines);
    Storm::Rest();
    calm[storm.NameScreen()] = Storm::ListWhatTakesFingers();
  }
  Play("retreat WorldMap");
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

void PlayInterrupted(Storm& storm, const Opening& opening, const Calm& calm, const std::string& interruption,
                     const Outcome& outcome, int moment) {
  Play("own dress_up\n" + outcome.Before + opening.WayThere);
  Storm::Rest();
  if (!outcome.Prepare()) return;
  bool hasOpened = false;
  const Connection entered = storm.GetMachine()->OnAfterStateEnter.Add(
      [&](const auto&, const auto& state) { hasOpened |= state->GetName() == outcome.Opens; });

  Play(opening.Tap);
  if (moment < openingCount) {
    Play(Format("wait {0}", momentsOfOpening[moment]));
  } else {
    Storm::Rest();
    Play(Format("retreat\nwait {0}", momentsOfLeaving[moment - openingCount]));
  }
  Play(interruption);
  Play(outcome.Answer);
  Storm::Rest();

  if (storm.GetFrontName() == outcome.Opens) Play("back");
  Storm::Rest();
  const std::string screen = storm.NameScreen();
  if (screen != outcome.LeadsTo && (outcome.AlwaysLeads || !calm.contains(screen)))
    throw ScriptError("ended on " + screen);
  if (Current::UserData()->ShouldHandleRefund) throw ScriptError("left the world unmended");
  CheckFingers(storm, calm);
  Play("retreat WorldMap");
  if (outcome.AlwaysOpens && !hasOpened) throw ScriptError("found no " + outcome.Opens);
  CheckFingers(storm, calm);
  storm.ForgetPeople();
}

TEST("whatever comes over a screen, and whenever, the game goes on") {
  // "builder, refund, 3" plays one combination, "builder" those of a screen, and "" all.
  const char* wanted = std::getenv("STORM");
  constexpr int share = 21;  // one of so many is played otherwise: each time another screen, moment and interruption
  Storm storm;
  int number = 0, played = 0;
  for (const Opening& opening : ReadOpenings()) {
    std::optional<Calm> calm;
    for (const auto& [interruption, commands] : ReadStormLines("interruptions")) {
      for (int moment = 0; moment < momentCount; ++moment) {
        const std::string name = Format("{0}, {1}, {2}", opening.Name, interruption, moment);
        if (wanted ? !name.starts_with(wanted) : ++number % share != 0) continue;
        ++played;
        try {
          if (!calm) calm = PlayCalmly(storm, opening);
          PlayInterrupted(storm, opening, *calm, commands, outcomes.at(interruption), moment);
        } catch (const std::exception& fault) {
          FAIL_CHECK(name << ": " << std::string(fault.what()));
          storm.BeginAnew();
          calm.reset();  // the new day may have other buttons
        }
      }
    }
  }
  CHECK(played > 0);
}

}  // namespace StormTest
