/*
 * Runs the real game frame by frame for tests, from the start scene to a purchase. Start installs
 * a silent phone with the answers in Phone and opens the scene; other methods then send messages,
 * press keys or queue states, and Settle waits until the state machine is at rest. A restart
 * resets the engine and calls Start again, so Phone, the preferences and the time carry over.
 * Waiting for the game goes through StepGameUntil, which fails the test instead of hanging.
 */
#include "tests/support/TestGame.h"

#include "engine/assets/Assets.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Machine.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/remote/BackendConfiguration.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/managers/progression/AbTestManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/platform/lifecycle/EnterpriseInitializer.h"
#include "game/platform/localization/Localizer.h"
#include "game/screens/worldmap/Introduction.h"
#include "game/startup/StartupState.h"
#include "game/util/BuildConfig.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Testing {
namespace {

// The condition is asked before the first frame, so one that already holds costs none. The limit
// of 1200 frames is 20 s of game time at 1/60 s each.
void StepGameUntil(const std::function<bool()>& isReached) {
  for (int frames = 0; !isReached(); ++frames) {
    REQUIRE_MESSAGE(frames < 1200, "The game doesn't get there.");
    Step();
  }
}

}  // namespace

void TestGame::Start() {
  // After a restart the world map counts as not replaced, so Replace has to be called again.
  _isWorldMapReplaced = false;
  // The preferences belong to this object too, so they outlive the phone, which is made anew at
  // each start.
  Native::Phone::Install(MakeShared<Native::SilentPhone>(_preferences));
  const auto activity = Native::Phone::Get().GetActivity();
  activity->DefineConstant("getStoreGroup", Text(Phone.StoreGroup));
  activity->DefineConstant("getAppVersion", BuildConfig::Version);
  activity->DefineConstant("loadGridData", Phone.Configuration);
  activity->DefineConstant("getAppLanguage", Text(Phone.Language));
  SetIsOnline(Phone.IsOnline);
  if (Phone.Prepare) Phone.Prepare(Native::Phone::Get());

  EnterpriseInitializer::Init();
  Scene::Open(Assets::Load<Template>("start/scene"));
  StepGameUntil([this] { return GetFront() && Localizer::GetSelectedLanguage(); });
}

void TestGame::SetIsOnline(bool isOnline) {
  Phone.IsOnline = isOnline;
  Machine::PretendReachability(isOnline ? Reachability::LocalNetwork : Reachability::None);
}

void TestGame::PrepareForWorldMap() const {
  if (!Phone.IsNewcomer && !_isWorldMapReplaced) Introduction::Skip();
}

void TestGame::ShowFirstScreen() {
  // Comes before the message, since the hand-over that it sets off may already lead to the map.
  PrepareForWorldMap();
  Receive("_OnPostLoadingDialogClosed");
  StepGameUntil([] { return !StartupState::IsHandingOver(); });
  Settle();
}

void TestGame::Pause(double seconds) {
  Scene::TellPaused(true);
  Clock::Sleep(seconds);
  Scene::TellPaused(false);
}

void TestGame::Restart(double seconds) {
  Scene::TellPaused(true);
  KillAndRestart(seconds);
}

void TestGame::KillAndRestart(double seconds) {
  Clock::Sleep(seconds);
  // Time, offset and memory are read before the reset and set again after it, so the new run goes
  // on from the same moment. The network needs no such care, since Start sets it from Phone.
  const DateTime now = Clock::GetUtcNow();
  const TimeSpan localOffset = Clock::GetLocalOffset(now);
  const int memory = Machine::GetMemorySize();
  Frame::Reset();
  Machine::PretendMemorySize(memory);
  Clock::UseVirtual(now, 1.0 / 60, localOffset);
  Start();
}

