/*
 * Checks the numeric helpers with small worked cases: rotations, smoothing, rounding, colours,
 * curves, gradients, seeded chance and noise. Most cases pass values in and compare what comes
 * back, exactly where the very value is promised and within a tolerance where floats may round.
 * The draws from Random share one generator, so that case seeds it before drawing and its counts
 * come out the same in each run.
 */
#include "engine/math/Math.h"

#include <doctest/doctest.h>

#include "engine/math/Bounds.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"

using namespace Engine;

TEST_CASE("Euler angles turn about z, then x, then y, and come back between 0 and 360") {
  // The x axis shows the order: z turns it onto y, x then turns y onto z, and y turns z back onto
  // x.
  CHECK(glm::distance(FromEuler({0, 0, 90}) * Vector3(1, 0, 0), Vector3(0, 1, 0)) < 1e-5f);
  CHECK(glm::distance(FromEuler({90, 0, 90}) * Vector3(1, 0, 0), Vector3(0, 0, 1)) < 1e-5f);
  CHECK(glm::distance(FromEuler({90, 90, 90}) * Vector3(1, 0, 0), Vector3(1, 0, 0)) < 1e-5f);

  // In the last pair x is 90, where z and y turn about the same line. Only their difference
  // counts, so 50 and 20 come back as 30 and 0.
  const Vector3 cases[][2] = {{{0, 0, -30}, {0, 0, 330}},
                              {{0, 180, 0}, {0, 180, 0}},
                              {{0, 0, 360}, {0, 0, 0}},
                              {{-20, 200, 45}, {340, 200, 45}},
                              {{90, 50, 20}, {90, 30, 0}}};
  for (const auto& [given, reported] : cases) CHECK(glm::distance(ToEuler(FromEuler(given)), reported) < 0.01f);

  CHECK(SignedAngle(Vector2(1, 0), Vector2(0, -2)) == doctest::Approx(-90));
}

TEST_CASE("What follows a target arrives and never passes it") {
  CHECK(MoveTowards(Vector2(0, 0), Vector2(3, 4), 2.5f) == Vector2(1.5f, 2));
  // The target itself must come back, since start plus difference could miss it by a rounding
  // error.
  CHECK(MoveTowards(Vector2(7, 1), Vector2(0.1f, 0.3f), 100) == Vector2(0.1f, 0.3f));

  float position = 0;
  // Undamped, 500 a second would carry the position past 10 in the second frame, as 2 / 60 of it
  // is 16.7.
  float velocity = 500;
  for (int frame = 0; frame < 120; ++frame) {
    position = SmoothDamp(position, 10, velocity, 0.3f, Infinity, 1 / 60.0f);
    REQUIRE(position <= 10);
  }
  CHECK(position == doctest::Approx(10));

  velocity = 0;
  // A top speed of 2 for one second allows 2 of the 100 units.
  CHECK(SmoothDamp(0.0f, 100, velocity, 0.3f, 2, 1) <= 2);
}

TEST_CASE("Values without size or beyond all size stay harmless") {
  CHECK(Normalized(Vector2(1e-5f, 0)) == Vector2());
  CHECK(Normalized(Vector2(0, 1e-4f)) == Vector2(0, 1));
  CHECK(RoundToInt(1e30f) == std::numeric_limits<int>::max());
  CHECK(FloorToInt(std::nanf("")) == 0);
  CHECK(Approximately(1000, 1000.0005f));
  CHECK(!Approximately(0, 1e-20f));

  // A scale of 0 in y leaves no true inverse. The 7 is lost and comes back as 0, while x and z
  // survive.
  const Matrix4 flat = MakeTransform({5, 1, 0}, FromEuler({0, 0, 90}), {2, 0, 1});
  CHECK(glm::distance(TransformPoint(SafeInverse(flat), TransformPoint(flat, Vector3(3, 7, 1))), {3, 0, 1}) < 1e-5f);
  CHECK(glm::distance(Bounds({1, 0, 0}, {2, 2, 0}).Transformed(flat).GetMax(), {5, 5, 0}) < 1e-5f);
}

