#pragma once

#include "engine/ui/lists/CellView.h"
#include "game/screens/shop/rows/IapShopRowData.h"
#include "game/states/StateAction.h"

namespace Engine {
class Graphic;
class Image;
}  // namespace Engine

namespace Corvane::World {

class GradientQuadImage;
class IapPackView;
enum class IapPackPrefabType : int;

/// A tile out of the pool, with the layout that it goes back to.
struct OfferViewDataPair {
  Ref<IapPackView> PackView;
  IapPackPrefabType PrefabType;
};

/// A cell of any list of the shop.
class IapShopScrollerRowBase : public CellView {
 public:
  struct Setting : IapShopListContext {
    StateAction OnPackViewClickAction;
    StateAction OnBuyAction;
  };

  /// Once, before its first data.
  void Initialize(Setting setting) { _setting = std::move(setting); }
  bool IsInitialized() const { return _setting.UiResources != nullptr; }

  /// Whether its films may play.
  virtual void OnScrollerUpdate(bool /*shouldBeActive*/) {}
  /// Each class of cell takes one class of data.
  virtual void SetData(Shared<IapShopScrollerRowData> data) = 0;
  /// Adds the tiles that it shows now, those of a list inside it too.
  virtual void GatherPackViews(List<Ref<IapPackView>>& views) const;

 protected:
  /// Its tiles go back to the pool.
  void Disabled() override { ReturnTiles(); }

  void FillTile(Ref<IapPackView> view, const Shared<IapOfferData>& offer) const;
  /// Out of the pool into the middle of the container.
  void TakeTile(IapPackPrefabType type, const Shared<IapOfferData>& offer, Ref<RectTransform> container);
  void ReturnTiles();

  /// So that the cells of a sideways list, and the tiles in a cell, stand as the language is written.
  static bool RunsFromRight();
  /// In the top row: the colour goes on under the divider, and beyond the ends and the top for when a list is pulled.
  static void StretchBackground(Ref<Graphic> background, bool isFirst, bool isLast);
  static void ShowEdgeColors(Ref<GradientQuadImage> gradient, const IapShopScrollerRowData& data);
  void ShowCategoryBackground(Ref<IapShopListingCategory> category, Ref<Image> color, Ref<Image> pattern) const;

  Setting _setting;

 private:
  List<OfferViewDataPair> _offerViewDataPairs;

  FIELDS(CellView)
};

/// A row with a film.
class IVideoContentRow {
 public:
  /// It plays only while all of this is on the screen.
  virtual Ref<RectTransform> GetVideoVisibilityCheckRect() const = 0;

 protected:
  ~IVideoContentRow() = default;
};

}  // namespace Corvane::World
