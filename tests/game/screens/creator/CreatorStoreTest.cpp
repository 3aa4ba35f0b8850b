/*
 * Checks how packs for real money appear in the character creator, and what a purchase or a
 * rewarded video changes there. Boutique sets up a store that answers and puts the player into a
 * test group before the creator opens; group B gets packs among the options, group A doesn't. The
 * tests then buy through the same steps as a player and look at the pack blocks, the offers, the
 * logged events and the character's clothes. The last test uses a plain Studio with ads switched
 * on, and plays the ad provider's messages itself.
 */
#include "tests/game/screens/creator/Studio.h"

#include "engine/assets/AssetReference.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/lists/CellView.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/data/saved/AbTestData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/Current.h"
#include "game/screens/creator/list/OptionThumbnail.h"
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"

namespace CreatorStoreTest {

using namespace Testing;

/// A store that sells every pack, for a player of that test group.
struct Boutique : Studio {
  // The order matters: the store's answer and the test group have to be in place before Edit()
  // opens the creator, which is then tested as it came up.
  explicit Boutique(const Text& testGroup)
      : Studio({.Configuration = Assets::Load<TextAsset>("phone/server")->GetText(), .StoreGroup = WithoutVideos}) {
    LetStoreAnswer();
    Current::UserData()->SharedAbTestData->_iapExposureAbTestType = testGroup;
    Edit();
  }

  // Lists the packs of the tab that holds the group, each with its number of options, as in
  // "winter_wear 3, ". The comma also follows the last one, and a tab without packs gives an empty
  // text.
  std::string GetBlocks(const Text& group) const {
    std::string blocks;
    for (const auto block : GetTab(group)->GetIapBlocks()) {
      blocks += *block->GetPack()->SuffixId + " " + std::to_string(block->GetOptionDefinitions().Count()) + ", ";
    }
    return blocks;
  }

