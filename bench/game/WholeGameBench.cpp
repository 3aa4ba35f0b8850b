// The real program from its start, on the desktop's phone, steered by the lines of a script.

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/device/Application.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/run/SceneLoader.h"
#include "engine/run/Script.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/PersistentDataMigrator.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World::WholeGameBench {

double SecondsOf(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

/// Of this thread alone: on the virtual clock a frame waits for the pool, as a real one never does.
double OwnSecondsOf(const std::function<void()>& work) {
  const auto now = [] {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec + time.tv_nsec * 1e-9;
  };
  const double start = now();
  work();
  return now() - start;
}

double OwnSecondsOfFrame() { return OwnSecondsOf(&Frame::Run); }

double OwnSecondsOfDrawnFrame() {
  const double own = OwnSecondsOfFrame();
  return own + SecondsOf([] { Screen::DrawChanges(); });
}

class Game {
 public:
  Game() {
    Paths::SetPersistent(std::filesystem::temp_directory_path() / "klwworld-bench");
    std::filesystem::remove_all(Paths::GetPersistent());
    Clock::UseVirtual(DateTime::FromUnixMilliseconds(1'767'268'800'000));
    Random::Seed(1);
    Window::SetSize(1280, 720);
    Application::NotifyBeforeFirstScene();
    SceneLoader::Open("start/scene");
    Play("visit WorldMap\ntutorial tray\ntutorial creator");
  }
  ~Game() { Frame::Reset(); }

  static void Play(const std::string& lines) { Script("bench", lines).Play(); }
  static Ref<PropCatalog> GetProps() { return ApplicationConfig::Instance()->GetCatalogIndex()->GetPropCatalog(); }
  static Ref<BaseState> GetBase() {
    return BaseState::Of(ManagerSystem::Instance()->GetStateMachineManager()->GetLayerState(SceneSM::Layer::Base));
  }

  static void VisitEveryPlace(const std::function<void(const std::string& id)>& look) {
    for (const Ref<PropCatalogEntry> entry : GetProps()->GetEntries()) {
      if (!entry->IsRoot()) continue;
      Play("visit " + *entry->GetId());
      look(*entry->GetId());
    }
  }

  /// Goes through every place, so that all are in the saved world, and fills the home: 300 props, twenty characters.
  static void LiveIn() {
    VisitEveryPlace([](const auto&) {});
    Play("visit HouseBackground");
    const Shared<GameplaySession> session = GetBase().As<GameplayState>()->GetGameplaySession();
    const auto strew = [](Ref<PropComponent> prop) {
      prop->GetTransform()->SetPosition({Random::Range(4, 50), -4.6f, 0});
      prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
    };
    const auto people = PersistentDataMigrator::ReadDefaultCharacters().Values();
    for (int i = 0; i < 13; ++i) strew(session->GetPropLifeTimeUtils()->LoadProp(std::to_string(i), people[i % 7]));
    for (int count = session->GetMap()->GetProp()->GetChildrenCount([](auto) { return true; }); count < 320; ++count)
      strew(session->GetPropLifeTimeUtils()->Spawn(GetProps()->GetEntry(count % 2 ? "Teddy" : "Robot")));
  }
};

/// From the frame in which the map goes to the home's first picture, with its bundles read anew.
void EnterFullHomeFromMap(benchmark::State& state) {
  Game game;
  game.LiveIn();
  for (auto _ : state) {
    game.Play("visit WorldMap\nwait 1");
    Screen::DrawNow();
    const Ref<BaseState> map = game.GetBase();
    map->QueueStateChange(SceneSM::Base::GameplayState,
                          MakeShared<GameplayStateData>(game.GetProps()->GetEntry("HouseBackground")));
    double seconds = 0;
    while (map) seconds = SecondsOf(&Frame::Run);
    while (!game.GetBase()) seconds += SecondsOf(&Frame::Run);
    state.SetIterationTime(seconds + SecondsOf(&Screen::DrawNow));
  }
}

/// As it comes by itself: the home to records in one frame, the whole world to text in the next. The disk is another
/// thread's.
void LongestFrameOfSavingFullHome(benchmark::State& state) {
  Game game;
  game.LiveIn();
  const double half = PersistentDataManager::AutoSavingIntervalInSeconds / 2;
  Clock::Sleep(half);
  game.GetBase().As<GameplayState>()->SaveGame();  // from now on between two saves of the rest of the world
  for (auto _ : state) {
    Clock::Sleep(half);
    game.Play("wait 1");
    Clock::Sleep(half - 1);
    const double toRecords = OwnSecondsOfFrame(), toText = OwnSecondsOfFrame();
    state.SetIterationTime(std::max(toRecords, toText));
  }
}

/// Flings a list, which it sees for the first time, to its end and back. In shares of the screen.
void MeasureLongestFrameOfFlings(benchmark::State& state, const std::string& wayThere, Vector2 from, Vector2 to) {
  for (auto _ : state) {
    Game game;
    game.Play(wayThere);
    double longest = 0;
    for (int fling = 0; fling < 12; ++fling) {
      const Vector2 start = (fling < 6 ? from : to) * Vector2(Window::GetSize());
      const Vector2 end = (fling < 6 ? to : from) * Vector2(Window::GetSize());
      const int finger = InputFeed::PressFinger(start);
      for (int frame = 0; frame < 20; ++frame) {
        longest = std::max(longest, OwnSecondsOfFrame());
        if (frame < 6) InputFeed::MoveFinger(finger, glm::mix(start, end, (frame + 1) / 6.0f));
        if (frame == 6) InputFeed::LiftFinger(finger);
      }
    }
    state.SetIterationTime(longest);
  }
}

void LongestFrameOfShop(benchmark::State& state) {
  MeasureLongestFrameOfFlings(state, "tap Shop\nuntil screen IapShopState 3\nuntil ready 3", {0.5, 0.1}, {0.5, 0.9});
}

void LongestFrameOfCreator(benchmark::State& state) {
  const char* way = "creator new\nuntil screen CharacterCustomizationState 3\nuntil ready 3\ntap Bar/Clothes\nwait 0.3";
  MeasureLongestFrameOfFlings(state, way, {0.75, 0.2}, {0.75, 0.75});
}

const std::string WayToOwnHouse = "tutorial builder\nvisit Scene-OwnHouse-Background\n";
const std::string HammerPressed = "tap Buttons/Builder\nuntil screen BuilderState 3\nuntil ready 3\nwait 0.5";

void LongestFrameOfBuilder(benchmark::State& state) {
  MeasureLongestFrameOfFlings(state, WayToOwnHouse + HammerPressed, {0.85, 0.1}, {0.85, 0.7});
}

double SecondsOfDrawnFrame() {
  return SecondsOf([] {
    Frame::Run();
    Screen::DrawChanges();
  });
}

/// 300 pieces of furniture, each with its rim, while the camera is on its way along them.
void DrawFurnishedHouseInBuilder(benchmark::State& state) {
  Game game;
  game.Play(WayToOwnHouse);
  const Shared<GameplaySession> session = game.GetBase().As<GameplayState>()->GetGameplaySession();
  const char* const pieces[] = {"Sofa",    "FloorLamp", "Armchair", "Fridge", "Bed",
                                "TvBench", "Plant",     "Chair",    "Desk",   "Bookshelf"};
  for (int count = 0; count < 300; ++count) {
    const Ref<PropComponent> piece = session->GetPropLifeTimeUtils()->Spawn(
        game.GetProps()->GetEntry(pieces[count % 10]), false, nullptr, PropSpawnSource::Builder);
    piece->GetTransform()->SetPosition({Random::Range(4, 44), Random::Range(-4.4f, -2.7f), 0});
    piece->GetGravityComponent()->FallToSurfaceFromPoint(false);
  }
  game.Play(HammerPressed);
  double x = 8;
  for (auto _ : state) {
    session->GetMap()->GetCameraDragComponent()->ScrollTo(x += 0.15);
    if (x > 38) x = 8;
    state.SetIterationTime(SecondsOfDrawnFrame());
  }
}

/// From the one in which the finger lifts that carries something, until that has come to rest.
double LongestFrameOfDrop() {
  for (int frame = 0; frame < 30; ++frame) OwnSecondsOfDrawnFrame();  // what has come into the picture is drawn anew
  double longest = OwnSecondsOf([] { Game::Play("finger 1 up"); });
  for (int frame = 0; frame < 60; ++frame) longest = std::max(longest, OwnSecondsOfDrawnFrame());
  return longest;
}

/// Where forty stand close together, somebody is let go in their midst.
void LongestFrameOfDropAmongFortyPeople(benchmark::State& state) {
  Game game;
  game.Play("visit HouseBackground");
  const auto people = PersistentDataMigrator::ReadDefaultCharacters().Values();
  const Shared<PropLifeTimeUtils> props =
      game.GetBase().As<GameplayState>()->GetGameplaySession()->GetPropLifeTimeUtils();
  Ref<PropComponent> person;
  const auto putAt = [&](Vector3 place) {
    person->GetTransform()->SetPosition(place);
    person->GetGravityComponent()->FallToSurfaceFromPoint(false);
  };
  for (int i = 0; i <= 40; ++i) {
    person = props->LoadProp(std::to_string(i), people[i % people.Count()]);
    putAt({8 + 0.3f * i, i % 2 ? -4.6f : -4.2f, 0});
  }
  for (auto _ : state) {
    putAt({24, -4.2f, 0});
    game.Play("scroll to 18\nfinger 1 down \"Character - 40\"\nwait 0.2\nfinger 1 move 500,300\nwait 0.5");
    state.SetIterationTime(LongestFrameOfDrop());
  }
  state.counters["AtMost"] = 16;
}

/// Whatever it would hide gives way.
void LongestFrameOfSettingDownFurniture(benchmark::State& state) {
  Game game;
  game.Play(WayToOwnHouse + "furnish 300\n" + HammerPressed);
  for (auto _ : state) {
    game.Play("finger 1 down Content/Armchair\nfinger 1 move 1050,500\nfinger 1 move 700,300\nwait 0.5");
    state.SetIterationTime(LongestFrameOfDrop());
  }
  state.counters["AtMost"] = 33;
}

const char* const WayToPaintedFace =
    "visit Scene-BeautyStudio-Background\ntap FacePaintingChair/Sign\nuntil screen FacePaintingMiniGameState 3\n"
    "until ready 3\nwait 0.5";

const char* const WayToDrawingBoard = "visit Scene-BeautyStudio-Background\nscroll DrawingBoard\nwait 0.5";

/// Three circles at once, each with its own finger, from so far left.
double PaintWithThreeFingers(float left) {
  const Vector2 size = Window::GetSize();
  const auto placeOf = [&](int finger, int frame) {
    return size * Vector2(left + 0.1f * finger + 0.05f * std::cos(frame * 0.2f), 0.45f + 0.2f * std::sin(frame * 0.2f));
  };
  int fingers[3];
  for (int i = 0; i < 3; ++i) fingers[i] = InputFeed::PressFinger(placeOf(i, 0));
  double longest = 0;
  for (int frame = 0; frame < 60; ++frame) {
    for (int i = 0; i < 3; ++i) InputFeed::MoveFinger(fingers[i], placeOf(i, frame));
    longest = std::max(longest, SecondsOfDrawnFrame());
  }
  for (const int finger : fingers) InputFeed::LiftFinger(finger);
  return longest;
}

void LongestFrameOfThreePaintingFingers(benchmark::State& state) {
  Game game;
  game.Play(WayToPaintedFace);
  Screen::DrawNow();
  for (auto _ : state) state.SetIterationTime(PaintWithThreeFingers(0.3f));
}

void LongestFrameOfThreeFingersOnGarment(benchmark::State& state) {
  Game game;
  game.Play(WayToDrawingBoard);
  Screen::DrawNow();
  for (auto _ : state) state.SetIterationTime(PaintWithThreeFingers(0.55f));
}

/// From the press of the button until the garment hangs.
void LongestFrameOfMakingGarment(benchmark::State& state) {
  Game game;
  game.Play(WayToDrawingBoard);
  Screen::DrawNow();
  PaintWithThreeFingers(0.55f);
  for (auto _ : state) {
    game.Play("tap Buttons/Make");
    double longest = 0;
    for (int frame = 0; frame < 60; ++frame) longest = std::max(longest, OwnSecondsOfDrawnFrame());
    state.SetIterationTime(longest);
  }
}

/// Goes to every place from the map, and names the one with the longest frame.
void MeasureLongestFrameOfPlaces(benchmark::State& state,
                                 const std::function<double(Ref<PropCatalogEntry> map)>& play) {
  for (auto _ : state) {
    Game game;
    double longest = 0;
    for (const Ref<PropCatalogEntry> map : game.GetProps()->GetEntries()) {
      if (!map->IsRoot() || *map->GetId() == "WorldMap") continue;
      game.Play("visit WorldMap\nwait 0.5");
      Screen::DrawNow();
      const double seconds = play(map);
      if (seconds > longest) state.SetLabel(*map->GetId());
      longest = std::max(longest, seconds);
    }
    state.SetIterationTime(longest);
  }
}

/// The way, the arrival, and the opening of the curtain.
void LongestFrameOfEnteringPlaces(benchmark::State& state) {
  MeasureLongestFrameOfPlaces(state, [](Ref<PropCatalogEntry> map) {
    Game::GetBase()->QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(map));
    double longest = 0;
    for (int frame = 0; frame < 75; ++frame) longest = std::max(longest, OwnSecondsOfDrawnFrame());
    return longest;
  });
}

