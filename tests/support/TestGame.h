#pragma once

#include <functional>

#include "game/Gameplay/props/PropComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/PresentationSystem.h"
#include "game/states/StateMachineManager.h"
#include "native/SilentPhone.h"
#include "tests/support/Test.h"

namespace Testing {

using namespace Corvane;
using namespace Corvane::World;

/// The real game with the shipped content on a silent phone. `TestGame game({.Configuration = ...})` has every manager,
/// and stands on the start-up screen with its language loaded; `game->GetInventoryManager()` asks the manager system.
class TestGame {
 public:
  struct Setup {
    /// The remote configuration that the phone has cached.
    Text Configuration;
    std::string StoreGroup = "googleplay";
    std::string Language = "en";
    bool IsOnline = true;
    /// Only a newcomer gets the world map's tour, welcome gift and greeting.
    bool IsNewcomer = false;
    /// Before every start: gives the phone further answers, or writes preferences.
    std::function<void(Native::Phone&)> Prepare;
  };

  /// What the next start finds.
  Setup Phone;

  TestGame() { Start(); }
  explicit TestGame(Setup setup) : Phone(std::move(setup)) { Start(); }

  Ref<ManagerSystem> operator->() const { return ManagerSystem::Instance(); }
  Ref<StateMachineManager> GetMachine() const { return (*this)->GetStateMachineManager(); }

  /// The game notices within a second.
  void SetIsOnline(bool isOnline);
  /// The player closes the loading screen's dialog: test groups are applied, and the first screen comes in.
  void ShowFirstScreen();
  /// Pauses, sleeps so many seconds and resumes.
  void Pause(double seconds = 0);
  /// Pauses, ends, and starts again so many seconds later, with what the phone and the persistent folder have kept.
  void Restart(double seconds = 0);
  /// Restart without the pause: what wasn't saved is lost.
  void KillAndRestart(double seconds = 0);

  /// Lets a state be run by a controller that the test has built, in place of its own screen. The object stays when
  /// the state is left, switched off.
  void Replace(uint32_t stateId, Ref<BaseState> controller);
  /// Asks the machine, and settles.
  void Show(uint32_t stateId, Shared<StateData> data = nullptr);
  /// Runs frames until no change is queued and no transition runs.
  void Settle();
  /// A finger on the middle of the active object of that name, down for a frame; then the back key. Neither settles.
  void Tap(std::string_view path);
  void PressBack();

  /// The phone's store sells every pack.
  static void LetStoreAnswer();
  /// The parents' gate, which is in front.
  void PassGate();
  /// The store tells that the pack is paid.
  static void CompletePurchase(const Text& suffix);
  /// From the gate to the screen that answers the store's message.
  void Pay(const Text& suffix);

  /// Lets a BlankState without cameras run the state.
  Ref<BaseState> ReplaceByBlank(uint32_t stateId);
  static Ref<PropCatalogEntry> GetEntry(const Text& id);
  std::string GetFrontName() const { return GetMachine()->GetHighestActiveLayerState()->GetCurrentStateName(); }
  Ref<BaseState> GetFront() const { return BaseState::Of(GetMachine()->GetHighestActiveLayerState()); }

 private:
  void Start();
  void PrepareForWorldMap() const;

  bool _isWorldMapReplaced = false;
  Shared<Native::SilentPhone::Collections> _preferences = MakeShared<Native::SilentPhone::Collections>();
};

/// A screen that does nothing of its own, for tests' templates: `{ "is": "BlankState" }`. The back key closes its
/// layer.
class BlankState : public BaseState {
 protected:
  void OnBackButtonPressed() override { QueueStateChange(GetLayerState()->GetLayerIndex() << 24); }

  FIELDS(BaseState)
};

}  // namespace Testing

template <>
struct doctest::StringMaker<Engine::Ref<Corvane::World::PropComponent>> {
  static String convert(const Engine::Ref<Corvane::World::PropComponent>& prop) {
    return prop ? prop->GetId().ToString().c_str() : "(none)";
  }
};
