#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/characters/babies/DiaperComponent.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropComponent.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "tests/game/Gameplay/characters/People.h"
#include "tests/support/AuthoredField.h"

namespace Testing::WardrobeTest {

float PaletteRowOfTop(Prop wearer) {
  return PartOf<MeshRenderer>(wearer, "Picture/Doll/Root/Hips/Body/Trunk/Top")
      ->GetPropertyBlock()
      .GetFloat("_VariationV");
}

Ref<CharacterSkinPartComponent> SkinPartOf(Prop wearer, const std::string& name) {
  for (const auto& part : wearer->GetComponentsInChildren<CharacterSkinPartComponent>()) {
    if (part->GetName() == name) return part;
  }
  return nullptr;
}

/// Lets a new one go before the wearer's tummy.
void Dress(PlayRoom& room, Prop wearer, const char* folded) {
  room.Drag(room.Put(folded, {-7, -3}), PlaceOf(wearer) + Vector2(0, 0.6f));
}

Prop PutMannequin(PlayRoom& room, const std::string& saved) {
  const auto record = FromJson<Shared<SavedProp>>(R"({ "ID": "BigMannequin", )" + saved + "}");
  const Prop mannequin = room.GetLifeTime()->LoadProp(nullptr, record);
  mannequin->GetTransform()->SetPosition({0, -3, 0});
  mannequin->GetGravityComponent()->FallToSurfaceFromPoint(false);
  Step();
  return mannequin;
}

TEST("every garment comes off as a prop that is that garment") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  for (const Ref<CharacterOption>& option : options->GetEntries()) {
    const auto garment = option.As<CharacterSkinPartOption>();
    if (!garment || !garment->CanDropAsFoldedProp()) continue;
    INFO(*option->GetId());
    const Prop folded =
        FoldedClothingPropSpawnUtils::SpawnAsFoldedPropUsingDefaultStrategy(amos, garment, {4, 0, 0}, true);
    CHECK(folded->GetWardrobePropComponent()->GetOptionDefinition() == garment);
    CHECK(garment->GetGroup()->GetGroupsToDrop().Contains(garment->GetGroup()));
  }
}

TEST("a shirt is put on in its colour, and the old one falls in its own, past whoever stands there") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  // What falls comes down right over his hand.
  const Prop kito = PutCharacter(room, "Kito", {1.7f, -3});
  const float before = PaletteRowOfTop(amos);

  Dress(room, amos, "FoldedTshirt");
  CHECK(WornBy(amos, "Top") == "Tshirt 0");
  CHECK(!room.Find("FoldedTshirt"));
  CHECK(room.Find("FoldedHoodie")->GetParentProp() == room.Map);
  CHECK(WornBy(kito, "Top").starts_with("Tshirt"));
  const float shown = PaletteRowOfTop(amos);
  CHECK(shown != before);

  CHECK(PaletteRowOfTop(Reload(room, amos)) == shown);
  room.Drag(room.Find("FoldedHoodie"), {0, -2});
  CHECK(WornBy(room.Find("Amos"), "Top") == "Hoodie 5");
}

TEST("a garment without a colour of its own shows its slot's at once") {
  PlayRoom room;
  const Prop samira = PutCharacter(room, "Samira");
  room.Define(
      R"({ "name": "Plain", "from": "wardrobe/kinds/garment", "garment": "hoodie", "picture": "art/toys/ball" })");
  Dress(room, samira, "Plain");
  CHECK(WornBy(samira, "Top") == "Hoodie 3");
  const float shown = PaletteRowOfTop(samira);
  CHECK(PaletteRowOfTop(Reload(room, samira)) == shown);
}

TEST("a costume takes the place of top and bottom, and what doesn't fit stays folded") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  Dress(room, amos, "FoldedPyjamas");
  CHECK(room.Count("FoldedHoodie") == 1);
  CHECK(room.Count("FoldedJeans") == 1);
  CHECK(WornBy(amos, "Top") == "");

  Dress(room, amos, "FoldedRomper");
  CHECK(room.Find("FoldedRomper")->GetParentProp() == room.Map);
}

