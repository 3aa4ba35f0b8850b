/*
 * Checks ray casts, overlaps and distances of colliders against outlines worked out by hand. Most
 * cases place colliders in the live scene and ask Queries at once, without a frame between, so the
 * answers must follow each change immediately. NamesHit joins the names of the hits into one
 * string, so that a single comparison covers both which colliders were hit and in what order. The
 * table of distances works on bare shapes and needs no scene.
 */
#include "engine/queries/Queries.h"

#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

template <class T>
Ref<T> PlaceCollider(std::string name, Vector2 position) {
  // The collider keeps its default size, on which many numbers below rest: a box has sides of 1
  // and a circle a radius of 0.5.
  const Ref<SceneObject> object = SceneObject::Create(std::move(name));
  object->GetTransform()->SetPosition({position, 0});
  return object->AddComponent<T>();
}

std::string NamesHit(Vector2 origin, Vector2 direction, float length, QueryFilter filter = {}) {
  List<RayHit> hits;
  Queries::RayCast(origin, direction, length, filter, hits);
  std::string names;
  for (const RayHit& hit : hits) names += hit.Collider->GetName();
  return names;
}

bool IsNear(Vector2 a, Vector2 b) { return glm::distance(a, b) < 1e-4f; }

}  // namespace

TEST("A ray meets each kind of collider on its outline, turned and scaled with its object") {
  const Ref<BoxCollider> box = PlaceCollider<BoxCollider>("Box", {0, 0});
  box->GetTransform()->SetLocalEulerAngles({0, 0, 45});
  const Ref<CircleCollider> circle = PlaceCollider<CircleCollider>("Circle", {10, 0});
  // A circle stays round under uneven scale: it takes the largest factor without its sign, so the
  // radius is 0.5 * 4 = 2. With the offset of 1 in y its top lies at 3.
  circle->GetTransform()->SetLocalScale({-4, 1, 1});
  circle->SetOffset({0, 1});
  const Ref<CapsuleCollider> capsule = PlaceCollider<CapsuleCollider>("Capsule", {20, 0});
  // Wider than high, the capsule lies down with a radius of 1, its straight part running from 18
  // to 22. At 22.6 the round end is √(1 - 0.6²) = 0.8 high.
  capsule->SetSize({6, 2});
  const Ref<PolygonCollider> cup = PlaceCollider<PolygonCollider>("Cup", {30, 0});
  // The outline dips to -1 in the middle, so a ray at x = 30 must fall into the dent and not stop
  // at the rim's height of 2.
  cup->SetPoints({{-2, 2}, {0, -1}, {2, 2}, {2, -2}, {-2, -2}});

  const Vector2 outlinePoints[] = {{0, std::sqrt(0.5f)}, {10, 3}, {19, 1}, {22.6f, 0.8f}, {30, -1}, {31, 0.5f}};
  List<RayHit> hits;
  for (Vector2 point : outlinePoints) {
    CAPTURE(point.x);
    // The direction has a length of 3, yet distances are expected in world units. The one list
    // serves all rays, so each cast must replace the earlier hits.
    REQUIRE(Queries::RayCast({point.x, 5}, {0, -3}, Infinity, {}, hits) == 1);
    CHECK(IsNear(hits[0].Point, point));
    CHECK(hits[0].Distance == doctest::Approx(5 - point.y));
    CHECK(hits[0].Collider->Contains(point - Vector2(0, 0.01f)));
    CHECK(!hits[0].Collider->Contains(point + Vector2(0, 0.01f)));
  }
  CHECK(IsNear(capsule->ClosestPoint({30, 0}), {23, 0}));
  // A point inside is its own closest point.
  CHECK(cup->ClosestPoint({30.1f, -1.7f}) == Vector2(30.1f, -1.7f));
  CHECK(circle->GetBounds() == Bounds({10, 1, 0}, {4, 4, 0}));
}

