#include "engine/graphics/Renderer.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/data/saved/SavedProp.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PropTest {

std::string diary;

/// Writes down its hooks under the name of its object.
class DiaryTag : public PropTag {
  void Note(const std::string& what) { diary += GetName() + "." + what + " "; }

  void OnInit(Shared<SavedProp> saved) override { Note(saved ? "init+" : "init"); }
  void OnPropInitialized(Shared<SavedProp> saved) override { Note(saved ? "ready+" : "ready"); }
  void OnPropLoaded() override { Note(GetProp()->GetParentSurface() ? "loaded-in-place" : "loaded"); }
  void OnSave(Shared<SavedProp>) override { Note("save"); }
  void OnDespawn() override { Note("despawn"); }

  FIELDS(PropTag)
};
REGISTER(DiaryTag)

TEST("the hooks of parents, children and tags come in their order") {
  PlayRoom room;
  diary = "";
  room.Put(R"({ "name": "Desk", "from": "test/furniture", "children": [
    { "add": true, "name": "A", "components": [{ "is": "DiaryTag" }] },
    { "add": true, "name": "B", "components": [{ "is": "DiaryTag", "saveEnabled": false }] }] })");
  CHECK(std::exchange(diary, "") == "B.init A.init B.ready A.ready ");

  room.Put(R"({ "name": "Pen", "components": [{ "add": true, "is": "DiaryTag" }] })", {0, 1});
  diary = "";
  const std::string saved = room.Save();
  CHECK(std::exchange(diary, "") == "A.save Pen.save ");

  room.Reopen(saved);
  CHECK(diary ==
        "Pen.despawn A.despawn B.despawn "
        "B.init A.init+ B.ready+ A.ready+ Pen.init+ Pen.ready+ Pen.loaded B.loaded A.loaded ");
}

TEST("tags are found by class, base, object and id") {
  PlayRoom room;
  const Prop rack = room.Put(R"({ "name": "Rack", "children": [
    { "add": true, "name": "Hook", "components": [{ "is": "SnapPoint", "id": "hook" }] },
    { "add": true, "name": "Peg", "components": [{ "is": "SnapPoint" }] },
    { "add": true, "name": "Rail", "components": [{ "is": "SnapLine" }] }] })");
  const Ref<SnapPoint> hook = PartOf<SnapPoint>(rack, "Hook");

  CHECK(rack->GetTag<SnapPoint>()->GetName() == "Peg");
  CHECK(rack->GetTag<SnapPoint>(hook->GetOwner()) == hook);
  CHECK(rack->GetDerivedTag<SnapPoint>()->GetName() == "Rail");
  CHECK(rack->GetTagOrDerived<SnapPoint>()->GetName() == "Peg");
  CHECK(rack->GetTags().GetTagByInterface<PropParent>() == hook);
  CHECK_FALSE(rack->HasTag<PropParent>());

  const Shared<GlobalPropTagCollection> all = room.Session->GetGlobalPropTagCollection();
  CHECK(all->GetSinglePropTagById<PropParent>("hook") == hook);
  CHECK_THROWS_AS(all->GetSinglePropTagById<Surface>("hook"), ArgumentError);
  const Prop second = room.Put("Rack");
  CHECK_THROWS_WITH(all->GetSinglePropTagById<PropParent>("hook"), "Multiple tags found with id hook");
  room.GetLifeTime()->Despawn(rack);
  room.GetLifeTime()->Despawn(second);
  CHECK_THROWS_WITH(all->GetSinglePropTagById<PropParent>("hook"), "No tag found with id hook");
}

TEST("a mirrored bed faces the other way, what lies on it doesn't, and both come back so") {
  PlayRoom room;
  const Prop bed = room.Put(R"({ "name": "Cot", "from": "test/furniture",
    "children": [{ "name": "Top", "components": [{ "is": "Surface", "visualType": "BedRight" }] }] })");
  room.Put("Rattle", {0.5f, 1});
  bed->MirrorProp(false);

  for (int visit = 0; visit < 2; ++visit, room.Reopen()) {
    const Prop rattle = room.Find("Rattle");
    CHECK(room.Find("Cot")->IsMirrored());
    CHECK(rattle->GetParentSurface()->GetVisualType() == ParentVisualType::BedLeft);
    CHECK(IsNear(PlaceOf(rattle), {-0.5f, -1}));
    CHECK_FALSE(rattle->IsMirrored());
    CHECK(rattle->GetTransform()->TransformDirection({1, 0, 0}).x == doctest::Approx(1));
  }

  room.Drag(room.Find("Rattle"), {0.7f, 1});
  CHECK(IsNear(PlaceOf(room.Find("Rattle")), {0.7f, -1}));
}

TEST("in the builder, furniture shows its outline unless that is hidden") {
  PlayRoom room;
  const Prop desk =
      room.Put(R"({ "name": "Desk", "from": "test/furniture", "children": [{ "add": true, "name": "Outline",
    "components": [{ "is": "SpriteRenderer", "enabled": false }, { "is": "PropOutlineMaterialSetter" }] }] })");
  const Ref<Renderer> outline = PartOf<Renderer>(desk, "Outline");

  room.Session->SetBuilderModeActive(true);
  Step();
  CHECK(outline->IsEnabled());
  CHECK(outline->GetSortingOrder() == desk->GetOrderableComponent()->GetLowestSortingOrder() - 1);

  desk->SetOutlineHidden(true);
  CHECK_FALSE(outline->IsEnabled());
  room.Session->SetBuilderModeActive(true);
  CHECK_FALSE(outline->IsEnabled());
}

TEST("a prop can't be put on what rests on it") {
  PlayRoom room;
  const Prop lower = room.Put(R"({ "name": "Desk", "from": "test/furniture" })");
  const Prop upper = room.Put("Desk", {0, 1});
  CHECK_THROWS_AS(PartOf<Surface>(upper, "Top")->ForceAddChildWithoutFalling(lower), InvalidOperationError);
  CHECK(lower->GetParentProp() == room.Map);
}

// Whoever asks a place for its props can't take them out of the next save.
template <class Given>
concept CanBeEmptied = std::constructible_from<List<Prop>, Given> || requires(Given props) {
  props.Clear();
} || requires(Given props) {
  props.Items().clear();
} || requires(Given props) {
  props.RemoveAt(0);
};
static_assert(CanBeEmptied<const List<Prop>&>);
static_assert(!CanBeEmptied<decltype(Prop()->GetChildren())>);
static_assert(!CanBeEmptied<decltype(Ref<PropParent>()->GetChildren())>);

TEST("what somebody gets while a finger carries them is no smaller than anything else") {
  PlayRoom room;
  const Prop tray = room.Put(R"({ "name": "Tray", "children": [
    { "add": true, "name": "Top", "from": "test/surface", "at": [0, 0.5] }] })");
  const Prop pea = room.Spawn("Pea");
  const int finger = room.Carry(tray, {2, 1});
  CHECK(tray->GetTransform()->GetWorldScale().x > 1.05f);
  const Ref<PropParent> top = PartOf<PropParent>(tray, "Top");
  top->ForceAddChild(pea, top->GetTransform()->GetPosition(), /*animate=*/false);
  room.Lift(finger);
  room.Settle();
  CHECK(pea->GetParentProp() == tray);
  CHECK(pea->GetTransform()->GetWorldScale().x == doctest::Approx(1));
}

}  // namespace Testing::PropTest
