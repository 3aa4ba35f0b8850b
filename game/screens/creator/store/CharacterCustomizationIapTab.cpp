#include "game/screens/creator/store/CharacterCustomizationIapTab.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/CellView.h"
#include "engine/ui/RecyclingList.h"
#include "game/data/remote/IapListing.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/shell/startup/ManagerSystem.h"
#include "game/shell/states/StateAction.h"
#include "game/shell/ui/ListView.h"
#include "game/shell/ui/ScrollRectExtended.h"
#include "game/shell/ui/UiUtils.h"

namespace Corvane::World {

// The tab

CharacterCustomizationIapTab::CharacterCustomizationIapTab(Ref<CharacterCustomizationState> state,
                                                           Shared<IListViewDataAdapter> dataAdapter,
                                                           OfferAction iapOfferViewedAction)
    : CharacterCustomizationTab(state, std::move(dataAdapter), state->GetUiResources()->GetIapTabUiTheme()),
      _onIapOfferViewedAction(std::move(iapOfferViewedAction)) {}

void CharacterCustomizationIapTab::Initialize(Shared<AssetLoader> assetLoader) {
  CharacterCustomizationTab::Initialize(assetLoader);
  GetButton()->SetNotificationBadgeVisible(false);
}

Ref<CharacterCustomizationTabButton> CharacterCustomizationIapTab::GetTabButtonPrefab() const {
  return GetState()->GetUiResources()->GetIapTabButton();
}

Ref<Sprite> CharacterCustomizationIapTab::GetIcon(Shared<AssetLoader>) const {
  return GetState()->GetUiResources()->GetIapTabIcon();
}

bool CharacterCustomizationIapTab::GetIsAvailable() const { return IapUtils::GetShouldShowIapTab(); }

void CharacterCustomizationIapTab::RepopulateData() {
  _iapOffers = ManagerSystem::Instance()->GetGamePurchaseManager()->GetStoreIapOfferData(
      IapStoreListingType::MiniStoreCharacterCreator, true);
  UpdateButtonVisibility();
  if (GetIsActive()) GetState()->GetListView()->PerformDataReload(true);
}

bool CharacterCustomizationIapTab::TryGetIapOffer(const Text& iapId, Shared<IapOfferData>& offer) const {
  for (const auto listed : _iapOffers) {
    if (listed->_worldIapPack->_iapOfferLocalData->GetMainId() != iapId) continue;
    offer = listed;
    return true;
  }
  return false;
}

void CharacterCustomizationIapTab::ScrollToInstant(const Text& iapId) {
  Shared<IapOfferData> offer;
  if (TryGetIapOffer(iapId, offer)) GetState()->GetListView()->ScrollToInstant(_iapOffers.IndexOf(offer));
}

void CharacterCustomizationIapTab::HandleIapFirstViewed(int index) {
  if (_onIapOfferViewedAction) _onIapOfferViewedAction(_iapOffers[index]);
}

// Its list

List<Shared<IapOfferData>> CharacterCustomizationIapListViewDataAdapter::GetOffers(Ref<ListView> listView) {
  return Of(listView)->GetTab<CharacterCustomizationIapTab>()->GetIapOffers();
}

void CharacterCustomizationIapListViewDataAdapter::SetUp(Ref<ListView> listView) {
  const Ref<CharacterCustomizationListView> list = Of(listView);
  list->SetPadding(SubscriptionOverlay::GetShouldShow(true) ? list->GetIapListWithSubscriptionOverlayPadding()
                                                            : list->GetIapListPadding());
  list->ApplyTheme(list->GetTab()->GetUiTheme());
}

int CharacterCustomizationIapListViewDataAdapter::GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList>) {
  return GetOffers(listView).Count() + 1;
}

float CharacterCustomizationIapListViewDataAdapter::GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList>,
                                                                    int dataIndex) {
  const auto resources = Of(listView)->GetUiResources();
  return dataIndex < GetOffers(listView).Count() ? resources->GetIapListRow()->GetHeight()
                                                 : resources->GetIapStaticListRow()->GetHeight();
}

Ref<CellView> CharacterCustomizationIapListViewDataAdapter::GetCellView(Ref<ListView> listView,
                                                                        Ref<RecyclingList> scroller, int dataIndex) {
  const Ref<CharacterCustomizationListView> list = Of(listView);
  const List<Shared<IapOfferData>> offers = GetOffers(listView);
  if (dataIndex == offers.Count())
    return ScrollerExtensions::GetCellView(scroller, list->GetUiResources()->GetIapStaticListRow());

  const auto row = ScrollerExtensions::GetCellView(scroller, list->GetUiResources()->GetIapListRow());
  row->Initialize(dataIndex, offers[dataIndex], list->GetIapPackUiResources(), list->GetIapPackViewClickAction(),
                  list->GetIapBuyButtonClickAction(), list->GetAssetLoader());
  return row;
}

void CharacterCustomizationIapListViewDataAdapter::HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2) {
  ListRowVisibilityCheck(Of(listView));
  bool top = false, bottom = false;
  UiUtils::GetShouldShowVerticalScrollShadows(listView->GetScrollRect(), top, bottom);
  UiUtils::MoveVerticalFalloffOffscreen(Of(listView)->GetRectMask(), false, bottom);
}

void CharacterCustomizationIapListViewDataAdapter::ListRowVisibilityCheck(
    Ref<CharacterCustomizationListView> listView) {
  const auto tab = listView->GetTab<CharacterCustomizationIapTab>();
  for (int i = 0; i < listView->GetScroller()->GetNumberOfCells(); ++i) {
    Ref<CharacterCustomizationIapListRow> row;
    if (!ScrollerExtensions::TryGetCellViewAtCellIndex(listView->GetScroller(), i, row)) continue;
    if (!UiUtils::IsFullyVisibleFrom(row->GetVisibilityCheckRect(), listView->GetUiCamera())) continue;
    if (tab->GetSeenRows().insert(row->GetRowIndex()).second) tab->HandleIapFirstViewed(row->GetRowIndex());
  }
}

void CharacterCustomizationIapListRow::Initialize(int rowIndex, Shared<IapOfferData> offer,
                                                  Ref<IapPackUiResources> packUiResources,
                                                  const StateAction& packViewClickAction,
                                                  const StateAction& buyButtonClickAction,
                                                  Shared<AssetLoader> assetLoader) {
  _rowIndex = rowIndex;
  _iapPackView->Initialize(packUiResources, offer, packViewClickAction, buyButtonClickAction, assetLoader, false);
}

// The subscription

void CharacterCustomizationSubscriptionOverlay::Initialize(Ref<CharacterCustomizationState> state) {
  _state = state;
  state->OnPerformedTabTransition.Add(this, [this] { UpdateVisibility(); }).Keep();
  state->OnPurchasableDataUpdated.Add(this, [this] { HandleStatePurchasableDataUpdated(); }).Keep();
  UpdateLayout();
  UpdateVisibility();
}

bool CharacterCustomizationSubscriptionOverlay::GetIsIapTabActive() const {
  return _state->GetActiveTab().As<CharacterCustomizationIapTab>() != nullptr;
}

REGISTER(CharacterCustomizationIapListRow)
REGISTER(CharacterCustomizationIapStaticListRow)
REGISTER(BuilderIapStaticListRow)
REGISTER(CharacterCustomizationSubscriptionOverlay)

}  // namespace Corvane::World