TEST("Hits come nearest first, the older collider first at equal distance, and only as the filter lets them") {
  PlaceCollider<BoxCollider>("F", {6, 0})->GetOwner()->SetLayer(31);
  // A is made before B but woken after it. Both start at x = 2.5, and A must still come first: the
  // age counts, not the moment of waking. F is the oldest and comes last because it is farther
  // away.
  const Ref<SceneObject> lateRiser = SceneObject::Create("A");
  lateRiser->SetActive(false);
  lateRiser->AddComponent<BoxCollider>()->SetOffset({3, 0});
  PlaceCollider<BoxCollider>("B", {3, 0})->SetIsTrigger(true);
  PlaceCollider<BoxCollider>("Behind", {-3, 0});
  lateRiser->SetActive(true);

  CHECK(NamesHit({}, {1, 0}, 10) == "ABF");
  // A hit exactly at the end of the ray counts.
  CHECK(NamesHit({}, {1, 0}, 2.5f) == "AB");
  CHECK(NamesHit({}, {1, 0}, 2.4f) == "");
  CHECK(NamesHit({}, {1, 0}, 10, {.WithTriggers = false}) == "AF");
  // Layer 31 uses the topmost bit of the mask.
  CHECK(NamesHit({}, {1, 0}, 10, {.Layers = 1 << 31}) == "F");
}

TEST("A ray from inside hits at its very origin, and one without direction or length hits nothing else") {
  PlaceCollider<CircleCollider>("Around", {0, 0});
  PlaceCollider<CircleCollider>("Ahead", {2, 0});
  const Vector2 origin{0.1f, 1.0f / 3};

  List<RayHit> hits;
  REQUIRE(Queries::RayCast(origin, {1, 0}, 5, {}, hits) == 2);
  // Compared exactly, since the origin itself must come back and not a point computed along the
  // ray.
  CHECK((hits[0].Point == origin && hits[0].Distance == 0));
  // No direction with an endless length would give 0 * infinity, which is not a number, if it were
  // simply multiplied.
  CHECK(NamesHit(origin, {}, Infinity) == "Around");
  CHECK(NamesHit(origin, {1, 0}, 0) == "Around");
}

TEST("Queries see every move, size and switch of the same frame, and a destroyed collider to its end") {
  const Ref<Transform> shelf = SceneObject::Create("Shelf")->GetTransform();
  const Ref<BoxCollider> box = SceneObject::Create("Box", shelf)->AddComponent<BoxCollider>();
  // Asks afresh on each call, so every check sees the scene as it is at that moment.
  const auto isFound = [] { return !Queries::OverlapPoint({5, 2}).IsEmpty(); };
  CHECK(!isFound());

  shelf->SetPosition({5, 0, 0});
  CHECK(!isFound());
  // The box now reaches 2.5 above its middle and so covers the point at height 2. Before, it ended
  // at 0.5.
  box->SetSize({1, 5});
  CHECK(isFound());
  shelf->SetLocalScale({1, 0, 1});
  CHECK(!isFound());
  shelf->SetLocalScale({1, 1, 1});
  box->SetEnabled(false);
  CHECK(!isFound());
  box->SetEnabled(true);
  // Destroy takes effect at the end of the frame, so the collider is found until Step has run.
  Destroy(shelf->GetOwner());
  CHECK(isFound());
  Step();
  CHECK(!isFound());
}

