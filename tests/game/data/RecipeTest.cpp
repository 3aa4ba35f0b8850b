/*
 * Exercises a character's recipe: equipping and removing options by group, the events this raises,
 * its written record, copying, and the errors it throws. A fixture publishes the starter set, owns
 * one recipe and gathers each change as a piece of text, so a test can compare a whole sequence at
 * once. Options are found by id in the published set, so the fixture has to exist before any
 * option is asked for. Records are compared as JSON text, which also shows that nothing else in
 * the recipe has moved.
 */
#include "engine/core/Format.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/saved/CharacterRecipe.h"
#include "tests/support/StarterSet.h"

using namespace Testing;

namespace {

/// A recipe on the starter set, and the changes that it has told.
struct Wardrobe {
  // The handler keeps `this`, so a Wardrobe has to stay where it was built: a copy would go on
  // writing to the first one. A missing option is written as "-".
  Wardrobe() {
    Listening = Recipe.OnOptionChanged.Add([this](Ref<CharacterOption> before, Ref<CharacterOption> now) {
      Told += Format("{0}>{1} ", before ? before->GetId() : "-", now ? now->GetId() : "-");
    });
  }

  Ref<CharacterOption> Option(const char* id) const { return CharacterRecipe::GetOptionDefinition(id); }
  Ref<CharacterCustomizationGroup> Group(const char* id) const {
    return Index->GetCharacterCustomization().GetGroupCatalog()->GetEntry(id);
  }
  // Taking the text also empties it, so each check sees only the changes since the last one.
  std::string TakeChanges() { return std::exchange(Told, ""); }

  // This comes first among the members so that the set is published before the recipe is made.
  Ref<CatalogIndex> Index = PublishStarterSet();
  CharacterRecipe Recipe;
  std::string Told;
  // Being the last member, it is destroyed first, while the recipe and the text that the handler
  // writes to still exist.
  Connection Listening;
};

}  // namespace

TEST("Equipping, unequipping and dropping tell the option before and the one now") {
  Wardrobe wardrobe;
  CharacterRecipe& recipe = wardrobe.Recipe;
  const Ref<CharacterCustomizationGroup> hat = wardrobe.Group("Hat");

  // Dropping a slot that doesn't exist does nothing and tells nothing.
  recipe.DropSlot(hat);
  CHECK(wardrobe.TakeChanges() == "");

  // Unequipping, by contrast, creates the slot if there is none, marks it as empty, and tells
  // "->-".
  recipe.Unequip(hat);
  CHECK(recipe.HasSlot(hat));
  recipe.Equip(wardrobe.Option("HatCap"), 5);
  // A null colour index keeps the one in the slot. The 5 given first thus lasts through this call
  // and through the change to another hat, and it is told as a change even though the option is
  // the same.
  recipe.Equip(wardrobe.Option("HatCap"), nullptr);
  CHECK(recipe.Equip(wardrobe.Option("HatWoolly"), nullptr)->ColorVariationIndex == 5);
  CHECK(wardrobe.TakeChanges() == "->- ->HatCap HatCap>HatCap HatCap>HatWoolly ");

  recipe.Unequip(hat);
  // After unequipping, the slot stays with its colour index of 5 and only the option is gone;
  // dropping is what removes the slot itself.
  CHECK(ToJson(recipe.GroupIdToSlot) == R"({"Hat":{"e":false,"oI":null,"oCVSI":null,"cVI":5,"uGSP":null}})");
  recipe.DropSlot(hat);
  recipe.Equip(wardrobe.Option("HatCap"), 0);
  recipe.DropSlot(hat);
  CHECK(wardrobe.TakeChanges() == "HatWoolly>- ->- ->HatCap HatCap>- ");
  CHECK(!recipe.HasSlot(hat));
}

TEST("A handler sees the new option with the colour from before") {
  Wardrobe wardrobe;
  // Equip returns the recipe's own slot and later reuses it for the same group, so this pointer
  // shows the changes that the second Equip makes.
  const Shared<CharacterCustomizationSlot> slot = wardrobe.Recipe.Equip(wardrobe.Option("Tshirt"), 2);
  std::string seen;
  const Connection looking = wardrobe.Recipe.OnOptionChanged.Add(
      [&](auto, auto) { seen = Format("{0} {1}", slot->OptionDefinitionId, slot->ColorVariationIndex); });

  wardrobe.Recipe.Equip(wardrobe.Option("Hoodie"), 7);
  // The event is raised between two writes: the new option id is already in the slot, and the
  // colour 7 isn't there until the handlers have returned.
  CHECK(seen == "Hoodie 2");
  CHECK(slot->ColorVariationIndex == 7);
}

