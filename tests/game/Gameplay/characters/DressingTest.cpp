/*
 * Checks how a character's recipe, which maps each group to an option and a colour, becomes what
 * the body shows. Options are put on through the customization component, and the helpers read the
 * outcome from the renderers: the mesh tells whether a part is bare, the texture's name which
 * picture it has, and a shader property which palette row. Saved recipes are compared as JSON
 * text, so a change in any written field is noticed. The later tests cover clamped colours, the
 * change of body height and companions, which are props of their own.
 */
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/characters/animation/StateHelperBehaviour.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationSlotUtils.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/managers/inventory/InventoryManager.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing::DressingTest {

Ref<CharacterOption> Option(const char* id) { return CharacterRecipe::GetOptionDefinition(id); }

// Searches the skin parts by the name of their rig part. An unknown name gives null, which Shown
// and PaletteRowOf use without a check, so they need a part that the body has.
Ref<MeshRenderer> RendererOf(Prop character, const char* rigPart) {
  const auto skin = character->GetCharacterCustomizationComponent()->GetCharacterSkinComponent();
  for (Ref<CharacterSkinPartComponent> part : skin->GetSkinPartComponents()) {
    if (part->GetRigPart()->GetNameDescriptor() == rigPart) return part->GetMeshRenderer();
  }
  return nullptr;
}

/// The name of the picture on that part; empty for a bare one.
std::string Shown(Prop character, const char* rigPart) {
  const Ref<MeshRenderer> renderer = RendererOf(character, rigPart);
  if (!renderer->GetMesh()) return "";
  const std::string name = renderer->GetMaterial()->GetTexture("_MainTex")->GetName();
  // From "art/shirt/Top.texture" this takes 3 characters from position 10, "Top". Without a slash
  // the start wraps round to 0, and without the suffix substr runs to the end of the name.
  const size_t begin = name.rfind('/') + 1;
  return name.substr(begin, name.rfind(".texture") - begin);
}

// Tells whether two parts share a palette row, not which colour it is, so the tests only compare
// these values with each other.
float PaletteRowOf(Prop character, const char* rigPart) {
  return RendererOf(character, rigPart)->GetPropertyBlock().GetFloat("_VariationV");
}

std::string RecipeText(Shared<SavedProp> record) { return ToJson(*record->CharacterCustomization->CharacterRecipe); }

TEST("each of the first people wears only what is free, and saves the recipe that it was loaded with") {
  PlayRoom room;
  const auto defaults = PersistentDataMigrator::ReadDefaultCharacters();
  CHECK(defaults.Count() >= 19);
  for (const auto& [id, record] : defaults) {
    INFO(id);
    const std::string loaded = RecipeText(record);
    const Prop character = PutCharacter(room, id, {0, -3}, record);
    // Putting a character down may not alter its recipe. Applying all slots again must not either,
    // so the same text is expected a second time below.
    CHECK(RecipeText(character->Save()) == loaded);
    character->GetCharacterCustomizationComponent()->ReapplyAllUnsavedCharacterRecipeSlots();
    CHECK(RecipeText(character->Save()) == loaded);

    for (const auto& [group, slot] : record->CharacterCustomization->CharacterRecipe->GroupIdToSlot) {
      // A slot may name an option without wearing it; only worn ones have to be available in the
      // inventory.
      if (!slot->Equipped) continue;
      CHECK_MESSAGE(room.Game->GetInventoryManager()->GetItemStatus(slot->OptionDefinitionId).IsAvailable, group);
    }
    // Each character is put at the same place, so the last one has to leave before the next
    // arrives.
    room.GetLifeTime()->Despawn(character);
  }
}

TEST("a garment replaces all of the last one, and the head colours the whole skin") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const auto looks = amos->GetCharacterCustomizationComponent();
  CHECK(Shown(amos, "Collar") == "big-hoodie-collar.tone");

  // Equip is called without a colour below, and the new garment must then keep the row of the old
  // one.
  const float teal = PaletteRowOf(amos, "Top");
  looks->Equip(Option("Tshirt"));
  CHECK(Shown(amos, "SleeveNear") == "big-tshirt-arm-near.tone");
  // The T-shirt has no picture for the collar, so the hoodie's must be cleared and not left over.
  CHECK(Shown(amos, "Collar") == "");
  CHECK(PaletteRowOf(amos, "Top") == teal);

  const float brown = PaletteRowOf(amos, "Head");
  looks->Equip(Option("HeadOval"), Option("HeadOval")->GetColorVariationSet(), 0);
  CHECK(PaletteRowOf(amos, "Head") != brown);
  CHECK(PaletteRowOf(amos, "HandFar") == PaletteRowOf(amos, "Head"));
  CHECK(PaletteRowOf(amos, "Nose") == PaletteRowOf(amos, "Head"));
  // The colour set passed above is the option's own, so it isn't recorded as an override.
  CHECK(!looks->GetUnsavedCharacterRecipe()->GroupIdToSlot["HeadShape"]->OverrideColorVariationSetId);

  // The order matters: a bun put on under the cap has its back part hidden, while the same bun put
  // on under the flowers shows it.
  looks->Equip(Option("HatCap"));
  looks->Equip(Option("HairBun"));
  CHECK(Shown(amos, "HairBack") == "");
  looks->Equip(Option("HatFlowers"));
  CHECK(!RendererOf(amos, "Hat")->GetPropertyBlock().GetTexture("_LookupTex"));
  looks->Equip(Option("HairBun"));
  CHECK(Shown(amos, "HairBack") == "big-hair-bun-back.tone");

  // A garment without a variant for this body throws an error that names the entry, instead of
  // leaving parts bare.
  CHECK_THROWS_WITH_AS(looks->Equip(Option("Romper")), doctest::Contains("Tried to get variant for entry Romper"),
                       ArgumentError);
}