/// Taps here and there while the place goes by, until a tap leads out of it.
void LongestFrameOfTappingInPlaces(benchmark::State& state) {
  MeasureLongestFrameOfPlaces(state, [](Ref<PropCatalogEntry> map) {
    Game::Play("visit " + *map->GetId());
    Screen::DrawNow();
    const Ref<GameplayState> place = Game::GetBase().As<GameplayState>();
    double longest = 0;
    for (int tap = 0; tap < 15; ++tap) {
      if (!place || place->IsInTransitionOut()) break;
      place->GetGameplaySession()->GetMap()->GetCameraDragComponent()->ScrollTo(4.0f * tap);
      const Vector2 share(Random::Range(0.15f, 0.85f), Random::Range(0.2f, 0.75f));
      const int finger = InputFeed::PressFinger(Window::GetSize() * share);
      for (int frame = 0; frame < 12; ++frame) {
        if (frame == 2) InputFeed::LiftFinger(finger);
        const double seconds = OwnSecondsOfDrawnFrame();
        if (place && !place->IsInTransitionOut()) longest = std::max(longest, seconds);
      }
    }
    return longest;
  });
}

/// The last frame is that of the way into the place, and doesn't count.
void LongestFrameOfStoringPaintedFace(benchmark::State& state) {
  for (auto _ : state) {
    Game game;
    game.Play(WayToPaintedFace);
    PaintWithThreeFingers(0.3f);
    const Ref<BaseState> face = game.GetBase();
    face->QueueStateChange(SceneSM::Base::GameplayState,
                           MakeShared<GameplayStateData>(game.GetProps()->GetEntry("Scene-BeautyStudio-Background")));
    double longest = 0, last = 0;
    while (face) {
      longest = std::max(longest, last);
      last = OwnSecondsOfFrame();
    }
    state.SetIterationTime(longest);
  }
}

