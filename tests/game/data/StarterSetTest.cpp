// What the bake can't see: that the shipped catalogs agree with one another, and with what the game relies on.

#include "tests/support/StarterSet.h"

#include <filesystem>
#include <set>

#include "engine/assets/TextAsset.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/data/catalog/InventoryItems.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/characters/TalkbackMouthShapesCatalog.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationCategory.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropUIPreviewData.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/saved/SavedGame.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/data/unlocks/AdGatedFeatureCatalog.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/data/unlocks/ProgressionSegmentsConfiguration.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/preferences/Preferences.h"

using namespace Testing;

namespace {

// Each call makes a new asset manager, over a preferences object named "assets", and a new loader
// on top of it, so no two tests share a loader.
Shared<AssetLoader> MakeLoaderOfShippedContent() {
  const AssetManager::Parameters parameters = {._preferences = MakeShared<Preferences>("assets")};
  return MakeShared<AssetLoader>(MakeShared<AssetManager>(parameters));
}

// Loads what the .json files at any depth below a content folder stand for. The folder is sought
// from the working directory, and the walk throws if it doesn't exist. A .json file that
// Assets::Has doesn't know is passed over in silence. The order of a directory walk is
// unspecified, so callers mustn't build on the order of the list.
List<Ref<Asset>> LoadAssetsBelow(const std::string& folder) {
  List<Ref<Asset>> assets;
  for (const auto& file : std::filesystem::recursive_directory_iterator("content/" + folder)) {
    // An asset's path is the file's path without the leading folder and the last extension:
    // content/catalogs/props/Ball.json becomes catalogs/props/Ball.
    const std::string path = file.path().lexically_relative("content").replace_extension();
    if (file.path().extension() == ".json" && Assets::Has(path)) assets.Add(Assets::Load<Asset>(path));
  }
  return assets;
}

// Puts a space behind every id, the last one too, so that starts_with on the result compares whole
// ids: "Wave " isn't met by "Waves ".
std::string JoinIds(Ref<CatalogBase> catalog) {
  std::string ids;
  for (const Text& id : catalog->GetAllEntryIds()) ids += *id + " ";
  return ids;
}

/// The places at which a document says null.
void CollectNulls(const JsonValue& value, const std::string& place, std::string& places) {
  // The place is the key of the nearest member around the null, not a whole path. A null at the
  // root, where the callers' place is empty, adds a lone space.
  if (value.IsNull()) places += place + " ";
  if (value.IsArray()) {
    // Items of a list have no key of their own, so they pass on the key of the list: {"a": [null,
    // null]} gives "a a ".
    for (const JsonValue& item : value.Items()) CollectNulls(item, place, places);
  } else if (value.IsObject()) {
    for (const auto& [key, member] : value.Entries()) CollectNulls(member, key, places);
  }
}

// Holds the rules shared by whatever is drawn on a rig, be it a body, an option, a pet or a
// diaper: the part belongs to that very rig, has a material, and has a mesh cut to the size of its
// texture. An empty list passes without a check.
void CheckSkinPartsFit(const ReadOnlyList<Ref<CharacterSkinPart>>& parts, Ref<CharacterRig> rig,
                       Shared<AssetLoader> loader) {
  for (const Ref<CharacterSkinPart>& part : parts) {
    Ref<Mesh> mesh;
    Ref<Texture> texture;
    // Fills mesh and texture through its reference parameters. Both are dereferenced below, so
    // this has to come first and has to find both.
    part->GetSkinPartRendererData(loader, mesh, texture);
    INFO(part->GetName(), " ", texture->GetName());
    CHECK(part->GetRigPart()->GetRig() == rig);
    CHECK(part->GetMaterial());
    // One unit of the mesh is a hundred pixels: a mesh of 1.28 by 0.64 needs a texture of 128 by
    // 64. Rounding comes before the conversion to whole numbers, which would otherwise cut
    // 127.9999 down to 127.
    CHECK(Vector2Int(glm::round(Vector2(mesh->GetBounds().GetSize()) * 100.0f)) == texture->GetSize());
  }
}

}  // namespace

