/*
 * Times the conversion of a large saved world to JSON text and back. MakeWorld puts together maps
 * of nested props until the text is long enough, and both benchmarks prepare that world outside
 * their loops. Writing also reports the size of the text, so that the time can be set against it.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/math/Random.h"
#include "game/data/saved/DiskSavedUserData.h"

namespace Corvane::World::SavedWorldBench {

// A lower bound in bytes: whole maps are added, so the text ends up somewhat longer.
constexpr size_t WorldSize = 2'000'000;

/// Every second has a state, every fifth colours.
Shared<SavedPropHolder> MakeProp(int number, const List<Shared<SavedPropHolder>>& children = {}) {
  const Shared<SavedProp> prop = MakeShared<SavedProp>();
  prop->PropCatalogEntryId = Format("prop-of-the-house-{0}", number);
  prop->LocalPosition = {Random::Range(-20, 20), Random::Range(0, 5), 0};
  prop->CurrentAttachPointId = Random::NewGuid().ToString();
  // A prop numbered 10 gets both a state and colours, 5 only colours, 4 only a state, and 3
  // neither.
  if (number % 2 == 0) prop->StateMachines.Set(Random::NewGuid().ToString(), MakeShared<SavedStateMachineTag>("Open"));
  if (number % 5 == 0) {
    const auto colors = MakeShared<SavedPropColorTag>(Color::FromBytes(250, 120, 90), Color::White);
    prop->PropColors.Set(Random::NewGuid().ToString(), colors);
  }
  if (!children.IsEmpty()) prop->PropParents.Add(MakeShared<SavedPropParent>(Random::NewGuid().ToString(), children));
  return MakeShared<SavedPropHolder>(prop);
}

/// 60 pieces of furniture with four things on each.
Shared<SavedGame> MakeMap() {
  List<Shared<SavedPropHolder>> furniture;
  // Each step uses up five numbers, one for the piece and four for its things, so 60 pieces make
  // 300 props under the map's root.
  for (int i = 0; i < 300; i += 5) {
    furniture.Add(MakeProp(i, {MakeProp(i + 1), MakeProp(i + 2), MakeProp(i + 3), MakeProp(i + 4)}));
  }
  return MakeShared<SavedGame>(MakeProp(1, furniture));
}

DiskSavedUserData MakeWorld() {
  Random::Seed(1);
  DiskSavedUserData world;
  world.SavedGamePerMap = {};
  // Measures the real text after each map. The count gives every map a key of its own, map-0,
  // map-1 and so on, so none replaces another and the text keeps growing.
  while (ToJson(world).size() < WorldSize) {
    world.SavedGamePerMap.Set(Format("map-{0}", world.SavedGamePerMap.Count()), MakeMap());
  }
  return world;
}

void SavedWorldToText(benchmark::State& state) {
  const DiskSavedUserData world = MakeWorld();
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(world));
  state.counters["bytes"] = static_cast<double>(ToJson(world).size());
}
BENCHMARK(SavedWorldToText)->Unit(benchmark::kMillisecond);

void SavedWorldFromText(benchmark::State& state) {
  const std::string text = ToJson(MakeWorld());
  for (auto _ : state) {
    auto world = FromJson<Shared<DiskSavedUserData>>(text);
    state.PauseTiming();  // freeing is no part of loading
    world = nullptr;
    state.ResumeTiming();
  }
}
BENCHMARK(SavedWorldFromText)->Unit(benchmark::kMillisecond);

}  // namespace Corvane::World::SavedWorldBench
