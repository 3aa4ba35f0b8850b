/*
 * Measures two costs of a scene full of small components: running a frame over them, and copying
 * them from a template. Both benchmarks build the same toy from JSON text, instantiate it a
 * thousand times on a virtual clock, and unload the template before they reset the frame state.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/scene/Scene.h"

namespace SceneBench {

using namespace Engine;

class Wobble : public Component {
 protected:
  // Cheap on purpose of measuring: one multiplication and one addition, so the frame time is
  // mostly that of reaching the components.
  void Update() override { _phase += _speed * Clock::GetDeltaTime(); }

 private:
  float _speed = 1;
  bool _loops = true;
  Vector2 _reach;
  Ref<Transform> _target;

  float _phase = 0;

  FIELDS(Component, _speed, _loops, _reach, _target)
};
REGISTER(Wobble)

constexpr int Toys = 1000;

/// Ten components on three objects, not counting their transforms.
Ref<Template> MakeToy() {
  std::string one = R"({ "is": "Wobble", "speed": 2, "target": "#Head" })";
  std::string three = one + "," + one + "," + one;
  // Four on the root and three on each child make ten, so a thousand toys carry ten thousand.
  JsonValue json = JsonValue::Parse(R"({ "name": "Toy", "components": [)" + three + "," + one + R"(], "children": [
    { "name": "Head", "components": [)" +
                                    three + R"(] }, { "name": "Tail", "components": [)" + three + "] }] }");

  Ref<Template> toy = new Template;
  ContentReader reader;
  toy->Outline(json);
  toy->Read(json, reader);
  return toy;
}

void UpdateTenThousandComponents(benchmark::State& state) {
  Clock::UseVirtual(DateTime());
  Ref<Template> toy = MakeToy();
  for (int i = 0; i < Toys; ++i) Instantiate(toy);
  for (auto _ : state) Frame::Run();
  toy->Unload();
  Frame::Reset();
}
BENCHMARK(UpdateTenThousandComponents)->Unit(benchmark::kMillisecond);

void CopyTenThousandComponents(benchmark::State& state) {
  Clock::UseVirtual(DateTime());
  Ref<Template> toy = MakeToy();
  for (auto _ : state) {
    for (int i = 0; i < Toys; ++i) Instantiate(toy);
    // Clearing the copies isn't timed, and without it each iteration would start with a thousand
    // more toys than the one before.
    state.PauseTiming();
    Scene::Reset();
    Frame::Run();
    state.ResumeTiming();
  }
  toy->Unload();
  Frame::Reset();
}
BENCHMARK(CopyTenThousandComponents)->Unit(benchmark::kMillisecond);

}  // namespace SceneBench