TEST("Every catalog and configuration loads, with all that it names, and its ids are its own") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  const Shared<AssetLoader> loader = MakeLoaderOfShippedContent();
  List<Ref<Asset>> assets = LoadAssetsBelow("catalogs");
  assets.AddRange(LoadAssetsBelow("config"));
  // Props and options are taken from the index as well as from the folder walk. One that is found
  // both ways is merely checked twice.
  for (const auto& prop : index->GetPropCatalog()->GetEntries()) assets.Add(prop);
  for (const auto& option : index->GetCharacterCustomization().GetOptionCatalog()->GetEntries()) assets.Add(option);
  // The loops below pass when they have nothing to look at, so a walk that finds too little must
  // end the test here.
  REQUIRE(assets.Count() > 200);

  for (const Ref<Asset>& asset : assets) {
    INFO(asset->GetName());
    // Reflection finds the references, so a new field of a catalog is covered without a change
    // here. A field of another type gives null and is skipped, and so is a reference that was left
    // empty, which is allowed.
    for (const Field& field : Type::Of(*asset).GetFields(*asset)) {
      const AssetReference* reference = field.As<AssetReference>(*asset);
      if (reference && reference->RuntimeKeyIsValid()) CHECK_MESSAGE(loader->Load<Asset>(*reference), field.Name);
    }
    if (const Ref<CatalogBase> catalog = asset.As<CatalogBase>()) {
      // The set begins anew for each catalog, so two catalogs may use the same id. Within one, the
      // second insert of an id returns false and names it in the failure.
      std::set<std::string> ids;
      for (const Text& id : catalog->GetAllEntryIds()) CHECK_MESSAGE(ids.insert(*id).second, id);
    }
  }

  // The game reads these without asking whether they are there.
  const auto& looks = index->GetCharacterCustomization();
  const auto& builder = index->GetBuilder();
  // The second pair of parentheses is needed because doctest can't take apart an expression with
  // && in it; it sees one finished bool instead.
  CHECK((index->GetNewBuildingsCatalog() && looks.GetHeadShapeGroup() && index->GetVfx().GetHairSalonGroup()));
  CHECK((builder.GetCategoryCatalog() && builder.GetPaintingCategory()));
  for (const char* id : {"button-press-down", "button-release", "building-press-down", "building-release"}) {
    // The value at the end of the curve is what counts here: 0.9 passes, and 0.8 itself doesn't.
    // An id that is missing from the catalog has no entry to evaluate, so the four names must stay
    // as they are in the catalog.
    CHECK(ApplicationConfig::Instance()->GetAnimationCurveCatalog()->GetEntry(id)->Evaluate(1) > 0.8f);
  }
  // Reads the state as a map from strings to saved props, the form that a saved character takes
  // here. The props inside aren't looked into.
  CHECK(FromJson<OrderedMap<std::string, Shared<SavedProp>>>(
      ApplicationConfig::Instance()->GetDefaultCharacterStateJson()));
}

TEST("No two things of the inventory share an id, and packs and gifts give nothing else") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  // Serves twice: a failed insert shows a duplicate in the first loop, and the filled set is then
  // the measure for the rewards. The inventory therefore has to be collected before the last loop
  // runs.
  std::set<std::string> ids;
  for (const Ref<CatalogEntry> item : CollectInventoryItems(*index)) {
    CHECK_MESSAGE(ids.insert(*item->GetId()).second, item->GetId());
  }

  List<Ref<CatalogEntry>> rewards;
  for (const Ref<Asset>& asset : LoadAssetsBelow("catalogs")) {
    if (const auto gift = asset.As<GiftDefinition>()) rewards.AddRange(gift->GetGiftRewards());
    const auto offer = asset.As<IapOfferLocalData>();
    // A bundle has no rewards of its own, as the test of the packs further down demands, so a
    // missing rewards catalog is no error here.
    if (offer && offer->_packRewardsCatalog) rewards.AddRange(offer->_packRewardsCatalog->GetEntries());
  }
  // Rewards are compared by id and not by object. Two packs may give the same thing, since nothing
  // is inserted here.
  for (const Ref<CatalogEntry>& reward : rewards) CHECK_MESSAGE(ids.contains(*reward->GetId()), reward->GetName());
}

