/*
 * Replaces the shipped shop content with a small, fixed one and makes purchases in it. The tables
 * of offers and variants feed both sides: the packs in the game's configuration, and the JSON that
 * the phone and its store answer. The constructor starts the game with a coroutine that waits for
 * the configuration and then swaps the content; Open applies the remote configuration, test
 * groups, prices and rotation. As Prepare launches the coroutine, a restart swaps the content
 * again, and Reopen follows it with Open. The getters sum up the outcome as suffixes or ids.
 */
#include "tests/support/TestShop.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/remote/BackendConfigurationObject.h"
#include "game/data/shop/IapConfig.h"
#include "game/data/shop/IapShopListingCategoryConfig.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/data/unlocks/GiftDefinition.h"
#include "game/data/unlocks/ProgressionSegmentsConfiguration.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/progression/AbTestManager.h"
#include "game/managers/purchases/IapRotationManager.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/Templates.h"
#include "tests/support/TestPhone.h"

namespace Testing {
namespace ShopContent {

struct Offer {
  const char* Suffix;
  float Price;
  List<Text> Rewards;
  List<Text> Bundled;
};

struct Variant {
  const char* Suffix;
  float Price;
  const char* Of;
  const char* Role;  // the main pack's field; none for a sale
};

// Order counts: a bundle looks up its packs by suffix while it is added, so it stands below them.
// The tractor is in both farm and hats, so these two packs overlap.
std::vector<Offer> GetOffers() {
  return {{"farm", 4.99f, {"Farm", "tractor"}},
          {"castle", 5.99f, {"Castle"}},
          {"hats", 3.99f, {"crown", "tractor", "cap"}},
          {"toys", 1.99f, {"kite"}},
          {"trio", 9.99f, {}, {"farm", "castle", "hats"}},
          {"pair", 7.49f, {}, {"farm", "hats"}},
          {"all", 11.99f, {}, {"farm", "castle", "hats", "toys"}},
          {"club", 2.99f}};
}

constexpr Variant Variants[] = {{"farm_sale", 2.49f, "farm"},
                                {"farm_b", 5.49f, "farm", "abTestBGroupPack"},
                                {"hats_sale", 2.99f, "hats"},
                                {"trio_1", 7.99f, "trio", "tier1Pack"},
                                {"trio_sale", 6.99f, "trio"}};

constexpr const char* Maps[] = {"Farm", "Castle", "Beach", "Moon"};
constexpr const char* Items[] = {"tractor", "crown", "cap", "kite", "scarf"};

// The names are those of the tables above. The first segment of each group has no count to reach,
// and the later ones have one each: a different kind every time in group B, purchases (2, 2 and 9)
// in group C. The last segment of each group locks nothing.
constexpr const char* Progression = R"({ "is": "ProgressionSegmentsConfiguration",
  "groupB": [
    { "lockedScenesAndIaps": { "lockedIaps": ["toys", "hats", "trio"] } },
    { "lockedScenesAndIaps": { "freeLockedScenes": ["Beach"] }, "additionalSessionsPlayed": 2 },
    { "lockedScenesAndIaps": { "lockedIaps": ["farm"] }, "additionalSceneVisits": 3 },
    { "lockedScenesAndIaps": { "lockedIaps": ["castle"] }, "additionalDaysSinceFirstOpen": 1 },
    { "additionalIapsPurchased": 2 }],
  "groupBCharacterSelectorSegmentIndex": 1,
  "whaleConditions": { "shortTimeIapsCount": 2, "shortTimeMinutes": 30, "lifetimeIapsCount": 3 },
  "groupC": [
    { "lockedScenesAndIaps": { "lockedIaps": ["toys", "hats", "trio", "pair"] } },
    { "lockedScenesAndIaps": { "freeLockedScenes": ["Beach"] }, "additionalIapsPurchased": 2 },
    { "lockedScenesAndIaps": { "lockedIaps": ["farm"] }, "additionalIapsPurchased": 2 },
    { "additionalIapsPurchased": 9 }] })";

