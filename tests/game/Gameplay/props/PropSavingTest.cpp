#include "engine/scene/Scene.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PropSavingTest {

constexpr const char* Desk = R"({ "name": "Desk", "from": "test/furniture" })";

std::string Replaced(std::string text, const std::string& old, const std::string& with) {
  REQUIRE(text.find(old) != text.npos);
  return text.replace(text.find(old), old.size(), with);
}

TEST("a room comes back as it was, and saves to the same digits again and again") {
  PlayRoom room;
  room.Put(Desk, {3.3333f, 0});
  room.Put(R"({ "name": "Tray", "scale": 1.3, "children": [{ "add": true, "name": "Top", "from": "test/surface",
    "at": [0.017, 0.3] }] })",
           {3.1f, 1});
  room.Drag(room.Put("Acorn", {-4, 0}), {3.4567f, 2});
  room.Put("Chestnut", {-17.123f, -3.777f});
  room.Put("Bubble", {-6, 0})->SetSaveEnabled(false);
  const Vector2 place = PlaceOf(room.Find("Acorn"));

  const std::string saved = room.Save();
  for (int visit = 0; visit < 3; ++visit) {
    room.Reopen();
    CHECK(room.Save() == saved);
  }
  List<Text> parents;
  room.Find("Acorn")->GetParents(parents);
  CHECK(parents.Items() == std::vector<Text>{"Tray", "Desk", "Room"});
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), place));
  CHECK(room.Count("Bubble") == 0);
}

TEST("a place far from the origin keeps its last digits") {
  PlayRoom room;
  room.Put(Desk, {17.3f, 0});
  const Prop acorn = room.Put("Acorn", {17.3f, 1});
  const Vector3 place(0.1234567f, 0.0000123f, 0);
  acorn->GetTransform()->SetLocalPosition(place);
  room.Reopen();
  CHECK(room.Find("Acorn")->Save()->LocalPosition == place);
}

TEST("a prop that falls or bounces is saved where it will rest") {
  PlayRoom room;
  room.Put(R"({ "name": "Nest", "from": "test/prop", "children": [{ "add": true, "name": "Rim", "from": "test/target",
    "at": [0, 1], "components": [{ "add": true, "is": "SnapContainer" }],
    "children": [{ "add": true, "name": "Hollow", "components": [{ "is": "SnapPoint" }] }] }] })");
  const Prop acorn = room.Put("Acorn", {-4, 0});
  room.Lift(room.Carry(acorn, {0.8f, 3}));

  Step(5);
  REQUIRE(acorn->IsFallingDown());
  const std::string inTheFall = room.Save();
  while (acorn->IsFallingDown()) Step();
  Step(5);
  REQUIRE(PlaceOf(acorn).y > -1.9f);
  CHECK(room.Save() == inTheFall);

  room.Reopen(inTheFall);
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), {0, -2}));
}

/// Whatever comes to it stays in the air while it is broken.
class BreakableSurface : public Surface {
 public:
  static inline bool IsBroken = false;

  FallTarget GetPropParentWithFallPosition(Ref<PropComponent> prop, Vector3 place) override {
    if (IsBroken) throw Error("This shelf is broken.");
    return Surface::GetPropParentWithFallPosition(prop, place);
  }

  FIELDS(Surface)
};
REGISTER(BreakableSurface)

TEST("what an error has left in the air falls at the next visit, past what still fails") {
  PlayRoom room;
  room.Put(R"({ "name": "Shelf", "from": "test/prop", "children": [{ "add": true, "name": "Board",
    "from": "test/target", "at": [0, 1], "components": [{ "add": true, "is": "BreakableSurface" }] }] })");
  for (const bool isMended : {false, true}) {
    BreakableSurface::IsBroken = true;
    room.Drag(room.Put("Acorn", {-4, 0}), {0, 1});
    ExpectError("This shelf is broken.");
    const std::string saved = room.Save();
    BreakableSurface::IsBroken = !isMended;
    room.Reopen(saved);
    if (!isMended) ExpectError("This shelf is broken.");
    const Prop acorn = room.Find("Acorn");
    CHECK(acorn->GetParentSurface()->GetName() == (isMended ? "Board" : "Ground"));
    room.GetLifeTime()->Despawn(acorn);
  }
}

TEST("what can't come down where it comes home falls there at the next visit, once") {
  PlayRoom room;
  room.Define(R"({ "from": "test/map", "components": [
    { "add": true, "is": "PetRespawningComponent", "petRespawnLocator": "#Doormat" }], "children": [
    { "name": "Ground", "components": [{ "is": "Surface", "remove": true }, { "add": true, "is": "BreakableSurface" }] },
    { "add": true, "name": "Doormat", "at": [0, -3] }] })");
  room.Define(R"({ "name": "Acorn" })");
  const List<Shared<SavedPropHolder>> waiting = Current::UserData()->PropsThatNeedRespawning;
  const auto acorn = MakeShared<SavedProp>();
  acorn->PropCatalogEntryId = "Acorn";
  waiting.Add(MakeShared<SavedPropHolder>(SavedPropHolder{acorn}));

  const std::string before = room.Save();
  BreakableSurface::IsBroken = true;
  room.Reopen(before);
  ExpectError("This shelf is broken.");
  const std::string after = room.Save();
  BreakableSurface::IsBroken = false;
  room.Reopen(after);
  CHECK(waiting.IsEmpty());
  REQUIRE(room.Count("Acorn") == 1);
  CHECK(room.Find("Acorn")->GetParentSurface() == room.Session->GetGroundSurface());
}