TEST("Every prop has a picture that a finger can take, and every map a default state of its own") {
  const Ref<PropCatalog> props = PublishStarterSet()->GetPropCatalog();
  const Shared<AssetLoader> loader = MakeLoaderOfShippedContent();
  std::string maps;
  for (const Ref<PropCatalogEntry>& entry : props->GetEntries()) {
    INFO(entry->GetId());
    const Ref<SceneObject> prefab = loader->Load<SceneObject>(entry->GetPrefabReference());
    // A prop with nothing but a shadow would pass for drawn, so a renderer of that name doesn't
    // count. Inactive children do count, as a prop may hide its picture at first.
    const auto hasPicture = [](Ref<SpriteRenderer> renderer) {
      return renderer->GetSprite() && renderer->GetName() != "Shadow";
    };
    CHECK(std::ranges::any_of(prefab->GetComponentsInChildren<SpriteRenderer>(Inactive::Include).Items(), hasPicture));
    if (entry->IsRoot()) {
      // The ids are gathered in the order of the catalog, which the last check of this test relies
      // on.
      maps += *entry->GetId() + " ";
      const auto state =
          FromJson<SavedGame>(loader->Load<TextAsset>(entry->GetDefaultStateTextAssetReference())->GetText());
      // The saved map has to name the entry that it was loaded through. A default state copied
      // from another map would still parse, and fails only at this comparison.
      CHECK(state.Map->GetSavedProp()->PropCatalogEntryId == entry->GetId());
    } else {
      // Pets are drawn from skin parts on a rig of their own, so they are held to the same rules
      // as bodies.
      if (const auto pet = entry.As<PetPropCatalogEntry>())
        CheckSkinPartsFit(pet->GetSkinParts(), pet->GetRig(), loader);
      // For a box the shorter side decides: 0.45 by 0.45 is enough, 0.4 by 2 is not. The cast
      // gives null for a collider of another shape, which passes whatever its size.
      const auto isRoomy = [](Ref<Collider> collider) {
        const Ref<BoxCollider> box = collider.As<BoxCollider>();
        return !box || std::min(box->GetSize().x, box->GetSize().y) >= 0.45f;
      };
      // One roomy collider is enough, so small ones may stand beside it. A prop without a collider
      // fails, because any_of is false for an empty list.
      CHECK(std::ranges::any_of(prefab->GetComponentsInChildren<Collider>(Inactive::Include).Items(), isRoomy));
      // Entry and prefab point at each other; this follows the way back, which a prefab copied
      // from another prop would get wrong.
      CHECK(prefab->RequireComponent<PropComponent>()->GetPropCatalogEntry() == entry);
    }
  }
  // Fixes the first three maps and their order, and leaves room for more behind them.
  CHECK(maps.starts_with("WorldMap HouseBackground Scene-HairSalon-Background "));
}

