// `bring NAME` in a script: what may come over a screen at any moment without the child, or a page that the shop of a
// script has no way to.

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/Machine.h"
#include "engine/device/Window.h"
#include "engine/input/Input.h"
#include "engine/run/Script.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/AdStateData.h"
#include "game/managers/ads/GamePopUpManager.h"
#include "game/presentation/BaseState.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/scripts/ScriptStart.h"
#include "game/startup/DeepLinkManager.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

// Turns one word of a script into something that comes from outside the child's play. Play waits
// until the game has started, finds the word in its table and calls the function beside it with
// the state machine manager. Screens that a button could open go through Open, which queues them
// on the screen in front. The ad and the rating are queued on the manager itself, and the others
// act on links, the recorder, the network, the clock or the fingers.
struct BringCommand {
  using States = Ref<StateMachineManager>;

  /// As a button of the screen in front would.
  static void Open(States states, uint32_t state, Shared<SceneStateMachine::StateData> data = nullptr) {
    // A state may come on the layer of the screen in front or on a higher one, not below it. With
    // layer 3 in front, a state of layer 2 throws and one of layer 3 is queued.
    const Shared<LayerState> layer = states->GetHighestActiveLayerState();
    const Ref<BaseState> front = BaseState::Of(layer);
    if (!front || BaseState::GetLayerIndex(state) < layer->GetLayerIndex())
      throw ScriptError("found the screen " + layer->GetCurrentStateName());
    front->QueueStateChange(state, std::move(data));
  }

  static void BringAd(States states) {
    // Goes past Open and its check of the layers, so it is queued whatever screen is in front.
    states->QueueStateChange(SceneSM::NativeDialog::InterstitialNativeDialogState,
                             MakeShared<InterstitialStateData>("GameplayState", "WorldMapState"));
  }

  static void BringRating(States states) {
    const auto data =
        MakeShared<GamePopUpManager::RateUsPopupStateData>("WorldMapState", states->GetHighestActiveLayerState());
    states->QueueStateChange(SceneSM::NativeDialog::RateThisAppNativeDialogState, data);
  }

  static void Pause() {
    // A variable, because a command takes its words by a reference that can't bind to a temporary.
    ScriptWords time("0:00:05");
    ScriptCommand::Find("pause")(time);
  }

  static void BringLink(States) {
    const auto links = DeepLinkManager::Instance();
    // Set before the pause and cleared after it. Without the clearing, the id would still be set
    // when the script's next command runs.
    links->SetEventIdDbg("map-HouseBackground");
    Pause();
    links->SetEventIdDbg(nullptr);
  }

  static void BringFilm(States) {
    const Ref<VideoRecorderManager> recorder = VideoRecorderManager::Instance();
    // The order matters: the folder is set up last, and not at all while a film runs or counts
    // down, or when there is no stop button. If a check fails, the script goes on without an
    // error.
    const bool canFilm = !recorder->IsRecording() && !recorder->IsCountingDown() &&
                         recorder->HasStopButtonLocatorBehaviour() && recorder->TrySetupTempRecordingFolder();
    if (canFilm) recorder->StartCountdown();
  }

  static void BringOutage(States) {
    // Each state lasts 1.2 seconds, longer than the second between two looks, so the game can't
    // miss either. The order leaves the network reachable at the end.
    for (const Reachability reached : {Reachability::None, Reachability::LocalNetwork}) {
      Machine::PretendReachability(reached);
      Script::Wait(1.2f);  // the game looks once a second
    }
  }

  /// While the game sleeps, somebody sets the tablet ten years ahead, and the next time back.
  static void BringDate(States) {
    const TimeSpan decade = TimeSpan::FromDays(3653);
    // The year on the clock tells which way to go, so nothing has to be remembered between calls:
    // 2026 goes ahead by 3653 days, and 2036 goes back by as many.
    const bool isAhead = Clock::GetUtcNow().GetYear() >= 2036;
    Clock::SetAhead(isAhead ? -decade : decade);
    Pause();
  }

  static void BringLostFinger(States) {
    const int finger = InputFeed::PressFinger(Window::GetSize() * Vector2(0.5f, 0.3f));
    // Keeps the finger down for a moment before it is lost, and the step afterwards lets the game
    // run once before the next command.
    Script::Wait(0.1f);
    InputFeed::LoseFinger(finger);
    Script::Step();
  }

  static void BringCover(States states) {
    Open(states, SceneSM::Base::CoverPageState, MakeShared<CoverPageStateData>(true));
  }

  static void BringClub(States states) {
    Open(states, SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>());
  }

  static void Play(ScriptWords& words) {
    static constexpr struct {
      // Plain function pointers, so a lambda in this table can't capture anything. Whoever needs
      // no manager takes it all the same, to fit the type.
      std::string_view Name;
      void (*Bring)(States states);
    } guests[] = {
        {"ad", &BringAd},
        {"rating", &BringRating},
        {"no-network", [](States states) { Open(states, SceneSM::Dialog4::NoInternetState); }},
        {"link", &BringLink},
        {"outage", &BringOutage},
        {"date", &BringDate},
        {"lost-finger", &BringLostFinger},
        {"film", &BringFilm},
        {"end-of-film", [](States) { VideoRecorderManager::Instance()->HandleStopButtonClicked(); }},
        {"cover", &BringCover},
        {"club", &BringClub},
        {"gift-code", [](States states) { Open(states, SceneSM::Dialog4::GiftCodeInputState); }},
    };

    // Must come before the manager is asked for below.
    WaitUntilStarted();
    const std::string name = words.Take("what comes");
    for (const auto& guest : guests) {
      if (guest.Name == name) return guest.Bring(ManagerSystem::Instance()->GetStateMachineManager());
    }
    throw ScriptError(Format("can't bring \"{0}\"", name));
  }
};

const ScriptCommand bringCommand("bring", &BringCommand::Play);

}  // namespace
}  // namespace Corvane::World
