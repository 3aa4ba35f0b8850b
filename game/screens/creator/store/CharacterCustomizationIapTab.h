#pragma once

#include <functional>
#include <unordered_set>

#include "game/screens/creator/list/CharacterCustomizationCells.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/tabs/CharacterCustomizationTab.h"
#include "game/screens/shop/subscription/SubscriptionOverlay.h"

namespace Corvane::World {

class IapPackView;
struct IapOfferData;

/// A tab of the packs that the store lists for the creator.
class CharacterCustomizationIapTab : public CharacterCustomizationTab {
 public:
  using OfferAction = std::function<void(Shared<IapOfferData>)>;

  CharacterCustomizationIapTab(Ref<CharacterCustomizationState> state, Shared<IListViewDataAdapter> dataAdapter,
                               OfferAction iapOfferViewedAction);

  void Initialize(Shared<AssetLoader> assetLoader) override;
  Ref<CharacterCustomizationTabButton> GetTabButtonPrefab() const override;
  Text GetId() const override { return "IAP"; }
  Ref<Sprite> GetIcon(Shared<AssetLoader> assetLoader) const override;
  bool GetIsAvailable() const override;

  void RepopulateData();
  List<Shared<IapOfferData>> GetIapOffers() const { return _iapOffers; }
  /// By the id of the offer's main pack.
  bool TryGetIapOffer(const Text& iapId, Shared<IapOfferData>& offer) const;
  /// Does nothing for a pack that it doesn't list.
  void ScrollToInstant(const Text& iapId);

  /// The rows that have been reported; each is once in a visit.
  std::unordered_set<int>& GetSeenRows() { return _seenRows; }
  void HandleIapFirstViewed(int index);

 private:
  OfferAction _onIapOfferViewedAction;
  std::unordered_set<int> _seenRows;
  List<Shared<IapOfferData>> _iapOffers;
};

/// Lays that tab out: a row for each offer, and a last one that is always the same.
class CharacterCustomizationIapListViewDataAdapter : public CharacterCustomizationListViewDataAdapter {
 public:
  void SetUp(Ref<ListView> listView) override;
  int GetNumberOfCells(Ref<ListView> listView, Ref<RecyclingList> scroller) override;
  float GetCellViewSize(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<ListView> listView, Ref<RecyclingList> scroller, int dataIndex) override;
  void HandleScrollViewPositionChanged(Ref<ListView> listView, Vector2 normalizedPosition) override;

 private:
  static List<Shared<IapOfferData>> GetOffers(Ref<ListView> listView);
  static void ListRowVisibilityCheck(Ref<CharacterCustomizationListView> listView);
};

class CharacterCustomizationIapListRow : public ScrollerCellViewWithHeight {
 public:
  void Initialize(int rowIndex, Shared<IapOfferData> offer, Ref<IapPackUiResources> packUiResources,
                  const StateAction& packViewClickAction, const StateAction& buyButtonClickAction,
                  Shared<AssetLoader> assetLoader);

  /// The row counts as seen once all of this is on the screen.
  Ref<RectTransform> GetVisibilityCheckRect() const { return _visibilityCheckRect; }
  int GetRowIndex() const { return _rowIndex; }
  void SetRowIndex(int rowIndex) { _rowIndex = rowIndex; }

 private:
  Ref<IapPackView> _iapPackView;
  Ref<RectTransform> _visibilityCheckRect;

  int _rowIndex = 0;

  FIELDS(ScrollerCellViewWithHeight, _iapPackView, _visibilityCheckRect)
};

/// The last row, which is all content.
class CharacterCustomizationIapStaticListRow : public ScrollerCellViewWithHeight {
  FIELDS(ScrollerCellViewWithHeight)
};

/// The same in the builder's list.
class BuilderIapStaticListRow : public CellView {
  FIELDS(CellView)
};

/// The subscription's price over that tab.
class CharacterCustomizationSubscriptionOverlay : public SubscriptionOverlay {
 public:
  void Initialize(Ref<CharacterCustomizationState> state);

 protected:
  bool GetIsIapTabActive() const override;

 private:
  Ref<CharacterCustomizationState> _state;

  FIELDS(SubscriptionOverlay)
};

}  // namespace Corvane::World
