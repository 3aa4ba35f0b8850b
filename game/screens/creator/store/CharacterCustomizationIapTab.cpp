/*
 * Runs the tab that sells packs inside the character creator, the adapter that feeds its list, and
 * the overlay for the subscription. Offers come from the purchase manager in RepopulateData, are
 * kept by the OfferList base, and reach the screen when the list view reloads. The list view
 * belongs to the state and serves the other tabs too, so the tab touches it for a reload only
 * while it is active. The adapter picks between two row kinds, with the last position treated
 * apart from the rest.
 */
#include "game/screens/creator/store/CharacterCustomizationIapTab.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/data/remote/IapListing.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/presentation/widgets/ScrollRectExtended.h"
#include "game/presentation/widgets/UiUtils.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

// The tab

CharacterCustomizationIapTab::CharacterCustomizationIapTab(Ref<CharacterCustomizationState> state,
                                                           Shared<IListViewDataAdapter> dataAdapter,
                                                           OfferAction iapOfferViewedAction)
    : CharacterCustomizationTab(state, std::move(dataAdapter), state->GetUiResources()->GetIapTabUiTheme()),
      OfferList(std::move(iapOfferViewedAction)) {}

// The base runs first, as the button is used straight after it. The badge is then switched off,
// and RepopulateData doesn't touch it again.
void CharacterCustomizationIapTab::Initialize(Shared<AssetLoader> assetLoader) {
  CharacterCustomizationTab::Initialize(assetLoader);
  GetButton()->SetNotificationBadgeVisible(false);
}

Ref<ListTabButton> CharacterCustomizationIapTab::GetTabButtonPrefab() const {
  return GetState()->GetUiResources()->GetIapTabButton();
}

// The loader goes unused, because the UI resources hand out the sprite directly.
Ref<Sprite> CharacterCustomizationIapTab::GetIcon(Shared<AssetLoader>) const {
  return GetState()->GetUiResources()->GetIapTabIcon();
}

// The offers held by the tab play no part in this answer, so it can be asked before RepopulateData
// has run.
bool CharacterCustomizationIapTab::GetIsAvailable() const { return IapUtils::GetShouldShowIapTab(); }

void CharacterCustomizationIapTab::RepopulateData() {
  // The offers have to be in place before the reload below, which makes the list ask for its rows
  // again.
  SetIapOffers(ManagerSystem::Instance()->GetGamePurchaseManager()->GetStoreIapOfferData(
      IapStoreListingType::MiniStoreCharacterCreator, true));
  UpdateButtonVisibility();
  if (GetIsActive()) GetState()->GetListView()->PerformDataReload(true);
}

// Stops at the first offer whose main id matches. When there is no match, the caller's offer is
// left as it was.
bool CharacterCustomizationIapTab::TryGetIapOffer(const Text& iapId, Shared<IapOfferData>& offer) const {
  for (const auto listed : GetIapOffers()) {
    if (listed->_worldIapPack->_iapOfferLocalData->GetMainId() != iapId) continue;
    offer = listed;
    return true;
  }
  return false;
}

void CharacterCustomizationIapTab::ScrollToInstant(const Text& iapId) {
  Shared<IapOfferData> offer;
  // An offer's index among the offers serves directly as its position in the list, so the two
  // orders must stay the same.
  if (TryGetIapOffer(iapId, offer)) GetState()->GetListView()->ScrollToInstant(GetIapOffers().IndexOf(offer));
}

// Its list

void CharacterCustomizationIapListViewDataAdapter::SetUp(Ref<ListView> listView) {
  OfferListViewDataAdapter::SetUp(listView);
  const auto list = listView.Cast<CharacterCustomizationListView>();
  // The theme is applied at each set-up because the tabs share one list view, which may still wear
  // another tab's colours.
  list->ApplyTheme(list->GetTab<CharacterCustomizationIapTab>()->GetUiTheme());
}

float CharacterCustomizationIapListViewDataAdapter::GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList>,
                                                                    int dataIndex) {
  const auto resources = listView.Cast<CharacterCustomizationListView>()->GetUiResources();
  // The height is read from the row resources and not from a live cell. The choice made here has
  // to agree with the kind of row that is really shown at that index.
  return IsLast(listView, dataIndex) ? resources->GetIapStaticListRow()->GetHeight()
                                     : resources->GetIapListRow()->GetHeight();
}

auto CharacterCustomizationIapListViewDataAdapter::GetRows(Ref<ListView> listView) const -> Rows {
  const auto list = listView.Cast<CharacterCustomizationListView>();
  const auto resources = list->GetUiResources();
  return {resources->GetIapListRow(), resources->GetIapStaticListRow(), list->GetIapPackUiResources()};
}

void CharacterCustomizationIapListViewDataAdapter::HandleScrollViewPositionChanged(Ref<ListView> listView,
                                                                                   Vector2 normalizedPosition) {
  OfferListViewDataAdapter::HandleScrollViewPositionChanged(listView, normalizedPosition);
  // Both edges are computed, but just the bottom one is passed on. The top argument is a fixed
  // false, so the upper falloff doesn't follow the scroll position.
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(listView->GetScrollRect(), top, bottom);
  UiUtils::MoveVerticalFalloffOffscreen(listView.Cast<TabbedListView>()->GetRectMask(), false, bottom);
}

// The subscription

void CharacterCustomizationSubscriptionOverlay::Initialize(Ref<CharacterCustomizationState> state) {
  // Set before following the events, because GetIsIapTabActive reads the state and may be needed
  // as soon as one is raised.
  _state = state;
  Follow(state->OnPerformedTabTransition, state->OnPurchasableDataUpdated);
}

bool CharacterCustomizationSubscriptionOverlay::GetIsIapTabActive() const {
  // The cast gives null for a tab of another type, so the type of the active tab decides and no id
  // is compared.
  return _state->GetActiveTab().As<CharacterCustomizationIapTab>() != nullptr;
}

REGISTER(CharacterCustomizationIapListRow)
REGISTER(CharacterCustomizationIapStaticListRow)
REGISTER(CharacterCustomizationSubscriptionOverlay)

}  // namespace Corvane::World
