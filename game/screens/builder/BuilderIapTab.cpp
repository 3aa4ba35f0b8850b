/*
 * Adds a tab of store packs to the builder panel, with the adapter that fills its list and the
 * overlay for the subscription. The tab holds the offers and its button, while the adapter takes
 * sizes, prefabs and theme from the shared BuilderListView. The overlay follows the panel and the
 * state to learn when this tab is in front.
 */
#include "game/screens/builder/BuilderIapTab.h"

#include "engine/graphics/Sprite.h"
#include "game/data/shop/IapOfferData.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderState.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

// The panel must already have its UI resources, because the theme is read from them here.
BuilderIapTab::BuilderIapTab(Ref<BuilderPanel> panel, Shared<IListViewDataAdapter> dataAdapter,
                             OfferAction onIapOfferViewedAction)
    : BuilderTab(panel, std::move(dataAdapter), panel->GetUiResources()->GetIapTabTheme()),
      OfferList(std::move(onIapOfferViewedAction)) {}

void BuilderIapTab::Initialize(Shared<AssetLoader> assetLoader) {
  BuilderTab::Initialize(assetLoader);
  // Done after the base set-up, so the badge ends up hidden whatever went before.
  GetButton()->SetNotificationBadgeVisible(false);
}

Ref<ListTabButton> BuilderIapTab::GetTabButtonPrefab() const { return GetUiResources()->GetIapTabButton(); }

Ref<Sprite> BuilderIapTab::GetIcon(Shared<AssetLoader>) const { return GetUiResources()->GetIapTabIcon(); }

bool BuilderIapTab::GetIsAvailable() const { return IapUtils::GetShouldShowIapTab(); }

void BuilderIapTab::RepopulateData(List<Shared<IapOfferData>> iapOffers) {
  SetIapOffers(iapOffers);
  // Comes after the offers are stored, so that the visibility is worked out with the new list in
  // place.
  UpdateButtonVisibility();
}

// Its list

void BuilderIapListViewDataAdapter::SetUp(Ref<ListView> listView) {
  OfferListViewDataAdapter::SetUp(listView);
  const auto list = listView.Cast<BuilderListView>();
  // The list serves other tabs too, so this tab's colours are put on whenever its adapter is set
  // up.
  list->ApplyTheme(list->GetTab<BuilderIapTab>()->GetUiTheme());
}

float BuilderIapListViewDataAdapter::GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList>, int dataIndex) {
  const auto list = listView.Cast<BuilderListView>();
  // With five entries, indices 0 to 3 get the pack height and index 4 that of the row to the shop.
  return IsLast(listView, dataIndex) ? list->GetStaticIapRowHeight() : list->GetIapRowHeight();
}

auto BuilderIapListViewDataAdapter::GetRows(Ref<ListView> listView) const -> Rows {
  const auto list = listView.Cast<BuilderListView>();
  const auto resources = list->GetUiResources();
  return {resources->GetIapListRow(), resources->GetIapExploreShopListRow(), list->GetIapPackUiResources()};
}

// The subscription

void BuilderSubscriptionOverlay::Initialize(Ref<BuilderState> state, Ref<BuilderPanel> panel) {
  // Stored before following the events, since GetIsIapTabActive dereferences it.
  _panel = panel;
  Follow(panel->OnPerformedTabSwitch, state->OnPurchasableDataUpdated);
}

bool BuilderSubscriptionOverlay::GetIsIapTabActive() const {
  // Goes by the type of the active tab, not by its id.
  return _panel->GetActiveTab().As<BuilderIapTab>() != nullptr;
}

REGISTER(BuilderIapListRow)
REGISTER(BuilderIapStaticListRow)
REGISTER(BuilderSubscriptionOverlay)

}  // namespace Corvane::World