// Sales stands first and empty because ReplaceWhenPublished fills the first group, with the
// welcome, hesitant and Spring rows. Moving a group or the Spring row changes what is filled in.
constexpr const char* Rows = R"({ "is": "IapShopListingCategoryConfig",
  "specialSaleEventListingCategories": [
    { "id": "Spring", "iapStoreListingType": "Outlet" },
    { "id": "Fixed", "iapStoreListingType": "Outlet", "useStaticIapList": true }],
  "welcomeOffer": { "id": "Welcome", "iapStoreListingType": "Outlet", "useStaticIapList": true,
    "iapListingEntries": [{ "_iapSuffix": "trio_sale" }] },
  "hesitantPlayersOffer": { "id": "Hesitant", "iapStoreListingType": "Outlet", "useStaticIapList": true,
    "iapListingEntries": [{ "_iapSuffix": "hats_sale" }] },
  "rotationListingCategoryGroups": [
    { "id": "Sales" },
    { "id": "Highlights", "shopListingCategories": [{ "id": "Featured", "iapStoreListingType": "MainStoreFeatured" }] }],
  "bestRotatingListingCategoryGroup": { "id": "BestRotatingRotationGroup",
    "shopListingCategories": [{ "id": "BestRotatingListingCategory" }] } })";

/// One JSON object for each pack, made of its suffix {0} and its price {1}.
std::string ForEveryPack(std::string_view pattern) {
  std::string json;
  const auto add = [&](const auto& pack) {
    json += (json.empty() ? "" : ",") + Format(pattern, pack.Suffix, pack.Price);
  };
  for (const Offer& offer : GetOffers()) add(offer);
  for (const Variant& variant : Variants) add(variant);
  return "[" + json + "]";
}

std::string MakeDocument(const std::string& sections, const std::string& root = "") {
  // The prefix of the ids must agree with storeIapPrefix in ReplacePacks and with the store's
  // answer in Open. Sections go inside "cq" and root beside it, with a comma only if there is one:
  // a root of "a":1 is put in as ,"a":1.
  return Format(R"({{ "ext": {{ "sIts": {0} }}, "cq": {{ {1} }}{2} }})", ForEveryPack(R"({{"iId":"test.{0}"}})"),
                sections, root.empty() ? "" : "," + root);
}

void AddProps(CatalogIndex& catalogs) {
  // The new catalog takes over the shipped entries, so that the rest of the game still finds its
  // props. An added id first removes the shipped entry of the same id, which would otherwise stand
  // twice.
  const auto props = ReadAsset<PropCatalog>(R"({ "is": "PropCatalog" })");
  const auto entries = FieldOf<List<Ref<PropCatalogEntry>>>(*props, "entries");
  entries.AddRange(catalogs.GetPropCatalog()->GetEntries());
  const auto add = [&](const char* id) {
    entries.RemoveAll([&](const auto& shipped) { return shipped->GetId() == id; });
    entries.Add(ReadAsset<PropCatalogEntry>(Format(R"({{ "is": "PropCatalogEntry", "id": "{0}" }})", id)));
    return entries.Last();
  };
  const AssetReference anyState =
      catalogs.GetPropCatalog()->GetEntry("HouseBackground")->GetDefaultStateTextAssetReference();
  for (const char* id : Maps) FieldOf<AssetReference>(*add(id), "defaultStateTextAssetReference") = anyState;
  for (const char* id : Items) add(id);
  // Comes once the list is complete, and before the catalog takes the place of the shipped one.
  props->Initialize();
  FieldOf<Ref<PropCatalog>>(catalogs, "propCatalog") = props;
}