TEST("clothes that come off on a small stage lie beside one another, and before it once it is full") {
  PlayRoom room;
  const Prop stage = room.Put("Catwalk", {0, -3.6f});
  const Prop amos = PutCharacter(room, "Amos", {0, -3});
  for (const char* garment : {"FoldedTshirt", "FoldedRaincoat", "FoldedStripes", "FoldedDress", "FoldedTshirt"}) {
    Dress(room, amos, garment);
  }
  std::vector<Vector2> places;
  for (const char* garment : {"FoldedHoodie", "FoldedTshirt", "FoldedRaincoat", "FoldedStripes", "FoldedDress"}) {
    places.push_back(PlaceOf(room.Find(garment)));
  }
  for (size_t i = 0; i < places.size(); ++i) {
    for (size_t j = 0; j < i; ++j) CHECK(glm::distance(places[i], places[j]) > 0.35f);
  }
  CHECK(room.Find("FoldedHoodie")->GetParentProp() == stage);
  CHECK(room.Find("FoldedDress")->GetParentProp() == room.Map);
}

TEST("a head wears one hat of either sort, which a resting finger takes and a moving one doesn't") {
  PlayRoom room;
  Prop kito = PutCharacter(room, "Kito");
  const Vector2 crownOfHead(0, -0.8f);
  room.Drag(room.Put("Crown", {-6, -3}), crownOfHead);
  room.Drag(room.Put("PartyHat", {-6, -3}), crownOfHead);
  CHECK(room.Find("FoldedHatCap")->GetParentProp() == room.Map);
  CHECK(room.Find("Crown")->GetParentProp() == room.Map);

  kito = Reload(room, kito);
  room.Settle();
  CHECK(room.Count("PartyHat") == 1);
  CHECK(WornBy(kito, "Headwear") == "WornPartyHat 0");
  CHECK(CharacterPropComponent::GetClickedCharacter(room.Find("PartyHat")) == kito->GetCharacterPropComponent());

  int finger = room.Press(crownOfHead);
  room.Move(finger, crownOfHead + Vector2(1, 0));
  CHECK(kito->GetMovableComponent()->IsDragActive());
  room.Lift(finger);
  room.Drag(kito, {0, -3});

  room.Drag(room.Find("FoldedHatCap"), crownOfHead);
  CHECK(WornBy(kito, "Headwear") == "");
  CHECK(room.Find("PartyHat")->GetParentProp() != kito);

  finger = room.Press(crownOfHead - Vector2(0, 0.1f));
  Wait(1);
  room.Move(finger, {4, 0});
  CHECK(room.Find("FoldedHatCap")->GetMovableComponent()->IsDragActive());
  CHECK(WornBy(kito, "Hat") == "");
}

TEST("a bun goes below a cap, and is back in its colour when that comes off") {
  PlayRoom room;
  const Prop hedda = PutCharacter(room, "Hedda");
  const auto showsBun = [&] { return SkinPartOf(hedda, "HairBack")->GetSkinPart() != nullptr; };
  const auto wardrobe = hedda->GetTag<EquipWardrobeItemComponent>();
  REQUIRE(showsBun());

  wardrobe->EquipWardrobeItem(room.Put("FoldedHatCap", {-6, -3}));
  CHECK(!showsBun());
  wardrobe->TakeOff({CharacterRecipe::GetOptionDefinition("HatCap")->GetGroup()});
  CHECK(showsBun());
  CHECK(WornBy(hedda, "Hair") == "HairBun 6");
}

TEST("what a hat hides stays hidden, whatever is put on next, until it comes off") {
  PlayRoom room;
  const Prop amos = PutCharacter(room, "Amos");
  const Ref<CharacterSkinPartComponent> hair = SkinPartOf(amos, "HairFront");
  const auto hat = CharacterRecipe::GetOptionDefinition("HatWitch").As<CharacterSkinPartOption>();
  FieldOf<List<Ref<CharacterRigPart>>>(*hat, "_rigPartsToHide") = List<Ref<CharacterRigPart>>{hair->GetRigPart()};
  const auto wardrobe = amos->GetTag<EquipWardrobeItemComponent>();

  wardrobe->EquipWardrobeItem(room.Put("FoldedHatWitch", {-6, -3}));
  CHECK_FALSE(hair->GetMeshRenderer()->IsEnabled());
  wardrobe->EquipWardrobeItem(room.Put("FoldedTshirt", {-6, -3}));
  CHECK_FALSE(hair->GetMeshRenderer()->IsEnabled());
  wardrobe->TakeOff({hat->GetGroup()});
  CHECK(hair->GetMeshRenderer()->IsEnabled());
}