// Changes two things: the state's entry in the loaded machine asset, which then names the
// controller's class but keeps its name and id, and the order in which the machine knows the
// controllers of that class.
void TestGame::Replace(uint32_t stateId, Ref<BaseState> controller) {
  using namespace SceneStateMachine;
  _isWorldMapReplaced |= stateId == SceneSM::Base::WorldMapState;
  const auto [layer, usual] = GetMachine()->GetLayerAndState(stateId);
  const auto context = ReadAsset<Context>(Format(
      R"({{ "is": "Context", "states": [{{ "name": "{0}", "sceneStateControllerTypeName": "{1}", "id": {2} }}] }})",
      usual->GetName(), controller->GetType().GetFullName(), usual->GetId()));
  const auto layers = Assets::Load<StateMachine>("states/machine")->GetLayers();
  layers[layer->GetLayerIndex()]->GetStates().Set(usual->GetId(), context->GetStates().First());

  // Of several with one class, the machine takes the first that it knows.
  const auto putFirst = [machine = GetMachine(), controller, stateId](Shared<LayerState> changed, Shared<State>,
                                                                      double) {
    if (!changed->IsCurrentState(stateId)) return;
    for (const Ref<BaseState> other : Scene::FindComponents<BaseState>()) {
      if (other == controller || &other->GetType() != &controller->GetType()) continue;
      // Registered again, the others stand behind the controller: with A, B and the controller C
      // of one class, the order becomes C, A, B.
      machine->UnRegisterStateController(other);
      machine->RegisterStateController(other);
    }
  };
  GetMachine()->OnAfterStateLoadingComplete.Add(controller.Get(), putFirst).Keep();
}

void TestGame::Show(uint32_t stateId, Shared<StateData> data) {
  // The map asks how places are locked, which the start-up screen settles only when it hands over by itself.
  if (stateId == SceneSM::Base::WorldMapState && Current::UserData()->SceneLockConfigs.IsEmpty())
    AbTestManager::ApplySceneConfigs(Current::AuthoredSections()->_sceneLockingConfigurations);
  if (stateId == SceneSM::Base::WorldMapState) PrepareForWorldMap();
  GetMachine()->QueueStateChange(stateId, data);
  Settle();
}

void TestGame::Settle() {
  // Having no state in front doesn't hold this up; only a queued change or a running transition
  // does.
  StepGameUntil([this] { return !GetMachine()->IsAnyStateQueued() && !(GetFront() && GetFront()->IsInTransition()); });
  Step();  // input comes back
}

void TestGame::Tap(std::string_view path) {
  const Ref<SceneObject> target = Scene::Find(path);
  REQUIRE_MESSAGE(target, "Nothing to tap: " << path);
  const auto rectangle = target->GetTransform().As<RectTransform>();
  // The middle goes from the rectangle's own space to the world, and then through the canvas's
  // camera to the screen, where fingers are.
  const Vector3 middle = rectangle->TransformPoint(Vector3(rectangle->GetRect().GetCenter(), 0));
  const int finger =
      InputFeed::PressFinger(target->GetComponentInParent<Canvas>()->GetCamera()->WorldToScreenPoint(Vector2(middle)));
  Step();
  InputFeed::LiftFinger(finger);
  Step();
}

void TestGame::PressBack() {
  InputFeed::PressKey(Key::Escape);
  Step();
  InputFeed::ReleaseKey(Key::Escape);
  Step();
}

void TestGame::LetStoreAnswer() {
  std::string prices;
  for (const Ref<WorldIapPack> pack : IapPacks::GetAll())
    prices += (prices.empty() ? "" : ",") + Format(R"({{"id":"{0}","price":2,"formattedPrice":"$2"}})", pack->Id);
  Receive("_OnStoreDataLoad", "[" + prices + "]");
}

void TestGame::PassGate() {
  REQUIRE(GetFrontName() == "ParentalGateState");
  for (const char* key : {"Key1", "Key9", "Key8", "Key4"}) Tap(key);
  Settle();
}

void TestGame::CompletePurchase(const Text& suffix) {
  // The message carries the pack's full id, not its suffix, so the suffix must belong to a known
  // pack.
  Receive("_OnBuyComplete", Format(R"({{"id":"{0}","transactionId":"1"}})", IapPacks::FindBySuffix(suffix)->Id));
}

void TestGame::Pay(const Text& suffix) {
  PassGate();
  CompletePurchase(suffix);
  Settle();
}

Ref<BaseState> TestGame::ReplaceByBlank(uint32_t stateId) {
  const Ref<BaseState> blank = SceneObject::Create("Blank")->AddComponent<BlankState>();
  Replace(stateId, blank);
  return blank;
}

Ref<PropCatalogEntry> TestGame::GetEntry(const Text& id) {
  return CatalogIndex::Instance()->GetPropCatalog()->GetEntry(id);
}

REGISTER(BlankState)

}  // namespace Testing