// Adds to the configuration that is current, so the test's IapConfig must be in place before. Once
// in the group, the pack can be found by its suffix, on which bundles and variants rely.
Ref<WorldIapPack> AddPack(const char* suffix, Ref<IapOfferLocalData> offer) {
  const auto pack = ReadAsset<WorldIapPack>(Format(R"({{ "is": "WorldIapPack", "suffixId": "{0}" }})", suffix));
  pack->_iapOfferLocalData = offer;
  ApplicationConfig::Instance()->_iapConfig->GetIapPacksGroup()->IapPacks.Add(pack);
  return pack;
}

void AddOffer(const Offer& row) {
  const auto offer = ReadAsset<IapOfferLocalData>(Format(R"({{ "is": "IapOfferLocalData", "titleLocalizationKey": "{0}",
    "detailedOfferDescriptionLocalizationKeys": ["things"], "contentInfos": [{{ "type": "Builder", "amount": 7 }},
      {{ "type": "Outfit", "amount": 9 }}, {{ "type": "Furniture", "amount": 18 }}] }})",
                                                         row.Suffix));
  offer->_mainPack = AddPack(row.Suffix, offer);
  for (const Text& suffix : row.Bundled) offer->_bundlePacks.Add(IapPacks::FindBySuffix(suffix));
  // The bundles and club end here, without a rewards catalog of their own.
  if (row.Rewards.IsEmpty()) return;

  offer->_packRewardsCatalog = ReadAsset<IapRewardsCatalog>(R"({ "is": "IapRewardsCatalog" })");
  const auto rewards = FieldOf<List<Ref<CatalogEntry>>>(*offer->_packRewardsCatalog, "entries");
  for (const Text& id : row.Rewards) {
    const Ref<CatalogEntry> entry = TestShop::GetEntry(id);
    rewards.Add(entry);
    // Only a map points back to the pack that unlocks it. For an item in two packs, such as the
    // tractor, the later pack would overwrite the earlier one.
    if (IapPacks::IsMap(entry)) FieldOf<Ref<WorldIapPack>>(*entry, "unlockingIapPack") = offer->_mainPack;
  }
}

void ReplacePacks(ApplicationConfig& config) {
  // Must come first, because AddPack adds to it. From here on the shipped packs are out of the
  // configuration.
  config._iapConfig = ReadAsset<IapConfig>(R"({ "is": "IapConfig", "worldIapPacksGroup": { "storeIapPrefix": "test" },
    "relatedIaps": [{ "iapSuffixId": "farm", "relatedIapsSuffixIds": ["hats"] }], "dummyIapSuffixId": "toys",
    "defaultRelatedIaps": ["farm", "castle", "hats", "toys"] })");
  for (const Offer& offer : GetOffers()) AddOffer(offer);
  for (const Variant& row : Variants) {
    const Ref<WorldIapPack> main = IapPacks::FindBySuffix(row.Of);
    // A variant shares the main pack's offer, whose _mainPack stays the main one. The links run in
    // opposite directions: farm names farm_b in its abTestBGroupPack, while farm_sale names farm
    // in its fullPricePack.
    const Ref<WorldIapPack> variant = AddPack(row.Suffix, main->_iapOfferLocalData);
    if (row.Role) FieldOf<Ref<WorldIapPack>>(*main, row.Role) = variant;
    if (!row.Role) FieldOf<Ref<WorldIapPack>>(*variant, "fullPricePack") = main;
  }

  const Ref<IapOfferLocalData> mega = IapPacks::FindBySuffix("all")->_iapOfferLocalData;
  mega->_isMegaBundle = true;
  mega->_allowedBundlesMainIapPacksToShowInShop = {IapPacks::FindBySuffix("pair")};
  config._iapConfig->_subscriptionPack = IapPacks::FindBySuffix("club");
  config._iapConfig->_subscriptionPack->IapType = "Subscription";
}