TEST_CASE("Colours are read from their hexadecimal text") {
  CHECK(Color::Parse("#FF7f6b")->ToString() == "#FF7F6BFF");
  CHECK(Color::Parse("#00ff0080") == Color{0, 1, 0, 128 / 255.0f});
  for (const char* text : {"", "FF7F6B0", "#FFF", "#FF7F6G", "#-F7F6B"}) CHECK(!Color::Parse(text));
}

TEST_CASE("A curve follows its keys and tangents and holds its ends") {
  CHECK(Curve().Evaluate(1) == 0);
  CHECK(Curve::Linear(1, 10, 3, 20).Evaluate(1.5f) == doctest::Approx(12.5));
  // The eased value is 3t² - 2t³, at 0.25 thus 0.1875 - 0.03125.
  CHECK(Curve::EaseInOut(0, 0, 1, 1).Evaluate(0.25f) == doctest::Approx(0.15625));

  // The keys come unsorted. The slope of 8 leaving time 0 adds 8 * 0.125 = 1 to the halfway value
  // 0.5, and the infinite slope into time 2 holds the 1 until then.
  const Curve curve({{2, 5, Infinity, 0}, {0, 0, 0, 8}, {1, 1, 0, 0}});
  CHECK(curve.Evaluate(-1) == 0);
  CHECK(curve.Evaluate(0.5f) == doctest::Approx(1.5));
  CHECK(curve.Evaluate(1.99f) == 1);
  CHECK(curve.Evaluate(9) == 5);
}

TEST_CASE("A gradient blends or steps colour and opacity apart") {
  const std::vector<Gradient::ColorKey> colors = {{1, Color::Blue}, {0.5f, Color::Red}};
  const std::vector<Gradient::AlphaKey> alphas = {{0, 0}, {1, 1}};
  CHECK(Gradient().Evaluate(0.5f) == Color::White);
  CHECK(Gradient(colors, alphas).Evaluate(0.25f) == Color{1, 0, 0, 0.25f});
  CHECK(Gradient(colors, alphas).Evaluate(0.75f) == Color{0.5f, 0, 0.5f, 0.75f});
  // Stepped takes the next key, so 0.6 already shows the blue of time 1.
  CHECK(Gradient(colors, alphas, Gradient::Mode::Stepped).Evaluate(0.6f) == Color::Blue);
}

TEST_CASE("Chance repeats with its seed and fills its ranges evenly") {
  Random::Seed(7);
  const Guid first = Random::NewGuid();
  CHECK(Random::NewGuid() != first);
  Random::Seed(7);
  CHECK(Random::NewGuid() == first);

  std::map<int, int> counts;
  int inInnerQuarter = 0;
  for (int draw = 0; draw < 3000; ++draw) {
    ++counts[Random::RangeInt(-1, 2)];
    // Half the radius encloses a quarter of the area, so even filling puts about 750 of 3000
    // points there. A radius drawn evenly would put 1500.
    inInnerQuarter += glm::length(Random::InsideUnitDisc()) < 0.5f;
  }
  CHECK(counts.size() == 3);
  for (int value : {-1, 0, 1}) CHECK(std::abs(counts[value] - 1000) < 100);
  CHECK(std::abs(inInnerQuarter - 750) < 100);
  CHECK(Random::Below(0) == 0);
}

TEST_CASE("Noise wanders smoothly, also along a whole-numbered line") {
  Bounds reached({0.5f, 0, 0}, {});
  Vector3 previous(GradientNoise(0), SimplexNoise({0, 0.3f, 0.7f}), 0);
  for (float x = 0; x < 20; x += 0.01f) {
    const Vector3 noise(GradientNoise(x), SimplexNoise({x, 0.3f, 0.7f}), 0);
    REQUIRE(glm::distance(noise, previous) < 0.1f);
    reached.Encapsulate(previous = noise);
  }
  CHECK(reached.GetSize().x > 0.4f);
  CHECK(reached.GetSize().y > 1);
}