TEST("A box overlaps what it crosses, holds or lies in, and not what only its bounds touch") {
  PlaceCollider<CircleCollider>("Circle", {0, 0})->SetRadius(1);
  PlaceCollider<BoxCollider>("Bar", {10, 0})->SetSize({6, 0.2f});

  struct Case {
    Vector2 Center, Size;
    float Degrees;
    int Count;
  };
  // In order: inside the circle, around both colliders, and crossing the bar with no corner of
  // either in the other. The fourth box has its nearest corner at (0.8, 0.8), 1.13 from the
  // middle, so only the bounds meet. The long boxes lie 2.83 away: turned by 45 degrees one
  // reaches to 0.83, turned by -45 it passes crosswise.
  for (const Case& c : {Case{{0, 0}, {0.1f, 0.1f}, 0, 1},
                        {{5, 0}, {30, 30}, 0, 2},
                        {{10, 0}, {0.2f, 6}, 0, 1},
                        {{1.3f, 1.3f}, {1, 1}, 0, 0},
                        {{2, 2}, {4, 0.1f}, 45, 1},
                        {{2, 2}, {4, 0.1f}, -45, 0}}) {
    CAPTURE(c.Center.x);
    CHECK(Queries::OverlapBox(c.Center, c.Size, c.Degrees).Count() == c.Count);
  }
}

TEST("The distance of two colliders is that of their edges, and below 0 the shortest way out of each other") {
  struct Case {
    const char* What;
    // A shape is a list of points with a radius around them: one point makes a circle, two make a
    // capsule.
    Shape Of;
    Shape To;
    float Distance;
  };
  const Shape square = Shape::MakeBox({0, 0}, {2, 2});
  const Shape cup{{{-2, 2}, {0, -1}, {2, 2}, {2, -2}, {-2, -2}}};
  // The negative values are the shortest push that parts the two. For the crossing bars that is
  // upwards, from -2.8 to 0.5, which makes 3.3 against 3.5 sideways. In the dent the slanted wall
  // is 4 / √13 = 1.109 from the circle's middle, less its radius of 0.25.
  const Case cases[] = {
      {"side by side", square, Shape::MakeBox({3.5f, 0.5f}, {2, 2}), 1.5f},
      {"corner to corner", square, Shape::MakeBox({5, 6}, {2, 2}), std::hypot(3.0f, 4.0f)},
      {"a little over each other", square, Shape::MakeBox({1.75f, 1}, {2, 2}), -0.25f},
      {"one inside the other", square, Shape::MakeBox({0.5f, 0}, {0.5f, 0.5f}), -0.75f},
      {"crossing, no corner inside", Shape::MakeBox({}, {6, 1}), Shape::MakeBox({0, 0.2f}, {1, 6}), -3.3f},
      {"a turned box", square, Shape::MakeBox({0, 2}, {2, 2}, 45), -(std::sqrt(2.0f) - 1)},
      {"circles", {{{0, 0}}, 1}, {{{1, 0}}, 0.5f}, -0.5f},
      {"a circle whose middle is inside", square, {{{0.75f, 0}}, 0.5f}, -0.75f},
      {"a capsule that crosses", square, {{{-5, 0.5f}, {5, 0.5f}}, 0.25f}, -0.75f},
      {"in a dent", cup, {{{0, 1}}, 0.25f}, 0.859f},
  };
  for (const Case& one : cases) {
    CAPTURE(one.What);
    CHECK(one.Of.DistanceTo(one.To) == doctest::Approx(one.Distance).epsilon(1e-3));
    // The distance must not depend on which shape is asked.
    CHECK(one.To.DistanceTo(one.Of) == doctest::Approx(one.Distance).epsilon(1e-3));
    CHECK(one.Of.Overlaps(one.To) == (one.Distance <= 0));
  }
  // A shape without points is infinitely far from everything.
  CHECK(square.DistanceTo({}) == Infinity);

  const Ref<BoxCollider> tool = PlaceCollider<BoxCollider>("Tool", {0, 0});
  const Ref<CircleCollider> tooth = PlaceCollider<CircleCollider>("Tooth", {3, 0});
  tool->GetTransform()->SetLocalScale({2, 1, 1});
  CHECK(tool->DistanceTo(*tooth) == doctest::Approx(1.5f));
  // The scaled box ends at x = 1 and the circle begins at 0.75, so they overlap by 0.25.
  tooth->GetTransform()->SetPosition({1.25f, 0, 0});
  CHECK(tool->DistanceTo(*tooth) == doctest::Approx(-0.25f));
}