// Assigns through the pointers, so the section objects stay the same and whoever holds them sees
// the new content. Variants and club get an offer configuration like the rest, but stand in
// neither listing.
void ReplaceSections(World::ConfigQ& sections, bool hasWelcomeOffers) {
  const auto listing = [](IapStoreListingType type, const List<Text>& suffixes) {
    const auto made = MakeShared<StoreIapListing>(type, List<Shared<IapListingEntry>>());
    for (const Text& suffix : suffixes) made->_iapListingEntries.Add(MakeShared<IapListingEntry>(suffix));
    return made;
  };
  *sections._iapConfiguration = {
      FromJson<List<Shared<IapOfferConfiguration>>>(ForEveryPack(R"({{"_iapSuffixId":"{0}"}})")),
      {listing(IapStoreListingType::MainStore, {"farm", "castle", "hats", "toys", "trio", "pair", "all"}),
       listing(IapStoreListingType::MainStoreFeatured, {"castle", "toys"})}};
  *sections._iapRotationConfiguration = {4, {"farm", "castle", "hats", "toys"}};
  *sections._welcomeAndHesitantOfferConfiguration = {hasWelcomeOffers, hasWelcomeOffers};
  *sections._sceneLockingConfigurations = {};
}

/// They are empty, so that the screens show the keys.
void AddTexts() {
  List<Text> keys = {"things", "row"};
  for (const Offer& offer : GetOffers()) keys.Add(offer.Suffix);

  for (const char* list : {"texts/keys/all", "texts/en/all", "texts/es/all", "texts/ar/all"}) {
    // The four lists grow by the same number of entries in the same order, so that a key and its
    // texts keep one position. The offers' suffixes are keys because AddOffer uses them as titles.
    const auto texts = FieldOf<List<Text>>(*Assets::Load<LocalizationAsset>(list), "values");
    for (const Text& key : keys) texts.Add(list == std::string_view("texts/keys/all") ? key : "");
  }
}

/// Between the publishing of the shipped configuration and the making of the managers.
Task<> ReplaceWhenPublished(TestShop::Options options) {
  // The coroutine goes on after the callback that started it has returned, so it takes the options
  // by value and keeps its own copy across the wait.
  const Task<> published = WaitUntil([] { return ApplicationConfig::Instance() != nullptr; });
  co_await published;
  ApplicationConfig& config = *ApplicationConfig::Instance();

  // Props come first, since the packs and gifts below look up their rewards in the catalog that
  // this puts in place.
  AddProps(*config.GetCatalogIndex());
  ReplacePacks(config);
  AddTexts();
  ReplaceSections(*Current::AuthoredSections(), options.HasWelcomeOffers);

  const auto rows = ReadAsset<IapShopListingCategoryConfig>(Rows);
  const auto rotating = rows->GetRotationListingCategoryGroups().First();
  FieldOf<List<Ref<IapShopListingCategory>>>(*rotating, "shopListingCategories")
      .AddRange({rows->GetWelcomeOffer(), rows->GetHesitantPlayersOffer(),
                 rows->GetSpecialSaleEventListingCategories().First()});
  FieldOf<Ref<IapShopListingCategoryConfig>>(*config.GetCatalogIndex(), "iapShopListingCategoryConfig") = rows;

  const auto gifts = FieldOf<List<Ref<GiftDefinition>>>(*config.GetDailyGiftsConfig(), "gifts");
  // The shipped gifts make way for two: cap, which the hats pack also sells, and scarf, which is
  // in no pack.
  gifts.Clear();
  for (const char* id : {"cap", "scarf"}) {
    const auto gift = ReadAsset<GiftDefinition>(
        Format(R"({{ "is": "GiftDefinition", "id": "{0}-gift", "giftPreviewSpriteReference": "art/ui/bow" }})", id));
    FieldOf<List<Ref<CatalogEntry>>>(*gift, "giftRewards").Add(TestShop::GetEntry(id));
    gifts.Add(gift);
  }

  FieldOf<Ref<ProgressionSegmentsConfiguration>>(config, "progressionSegmentsConfiguration") =
      ReadAsset<ProgressionSegmentsConfiguration>(Progression);
  auto& heldBack = FieldOf<LockedScenesAndIaps>(*config.GetGradualReleaseLockedContentConfig(), "lockedScenesAndIaps");
  // These are added to what the shipped configuration already holds back; they don't replace it.
  FieldOf<List<Text>>(heldBack, "freeLockedScenes").AddRange(options.HeldBackMaps);
  FieldOf<List<Text>>(heldBack, "lockedIaps").AddRange(options.HeldBackPacks);
}

}  // namespace ShopContent