TEST("Every option is offered in its group and fits its bodies; a group that can't be empty has a default") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  const auto& looks = index->GetCharacterCustomization();
  const Shared<AssetLoader> loader = MakeLoaderOfShippedContent();

  for (const Ref<CharacterCustomizationGroup>& group : looks.GetGroupCatalog()->GetEntries()) {
    INFO(group->GetId());
    const Ref<CharacterCustomizationSubcategory> section = group->GetSubcategory();
    const bool isPainted = group->GetId() == "FacePaint";  // and never chosen
    // Reads as "listed, unless it is the painted one": for FacePaint the section must not contain
    // the group, and for the others it must.
    CHECK(section->GetGroups()->GetEntries().Contains(group) != isPainted);
    // The upward links are followed from group to section to category, and at every step the list
    // above must contain the one below. A group with a link in one direction alone would fail.
    CHECK(section->GetCategory()->GetSubcategories()->GetEntries().Contains(section));
    CHECK(looks.GetCategoryCatalog()->GetEntries().Contains(section->GetCategory()));
    // A group that offers "none" may go without a default. Elsewhere the default has to come from
    // the group itself, not from a neighbour.
    if (!group->HasNoneOption()) CHECK(group->GetDefaultOption()->GetGroup() == group);
  }
  // The accessor and the lookup by id must lead to the same object, or two parts of the game would
  // work with different groups.
  CHECK(looks.GetGroupCatalog()->GetEntry("BodyHeight") == looks.GetBodyHeightGroup());
  CHECK(looks.GetBodyHeightGroup()->GetDefaultOption()->GetId() == "Big");
  CHECK(looks.GetGroupCatalog()->GetEntry("Shoes")->GetDefaultOption()->GetId() == "Basic-GreenSneakersOption");

  for (const Ref<CharacterCatalogEntry>& body : index->GetCharacterCatalog()->GetEntries()) {
    CheckSkinPartsFit(body->GetSkinParts(), body->GetRig(), loader);
    // Every option is tried on every body, so an option that lacks one rig fails for that body and
    // is named together with it.
    for (const Ref<CharacterOption>& option : looks.GetOptionCatalog()->GetEntries()) {
      INFO(option->GetId(), " on ", body->GetId());
      CHECK(looks.GetGroupCatalog()->GetEntries().Contains(option->GetGroup()));
      const Ref<CharacterSkinPartOption> drawn = option.As<CharacterSkinPartOption>();
      // Both sides must agree: an option of a Prop group isn't a skin part option, and an option
      // of another group is. A mixture either way fails.
      CHECK((option->GetGroup()->GetType() == GroupType::Prop) == !drawn);
      // Props have no variants to look at, and body heights are left out of the fitting.
      if (!drawn || option->GetGroup() == looks.GetBodyHeightGroup()) continue;

      // RemoveAll changes the list it is called on, and the lines below still ask the option for
      // its full list, hence the copy.
      List<Shared<RigVariant>> variants = drawn->GetVariants().Clone();
      variants.RemoveAll([&](const Shared<RigVariant>& variant) { return variant->GetRig() != body->GetRig(); });
      // Babies have things of their own; all else fits both big and mini.
      const bool fitsBabies = drawn->GetVariants().Last()->GetRig()->GetName().ends_with("baby-rig");
      // An option with variants for big and mini is expected once on those two bodies and not at
      // all on the baby. One with the baby's variant alone has a count of 1, so it is expected on
      // the baby only. With all three it fits everywhere. The last variant decides about babies,
      // so theirs must stand at the end.
      const bool fits = body->GetId() == "BabyCharacter" ? fitsBabies : drawn->GetVariants().Count() > 1;
      // This ends the test on a mismatch, because First() below needs a variant. It also rules out
      // two variants for the same rig, which would give a count of 2.
      REQUIRE(variants.Count() == (fits ? 1 : 0));
      if (!fits || drawn->GetSlotOptionConversionStrategy()) continue;  // the player's pictures have any size
      CheckSkinPartsFit(variants.First()->GetSkinParts(), body->GetRig(), loader);
    }
  }
}

TEST("There is a diaper to fold, every effect has a picture, and a preview lies within its outline") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  const Shared<AssetLoader> loader = MakeLoaderOfShippedContent();

  // The first diaper and its first variant stand for the rest; the others aren't looked at.
  const auto diaper =
      index->GetCharacterCustomization().GetDiaperOptionCatalog()->GetEntries().First().Cast<CharacterSkinPartOption>();
  CheckSkinPartsFit(diaper->GetVariants().First()->GetSkinParts(), diaper->GetVariants().First()->GetRig(), loader);
  // What the diaper turns into when folded has to be a prop of the catalog.
  CHECK(index->GetPropCatalog()->GetEntries().Contains(diaper->GetFoldedProp()));

  // Without this an empty catalog would pass the loop unseen.
  REQUIRE(!index->GetVfx().GetCatalog()->GetEntries().IsEmpty());
  for (const Ref<VfxCatalogEntry>& effect : index->GetVfx().GetCatalog()->GetEntries()) {
    const auto prefab = loader->Load<SceneObject>(effect->GetPrefabs().First()->GetPrefabReference());
    // Sparks may stand in for a picture, but the next line dereferences a sprite renderer in
    // either case. The prefab of an effect made of particles alone therefore needs one too, with
    // or without a sprite.
    const auto sparks = prefab->GetComponentInChildren<ParticleSystem>(Inactive::Include);
    const auto picture = prefab->GetComponentInChildren<SpriteRenderer>(Inactive::Include)->GetSprite();
    CHECK_MESSAGE((picture || sparks), effect->GetId());
  }

  const auto preview =
      loader->Load<PropUIPreviewData>(index->GetPropCatalog()->GetEntry("Ball")->GetUIPreviewDataReference());
  const Pixels& outline = preview->GetSdfTexture()->GetPixels();
  const SpriteWithTransform ball = preview->GetSprites().First();
  // The offset is that of the sprite's centre from the middle, as a share of the whole, so this
  // gives the row of the sprite's lower edge. With an offset of 0, a size of 0.5 and a height of
  // 128 it is (0.5 + 0 - 0.25) * 128 = 32.
  const int foot = static_cast<int>((0.5f + ball._relOffset.y - ball._relSize.y / 2) * outline.Height);
  // In a distance field the outline runs where the value is one half. The epsilon of doctest is
  // relative and adds a scale of 1, so values from just above 0.35 to just below 0.67 pass.
  CHECK(outline.Get(outline.Width / 2, foot).A == doctest::Approx(0.5).epsilon(0.1));  // it has a pixel of air
}

