#pragma once

#include "engine/ui/CellView.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Graphic;
}  // namespace Engine

namespace Corvane::World {

class GradientQuadImage;
class IapPackView;
class IapShopScrollerRowData;

/// A cell of any list of the shop.
class IapShopScrollerRowBase : public CellView {
 public:
  /// Whether its films may play.
  virtual void OnScrollerUpdate(bool /*shouldBeActive*/) {}
  /// Each class of cell takes one class of data.
  virtual void SetData(Shared<IapShopScrollerRowData> data) = 0;
  /// Adds the tiles that it shows now, those of a list inside it too.
  virtual void GatherPackViews(const List<Ref<IapPackView>>& /*views*/) const {}

 protected:
  /// In the top row: the colour goes on under the divider, and beyond the ends and the top for when a list is pulled.
  static void StretchBackground(Ref<Graphic> background, bool isFirst, bool isLast);
  static void ShowEdgeColors(Ref<GradientQuadImage> gradient, const IapShopScrollerRowData& data);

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