  void Pay(const Text& suffix) {
    Settle();
    // The class name is needed, since a bare Pay would call this method again without end.
    Studio::Pay(suffix);
    REQUIRE(GetFrontName() == "IapPurchaseConfirmState");
    Close();
  }
};

TEST("without the test group there are no packs among the options") {
  Boutique boutique("A");
  boutique.Choose("Bar/Clothes");
  CHECK(boutique.GetBlocks("Top") == "");
  CHECK(!Scene::Find("ClothesSections/IAP"));
  CHECK(!Scene::Find("Row/SnowCoat"));

  boutique.Choose("Bar/Extras");
  CHECK(Scene::Find("ExtrasSections/Hats"));
  CHECK(!Scene::Find("ExtrasSections/Toys"));  // only videos would bring one
}

TEST("a tab ends with the packs that hold its hidden options, and one that is bought becomes options") {
  Boutique boutique("B");
  CHECK(boutique.GetBlocks("Top") == "spooky_costumes 3, winter_wear 3, space_suits 2, ");
  boutique.Choose("Bar/Clothes");
  boutique.Choose("ClothesSections/IAP");
  Wait(1);
  CHECK(boutique.GetTab("Top")->GetSubcategoryButtonGroup()->GetActiveButton()->GetId() == "IAP");
  const Ref<RecyclingList> scroller = boutique.Screen->GetListView()->GetScroller();
  // The pack winter_wear is second in the list of blocks, and its cell lies two places after the
  // section's first data index.
  const Ref<CellView> block = scroller->FindCellView(boutique.GetTab("Top")->GetIapSectionMinDataIndex() + 2);
  CHECK(block->GetComponentsInChildren<OptionThumbnail>().Count() == 3);
  CHECK(block->GetTransform()->Find("Face/Column/Footer/Price/Text")->GetComponent<Label>()->GetText() == "$2");

  // Gives the cell a name of its own, so that the tap finds this block and no other.
  block->GetOwner()->SetName("WinterWear");
  boutique.Tap("WinterWear");
  boutique.Pay("winter_wear");
  CHECK(boutique.GetBlocks("Top") == "spooky_costumes 3, space_suits 2, ");
  boutique.Wear("SnowCoat");
  // The bought coat takes over colour 5, which the saved hoodie had.
  CHECK(boutique.Wearing("Top") == "SnowCoat 5");
}

TEST("the tab of packs lists the creator's offers, sees each once, and sells them") {
  Boutique boutique("A");
  const Shared<CharacterCustomizationIapTab> tab = boutique.Screen->AddIapTab();
  tab->RepopulateData();
  const int offers = tab->GetIapOffers().Count();
  // The third offer is taken by index further down.
  REQUIRE(offers >= 3);
  // Empties the log, so that the next take begins with what entering the tab writes.
  boutique.TakeEvents();

  boutique.Screen->EnterTransitionTo(tab);
  Wait(0.4);
  CHECK(boutique.TakeEvents().starts_with("store-enter Body non-paying\n"));
  CHECK(boutique.Screen->GetListView()->GetScroller()->GetNumberOfCells() == offers + 1);
  CHECK(!boutique.Screen->GetSubcategoryButtonsPanel()->IsActiveInHierarchy());
  CHECK(tab->GetSeenRows() == std::unordered_set{0});

  const Shared<IapOfferData> third = tab->GetIapOffers()[2];
  // An unknown id must neither throw nor move the list. The jump to the third offer then marks row
  // 2 as seen, but not row 1, which it passes over.
  tab->ScrollToInstant("unknown");
  tab->ScrollToInstant(third->_worldIapPack->_iapOfferLocalData->GetMainId());
  Step(2);
  CHECK(tab->GetSeenRows() == std::unordered_set{0, 2});

  CHECK_THROWS_WITH(boutique.Screen->OnIapPackBuyButtonPressed(nullptr), "No IapOfferData set");
  boutique.Screen->OnIapPackViewClicked(third);
  boutique.Settle();
  CHECK(boutique.GetFrontName() == "IapPackDetailedState");
  boutique.Close();
  boutique.Screen->OnIapPackBuyButtonPressed(third);
  boutique.Pay(third->_worldIapPack->SuffixId);
  CHECK(tab->GetIapOffers().Count() < offers);
}

TEST("a video rents the option that it was started for, whatever its cell shows by the end") {
  Studio studio(Studio::Setup{
      .Prepare = [](auto& phone) { phone.Provide("getAdManager").DefineConstant("isAdsEnabled", true); }});
  studio.Edit();
  Receive("_OnRewardedAdLoaded");
  // The coat is still locked, so the tap opens the video dialog instead of dressing the character.
  studio.Wear("SnowCoat");
  studio.Settle();
  REQUIRE(studio.GetFrontName() == "VideoAdNativeDialogState");

  // The same buttons, now with other options.
  const Ref<SceneObject> cell = Scene::Find("Row/SnowCoat");
  const Ref<RecyclingList> scroller = studio.Screen->GetListView()->GetScroller();
  scroller->SetScrollPosition(scroller->GetScrollRange());
  Step(2);
  // The cell object is reused and now carries another option's name. Without this the test could
  // not tell the option that was tapped from the one that the cell shows.
  REQUIRE(cell->GetName() != "SnowCoat");

  Receive("_OnRewardedAdClosed", R"({"result": "completed", "reward": true, "adProvider": "acme"})");
  studio.Settle();
  std::string rented;
  for (const auto option : CharacterCustomizationStateUtils::GetCatalogs().GetOptionCatalog()->GetEntries()) {
    if (studio->GetInventoryManager()->IsItemRented(option->GetId())) rented += *option->GetId();
  }
  // All rented ids are joined into one text, so a second rented option would fail this as well as
  // a wrong one.
  CHECK(rented == "SnowCoat");
}

}  // namespace CreatorStoreTest
