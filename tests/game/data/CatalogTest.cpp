/*
 * Builds small catalogs, entries and options and checks what their look-ups, matching rules and
 * comparisons answer, down to the exact error texts. Data comes from inline JSON through
 * ReadAsset, from the published starter set, or from named assets on a stage where one asset has
 * to refer to another. Each test makes the data that it uses; only the condition class and the
 * entry reader at the top are common. Many look-ups hand their result out through a reference
 * parameter, so several tests reuse one variable on purpose, to see that a miss clears what an
 * earlier hit left there.
 */
#include <limits>

#include "engine/graphics/Mesh.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/unlocks/RewardedVideoConfig.h"
#include "game/media/audio/AudioEventData.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/StarterSet.h"

using namespace Testing;

namespace {

/// Holds while the character wears anything of the group "Hat".
class WearsHatCondition : public GroupAvailabilityCondition {
 public:
  // Only the key counts: a slot that is there but holds no option still passes as a worn hat,
  // which is how the test of groups and options uses it.
  bool Evaluate(const GroupIdToSlotMap& groupIdToSlot) const override { return groupIdToSlot.ContainsKey("Hat"); }

  FIELDS(GroupAvailabilityCondition)
};

// The test of groups and options names this class in the "is" of its JSON, so the reader has to be
// able to find it by that name.
REGISTER(WearsHatCondition)

Ref<PropCatalogEntry> ReadPropEntry(const std::string& fields) {
  // The caller gives bare members without the outer braces, and at least one of them, since a
  // comma already stands before them.
  return ReadAsset<PropCatalogEntry>(R"({"is": "PropCatalogEntry", )" + fields + "}");
}

}  // namespace

TEST("Two props with one id stop the catalog's initialization, and it goes on refusing look-ups") {
  // "ball" isn't a duplicate of "Ball", because ids are compared with their case. The clash comes
  // only with the fourth entry, and the message spells the id as the two equal entries do.
  const auto catalog = ReadAsset<PropCatalog>(R"({"is": "PropCatalog", "entries": [
    {"id": "Ball"}, {"id": "ball"}, {"id": "Teddy"}, {"id": "Ball"}]})");

  CHECK_THROWS_WITH(catalog->GetEntry("Teddy"), "PropCatalog not initialized");
  CHECK_THROWS_WITH(catalog->Initialize(),
                    "PropCatalog Initialize error: there are 2 or more entries with same id: Ball");
  // The failed Initialize leaves no half-built index behind: even "Teddy", which is unique and
  // stands before the second "Ball", can't be reached.
  CHECK_THROWS_WITH(catalog->GetEntry("Teddy"), "PropCatalog not initialized");
  CHECK_THROWS_WITH(catalog->DoesCatalogContainEntryWithId("Teddy"), "PropCatalog not initialized");
}

TEST("A catalog finds its entries by their ids to the letter, and names an id that it lacks") {
  const auto indexed = ReadAsset<PropCatalog>(R"({"is": "PropCatalog", "entries": [{"id": "Teddy"}, {"id": "Ball"}]})");
  indexed->Initialize();
  // This kind of catalog answers without Initialize, and so it also accepts an id that occurs
  // twice.
  const auto plain = ReadAsset<NewBuildingsCatalog>(R"({"is": "NewBuildingsCatalog", "entries": [
    {"id": "Teddy"}, {"id": "Ball"}, {"id": "Ball"}]})");

  // Both catalogs are held by their common base, so one set of checks covers the indexed and the
  // plain look-up.
  for (const Ref<Catalog<PropCatalogEntry>>& catalog : List<Ref<Catalog<PropCatalogEntry>>>{indexed, plain}) {
    // Entry 1 is "Ball" in both catalogs. The plain one has another at 2, so this also shows that
    // the first match wins.
    CHECK(catalog->GetEntry("Ball") == catalog->GetEntries()[1]);
    CHECK(catalog->GetAllEntryIds()[0] == "Teddy");
    CHECK(catalog->DoesCatalogContainEntryWithId("Ball"));
    CHECK(!catalog->DoesCatalogContainEntryWithId("ball"));
    // Asking whether a null id exists is allowed and answers no, while fetching it is an error of
    // its own kind, apart from the one for an unknown id.
    CHECK(!catalog->DoesCatalogContainEntryWithId(nullptr));
    CHECK_THROWS_WITH_AS(catalog->GetEntry("ball"), "Could not find entry for ID ball.", ArgumentError);
    CHECK_THROWS_AS(catalog->GetEntry(nullptr), ArgumentNullError);
  }
}

