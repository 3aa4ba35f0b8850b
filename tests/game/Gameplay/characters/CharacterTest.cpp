#include "engine/core/Format.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "game/Gameplay/characters/CharacterFaceControllerComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/surfaces/SeatShapeComponent.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "tests/game/Gameplay/characters/Acting.h"

namespace Testing::CharacterTest {

using Layer = CharacterAnimatorControllerLayerEnum;
const std::string Head = "Picture/Doll/Root/Hips/Body/Head";

Prop PutPerch(PlayRoom& room, const std::string& pose, float x) {
  return room.Put(R"({ "name": "Perch)" + pose + R"(", "children": [{ "add": true, "name": "Top", "at": [0, 1.5],
                    "from": "kinds/parts/board", "width": 1.2, "pose": ")" +
                      pose + R"(" }] })",
                  {x, PlayRoom::GroundY});
}

TEST("a character takes the pose of what it is dropped on, and stands again on the floor") {
  PlayRoom room;
  const Prop kito = PutCharacter(room, "Kito", {-5, -3});
  CHECK(IsInState(kito, "Idle"));

  const std::pair<const char*, const char*> cases[] = {
      {"Seat", "Sit"},          {"Toilet", "Toilet"},       {"Pool", "Float"},         {"DeepWater", "Swim"},
      {"BedLeft", "SleepLeft"}, {"BedRight", "SleepRight"}, {"BedUp", "SleepUpright"}, {"Jumping", "Bounce"},
      {"HandHang", "Hang"},     {"Levitate", "Carried"},    {"Submerge", "Carried"}};
  for (const auto& [pose, state] : cases) {
    INFO(std::string(pose));
    const Prop perch = PutPerch(room, pose, 2);
    kito->GetTransform()->SetPosition({2, 0, 0});
    kito->GetGravityComponent()->FallToSurfaceFromPoint(true);
    Wait(0.5f);
    CHECK(kito->GetParentProp() == perch);
    CHECK(IsInState(kito, state));

    kito->GetTransform()->SetPosition({-5, -2, 0});
    kito->GetGravityComponent()->FallToSurfaceFromPoint(true);
    Step();
    CHECK(IsInState(kito, "Land"));
    Wait(0.8f);
    CHECK(IsInState(kito, "Idle"));
    room.GetLifeTime()->Despawn(perch);
  }
}

TEST("legs bend over the edge of a chair, lie along a sledge and vanish in a boat") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {-5, -3});
  const auto find = [&](const std::string& path) {
    return amos->GetTransform()->Find("Picture/Doll/Root/Hips/LegFar/" + path);
  };
  const Ref<MeshRenderer> trousers = find("Canvas/TrouserLeg")->RequireComponent<MeshRenderer>();
  const Ref<Mesh> straight = trousers->GetMesh();

  struct Case {
    const char *Shape, *State;
    bool BendsKnee;
    Vector2 Foot;  // seen from the middle of the seat
  };
  const Case cases[] = {{"Chair", "Sit", true, {0.5f, -0.3f}},
                        {"Long", "SitLong", true, {1.1f, 0.1f}},
                        {"Deep", "SitDeep", false, {0.2f, 0.2f}}};
  for (const Case& expected : cases) {
    INFO(std::string(expected.Shape));
    const Prop seat = room.Put(Format(R"({{ "name": "{0}", "children": [{{ "add": true, "name": "Top", "at": [0, 1.5],
        "from": "kinds/parts/board", "width": 1.2, "length": 0, "pose": "Seat",
        "components": [{{ "add": true, "is": "SeatShapeComponent", "shape": "{0}" }}] }}] }})",
                                      expected.Shape)
                                   .c_str(),
                               {2, PlayRoom::GroundY});
    amos->GetTransform()->SetPosition({2, 0, 0});
    amos->GetGravityComponent()->FallToSurfaceFromPoint(true);
    Wait(0.8f);
    REQUIRE(amos->GetParentProp() == seat);
    CHECK(IsInState(amos, expected.State));
    CHECK((trousers->GetMesh() != straight) == expected.BendsKnee);
    const Vector2 foot(find("Knee/Foot")->GetPosition() - amos->GetTransform()->GetPosition());
    CHECK(glm::distance(foot, expected.Foot) < 0.2f);

    amos->GetTransform()->SetPosition({-5, -2, 0});
    amos->GetGravityComponent()->FallToSurfaceFromPoint(true);
    Wait(1.2f);
    CHECK(trousers->GetMesh() == straight);
    room.GetLifeTime()->Despawn(seat);
  }
}

