/*
 * Checks that a transform's local values, its parent and its world values stay in agreement. Small
 * scenes are built from JSON, a parent, place or scale is changed, and the other side is read
 * back. Results that pass through a rotation are compared with a tolerance, plain sums and
 * untouched values exactly.
 */
#include "engine/math/Math.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace TransformTest {

using namespace Engine;
using namespace Testing;

bool IsNear(Vector3 a, Vector3 b) { return glm::distance(a, b) < 1e-3f; }

TEST("a new parent keeps the world place, also one that is turned and mirrored") {
  Ref<Transform> ball = Build(R"({ "at": [1, 2], "turn": 30, "scale": [2, 3] })")->GetTransform();
  Vector3 corner = ball->TransformPoint({1, 1, 0});

  // Both parents scale x and y by the same amount apart from the sign. One with [2, 1] would shear
  // the turned ball, which no place, turn and scale of its own could undo. In the second round the
  // ball also leaves an earlier parent.
  for (const char* parent : {R"({ "at": [5, 0], "turn": 90, "scale": 2 })", R"({ "turn": 20, "scale": [-1, 1] })"}) {
    ball->SetParent(Build(parent)->GetTransform());
    CHECK(IsNear(ball->TransformPoint({1, 1, 0}), corner));
    CHECK(IsNear(ball->InverseTransformPoint(corner), {1, 1, 0}));
    CHECK(IsNear(ball->GetEulerAngles(), {0, 0, 30}));
    CHECK(IsNear(ball->GetWorldScale(), {2, 3, 1}));
  }

  Vector3 local = ball->GetLocalPosition();
  ball->SetParent(nullptr, Keep::LocalValues);
  CHECK(ball->GetLocalPosition() == local);
  CHECK_THROWS_AS(ball->SetParent(SceneObject::Create("Child", ball)->GetTransform()), ArgumentError);
}

TEST("a parent that is scaled to nothing leaves every number finite") {
  Ref<Transform> ball = SceneObject::Create("Ball")->GetTransform();
  ball->SetParent(Build(R"({ "scale": [0, 1] })")->GetTransform());
  ball->SetPosition({3, 4, 0});
  // The parent puts every x at 0, so 3 cannot be reached: local x becomes 0 instead of 3 / 0,
  // while y is 4 / 1.
  CHECK(IsNear(ball->GetLocalPosition(), {0, 4, 0}));
  CHECK(std::isfinite(ball->GetLocalScale().x));
}

TEST("every reader sees every change, also of a parent") {
  Ref<Transform> box = Build(R"({ "children": [{ "name": "Lid", "at": [0, 1] }] })")->GetTransform();
  Ref<Transform> lid = box->Find("Lid");

  uint32_t seen = lid->GetChangeCount();
  box->SetLocalPosition(box->GetLocalPosition());
  CHECK(lid->GetChangeCount() == seen);

  // The second round follows a read of the position, so a world place kept from the first round
  // would show.
  for (float x : {1.0f, 2.0f}) {
    box->SetLocalPosition({x, 0, 0});
    CHECK(lid->GetChangeCount() != seen);
    seen = lid->GetChangeCount();
    CHECK(lid->GetPosition() == Vector3(x, 1, 0));
  }
}

TEST("a copy of a living object looks as that does now, at the place that is asked for") {
  Ref<Transform> shelf = Build(R"({ "at": [10, 0] })")->GetTransform();
  Ref<Transform> box = Build(R"({ "layer": 3, "children": [{ "name": "Lid" }, { "name": "Toy" }] })")->GetTransform();
  box->SetLocalScale({2, 2, 1});
  box->Find("Lid")->GetOwner()->SetActive(false);
  box->Find("Toy")->SetAsFirstSibling();

  // The place is meant in the world: x = 11 on a shelf at 10 gives a local x of 1.
  Ref<Transform> copy = Instantiate(box, shelf, {11, 1, 0});
  CHECK(copy->GetLocalPosition() == Vector3(1, 1, 0));
  CHECK(copy->GetLocalScale() == Vector3(2, 2, 1));
  CHECK(copy->GetOwner()->GetLayer() == 3);
  CHECK(copy->Find("Lid")->GetSiblingIndex() == 1);
  CHECK(!copy->Find("Lid")->GetOwner()->IsActive());
}

}  // namespace TransformTest