TEST("Only an entry with a default state is a map, and can be partly locked") {
  // Both entries get the same two flags, so the default state's reference is the only thing that
  // can make their answers differ.
  const std::string locked = R"("isPartiallyLockedScene": true, "definesCustomBuildingSpriteAnchoredPosition": true)";
  const Ref<PropCatalogEntry> prop = ReadPropEntry(locked);
  const Ref<PropCatalogEntry> map =
      ReadPropEntry(locked + R"(, "defaultStateTextAssetReference": "places/home/start")");

  CHECK((map->IsRoot() && map->IsPartiallyLockedScene() && map->GetShouldShowCustomBuildingSpriteAnchoredPosition()));
  CHECK(
      !(prop->IsRoot() || prop->IsPartiallyLockedScene() || prop->GetShouldShowCustomBuildingSpriteAnchoredPosition()));
}

TEST("A prop's first metadata tag of a class is found, also of a derived one") {
  // The first tag isn't a thumbnail tag and is passed over. The next two both are, through derived
  // classes, so scale 2 rather than 3 proves that the order of the list decides.
  const Ref<PropCatalogEntry> fish = ReadPropEntry(R"("metadata": [
    {"is": "FallbackTextureDataTag"},
    {"is": "FishThumbnailDataTag", "thumbnailData": {"scale": 2}},
    {"is": "PropThumbnailDataTag", "thumbnailData": {"scale": 3}}])");

  // The type of this variable selects the class that is searched for.
  Shared<ThumbnailDataTag> tag;
  REQUIRE(fish->TryGetMetadataTag(tag));
  CHECK(tag->GetThumbnailData().GetScale() == 2);
  // The variable still holds the fish's tag here, so the check after this one shows that a failed
  // search sets it to null.
  CHECK(!ReadPropEntry(R"("id": "Plain")")->TryGetMetadataTag(tag));
  CHECK(!tag);
}

TEST("A builder group takes the props whose sorting labels are its own as a set") {
  // Only the sorting labels take part in the match. "Stove" is among all the labels but not among
  // these, so a group that asks for it as well is turned down.
  const Ref<PropCatalogEntry> counter = ReadPropEntry(R"("labels": {
    "allLabels": ["Stove", "Trash"], "builderSortingLabels": ["Kitchen", "Counter"]})");
  // Order and repetition don't matter, so Counter, Kitchen, Counter equals Kitchen, Counter. A
  // part of the set isn't enough, one label more is too many, and an empty list doesn't match a
  // prop that has sorting labels.
  const std::pair<std::string, bool> cases[] = {{R"(["Counter", "Kitchen", "Counter"])", true},
                                                {R"(["Kitchen"])", false},
                                                {R"(["Kitchen", "Counter", "Stove"])", false},
                                                {"[]", false}};
  for (const auto& [labels, matches] : cases) {
    const auto group = ReadAsset<BuilderPropGroup>(R"({"is": "BuilderPropGroup", "requiredLabels": )" + labels + "}");
    CHECK_MESSAGE(group->PropMatchesRequiredLabels(counter) == matches, labels);
  }

  CHECK(counter->GetLabels().Contains(PropLabel(74), LabelsListType::All));
  // A list type without a list is an error, not a count of zero.
  CHECK_THROWS_WITH_AS(counter->GetLabels().Count(LabelsListType(2)), "Labels list for list type 2 doesn't exist",
                       ArgumentError);
}

TEST("Liquids mix by their rules in either order, with themselves to themselves, and else to the failure") {
  const Ref<LiquidCatalog> liquids = PublishStarterSet()->GetLiquidCatalog();
  // HasRule is the returned value and Result the liquid handed out. They are separate because a
  // pair without a rule still yields a liquid: Milk with HotSauce returns false and gives Sludge.
  const struct {
    const char *A, *B, *Result;
    bool HasRule;
  } cases[] = {{"Milk", "BerryJuice", "BerryShake", true},
               {"BerryJuice", "Milk", "BerryShake", true},
               {"Water", "Water", "Water", true},
               {"Milk", "HotSauce", "Sludge", false}};

  for (const auto& mix : cases) {
    Ref<LiquidCatalogEntry> result;
    CHECK(liquids->TryGetMixingRule(liquids->GetEntry(mix.A), liquids->GetEntry(mix.B), result) == mix.HasRule);
    // The result is used without a null check even where no rule was found, so the failure liquid
    // has to be filled in on that path too.
    CHECK(result->GetId() == mix.Result);
  }
}

