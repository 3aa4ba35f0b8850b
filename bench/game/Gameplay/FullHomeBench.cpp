/*
 * Builds a populated home on top of the started game and times its frames, its drawing, its saving
 * and its re-entry. FullHome's constructor starts the managers, enters the saved home and adds
 * toys and characters; its destructor leaves the home and resets the frame state. The session, the
 * map, the camera and the loader live in that object, and the benchmarks work through it. Draw
 * takes its own time around the drawing alone, while the other benchmarks leave the timing to the
 * library.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/json/Json.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/camera/MapScrollComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/saved/SavedGame.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/lifecycle/EnterpriseInitializer.h"
#include "game/util/BuildConfig.h"
#include "native/Phone.h"

namespace Corvane::World::FullHomeBench {

/// The home as a child finds it, with copies of its toys strewn about until there are so many props, and
/// dressed characters along its floor.
class FullHome {
 public:
  Shared<GameplaySession> Session;
  Ref<PropComponent> Map;

  // The prop count is a total for the map's children, including those the saved home brings: with
  // 120 there already, 300 means 180 more, and 0 adds none. The characters come on top of it.
  explicit FullHome(int propCount = 300, int characterCount = 20, float characterSpacing = 2.4f) {
    StartManagers();
    Instantiate(Assets::Load<Template>("effects/library"));
    _camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    _camera->SetEnabled(false);
    _firstVisitScroll = SceneObject::Create("Scroll")->AddComponent<MapScrollComponent>();

    const auto start = FromJson<SavedGame>(Assets::Load<TextAsset>("places/home/start")->GetText()).Map->GetSavedProp();
    // Without the saved characters, only those loaded below stand in the home, so their number is
    // the caller's.
    SavedPropTree::RemoveAll(start, [](const auto& holder) { return bool(holder->CharacterId); });
    Enter(start);
    const List<Ref<PropComponent>> toys = GetToys();
    // Goes through the home's own movable props in turn. There must be at least one of them if
    // toys are to be added, as the index is taken modulo their number.
    for (int count = Map->GetChildrenCount([](auto) { return true; }); count < propCount; ++count) {
      const Ref<PropCatalogEntry> entry = toys[count % toys.Count()]->GetPropCatalogEntry();
      const Ref<PropComponent> toy = Session->GetPropLifeTimeUtils()->Spawn(entry);
      toy->GetTransform()->SetPosition({Random::Range(1, 50), Random::Range(-4.5f, 1), 0});
      toy->GetGravityComponent()->FallToSurfaceFromPoint(false);
    }
    const auto characters = PersistentDataMigrator::ReadDefaultCharacters().Values();
    for (int i = 0; i < characterCount; ++i) {
      const Ref<PropComponent> character =
          Session->GetPropLifeTimeUtils()->LoadProp(std::to_string(i), characters[i % characters.Count()]);
      // With the default spacing the twenty stand from x = 2 to x = 47.6, since 2 + 2.4 * 19 =
      // 47.6.
      character->GetTransform()->SetPosition({2 + characterSpacing * static_cast<float>(i), -4.5f, 0});
      character->GetGravityComponent()->FallToSurfaceFromPoint(false);
      // No camera is on, and all are to move.
      character->GetComponentInChildren<Animator>()->SetCullingMode(AnimatorCullingMode::AlwaysAnimate);
    }
    Frame::Run();
  }

  ~FullHome() {
    Leave();
    Frame::Reset();
  }

  // Makes a new session for each entry but keeps the loader, the camera and the scroll component.
  // It overwrites Session and Map, so a home entered earlier has to go through Leave first, which
  // needs both. The map prop is loaded before the session is asked for its map.
  void Enter(Shared<SavedProp> saved) {
    Session = MakeShared<GameplaySession>(0, true, _loader, nullptr, ManagerSystem::Instance()->GetInventoryManager());
    Session->SetWorldCamera(_camera);
    Map = Session->GetPropLifeTimeUtils()->LoadProp(nullptr, saved);
    Session->GetMap()->SetGameplaySession(Session);
    Session->GetMap()->SetMapScrollComponent(_firstVisitScroll);
    Session->GetMap()->Init();
    Frame::Run();
  }

  void Leave() {
    Session->GetPropLifeTimeUtils()->Despawn(Map, false);
    Frame::Run();
  }

  // Puts a finger on each of the first five loaded characters, so at least five are needed. The
  // fingers lie side by side, at 0.2 to 0.8 of the width in steps of 0.15. No finger is lifted, so
  // the characters are still being carried when the measured frames run.
  void CarryFive() {
    for (int finger = 0; finger < 5; ++finger) {
      const Vector2 place = _camera->GetPixelSize() * Vector2(0.2f + 0.15f * finger, 0.7f);
      const auto touch = MakeShared<TouchEventData>(MakeShared<PointerData>(finger, place, place), Vector3());
      const Ref<MovableComponent> movable = Session->GetLoadedCharacters()[finger]->GetProp()->GetMovableComponent();
      movable->OnPointerDown(touch);
      movable->OnDrag(touch);
    }
    for (int frame = 0; frame < 120; ++frame) Frame::Run();  // all that happens only once
  }

 private:
  /// The real start, on a phone that keeps nothing, as far as the loading screen.
  void StartManagers() {
    // The folder, clock, seed and constants are set ahead of Init, so that the start already runs
    // with them. The fixed time and seed keep one run comparable with the next.
    Paths::SetPersistent(std::filesystem::temp_directory_path() / "klwworld-bench");
    Clock::UseVirtual(DateTime::FromUnixMilliseconds(1'767'268'800'000));
    Random::Seed(1);
    Native::Phone::Get().GetActivity()->DefineConstant("getStoreGroup", Text("googleplay"));
    Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", BuildConfig::Version);
    EnterpriseInitializer::Init();
    Scene::Open(Assets::Load<Template>("start/scene"));
    for (int frame = 0; frame < 60; ++frame) Frame::Run();
    _loader = MakeShared<AssetLoader>(ManagerSystem::Instance()->GetAssetManager());
  }

  List<Ref<PropComponent>> GetToys() const {
    List<Ref<PropComponent>> props = Map->GetComponentsInChildren<PropComponent>();
    props.RemoveAll([](Ref<PropComponent> prop) { return !prop->IsMovableByUser(); });
    return props;
  }

  Shared<AssetLoader> _loader;
  Ref<Camera> _camera;
  Ref<MapScrollComponent> _firstVisitScroll;
};

void FrameOfFullHomeWithFiveCarried(benchmark::State& state) {
  FullHome home;
  home.CarryFive();
  for (auto _ : state) Frame::Run();
}

/// As at every lift and drop.
void FrameThatSortsFullHome(benchmark::State& state) {
  FullHome home;
  home.CarryFive();
  for (auto _ : state) {
    // Asked for anew in each iteration, so that every measured frame has a request to answer.
    home.Session->RequestSortingOrderUpdate();
    Frame::Run();
  }
}

/// The living room, while everybody moves as they do. Only the drawing counts.
void Draw(benchmark::State& state, const FullHome& home, bool isScrolling = false) {
  home.Session->GetLightingManager()->UpdateLightingAreas();

  const Ref<Camera> camera = home.Session->GetWorldCamera();
  Window::SetSize(1280, 720);
  // Switches off whatever cameras the start has left, so that the home's camera alone is on.
  for (Ref<Camera> other : Camera::GetAll()) other->SetEnabled(false);
  camera->SetEnabled(true);
  // Shows every layer but number 30.
  camera->SetLayers(~(1 << 30));
  camera->GetTransform()->SetPosition({8.82f, 0, 0});
  Screen::DrawNow();  // sends the pictures to the device
  int64_t frames = 0, drawCalls = 0;
  for (auto _ : state) {
    // Swings between x = 8.82 and x = 20.82, beginning at 8.82 where the first picture was drawn.
    // One swing there and back takes about 628 frames.
    if (isScrolling) camera->GetTransform()->SetPosition({14.82f - 6 * std::cos(frames * 0.01f), 0, 0});
    Frame::Run();
    // The clock starts after the frame's update, so moving the characters isn't counted.
    const auto start = std::chrono::steady_clock::now();
    Screen::DrawChanges();
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    drawCalls += Screen::GetDrawCallCount();
    ++frames;
  }
  // Whole-number division drops the fraction: 1000 calls in 3 frames are reported as 333.
  state.counters["DrawCalls"] = static_cast<double>(drawCalls / frames);
}

// No toys beyond the saved ones, and seven characters spread from x = 2 to x = 44.
void DrawHomeAsFound(benchmark::State& state) { Draw(state, FullHome(0, 7, 7)); }

void DrawHomeWhileItScrolls(benchmark::State& state) { Draw(state, FullHome(0, 7, 7), /*isScrolling=*/true); }