TEST("an empty recipe leaves what must be worn; a slot's colour is clamped to its set") {
  PlayRoom room;
  const Prop mei = PutCharacter(room, "Mei");
  const auto looks = mei->GetCharacterCustomizationComponent();
  // Glasses may be missing, so they vanish, but the top and the body get a default in Mei's own
  // size.
  looks->ApplyCharacterRecipe(MakeShared<CharacterRecipe>());
  CHECK(Shown(mei, "Glasses") == "");
  CHECK(Shown(mei, "Top") == "mini-tshirt.tone");
  CHECK(Shown(mei, "Body") == "mini-body.tone");

  const GroupIdToSlotMap slots = looks->GetUnsavedCharacterRecipe()->GroupIdToSlot;
  bool isEquipped = false;
  Ref<CharacterOption> option;
  Ref<ColorVariationSet> set;
  int index = 0;
  // Pairs of saved and read index. The set ends at 5, so 70 is read as 5, and -1 is read as 0.
  for (const auto& [saved, read] : {std::pair(70, 5), std::pair(-1, 0)}) {
    slots["HeadShape"]->ColorVariationIndex = saved;
    CHECK(CharacterCustomizationSlotUtils::TryGetSlotData(slots, Option("HeadOval")->GetGroup(), isEquipped, option,
                                                          set, index));
    CHECK(index == read);
  }
  // The recipe has no hat, so the lookup reports false.
  CHECK(!CharacterCustomizationSlotUtils::TryGetSlotData(slots, Option("HatCap")->GetGroup(), isEquipped, option));
}

TEST("a height of body brings its colliders and clips, and the animator's behaviours go on") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos", {-3, -3});
  const Prop kito = room.Spawn("MiniCharacter");
  const Ref<Animator> animator = ControllerOf(kito)->GetAnimator();
  // Taken before the body changes, to prove below that the same behaviour object survives the
  // switch to another animator controller.
  const auto helper = animator->GetBehaviours<StateHelperBehaviour>().First();

  kito->GetCharacterCustomizationComponent()->Equip(Option("Mini"));
  CHECK(animator->GetController() != ControllerOf(amos)->GetAnimator()->GetController());
  CHECK(animator->GetBehaviours<StateHelperBehaviour>().First() == helper);
  // Kito's hips must get the collider of the small body, while Amos keeps the 2.25 of the big one.
  CHECK(PartOf<CapsuleCollider>(kito, "Picture/Doll/Root/Hips")->GetSize().y == doctest::Approx(1.2));
  CHECK(PartOf<CapsuleCollider>(amos, "Picture/Doll/Root/Hips")->GetSize().y == doctest::Approx(2.25));
}

TEST("a companion is there once, also after a restore, and sparkles while its owner is carried") {
  PlayRoom room;
  Prop runa = PutCharacter(room, "Runa");
  runa->GetCharacterCustomizationComponent()->Equip(Option("CompanionTeddy"));
  // Both companions belong to one group, so the wand replaces the teddy and a single child is left
  // to restore.
  runa->GetCharacterCustomizationComponent()->Equip(Option("CompanionMagicWand"));
  const Shared<SavedProp> record = runa->Save();
  room.GetLifeTime()->Despawn(runa);

  runa = PutCharacter(room, "Runa", {0, -3}, record);
  // Stops the test here if there is no companion, as First below needs one.
  REQUIRE(runa->GetChildren().Count() == 1);
  CHECK(runa->GetChildren().First()->GetId() == "MagicWand");

  const Ref<Transform> joint = runa->GetTransform()->Find("WardrobeEffect");
  const int finger = room.Press(Vector2(0, -1.3f));
  // The finger stays down over both moves, so the effect under the joint is checked while Runa is
  // still being carried.
  room.Move(finger, {2, 1});
  room.Move(finger, {3, 1});
  CHECK(joint->GetChildCount() == 1);
  room.Lift(finger);
  room.Settle();
  CHECK(joint->GetChildCount() == 0);

  // The teddy's group is enough to take off the wand, since a group and not an option is
  // unequipped.
  runa->GetCharacterCustomizationComponent()->Unequip(Option("CompanionTeddy")->GetGroup());
  CHECK(runa->GetChildren().IsEmpty());
}

}  // namespace Testing::DressingTest
