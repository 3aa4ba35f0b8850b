/*
 * Checks the creator's dice, which dress a character at random. Two tests throw them on the screen
 * and compare the recipe with what the tabs and the colour panel show. The others hand small JSON
 * configurations to CharacterRandomizer, with chances or draws chosen so that the outcome is
 * certain. Each test opens the screen through Studio before it reads a recipe or tab.
 */
#include <set>

#include "tests/game/screens/creator/Studio.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/types/ContentReader.h"
#include "engine/types/Fields.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterRandomizer.h"
#include "game/screens/creator/RandomizedCharacterConfig.h"
#include "tests/support/Templates.h"

namespace DiceTest {

using namespace Testing;

// Takes entries without the outer brackets, separated by commas; a single one reads back as
// GetEquipChancePerGroup()[0].
Ref<RandomizedCharacterConfig> ReadConfig(const std::string& entries) {
  return ReadAsset<RandomizedCharacterConfig>(R"({"is": "RandomizedCharacterConfig", "equipChancePerGroup": [)" +
                                              entries + "]}");
}

TEST("two hundred throws dress everybody in what is owned, and the tabs show what is worn") {
  Studio studio(Studio::Setup{.StoreGroup = Studio::WithVideos});
  studio->GetInventoryManager()->RentItemForSession("WitchRobe");
  studio.Edit();
  const Ref<TimelineDirector> effect = Scene::Find("Stage/Throw")->GetComponent<TimelineDirector>();
  const auto groups = CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries();
  std::set<std::string> seen;

  for (int i = 0; i < 200; ++i) {
    // Fifty throws start from each tab: throw 49 still uses HeadShape, throw 50 turns to Eyes. If
    // an earlier throw made the tab unavailable, the active one stays open.
    const auto tab = studio.GetTab(std::array{"HeadShape", "Eyes", "Hair", "Top"}[i / 50]);
    if (tab->GetIsAvailable()) studio.Screen->EnterTransitionTo(tab);
    // A click while the last throw's effect still plays wouldn't count, so it is cut short.
    effect->Stop();
    studio.Screen->OnRandomizeButtonClicked();
    Step();
    REQUIRE(studio.Screen->GetActiveTab()->GetIsAvailable());

    for (const auto group : groups) {
      const auto slot = studio.GetRecipe()->GroupIdToSlot.GetOrDefault(*group->GetId());
      if (!slot || !slot->Equipped) continue;
      const auto shown = studio.GetShown(group->GetId());
      const auto selected = shown->FindSelectedOption();
      const bool agrees = shown->IsAvailable() && selected && selected->IsBought &&
                          selected->GetDefinition()->GetId() == slot->OptionDefinitionId &&
                          (!selected->GetDefinition()->GetColorVariationSet() ||
                           selected->GetActiveColorVariationIndex() == slot->ColorVariationIndex);
      REQUIRE_MESSAGE(agrees, "throw ", i, ": ", studio.Wearing(*group->GetId()));
      seen.insert(*slot->OptionDefinitionId);
    }
    // Each comparison adds 1 if the recipe has that slot, so exactly one of the three may exist.
    // An empty slot reads "none" and still counts.
    REQUIRE((studio.Wearing("Top") != "-") + (studio.Wearing("Costume") != "-") + (studio.Wearing("BabyTop") != "-") ==
            1);
    const auto inspected = studio.Screen->GetColorVariationsPanel()->GetCurrentlySelectedOption();
    REQUIRE((!inspected || inspected->GetGroup()));
  }
  for (const char* id : {"Baby", "Mini", "Big", "Pyjamas", "Beard", "OwnWheelchair"})
    CHECK_MESSAGE(seen.contains(id), id);
}

TEST("the dice can't be thrown while they still roll, and the colours follow what they draw") {
  Studio studio;
  studio.Edit();
  studio.Wear("MouthSad");  // which the dice never draw
  studio.Wear("HeadOval");
  // Drops the events of both Wear calls, so the last check sees only the dice.
  studio.TakeEvents();
  studio.Tap("Dice");
  // Comes while the first roll still runs and must do nothing: three taps leave two events.
  studio.Tap("Dice");
  const auto inspected = studio.Screen->GetColorVariationsPanel()->GetCurrentlySelectedOption();
  CHECK(*inspected->GetDefinition()->GetId() + " " + std::to_string(inspected->GetActiveColorVariationIndex()) ==
        studio.Wearing("HeadShape"));
  CHECK(ColorVariationsPanel::GetOptionToInspect(studio.GetTab("Mouth")) ==
        studio.GetShown("Mouth")->FindSelectedOption());
  Wait(0.6);
  studio.Tap("Dice");
  CHECK(studio.TakeEvents() == "random-generator Amos\nrandom-generator Amos\n");
}

TEST("options and colours share the chance that their own ones leave") {
  Studio studio(Studio::Setup{.StoreGroup = Studio::WithVideos});
  studio.Edit();
  const auto entry = ReadConfig(R"({"indexBasedColorSelectionChances": [0.5, 0.25], "optionsWithCustomChance": [
    {"option": "catalogs/options/dress", "equipChance": 0.2}, {"option": "catalogs/options/snow-coat", "equipChance": 0.4},
    {"option": "catalogs/options/tshirt", "equipChance": 0.3}]})")
                         ->GetEquipChancePerGroup()[0];

  // Every other top that is free shares what is left, so a new one moves the last of these.
  const std::tuple<float, const char*, int> cases[] = {{0.19f, "Dress", 0},    {0.49f, "Tshirt", 0},
                                                       {0.51f, "Stripes", 1},  {0.76f, "Hoodie", 2},
                                                       {0.84f, "Raincoat", 3}, {0.99f, "Raincoat", 5}};
  for (const auto& [value, option, skin] : cases) {
    // Dress takes 0 to 0.2 and Tshirt 0.2 to 0.5; the snow coat's 0.4 isn't counted, or 0.49 would
    // fall to it. Stripes, Hoodie and Raincoat split the other 0.5, a sixth each, so 0.76 is
    // Hoodie (0.667 to 0.833) and 0.84 Raincoat.
    const auto drawn = CharacterRandomizer::GetRandomOption(studio.GetRecipe(), studio.GetShown("Top"), entry, value);
    CHECK(drawn->GetDefinition()->GetId() == option);
    // Colours 0 and 1 take 0.5 and 0.25, and the other four of the six share 0.25, 0.0625 each:
    // 0.84 falls in 0.8125 to 0.875, which is colour 3.
    CHECK(CharacterRandomizer::GetRandomColorIndexForOption(Studio::Option("HeadRound"), entry, value) == skin);
  }
}