TEST("Every mouth can talk, and every body can show every emoji") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  List<Ref<CharacterOption>> talking;
  for (const auto& entry : index->GetTalkbackMouthShapesCatalog()->GetEntries()) {
    // An entry without weights is left out, so a mouth that has an entry but nothing in it fails
    // below like one without an entry.
    if (!entry->MouthsWithWeightsGeneric.IsEmpty()) talking.Add(entry->SkinPartOption);
  }

  for (const Ref<CharacterOption>& option : index->GetCharacterCustomization().GetOptionCatalog()->GetEntries()) {
    INFO(option->GetId());
    if (option->GetGroup()->GetId() == "Mouth") CHECK(talking.Contains(option));
    if (const auto body = option.As<CharacterBodyHeightOption>()) {
      for (const auto& emoji : index->GetCharacterEmojiCatalog()->GetEntries()) {
        // The lookup must return an option made for this very body height. Comparing it with the
        // body catches a fallback to that of another.
        CHECK(emoji->GetCharacterBodyHeightEmojiOption(body)->_characterBodyHeightOption == body);
      }
    }
  }
}

TEST("A palette has a row for each of its colours, in their order") {
  for (const Ref<ColorVariationSet>& set : PublishStarterSet()->GetColorVariationSetCatalog()->GetEntries()) {
    INFO(set->GetId());
    const Pixels& palette = set->GetLookupTexture()->GetPixels();
    // Has to end the test on a mismatch: the loop counts rows and uses the same number as an index
    // into the variations.
    REQUIRE(palette.Height == set->GetVariations().Count());
    for (int row = 0; row < palette.Height; ++row) {
      // The third column holds the display colour, so a palette is at least three pixels wide. The
      // colours are compared in the form in which ToString writes them.
      CHECK(palette.Get(2, row).ToString() == set->GetVariations()[row]->GetDisplayColor().ToString());
    }
  }
}

TEST("Actions and emojis keep the places by which saved characters name them") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  const Ref<CharacterActionCatalog> actions = index->GetCharacterActionCatalog();
  const Ref<CharacterEmojiCatalog> emojis = index->GetCharacterEmojiCatalog();

  // A new action may be added behind these and nowhere else. Put one between Wave and Jump, and a
  // character saved with place 2 would no longer jump.
  CHECK(JoinIds(actions).starts_with(
      "NoneAction Wave Jump Cheer Dance Lounge Sleep Nibble Toss ThrowBall MakeMusic Hopscotch "));
  CHECK(JoinIds(emojis).starts_with("NoneEmoji Happy Laugh Love Surprised Sad Angry Scared Sleepy "));
  // The none entries stand at place 0, and the accessor must give that same object.
  CHECK(actions->GetNoneAction() == actions->GetEntries().First());
  CHECK(emojis->_noneEmoji == emojis->GetEntries().First());
}