TEST("a carried character dangles and leans into the move; a poke makes it giggle where it sits") {
  PlayRoom room;
  const Prop seat = PutPerch(room, "Seat", 3);
  const Prop amos = PutCharacter(room, "Amos", {-4, -3});

  const int finger = room.Press(Vector2(-4, -1.5f));
  for (int i = 1; i <= 20; ++i) room.Move(finger, {-4 + 0.35f * static_cast<float>(i), 1});
  CHECK(IsInState(amos, "Carried"));
  CHECK(ControllerOf(amos)->GetHorizontalSpeed() > 0.5f);
  room.CarryOn(finger, amos, {3, -0.5f});
  room.Lift(finger);
  room.Settle();
  REQUIRE(amos->GetParentProp() == seat);

  room.Tap(Vector2(amos->GetTransform()->Find(Head)->GetPosition()) + Vector2(0, 0.5f));
  CHECK(IsInState(amos, "Giggle", Layer::AdditiveActions));
  CHECK(IsInState(amos, "Sit"));

  amos->MirrorProp(false);
  Step();
  CHECK(seat->GetChildren().Contains(amos));
  CHECK(IsInState(amos, "Sit"));
}

TEST("who sits down on mirrored furniture looks the other way, and as before when taken off it") {
  PlayRoom room;
  const Prop seat = PutPerch(room, "Seat", 3);
  const Prop amos = PutCharacter(room, "Amos");
  const auto handsApart = [&] {
    const auto xOf = [&](const char* hand) { return amos->GetTransform()->Find(hand)->GetPosition().x; };
    return xOf("RightHand") - xOf("LeftHand");
  };
  const float standing = handsApart();
  seat->MirrorProp(true);
  int finger = room.Carry(amos, {3, -0.5f});
  room.Lift(finger);
  room.Settle();
  REQUIRE(IsInState(amos, "Sit"));
  CHECK(handsApart() * standing < 0);

  finger = room.Carry(amos, {-3, 1});
  room.Lift(finger);
  room.Settle();
  CHECK(handsApart() * standing > 0);
}

TEST("each hand holds one small thing; hanging lets the right one go, and hands take nothing meanwhile") {
  PlayRoom room;
  const Prop bar = PutPerch(room, "HandHang", 4);
  const Prop amos = PutCharacter(room, "Amos");
  const auto give = [&](const char* id, const char* hand) {
    return room.Put(id, Vector2(amos->GetTransform()->Find(hand)->GetPosition()));
  };
  const Prop cup = give("Cup", "LeftHand");
  const Prop apple = give("Apple", "RightHand");
  CHECK(give("Egg", "LeftHand")->GetParentProp() != amos);

  Prop left, right;
  amos->GetCharacterPropComponent()->GetPropsHeldByCharacter(left, right);
  CHECK(left == cup);
  CHECK(right == apple);

  amos->GetTransform()->SetPosition({4, 0, 0});
  amos->GetGravityComponent()->FallToSurfaceFromPoint(true);
  room.Settle();
  REQUIRE(amos->GetParentProp() == bar);
  CHECK(cup->GetParentProp() == amos);
  CHECK(apple->GetParentProp() == room.Map);
  CHECK(give("Banana", "RightHand")->GetParentProp() != amos);
}

TEST("a cup stays upright in a waving hand, and turns with it only while the hand lets things turn") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Prop cup = Give(room, amos, "Cup");
  const auto tiltWhileWaving = [&](bool isLocked) {
    ActionsOf(amos)->GetRightHandSurface()->SetLockChildRotation(isLocked);
    Do(amos, "Wave");
    float tilt = 0;
    for (int frame = 0; frame < 60; ++frame) {
      Step();
      tilt = std::max(tilt, std::abs(cup->GetTransform()->TransformDirection({0, 1, 0}).x));
    }
    REQUIRE(WaitUntilIdle(amos));
    return tilt;
  };
  CHECK(tiltWhileWaving(true) < 0.001f);
  CHECK(tiltWhileWaving(false) > 0.3f);
  CHECK(tiltWhileWaving(true) < 0.001f);
}