TEST("a bow goes with its bun") {
  PlayRoom room;
  const Prop bow =
      room.Define(R"({ "name": "Bow", "components": [{ "add": true, "is": "SynchronizeTransformComponent" },
    { "add": true, "is": "SynchronizeTransformWithJointComponent", "jointName": "Picture", "syncOnCreate": false }] })");
  const auto bun = CharacterRecipe::GetOptionDefinition("HairBun").As<CharacterSkinPartOption>();
  for (const Shared<RigVariant>& variant : bun->GetVariants())
    FieldOf<List<Ref<PropCatalogEntry>>>(*variant, "_addonParts") = {bow->GetPropCatalogEntry()};
  const Prop hedda = PutCharacter(room, "Hedda");
  REQUIRE(room.Count("Bow") == 1);

  const auto wears = hedda->GetCharacterCustomizationComponent();
  const auto bald = MakeShared<CharacterRecipe>(*wears->GetUnsavedCharacterRecipe());
  bald->Unequip(bun->GetGroup());
  wears->ApplyCharacterRecipe(bald);
  Step();
  CHECK(room.Count("Bow") == 0);
}

TEST("a mannequin skips options that are gone, keeps its hair on, and gives each finger its own garment") {
  PlayRoom room;
  const Prop mannequin = PutMannequin(room, R"("sHC": { "hOID": "HairLong", "cVID": 4 }, "cc": { "cR": { "cIdToS": {
    "Top": { "e": true, "oI": "Hoodie", "cVI": 5 }, "Bottom": { "e": true, "oI": "Jeans" },
    "Hat": { "e": true, "oI": "HatOfLastYear" } } } })");

  const auto pull = [&](Vector2 from, Vector2 to) {
    const int finger = room.Press(from);
    room.Move(finger, from + Vector2(0.1f, 0));
    Wait(0.5f);
    room.Move(finger, to);
    return finger;
  };
  room.Lift(pull({0, 0}, {3, 0}));
  CHECK(WornBy(mannequin, "Hair") == "HairLong 4");
  CHECK(room.Map->GetChildren().Count() == 1);

  const int upper = pull({0, -1.4f}, {3, 0});
  pull({-0.25f, -2.5f}, {-3, 0});
  room.Lift(upper);
  CHECK(!room.Find("FoldedHoodie")->GetMovableComponent()->IsDragActive());
  CHECK(room.Find("FoldedJeans")->GetMovableComponent()->IsDragActive());

  room.Reopen();
  CHECK(WornBy(room.Find("BigMannequin"), "Top") == "");
  CHECK(WornBy(room.Find("BigMannequin"), "Hair") == "HairLong 4");
  CHECK(room.Count("FoldedJeans") == 1);
  CHECK(WornBy(PutMannequin(room, R"("sHC": { "hOID": "HairOfLastYear" })"), "Hair") == "");
}

TEST("a mannequin wears one hat of either sort, too") {
  PlayRoom room;
  const Prop mannequin = PutMannequin(room, R"("cc": { "cR": { "cIdToS": { "Hat": { "e": true, "oI": "HatCap" } } } })");
  room.Drag(room.Put("PartyHat", {-6, -3}), PlaceOf(mannequin) + Vector2(0, 3));
  CHECK(room.Find("PartyHat")->GetParentProp() == mannequin);
  CHECK(room.Find("FoldedHatCap")->GetParentProp() == room.Map);

  Dress(room, mannequin, "FoldedHatWoolly");
  CHECK(WornBy(mannequin, "Hat") == "HatWoolly 2");
  CHECK(room.Find("PartyHat")->GetParentProp() == room.Map);
}