TEST("The nearest liquid goes by the primary colour without opacity, and the earlier one wins a tie") {
  // Blue has no opacity, and each secondary colour is the other entry's primary one. A search that
  // counted opacity or the secondary colour would therefore choose the wrong entry in both
  // look-ups below.
  const auto liquids = ReadAsset<LiquidCatalog>(R"({"is": "LiquidCatalog", "entries": [
    {"id": "Red", "colorPair": {"primaryColor": [1, 0, 0, 1], "secondaryColor": [0, 0, 1, 1]}},
    {"id": "Blue", "colorPair": {"primaryColor": [0, 0, 1, 0], "secondaryColor": [1, 0, 0, 1]}}]})");

  // By squared distance over red, green and blue, Red is 0.36 + 0.36 = 0.72 away and Blue 0.16 +
  // 0.16 = 0.32. Opacity would add 1 to Blue and turn the answer round.
  CHECK(liquids->GetClosestLiquidToColor({{0.4f, 0, 0.6f, 1}, Color::Blue})->GetId() == "Blue");
  // Both are 0.25 + 0.25 = 0.5 away, so the entry listed first is kept. The opacity of 0 and the
  // red secondary colour would both speak for Blue if they counted.
  CHECK(liquids->GetClosestLiquidToColor({{0.5f, 0, 0.5f, 0}, Color::Red})->GetId() == "Red");
  // With no entries there is no nearest one, and the answer is null instead of an error.
  CHECK(!ReadAsset<LiquidCatalog>(R"({"is": "LiquidCatalog"})")->GetClosestLiquidToColor({}));
}

TEST("Colour pairs are alike within rounding, but equal only exactly") {
  const ColorPair pair(Color::Gray, Color::Red);
  // Green is off by 0.000001, which == forgives and Equals doesn't. The difference of 0.0001
  // further down is already too much for ==.
  const ColorPair nearly(Color::Gray, {1, 0.000001f, 0, 1});
  CHECK((pair == nearly && !pair.Equals(nearly)));
  CHECK(pair != ColorPair(Color::Gray, {1, 0.0001f, 0, 1}));

  // NaN is unequal to everything under ==, itself included, but Equals takes two NaNs as the same
  // whatever their sign, and 0 as the same as -0. The hash codes must agree wherever Equals does,
  // or such a pair would be lost as a key in a hash table.
  const float nothing = std::numeric_limits<float>::quiet_NaN();
  const ColorPair odd({nothing, 0, 0, 1}, Color::Red);
  const ColorPair sameOdd({-nothing, -0.0f, 0, 1}, Color::Red);
  CHECK((odd != sameOdd && odd.Equals(sameOdd) && odd.GetHashCode() == sameOdd.GetHashCode()));

  const ColorPair other(Color::White, Color::Blue);
  // Each channel moves halfway: gray 0.5 towards white 1 gives 0.75, and red towards blue gives
  // 0.5 in both channels.
  CHECK(ColorPair::Lerp(pair, other, 0.5f).Equals({{0.75f, 0.75f, 0.75f, 1}, {0.5f, 0, 0.5f, 1}}));
  // The factor is held between 0 and 1, so 1.5 gives exactly the second pair and -1 exactly the
  // first.
  CHECK(ColorPair::Lerp(pair, other, 1.5f).Equals(other));
  CHECK(ColorPair::Lerp(pair, other, -1).Equals(pair));
}

TEST("Groups and options are offered unless their condition refuses what is worn") {
  // The outer option and its group both carry the condition. The default option inside has none,
  // and neither has its empty group, which covers the case without a condition.
  const auto option = ReadAsset<CharacterOption>(R"({"is": "CharacterPropOption",
    "displayabilityCondition": {"is": "WearsHatCondition"},
    "group": {"availabilityCondition": {"is": "WearsHatCondition"}, "defaultOption": {"is": "CharacterPropOption", "group": {}}}})");
  const Ref<CharacterOption> plain = option->GetGroup()->GetDefaultOption();
  const GroupIdToSlotMap bare;
  const GroupIdToSlotMap hatted = {{"Hat", MakeShared<CharacterCustomizationSlot>()}};

  CHECK((option->GetIsDisplayable(hatted) && option->GetGroup()->GetIsAvailable(hatted)));
  CHECK(!(option->GetIsDisplayable(bare) || option->GetGroup()->GetIsAvailable(bare)));
  CHECK((plain->GetIsDisplayable(bare) && plain->GetGroup()->GetIsAvailable(bare)));
}