TEST("both arms carry a pet, behind the near one, and it has its own size again on the floor") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos"), bibi = PutCharacter(room, "Bibi", {4, -3});
  CHECK(room.Put("Cat", {4, -2.5f})->GetParentProp() != bibi);

  const Prop dog = room.Put("Dog", {0, -2});
  REQUIRE(dog->GetParentProp() == amos);
  CHECK(dog->GetTransform()->GetWorldScale().x < 0.9f);
  const Ref<Transform> sleeve = amos->GetTransform()->Find("Picture/Doll/Root/Hips/Body/ArmNear/Canvas/Sleeve");
  const auto isBeforeTheDog = [&] {
    return sleeve->RequireComponent<Renderer>()->GetSortingOrder() >
           dog->GetOrderableComponent()->GetHighestSortingOrder();
  };
  CHECK(isBeforeTheDog());
  CHECK(amos->GetCharacterPropComponent()->GetCharacterAnimatorController()->GetHoldInArms());

  room.Drag(dog, {-4, -3.2f});
  CHECK(dog->GetParentProp() == room.Map);
  CHECK(dog->GetTransform()->GetWorldScale().x == doctest::Approx(1));
  CHECK_FALSE(isBeforeTheDog());
  CHECK_FALSE(amos->GetCharacterPropComponent()->GetCharacterAnimatorController()->GetHoldInArms());
}

TEST("a short arm is raised before the hair, and a hand closes over its toy, which casts no shadow there") {
  PlayRoom room;
  const Prop runa = PutCharacter(room, "Runa");
  const auto find = [&](const std::string& path) { return runa->GetTransform()->Find(path); };
  const Ref<Renderer> hand = find("Picture/Doll/Root/Hips/Body/ArmFar/Canvas/Hand")->RequireComponent<MeshRenderer>();
  const Ref<Renderer> hair = find(Head + "/Canvas/HairFront")->RequireComponent<MeshRenderer>();
  const auto isBeforeHair = [&] {
    return hand->GetTransform()->GetPosition().z < hair->GetTransform()->GetPosition().z;
  };

  Do(runa, "Wave");
  Wait(0.6f);
  CHECK(isBeforeHair());
  REQUIRE(WaitUntilIdle(runa));
  CHECK(!isBeforeHair());

  const Prop teddy = Give(room, runa, "Teddy");
  const Ref<SceneObject> shadow = teddy->GetTransform()->Find("Shadow")->GetOwner();
  CHECK(hand->GetSortingOrder() > teddy->GetOrderableComponent()->GetHighestSortingOrder());
  CHECK(!shadow->IsActiveInHierarchy());

  teddy->GetTransform()->SetPosition({4, -2, 0});
  teddy->GetGravityComponent()->FallToSurfaceFromPoint(true);
  room.Settle();
  CHECK(shadow->IsActiveInHierarchy());
  CHECK(hand->GetSortingOrder() == hair->GetSortingOrder());
}

TEST("a skirt is draped over the legs of who sits, also one that is put on there, and hangs flat again afterwards") {
  PlayRoom room;
  const Prop samira = PutCharacter(room, "Samira");
  const auto skirt =
      samira->GetTransform()->Find("Picture/Doll/Root/Hips/Body/Trunk/Bottom")->RequireComponent<MeshRenderer>();
  const auto hem = [&] { return skirt->GetMesh()->GetBounds().Center.y - skirt->GetMesh()->GetBounds().Extents.y; };
  const float flat = hem();

  ControllerOf(samira)->SetSitTrigger();
  Wait(0.5f);
  const float seated = hem();
  CHECK(seated > flat + 0.2f);
  samira->GetCharacterCustomizationComponent()->ReapplyAllUnsavedCharacterRecipeSlots();
  Step();
  CHECK(hem() > flat + 0.2f);

  ControllerOf(samira)->SetStandTrigger();
  Wait(0.8f);
  CHECK(hem() == flat);

  // On a sledge it lies on the stretched legs.
  ControllerOf(samira)->SetSeatShape(static_cast<int>(SeatShape::Long));
  ControllerOf(samira)->SetSitTrigger();
  Wait(0.5f);
  CHECK(hem() > seated + 0.1f);
}

TEST("a trigger clears the others unless it is told not to; the body's flags keep each other") {
  PlayRoom room;
  const Prop kito = PutCharacter(room, "Kito");
  const auto controller = ControllerOf(kito);
  const auto isPending = [&](int hash) { return controller->GetAnimator()->GetBool(hash); };
  static_assert(CharacterAnimatorController::SitParameterHash == 1928080432);

  controller->SetEatReady(true);
  controller->SetMoveTrigger();
  controller->SetSitTrigger();
  controller->SetPokeActionTrigger(false);
  CHECK(!isPending(controller->MoveParameterHash));
  CHECK(isPending(controller->SitParameterHash));
  CHECK(isPending(controller->PokeActionParameterHash));
  CHECK(controller->GetEatReady());

  controller->SetBodyTypeFlags(0);
  kito->GetCharacterPropComponent()->SetBodyHeightFlags(CharacterBodyHeightFlags::Small);
  CHECK(controller->GetBodyTypeFlags() == 40);
  kito->GetCharacterPropComponent()->SetBodyShapeFlags(CharacterBodyShapeFlags::Chubby);
  CHECK(controller->GetBodyTypeFlags() == 72);
}