TEST("A recipe comes back from its record, and goes on from there") {
  Wardrobe wardrobe;
  CharacterRecipe& recipe = wardrobe.Recipe;
  CHECK(!recipe.GetBodyHeightOptionDefinition());
  recipe.Equip(wardrobe.Option("Mini"), 0);
  recipe.Equip(wardrobe.Option("Dress"), {{"Top", MakeShared<SavedTextureData>(8, 4, "ab")}});
  recipe.ApplyColorVariationDataSafe(wardrobe.Option("Dress"), wardrobe.Index->GetFishColorVariationSet(), 3);
  // No boots are worn, so this call changes nothing and the record below has no slot for shoes.
  recipe.ApplyColorVariationDataSafe(wardrobe.Option("Boots"), nullptr, 1);
  recipe.Unequip(wardrobe.Group("Hat"));
  recipe.MarkGroupEditedByUser(wardrobe.Group("Top"));
  recipe.EditCount = 2;
  recipe.CreatedAt = TimeSpan::FromHours(2);
  recipe.CreatedByUser = true;

  // The time is written in ticks of 100 nanoseconds, so two hours are 7200 times 10,000,000. The
  // slots stand in the order in which they were first filled.
  const std::string record =
      R"({"cIdToS":{"BodyHeight":{"e":true,"oI":"Mini","oCVSI":null,"cVI":0,"uGSP":null},)"
      R"("Top":{"e":true,"oI":"Dress","oCVSI":"Fish","cVI":3,"uGSP":{"Top":{"w":8,"h":4,"b":"ab"}}},)"
      R"("Hat":{"e":false,"oI":null,"oCVSI":null,"cVI":0,"uGSP":null}},)"
      R"("cEBU":{"Top":true},"eC":2,"cA":72000000000,"cBU":true})";
  CHECK(ToJson(recipe) == record);

  Wardrobe later;
  later.Recipe.CopyFrom(FromJson<CharacterRecipe>(record));
  CHECK(ToJson(later.Recipe) == record);
  CHECK(later.Recipe.GetBodyHeightOptionDefinition()->GetBodyHeight() == CharacterBodyHeightFlags::Medium);
  later.Recipe.Equip(later.Option("Hoodie"), 0);
  // The only change told is the last Equip: CopyFrom raises no event, and it leaves the handlers
  // of the recipe it fills in place.
  CHECK(later.TakeChanges() == "Dress>Hoodie ");
}

TEST("A copy of a recipe has slots and marks of its own, shares the drawings, and tells nobody") {
  Wardrobe wardrobe;
  const auto slot = wardrobe.Recipe.Equip(wardrobe.Option("Dress"), {{"Top", MakeShared<SavedTextureData>()}});
  const std::string before = ToJson(wardrobe.Recipe);
  wardrobe.TakeChanges();

  CharacterRecipe copy = wardrobe.Recipe;
  // Only the drawings are the same object as in the first recipe; its slots are new ones, so the
  // Equip below can't reach back.
  CHECK(copy.GroupIdToSlot["Top"]->UserGeneratedSkinParts.IsSameAs(slot->UserGeneratedSkinParts));
  CHECK(copy.GroupsEditedByUser);
  copy.Equip(wardrobe.Option("Tshirt"), 4);
  CHECK(copy.GroupIdToSlot["Top"]->UserGeneratedSkinParts.IsNullOrEmpty());  // they were the dress's
  copy.MarkGroupEditedByUser(wardrobe.Group("Top"));
  CHECK(ToJson(wardrobe.Recipe) == before);
  CHECK(wardrobe.TakeChanges() == "");

  const std::string changed = ToJson(copy);
  // Copying a recipe onto itself must not empty it before it is read.
  copy.CopyFrom(copy);
  CHECK(ToJson(copy) == changed);
}

TEST("What a recipe refuses leaves it as it was") {
  Wardrobe wardrobe;
  CharacterRecipe& recipe = wardrobe.Recipe;
  // Each slot stands for one kind of trouble: no slot at all, an option that the catalog lacks, a
  // group that can't be empty, and an option of the wrong type for its group. CopyFrom takes them
  // all without complaint.
  recipe.CopyFrom(FromJson<CharacterRecipe>(R"({"cIdToS": {"Bag": null,
    "Hat": {"e": true, "oI": "Gone"}, "Shoes": {"e": true, "oI": "Boots"}, "BodyHeight": {"e": true, "oI": "Boots"}}})"));
  const std::string before = ToJson(recipe);
  const Ref<CharacterOption> boots = wardrobe.Option("Boots");

  CHECK_THROWS_WITH_AS(recipe.Unequip(wardrobe.Group("Shoes")),
                       "Tried calling Unequip for group catalogs/groups/shoes, but it does not have a none option. Use "
                       "DropSlot in that case.",
                       ArgumentError);
  // The boots are worn here, so the call isn't passed over, and naming the option's own colour set
  // is refused.
  CHECK_THROWS_AS(recipe.ApplyColorVariationDataSafe(boots, boots->GetColorVariationSet(), 1), ArgumentError);
  // The new hat is valid; it is the old one that can't be found, and it is needed for the event.
  // That look-up has to come before the slot is touched, or the comparison below would fail.
  CHECK_THROWS_WITH(recipe.Equip(wardrobe.Option("HatCap"), 1), "Could not find entry for ID Gone.");
  CHECK_THROWS_WITH(recipe.Unequip(wardrobe.Group("Hat")), "Could not find entry for ID Gone.");
  CHECK_THROWS_AS(recipe.GetBodyHeightOptionDefinition(), InvalidCastError);
  CHECK(ToJson(recipe) == before);
  CHECK(wardrobe.TakeChanges() == "");

  // Dropping is the way out of an option that is gone, although it fails too.
  CHECK_THROWS_AS(recipe.DropSlot(wardrobe.Group("Hat")), ArgumentError);
  // The slot is removed before the error is thrown, so the group can be filled again afterwards.
  CHECK(!recipe.HasSlot(wardrobe.Group("Hat")));
}