TEST("what a hero figure has given makes room once it lies about, and what was taken off the figure itself doesn't") {
  PlayRoom room;
  const Prop figure = room.Put("BigHeroFigure");
  figure->GetTag<EquipWardrobeItemComponent>()->EquipWardrobeItem(room.Put("FoldedMaskMoon", {-7, -3}));
  const Prop torch = room.Put("StarTorch", figure->GetTransform()->Find("Hand/RightGrip")->GetPosition());
  REQUIRE(torch->GetParentProp() == figure);
  const Prop amos = PutCharacter(room, "Amos", figure->GetTransform()->Find("Mat")->GetPosition());
  REQUIRE(amos->GetParentProp() == figure);
  room.Tap(PlaceOf(figure) + Vector2(0, 2.2f));
  REQUIRE(WornBy(amos, "Glasses") == WornBy(figure, "Glasses"));

  for (const Prop& wearer : {amos, figure}) {
    wearer->GetTag<EquipWardrobeItemComponent>()->TakeOff(
        {CharacterRecipe::GetOptionDefinition("MaskMoon")->GetGroup()});
    room.Settle();
  }
  const List<Prop> masks = room.FindAll("FoldedMaskMoon");
  REQUIRE(masks.Count() == 2);
  CHECK(masks[0]->GetSpawnSource() == PropSpawnSource::PropSpawner);
  CHECK(masks[1]->GetSpawnSource() == PropSpawnSource::None);
  CHECK(amos->GetChildren().First()->GetSpawnSource() == PropSpawnSource::PropSpawner);
  CHECK(torch->GetSpawnSource() == PropSpawnSource::None);
}

TEST("the stink of a baby goes with one nappy") {
  const struct {
    const char* Garment;
    bool Stinks;
    int Nappies, Rompers;
  } cases[] = {{"FoldedDiaper", true, 1, 0}, {"FoldedRomper", true, 1, 1}, {"FoldedRomper", false, 0, 1}};
  for (const auto& [garment, stinks, nappies, rompers] : cases) {
    SUBCASE((std::string(garment) + (stinks ? " on a stinky one" : "")).c_str()) {
      PlayRoom room;
      const Prop bibi = PutCharacter(room, "Bibi");
      if (stinks) Cover(bibi, "Stink");
      Dress(room, bibi, garment);
      CHECK(CoverOf(bibi) == "");
      CHECK(room.Count("FoldedRomper") == rompers);
      REQUIRE(room.Count("FoldedDiaper") == nappies);
      if (!nappies) continue;
      CHECK(room.Find("FoldedDiaper")->GetTag<DiaperComponent>()->IsStinky());
      CHECK(room.Find("FoldedDiaper")->GetSpawnSource() == PropSpawnSource::PropSpawner);  // there are always more
    }
  }
}

TEST("a stinky nappy stays so, and is worn by nobody, until it is washed") {
  PlayRoom room;
  room.Put("FoldedDiaper", {-3, -3})->GetTag<DiaperComponent>()->SetStinky(true, true);
  room.Reopen();
  const Prop nappy = room.Find("FoldedDiaper");
  CHECK(nappy->GetTransform()->Find("Stinky")->GetOwner()->IsActive());

  const Prop bibi = PutCharacter(room, "Bibi");
  room.Drag(nappy, {0, -2.4f});
  REQUIRE(nappy);
  room.GetLifeTime()->Despawn(bibi);
  room.Put("Washbasin", {5, -3});
  room.Drag(nappy, {5, -1});
  CHECK(!nappy->GetTag<DiaperComponent>()->IsStinky());
  CHECK(!nappy->GetTransform()->Find("Stinky")->GetOwner()->IsActive());
}

TEST("a baby is tucked in while it is in bed") {
  PlayRoom room;
  const auto blanketSize = [&] {
    return room.Find("Bibi")->GetTransform()->Find("Blanket/Side/Cloth")->GetLocalScale().y;
  };
  room.Put("Cot", {3, -3});
  room.Drag(PutCharacter(room, "Bibi"), {3, -2});
  CHECK(blanketSize() == 1);

  room.Drag(room.Find("Bibi"), {-3, -3});
  CHECK(blanketSize() == 0);
}

}  // namespace Testing::WardrobeTest
