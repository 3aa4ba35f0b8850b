#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/covers/MudMachineVfxChanger.h"
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::MudTest {

Ref<MudMachineVFXHolder> HolderOf(Prop prop) { return prop->GetTag<MudMachineVFXHolder>(); }
int CountCovers(Prop prop) { return prop->GetComponentsInChildren<MudMachineVFX>().Count(); }
Ref<Transform> PatchOf(Prop prop, const char* name) {
  return HolderOf(prop)->GetCurrentVfx()->GetTransform()->Find(name);
}

TEST("a cover moves with each limb, fits the body, and comes back only if its entry is saved") {
  PlayRoom room;
  Cover(PutCharacter(room, "Bibi", {-3, -3}), "Mud");
  Cover(PutCharacter(room, "Kito", {3, -3}), "Ice");
  const Prop amos = PutCharacter(room, "Amos");
  Cover(amos, "Slime");

  const int finger = room.Carry(amos, {1, 0});
  Wait(0.3f);
  const Ref<Transform> arm = amos->GetTransform()->Find("Picture/Doll/Root/Hips/Body/ArmNear");
  CHECK(std::abs(arm->GetRotation().z) > 0.1f);
  CHECK(PatchOf(amos, "ArmNear")->GetRotation().z == doctest::Approx(arm->GetRotation().z).epsilon(0.01));
  CHECK(IsNear(PatchOf(amos, "ArmNear")->GetPosition(), arm->GetPosition()));
  CHECK(IsNear(PatchOf(amos, "ArmNear")->GetWorldScale(), arm->GetWorldScale()));
  room.Lift(finger);

  room.Settle();
  CHECK(CoverOf(Reload(room, room.Find("Amos"))) == "Slime");
  CHECK(CoverOf(Reload(room, room.Find("Kito"))) == "");
  CHECK(PatchOf(Reload(room, room.Find("Bibi")), "Head")->GetLocalScale().x == doctest::Approx(0.8).epsilon(0.05));
}

TEST("a saved effect that the game no longer has is left out") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  Cover(amos, "Mud");
  const Shared<SavedProp> record = amos->Save();
  record->VfxHolders[HolderOf(amos)->GetTagId()]->Id = "Custard";
  room.GetLifeTime()->Despawn(amos);
  CHECK(CoverOf(PutCharacter(room, "Amos", {0, -3}, record)) == "");
}

TEST("an effect goes at once or fades beside the next, and is only put on again when that is asked for") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Ref<MudMachineVFXHolder> holder = HolderOf(amos);
  Cover(amos, "Mud");
  const Ref<MudMachineVFX> first = holder->GetCurrentVfx();
  holder->ApplyVfx(EffectNamed("Mud"), true, true, /*reapplyIfAlreadyActive=*/false);
  CHECK(holder->GetCurrentVfx() == first);
  Cover(amos, "Mud");
  CHECK(holder->GetCurrentVfx() != first);
  CHECK(CountCovers(amos) == 1);

  CHECK(!holder->ClearVfx(EffectNamed("Stink"), true));
  holder->ApplyVfx(EffectNamed("Stink"), true, /*instant=*/false, true);
  CHECK(CountCovers(amos) == 2);
  Wait(1);
  CHECK(CountCovers(amos) == 1);

  holder->DisableVfx();
  CHECK(CoverOf(amos) == "Stink");
  Wait(1);
  CHECK(CoverOf(amos) == "");
}

TEST("each cleaner takes off only its own effects") {
  const struct {
    const char* Tool;
    const char* Effect;
    const char* Left;
  } cases[] = {{"Sponge", "Mud", ""},           {"Sponge", "Ice", "Ice"}, {"HairDryer", "Ice", ""},
               {"HairDryer", "Slime", "Slime"}, {"Towel", "Wet", ""},     {"Towel", "Mud", "Mud"}};
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  for (const auto& [tool, effect, left] : cases) {
    INFO(tool, " on ", effect);
    Cover(amos, effect);
    const Prop held = room.Put(tool, {5, -3});
    const int finger = room.Carry(held, {0.4f, -2.2f});
    Wait(1);
    CHECK(CoverOf(amos) == left);
    room.Lift(finger);
    room.GetLifeTime()->Despawn(held);
  }
}

TEST("an effect of the head lies beside the mud, and an animal gets a form of its own") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  Cover(amos, "Mud");
  room.Put("HairSpray", {5, -3})->GetTag<MudMachineVfxApplicator>()->ChangeVfx(amos);
  CHECK(CountCovers(amos) == 2);
  Wait(5);
  CHECK(CountCovers(amos) == 1);
  CHECK(CoverOf(amos) == "Mud");

  const Prop dog = room.Put("Dog", {-4, -3});
  Cover(dog, "Ice");
  CHECK(CoverOf(dog) == "");
  Cover(dog, "Mud");
  CHECK(PatchOf(dog, "Patch"));
  // It is nobody's pet.
  const Prop duck = room.Put("ParkDuck", {-6, -3});
  Cover(duck, "Mud");
  CHECK(CoverOf(duck) == "Mud");
}

TEST("editing a character takes its stink away, but not its mud") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  for (const auto& [effect, left] : {std::pair("Stink", ""), std::pair("Mud", "Mud")}) {
    Cover(amos, effect);
    room.GetBus()->OnCharacterEditedOnDisk.Raise("Amos", DefaultCharacter("Amos"));
    CHECK(CoverOf(amos) == left);
  }
}

TEST("a dog is lathered, and rubbed dry with a towel") {
  PlayRoom room;
  const Prop dog = room.Put("Dog", {0, -3});
  const auto rub = [&](const char* tool) {
    const int finger = room.Carry(room.Put(tool, {-5, -3}), {0, -2.6f});
    Wait(1);
    room.Lift(finger);
    Wait(1);
    return CoverOf(dog);
  };
  CHECK(rub("RoseShampoo") == "Foam");
  CHECK(rub("TealFoldedTowel") == "");
}

}  // namespace Testing::MudTest