TEST("A skin part's own mesh goes before the common one, and a body's first sound for a moment decides") {
  // An asset with "from" takes over the fields of the named one and replaces those that it lists.
  // So "cape" still asks for the common mesh while having its own, and "nothing" has neither.
  const AssetStage stage({
      {"own.json", R"({"is": "Mesh"})"},
      {"common.json", R"({"is": "Mesh"})"},
      {"cloth.svg", BakedContent::PlainPicture(4, 4, "#FF0000")},
      {"shirt.json", R"({"is": "CharacterSkinPart", "useCommonCharacterMesh": true, "commonCharacterMesh": "common",
         "skinPartTextureReference": "cloth"})"},
      {"cape.json", R"({"from": "shirt", "meshReference": "own"})"},
      {"nothing.json", R"({"from": "shirt", "useCommonCharacterMesh": false})"},
      {"step.json", R"({"is": "AnimationClipSfxEvent"})"},
      {"yawn.json", R"({"is": "AnimationClipSfxEvent"})"},
      {"body.json", R"({"is": "CharacterBodyHeightOption", "animationClipSfxOverrides": [
         {"animationClipSfxEvent": "step"},
         {"animationClipSfxEvent": "step", "audioEventData": {}},
         {"animationClipSfxEvent": "yawn", "audioEventData": {}}]})"},
  });
  const Shared<AssetLoader> loader = stage.NewLoader();
  // The order matters because the outputs are carried over from part to part. "shirt" comes again
  // after "cape" to show that the texture returns, and "nothing" comes after "shirt" to show that
  // mesh and texture are both cleared.
  const std::tuple<const char*, std::string, bool> cases[] = {
      {"shirt", "common", true}, {"cape", "own", false}, {"shirt", "common", true}, {"nothing", "", false}};

  Ref<Mesh> mesh;
  Ref<Texture> texture;
  for (const auto& [part, meshName, hasTexture] : cases) {
    Assets::Load<CharacterSkinPart>(part)->GetSkinPartRendererData(loader, mesh, texture);
    CHECK((mesh ? mesh->GetName() : "") == meshName);
    // "cape" inherits the reference to "cloth" but gets no texture, since the texture is handed
    // out only together with the common mesh.
    CHECK((texture != nullptr) == hasTexture);
  }

  const Ref<CharacterBodyHeightOption> body = Assets::Load<CharacterBodyHeightOption>("body");
  Ref<AudioEventData> sound;
  CHECK((body->TryGetAnimationClipSfxOverride(Assets::Load<AnimationClipSfxEvent>("yawn"), sound) && sound));
  // "step" is listed twice, first without a sound. The search stops at that first entry and
  // reports failure instead of going on to the second, and it clears the sound found for "yawn".
  CHECK(!(body->TryGetAnimationClipSfxOverride(Assets::Load<AnimationClipSfxEvent>("step"), sound) || sound));
}

TEST("An emoji that isn't drawn for a body, and a placement without labels, are named") {
  const auto giant = ReadAsset<CharacterBodyHeightOption>(R"({"is": "CharacterBodyHeightOption", "id": "Giant"})");
  CHECK_THROWS_WITH(
      PublishStarterSet()->GetCharacterEmojiCatalog()->GetEntry("Happy")->GetCharacterBodyHeightEmojiOption(giant),
      "Emoji Happy doesn't have CharacterBodyHeightEmojiOptionsCollection for body height Giant");

  const auto videos = Assets::Load<RewardedVideoConfig>("config/rewarded-videos");
  CHECK(videos->GetRewardedVideoData(VideoAdPlacementId::BuilderItem)._offerType == "builder-item");
  // A placement without data throws instead of returning null, and the message has the name of the
  // enum value.
  CHECK_THROWS_WITH(videos->GetRewardedVideoData(VideoAdPlacementId::None),
                    "Can't find RewardedVideoData for placement id: None");
}

TEST("The bases of entries can't be authored") {
  // These names are refused when content gives them as its "is", unlike derived types such as
  // CharacterPropOption, which other tests here read.
  for (const std::string base : {"CatalogEntry", "CharacterOption", "CharacterPlacementAction", "BuilderSubcategory"}) {
    CHECK_THROWS_AS(ReadAsset(R"({"is": ")" + base + R"("})"), ContentError);
  }
}