/// Every place as a child finds it, while all there move as they do, once a second has passed. The slowest one counts.
void MeasurePlaces(benchmark::State& state, int frames, void (*draw)()) {
  constexpr int FramesBefore = 60;
  for (auto _ : state) {
    Game game;
    double most = 0;
    game.VisitEveryPlace([&](const std::string& id) {
      game.Play("wait 3");
      Screen::DrawNow();
      double seconds = 0;
      for (int frame = -FramesBefore; frame < frames; ++frame) {
        Frame::Run();
        const double ofFrame = SecondsOf(draw);
        if (frame >= 0) seconds += ofFrame / frames;
      }
      state.counters[id] = seconds * 1000;
      most = std::max(most, seconds);
    });
    state.SetIterationTime(most);
  }
}

void DrawEveryPlaceWhole(benchmark::State& state) { MeasurePlaces(state, 30, &Screen::DrawNow); }

void DrawEveryPlaceWithStillCamera(benchmark::State& state) { MeasurePlaces(state, 120, &Screen::DrawChanges); }

/// Goes through all places, which takes so long that it is done once.
void TourPlaces(benchmark::internal::Benchmark* tour) {
  tour->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1)->Repetitions(1);
}

BENCHMARK(LongestFrameOfEnteringPlaces)->Apply(TourPlaces);
BENCHMARK(LongestFrameOfTappingInPlaces)->Apply(TourPlaces);
BENCHMARK(DrawEveryPlaceWhole)->Apply(TourPlaces);
BENCHMARK(DrawEveryPlaceWithStillCamera)->Apply(TourPlaces);
BENCHMARK(EnterFullHomeFromMap)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(LongestFrameOfSavingFullHome)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);
BENCHMARK(LongestFrameOfShop)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(LongestFrameOfCreator)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(LongestFrameOfBuilder)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(DrawFurnishedHouseInBuilder)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(200);
BENCHMARK(LongestFrameOfDropAmongFortyPeople)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(LongestFrameOfSettingDownFurniture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(LongestFrameOfThreePaintingFingers)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(LongestFrameOfThreeFingersOnGarment)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(LongestFrameOfMakingGarment)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(LongestFrameOfStoringPaintedFace)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace Corvane::World::WholeGameBench