// The narrow spacing puts all twenty between x = 2 and x = 15.3, around the camera's x of 8.82.
void DrawHomeWithTwentyCharactersInView(benchmark::State& state) { Draw(state, FullHome(0, 20, 0.7f)); }

void DrawFullHomeByNight(benchmark::State& state) {
  // Set before the home is built, so it is entered at night.
  DayCycleStateMachineComponent::SetCurrentCycle(DayCycle::Night);
  Draw(state, FullHome());
}

void DrawFullHomeWhileItScrolls(benchmark::State& state) { Draw(state, FullHome(), /*isScrolling=*/true); }

/// To records.
void SaveFullHome(benchmark::State& state) {
  FullHome home;
  for (auto _ : state) benchmark::DoNotOptimize(home.Map->Save());
}

/// With its templates loaded.
void LeaveAndEnterFullHome(benchmark::State& state) {
  FullHome home;
  // Saved once, outside the timing, so each entry starts from the same records.
  const Shared<SavedProp> saved = home.Map->Save();
  for (auto _ : state) {
    // Leave and Enter each run a frame of their own, so an iteration holds two frames besides the
    // unloading and loading.
    home.Leave();
    home.Enter(saved);
  }
}

BENCHMARK(FrameOfFullHomeWithFiveCarried)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameThatSortsFullHome)->Unit(benchmark::kMillisecond);
// Draw hands over its own seconds with SetIterationTime, which counts only with UseManualTime;
// otherwise the updates between the drawings would be in the result.
BENCHMARK(DrawHomeAsFound)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(DrawHomeWhileItScrolls)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(DrawHomeWithTwentyCharactersInView)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(DrawFullHomeByNight)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(DrawFullHomeWhileItScrolls)->Unit(benchmark::kMillisecond)->UseManualTime();
BENCHMARK(SaveFullHome)->Unit(benchmark::kMillisecond);
BENCHMARK(LeaveAndEnterFullHome)->Unit(benchmark::kMillisecond);

}  // namespace Corvane::World::FullHomeBench