TEST("The builder has a group for every prop that it sorts, none empty or with pets; its paints know their sections") {
  const Ref<CatalogIndex> index = PublishStarterSet();
  const auto& builder = index->GetBuilder();
  // A copy, from which every group takes its props in turn. What remains at the end belongs to no
  // group.
  List<Ref<PropCatalogEntry>> left = index->GetPropCatalog()->GetEntries().Clone();
  for (const Ref<BuilderPropGroup>& group : builder.GetPropGroupCatalog()->GetEntries()) {
    INFO(group->GetId());
    // The removal happens inside the check and the loops below depend on it. A group fails if the
    // groups before it have already taken all that it matches.
    CHECK(left.RemoveAll([&](auto prop) { return group->PropMatchesRequiredLabels(prop); }) > 0);
    CHECK(group->GetSubcategory().Cast<BuilderPropGroupSubcategory>()->GetGroups()->GetEntries().Contains(group));
  }
  // A prop may stay without a group only if it has no label for sorting.
  for (const auto& prop : left)
    CHECK_MESSAGE(prop->GetLabels().Count(LabelsListType::BuilderSorting) == 0, prop->GetId());
  // Not being left over means that some group took it, and such a prop mustn't have the pet label
  // in whichever list of labels.
  for (const auto& prop : index->GetPropCatalog()->GetEntries()) {
    if (!left.Contains(prop))
      CHECK_MESSAGE(!prop->GetLabels().Contains(PropLabel::Pet, LabelsListType::All), prop->GetId());
  }

  const Shared<AssetLoader> loader = MakeLoaderOfShippedContent();
  CHECK(builder.GetColorSubcategory()->GetOptions() == builder.GetColorOptionCatalog());
  for (const auto& color : builder.GetColorOptionCatalog()->GetEntries()) {
    CHECK(color->GetSubcategory() == builder.GetSubcategoryCatalog()->GetEntry("Colors"));
  }
  for (const auto& pattern : builder.GetPatternOptionCatalog()->GetEntries()) {
    CHECK(pattern->GetSubcategory() == builder.GetPatternSubcategory());
    // A pattern is laid out again and again over a surface, so its texture must be set to repeat.
    CHECK(loader->Load<Texture>(pattern->GetPatternReference())->Repeats());
  }
}

TEST("A pack gives what names it as its lock, and a bundle nothing but its packs") {
  for (const Ref<PropCatalogEntry>& prop : PublishStarterSet()->GetPropCatalog()->GetEntries()) {
    if (!prop->IsLockedWithIapPack()) continue;
    const Ref<WorldIapPack> lock = prop->GetUnlockingIapPack();
    const Ref<IapOfferLocalData> offer = lock->_iapOfferLocalData;
    // A lock that is a bundle is replaced by its packs, and each of them must give the prop.
    // Otherwise the lock stands alone in the list and must give it itself.
    for (const Ref<WorldIapPack> pack : offer->IsBundle() ? offer->_bundlePacks : List<Ref<WorldIapPack>>{lock})
      CHECK_MESSAGE(pack->_iapOfferLocalData->_packRewardsCatalog->GetEntries().Contains(prop), prop->GetId());
  }

  const Ref<IapConfig> shop = ApplicationConfig::Instance()->_iapConfig;
  CHECK(shop->_subscriptionPack->_iapOfferLocalData->IsSubscription());
  for (const Ref<IapPack>& pack : shop->GetIapPacksGroup()->IapPacks) {
    INFO(pack->SuffixId);
    const Ref<IapOfferLocalData> offer = pack.Cast<WorldIapPack>()->_iapOfferLocalData;
    // The lookup returns one pack for a suffix, so if two packs shared a suffix, one of them would
    // fail here.
    CHECK(shop->GetIapPacksGroup()->GetIapPackByIdSuffix(pack->SuffixId) == pack);
    CHECK(offer->_mainPack == pack.Cast<WorldIapPack>()->GetFullPricePack());
    // The inventory holds back the rewards of every pack that isn't owned, and a bundle never is.
    CHECK(offer->IsBundle() == !offer->_packRewardsCatalog);
  }
}