TEST("what somebody held in bed who has gone meanwhile lies on the blanket, and leaves the bed free") {
  PlayRoom room;
  const Prop bed = room.Put("Bed", {0, -3});
  const Prop ball = room.Spawn("Ball");
  PartOf<PropParent>(bed, "Mattress/Line")->ForceAddChildWithoutFalling(ball);
  ball->GetTransform()->SetLocalPosition({0.5f, 0.4f, 0});

  room.Reopen();
  CHECK(room.Find("Ball")->GetParentSurface()->GetName() == "Cover");
  const Prop kito = PutCharacter(room, "Kito", {0, 2});
  CHECK(kito->GetParentSurface()->GetName() == "Line");
}

TEST("who is awake glances about, and dances to a disco; a sleeper doesn't glance") {
  PlayRoom room;
  PutPerch(room, "BedLeft", 3);
  const Prop awake = PutCharacter(room, "Kito");
  const Prop asleep = PutCharacter(room, "Runa", {3, 0});

  bool hasGlanced = false;
  for (int second = 0; second < 14; ++second) {
    Wait(1);
    hasGlanced |= IsInState(awake, "Glance", Layer::AdditiveActions);
    CHECK(!IsInState(asleep, "Glance", Layer::AdditiveActions));
  }
  CHECK(hasGlanced);

  room.Session->ChangeNumActiveDiscoDanceEffects(1);
  Wait(3);
  CHECK(IsInState(awake, "Disco"));
  room.Session->ChangeNumActiveDiscoDanceEffects(-1);
  Step();
  CHECK(IsInState(awake, "Idle"));
}

TEST("a face blinks unless it is told not to, and gives way to an emoji") {
  PlayRoom room;
  const Prop bibi = PutCharacter(room, "Bibi");
  const auto face = bibi->GetCharacterPropComponent()->GetCharacterFaceControllerComponent();
  const auto lids = PartOf<MeshRenderer>(bibi, Head + "/Face/Eyes/Lids/Closed");
  const auto blinks = [&] {
    bool hasClosed = false;
    for (int i = 0; i < 120; ++i) {
      Wait(0.05f);
      hasClosed |= lids->IsEnabled();
    }
    return hasClosed;
  };
  CHECK(blinks());
  face->DisableBlinking();
  Wait(0.3f);
  CHECK(!blinks());

  const auto emojis = CatalogIndex::Instance()->GetCharacterEmojiCatalog();
  Ref<CharacterEmojiEntry> told;
  const Connection changed = face->OnEmojiChanged.Add([&](Ref<CharacterEmojiEntry> entry) { told = entry; });
  face->EnableEmoji(emojis->GetEntry("Happy"), false);
  CHECK(face->AreEmojisActive());
  CHECK(!lids->GetOwner()->IsActiveInHierarchy());
  CHECK(bibi->GetTransform()->Find(Head + "/Canvas/FacePaint")->GetOwner()->IsActiveInHierarchy());
  face->DisableEmoji();
  CHECK(!face->AreEmojisActive());
  CHECK(bibi->GetTransform()->Find(Head + "/Face")->GetOwner()->IsActiveInHierarchy());
  CHECK(told == emojis->_noneEmoji);
}

TEST("a character follows its saved record: new clothes in place, gone with another height or when deleted") {
  PlayRoom room;
  const Prop kito = PutCharacter(room, "Kito", {-3, -3});
  const Prop amos = PutCharacter(room, "Amos", {3, -3});
  const Prop cup = room.Put("Cup", Vector2(amos->GetTransform()->Find("LeftHand")->GetPosition()));
  REQUIRE(cup->GetParentProp() == amos);

  room.GetBus()->OnCharacterEditedOnDisk.Raise("Kito", DefaultCharacter("Mei"));
  CHECK(ToJson(*kito->Save()->CharacterCustomization->CharacterRecipe) ==
        ToJson(*DefaultCharacter("Mei")->CharacterCustomization->CharacterRecipe));
  room.GetBus()->OnCharacterEditedOnDisk.Raise("Kito", DefaultCharacter("Imani"));
  CHECK(!room.Session->IsCharacterLoaded("Kito"));

  CHECK(room.Session->IsCharacterLoaded("Amos"));
  room.GetBus()->OnCharacterDeletedFromDisk.Raise("Amos", DefaultCharacter("Amos"));
  room.Settle();
  CHECK(!amos);
  CHECK(cup->GetParentProp() == room.Map);
}

}  // namespace Testing::CharacterTest
