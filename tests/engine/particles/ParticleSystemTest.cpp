/*
 * Builds particle systems from JSON, moves time on, and checks their particle counts, bounds, end
 * callbacks and drawn pixels. Make gives a system its own object in the running scene, after which
 * a case drives it with Step, Wait or Simulate. A frame lasts 1/60 second here, which the expected
 * positions and counts rely on.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/graphics/Screen.h"
#include "engine/scene/Transform.h"
#include "tests/support/Pictures.h"
#include "tests/support/Templates.h"

namespace ParticleSystemTest {

using namespace Engine;
using namespace Testing;

Ref<ParticleSystem> Make(const std::string& fields, const std::string& children = "") {
  // The fields follow a comma inside the component, so they must be at least one JSON member
  // without a comma at the end. The children are the bare items of a list.
  return Build(R"({"components": [{"is": "ParticleSystem", "sprites": ["art/toys/ball"], )" + fields +
               R"(}], "children": [)" + children + "]}")
      ->GetComponent<ParticleSystem>();
}

bool AreAlike(const Bounds& a, const Bounds& b) {
  return glm::distance(a.GetMin(), b.GetMin()) < 0.001f && glm::distance(a.GetMax(), b.GetMax()) < 0.001f;
}

TEST("The same seed gives the same particles, played frame by frame or simulated at once") {
  const std::string fountain = R"("loops": true, "duration": 0.4, "rate": 21, "bursts": [{"at": 0.11, "count": 5}],
      "lifetime": [0.5, 0.9], "speed": [2, 6], "area": [1, 2], "gravity": -9, "drag": 1, "sway": 0.2, "randomSeed": )";
  const Ref<ParticleSystem> played = Make(fountain + "7"), simulated = Make(fountain + "7"),
                            other = Make(fountain + "8");
  // Simulate covers the 1.5 seconds that the 90 frames give the played system. The bounds can
  // agree only if the simulated one then stands still during Step.
  simulated->Simulate(1.5f, /*restart=*/true);
  Step(90);
  CHECK(played->GetParticleCount() > 15);
  CHECK(played->GetParticleCount() == simulated->GetParticleCount());
  CHECK(AreAlike(played->GetBounds(), simulated->GetBounds()));
  CHECK(!AreAlike(played->GetBounds(), other->GetBounds()));
}

TEST("A system reports its end when the last particle below it has died, also after a stop") {
  const Ref<ParticleSystem> system = Make(
      R"("duration": 0.1, "bursts": [{"count": 3}], "lifetime": 0.2, "stopAction": "Callback")",
      R"({"name": "Smoke", "components": [{"is": "ParticleSystem", "loops": true, "rate": 30, "lifetime": 0.5}]})");
  int ends = 0;
  const Connection ended = system->OnStopped.Add([&] { ++ends; });
  // The system's own three particles are gone after about 0.3 seconds, but the looping child holds
  // the end back. After the stop its last smoke lives up to 0.5 seconds: still there at 0.3, gone
  // at 0.6.
  Wait(1);
  system->StopEmitting();
  Wait(0.3);
  CHECK(ends == 0);
  Wait(0.3);
  CHECK(ends == 1);

  system->Play();
  Step();
  CHECK(system->GetParticleCount() == 3);
  system->Stop(ParticleStopBehaviour::StopEmittingAndClear);
  Step();
  CHECK(ends == 2);
}

TEST("A particle flies, takes its colour, and follows its object unless it stays in the world") {
  for (const bool stays : {false, true}) {
    const Ref<Camera> camera = AddSmallCamera();
    const Ref<ParticleSystem> system = Make(R"("bursts": [{"count": 1}], "lifetime": 5, "direction": 90, "speed": 4,
        "gravity": -2, "startColor": "#000000", "staysInWorld": )" +
                                            std::string(stays ? "true" : "false"));
    camera->SetBackgroundColor(Color::White);
    Step(60);
    system->GetTransform()->SetPosition({3, 0, 0});
    // After one second the height is 4 * 1 - 2 * 1² / 2 = 3. The object moves only then, so a
    // following particle shows at x = 3 and a staying one at x = 0.
    const float y = system->GetBounds().Center.y;
    CHECK(y == doctest::Approx(3));
    CHECK(ShadeAt(stays ? 0 : 3, y + 0.2f) == Color(0, 0, 0));
    CHECK(ShadeAt(stays ? 3 : 0, y + 0.2f) == Color::White);
    // Both objects must go before the next round, or its picture would hold two cameras and two
    // systems.
    DestroyNow(system->GetOwner());
    DestroyNow(camera->GetOwner());
  }
}

TEST("What drips along its way begins where it was set down, also when it plays again") {
  const Ref<ParticleSystem> system = Make(R"("loops": true, "ratePerUnit": 2, "lifetime": 5, "staysInWorld": true)");
  for (const float place : {20.0f, 50.0f}) {
    system->GetTransform()->SetPosition({place, 0, 0});
    Step();
    // The jump to the place must not count as way, or 20 units would drip 40 particles. The second
    // round jumps after Play, so the start is taken in the first frame and not in Play.
    CHECK(system->GetParticleCount() == 0);
    system->GetTransform()->SetPosition({place + 3, 0, 0});
    Step();
    // Three units at 2 particles each.
    CHECK(system->GetParticleCount() == 6);
    system->Stop(ParticleStopBehaviour::StopEmittingAndClear);
    system->Play();
  }
}

}  // namespace ParticleSystemTest