TEST("Every sale and every top row takes its turn in the shop's rotation") {
  const Ref<IapShopListingCategoryConfig> rows = PublishStarterSet()->GetIapShopListingCategoryConfig();
  // Begins with all that needs a turn, takes away what the rotation groups show, and expects
  // nothing to remain. The clone keeps the catalog's own list whole.
  List<Ref<IapShopListingCategory>> left = rows->GetTopRowShopListingCategories().Clone();
  left.AddRange({rows->GetWelcomeOffer(), rows->GetHesitantPlayersOffer()});
  for (const auto& sale : rows->GetSpecialSaleEventListingCategories()) left.Add(sale);
  for (const auto& group : rows->GetRotationListingCategoryGroups()) {
    for (const auto& row : group->GetShopListingCategories()) left.Remove(row);
  }
  // FAIL_CHECK goes on after a failure, so one run names all the rows that were forgotten.
  for (const auto& row : left) FAIL_CHECK(row->GetName());

  const auto best = rows->GetBestRotatingListingCategoryGroup();
  CHECK(best->GetId() == "BestRotatingRotationGroup");
  CHECK(best->GetShopListingCategories().First()->GetId() == "BestRotatingListingCategory");
}

TEST("The default remote configuration has every section and list, and names only what exists") {
  const Ref<IapShopListingCategoryConfig> rows = PublishStarterSet()->GetIapShopListingCategoryConfig();
  const Ref<ApplicationConfig> config = ApplicationConfig::Instance();
  const Shared<BackendConfiguration> remote = config->_backendConfigurationObject->GetBackendConfiguration();
  const World::ConfigQ& sections = *remote->_configQ;

  std::string absent;
  // The configuration is written out and parsed again, so that unset members show up as nulls
  // wherever they lie. The expected text has a space at its end because CollectNulls puts one
  // behind every place.
  CollectNulls(JsonValue::Parse(ToJson(remote)), "", absent);
  CHECK(absent == "megaBundleIapPackSuffix ");
  CHECK(sections._subscriptionAbTestConfiguration->_subscriptionAbTestType == "B");
  CHECK(sections._coverPageAbTestConfiguration->_coverPageGroup == "A");

  // Suffixes are gathered from all over the configuration first and looked up in one loop
  // afterwards. Duplicates do no harm.
  List<Text> suffixes = {config->_iapConfig->_dummyIapSuffixId};
  List<Shared<IapListingEntry>> listed = rows->GetWelcomeOffer()->GetIapListingEntries().Clone();
  listed.AddRange(rows->GetHesitantPlayersOffer()->GetIapListingEntries());
  List<IapStoreListingType> filled;
  for (const Shared<StoreIapListing>& listing : sections._iapConfiguration->_storeIapListings) {
    listed.AddRange(listing->_iapListingEntries);
    // Notes that a list exists for this type, even if it has no entries. The rows shown in the
    // shop are measured against this below.
    filled.Add(listing->_iapStoreListingType);
  }
  for (const auto& entry : listed) suffixes.Add(entry->_iapSuffix);
  for (const auto& offer : sections._iapConfiguration->_iapOfferConfigurations) suffixes.Add(offer->_iapSuffixId);
  for (const auto& lock : sections._sceneLockingConfigurations->_lockedSceneIapConfigurations)
    suffixes.Add(lock->_sceneIapSuffix);
  suffixes.AddRange(sections._iapRotationConfiguration->_shopRotationIapSuffixes);
  suffixes.AddRange(config->_iapConfig->_defaultRelatedIaps);
  // Takes the first segment of the group, so there must be at least one.
  suffixes.AddRange(config->GetProgressionSegmentsConfiguration()->_groupB.First()->GetLockedIaps());
  for (const Text& suffix : suffixes)
    CHECK_MESSAGE(config->_iapConfig->GetIapPacksGroup()->GetIapPackByIdSuffix(suffix), suffix);

  for (const auto& shown : {rows->GetDefaultShopListingCategories(), rows->GetTopRowShopListingCategories()}) {
    for (const auto& row : shown) CHECK_MESSAGE(filled.Contains(row->GetIapStoreListingType()), row->GetId());
  }

  List<Text> gifts;
  for (const auto& gift : config->GetLimitedTimeGiftConfig()->GetGiftDefinitions()) gifts.Add(gift->GetGiftId());
  // Goes one way: a gift that is defined but not available is fine, while an available id without
  // a definition is not.
  for (const Text& id : sections._limitedTimeGiftConfiguration->_availableLimitedTimeGifts) CHECK(gifts.Contains(id));
}