class FailingTag : public PropTag {
  void OnInit(Shared<SavedProp> saved) override {
    if (saved) throw Error("This toy is broken.");
  }

  FIELDS(PropTag)
};
REGISTER(FailingTag)

TEST("what can't be restored is reported once and kept, and the rest of the room opens") {
  PlayRoom room;
  room.Put(Desk);
  room.Put("Acorn", {-0.5f, 1});
  room.Put("Chestnut", {0.5f, 1});
  std::string saved = room.Save();
  std::string error;

  SUBCASE("it has left the catalog") {
    room.Forget("Acorn");
    error = "Unable to get prop with ID: Acorn";
  }
  SUBCASE("one of its tags fails") {
    room.Define(R"({ "name": "Acorn", "components": [{ "add": true, "is": "FailingTag" }],
      "children": [{ "add": true, "name": "Cap", "from": "test/surface" }] })");
    error = "This toy is broken.";
  }
  room.Reopen(saved);
  ExpectError(error);
  CHECK(room.Find("Chestnut")->GetParentPropName() == "Desk");
  CHECK_FALSE(Scene::Find("Acorn"));

  saved = room.Save();
  room.Define(R"({ "name": "Acorn" })");
  room.Reopen(saved);
  CHECK(room.Count("Acorn") == 1);
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), {-0.5f, -1}));
}

TEST("what hung by a point that nobody knows rests by its usual one, and is reported once") {
  PlayRoom room;
  room.Put(Desk);
  room.Put("Acorn", {-0.5f, 1});
  room.Reopen(Replaced(room.Save(), "Acorn:SurfaceAttachPointComponent", "x"));
  ExpectError("Prop Acorn with tag: x doesn't have valid type");
  CHECK(room.Find("Acorn")->GetParentPropName() == "Desk");
  room.Reopen(room.Save());
  CHECK(room.Find("Acorn")->GetParentPropName() == "Desk");
}

TEST("what lay on a surface that is gone lies where its holder stands") {
  PlayRoom room;
  const Prop desk = room.Put(Desk, {4, 0});
  room.Put("Acorn", {4.5f, 1});
  const auto withoutTop = [](const std::string& saved) {
    return Replaced(saved, "Desk/Top:Surface", "Desk/Lid:Surface");
  };

  SUBCASE("when the room opens") { room.Reopen(withoutTop(room.Save())); }
  SUBCASE("when the holder is restored later") {
    const std::string record = withoutTop(ToJson(desk->Save()));
    room.GetLifeTime()->Despawn(desk);
    const Prop restored = room.GetLifeTime()->LoadProp(nullptr, FromJson<Shared<SavedProp>>(record));
    CHECK(room.Save().find("Acorn") != std::string::npos);
    room.Session->GetGroundSurface()->ForceAddChild(restored, {4, PlayRoom::GroundY, 0}, false);
    Step();
  }
  CHECK(room.Find("Acorn")->GetParentProp() == room.Map);
  CHECK(IsNear(PlaceOf(room.Find("Acorn")), {4, PlayRoom::GroundY}));
}

TEST("what lay on a surface that is gone from the tray lies on the floor") {
  PlayRoom room;
  const Prop tray = room.Spawn(Desk), acorn = room.Spawn("Acorn");
  room.Session->GetMap()->SetCharacterTray(tray);
  room.Session->AddPropWithoutContainer({acorn, tray});
  room.Session->GetMap()->Init();
  CHECK(acorn->GetParentSurface() == room.Session->GetGroundSurface());
  CHECK(PlaceOf(acorn).y <= PlayRoom::GroundY);
}

class LateFailingTag : public PropTag {
  void OnPropLoaded() override { throw Error("This desk is broken."); }

  FIELDS(PropTag)
};
REGISTER(LateFailingTag)

TEST("a room opens although a holder has lost its surface and then fails") {
  PlayRoom room;
  room.Put(Desk);
  room.Put("Acorn", {0, 1});
  const std::string saved = Replaced(room.Save(), "Desk/Top:Surface", "Desk/Lid:Surface");
  room.Define(
      R"({ "name": "Desk", "from": "test/furniture", "components": [{ "add": true, "is": "LateFailingTag" }] })");
  room.Reopen(saved);
  ExpectError("This desk is broken.");
  CHECK(room.Count("Acorn") == 0);
  const std::string kept = room.Save();
  CHECK(kept.find("\"Acorn\"") != kept.npos);
  CHECK(kept.size() == saved.size());  // surfaces may come in another order
}

TEST("a holder or a surface that isn't to save its children loses them") {
  PlayRoom room;
  const Prop desk = room.Put(Desk);
  room.Put("Acorn", {0, 1});
  SUBCASE("the holder") { desk->SetCanSaveChildren(false); }
  SUBCASE("the surface") { PartOf<Surface>(desk, "Top")->SetSaveEnabled(false); }
  CHECK(desk->Save()->PropParents.IsEmpty());
}

}  // namespace Testing::PropSavingTest