// The base class starts the game, so the content has to be hooked in through Prepare: when the
// body runs, the first start is over. The callback copies the options because it runs again at
// each restart, when the argument may be gone.
TestShop::TestShop(const Options& options)
    : TestGame({.Configuration = ShopContent::MakeDocument(options.Sections),
                .Prepare = [options](Native::Phone&) { ShopContent::ReplaceWhenPublished(options); }}) {
  Open();
}

// Calls the managers' steps before the first state directly, without showing a screen. The
// rotation comes last, when the store's answer with the prices has arrived.
void TestShop::Open() {
  (*this)->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
  AbTestManager::OnBeforeFirstStateEnter();
  Receive("_OnStoreDataLoad", ShopContent::ForEveryPack(R"({{"id":"test.{0}","price":{1},"formattedPrice":"${1}"}})"));
  (*this)->GetIapRotationManager()->OnBeforeFirstStateEnter();
}

void TestShop::Reopen(double seconds) {
  // Restart gets no further than Start, so the steps of Open have to be repeated.
  Restart(seconds);
  Open();
}

void TestShop::Configure(const std::string& sections, const std::string& root) {
  // Kept in Phone for the next start, and then sent to the running game, where the last call
  // applies it.
  Phone.Configuration = ShopContent::MakeDocument(sections, root);
  ReceiveConfiguration(*Phone.Configuration);
  (*this)->GetGameBackendConfigurationManager()->TryToApplyFreshBackendConfiguration();
}

void TestShop::ComeToFront() {
  // Shown grows by the suffix and a space for an offer, and by "restored " for none: farm and then
  // a restore leave "farm restored ".
  GetPurchases()->SubscribeToUiActions(
      [this] { ++Refreshes; },
      [this](Shared<IapOfferData> offer) { Shown += offer ? *offer->_worldIapPack->SuffixId + " " : "restored "; });
}

void TestShop::Buy(const Text& suffix) {
  // Comes before the purchase, so that the callbacks are there when it completes. The manager is
  // asked directly, so there is no gate to pass, and nothing settles afterwards.
  ComeToFront();
  GetPurchases()->StartBuying(IapPacks::FindBySuffix(suffix), "shop");
  CompletePurchase(suffix);
}

// Asks for the maps first and then the items, in the order of the tables and not of purchase.
// Other shipped content is left out.
std::string TestShop::GetAvailable() const {
  std::string ids;
  const auto addIfAvailable = [&](const char* id) {
    if (GetInventory()->GetItemStatus(Text(id)).IsAvailable) ids += (ids.empty() ? "" : " ") + std::string(id);
  };
  for (const char* id : ShopContent::Maps) addIfAvailable(id);
  for (const char* id : ShopContent::Items) addIfAvailable(id);
  return ids;
}

std::string TestShop::GetListed() const {
  return SuffixesOf(GetPurchases()->GetStoreIapOfferData(IapStoreListingType::MainStore, true));
}

std::string TestShop::SuffixesOf(const List<Shared<IapOfferData>>& offers) {
  // Order and duplicates are kept, with a space between two suffixes and none at the end; an empty
  // list gives an empty text.
  std::string suffixes;
  for (auto offer : offers) suffixes += (suffixes.empty() ? "" : " ") + *offer->_worldIapPack->SuffixId;
  return suffixes;
}

}  // namespace Testing