TEST("influences and drops reach later groups, and what a configuration can't have is passed over") {
  Studio studio;
  studio.Edit();
  // Bottom, which a costume drops, has no entry; no companion is owned; the skin has six colours.
  CharacterRandomizer(ReadConfig(R"(
    {"group": "catalogs/groups/costume", "influencesGroups": [
      {"group": "catalogs/groups/hair", "equipChance": 0}, {"group": "catalogs/groups/bag", "equipChance": 0}]},
    {"group": "catalogs/groups/top"}, {"group": "catalogs/groups/hair"}, {"group": "catalogs/groups/companion"},
    {"group": "catalogs/groups/baby-top"}, {"group": "catalogs/groups/shoes", "equipChance": 0},
    {"group": "catalogs/groups/head-shape", "randomizeColor": true,
     "indexBasedColorSelectionChances": [0, 0, 0, 0, 0, 0, 0, 0, 1]})"))
      .EquipWithRandomOptions(studio.Screen);

  std::string wearing;
  for (const char* group : {"Costume", "Top", "Hair", "Companion", "BabyTop"}) wearing += studio.Wearing(group) + ", ";
  // The costume removes the Top slot, so Top and BabyTop read "-" although their entries come
  // later. Hair keeps its slot, but the costume's influence of 0 empties it.
  CHECK(wearing == "Pyjamas 0, -, none, none, -, ");
  // Here a chance of 0 leaves the saved shoes on instead of emptying the slot.
  CHECK(studio.Wearing("Shoes") == Studio::Describe(Studio::Saved("Amos"), "Shoes"));
  // The whole chance sits at index 8, past the six colours, and the draw ends on the last one, 5.
  CHECK(studio.Wearing("HeadShape").ends_with(" 5"));
}

TEST("a colour that is drawn after a respawn is worn") {
  Studio studio;
  ContentReader().ReadFields(*Studio::Group("Hair"),
                             JsonValue::Parse(R"({"respawnCharacterWhenOptionChanged": true})"));
  studio.Edit();
  const Ref<PropComponent> before = studio.Screen->GetCharacterPreview()->GetCharacterProp();
  CharacterRandomizer(
      ReadConfig(
          R"({"group": "catalogs/groups/hair", "randomizeColor": true, "indexBasedColorSelectionChances": [0, 0, 0, 1]})"))
      .EquipWithRandomOptions(studio.Screen);
  CHECK(studio.Screen->GetCharacterPreview()->GetCharacterProp() != before);
  // Index 3 has the whole chance, so another ending would mean the swap lost the colour.
  CHECK(studio.Wearing("Hair").ends_with(" 3"));
}

}  // namespace DiceTest
