#pragma once

#include <vector>

#include "engine/graphics/Pixels.h"
#include "game/places/beauty-studio/clothes/DrawableItem.h"

namespace Corvane::World {

/// A garment on the drawing board: all its pieces, with the picture of the folded garment among them.
class DrawableItemGroup : public Component {
 public:
  /// Pieces that lie beside one another, so that a line goes on across the seam.
  struct DrawGroup : Record {
    List<Ref<DrawableItem>> _drawableItems;

    FIELDS(Record, _drawableItems)
  };

  void Initialize();
  void Deinitialize();
  void ClearAll();

  /// All paint in one picture, that of each piece above that of the piece before.
  Pixels ReadPaint() const;
  void ShowPaint(const Pixels& paint);

  const ReadOnlyList<Ref<DrawableItem>>& GetDrawableItems() const { return _drawableItems; }
  /// What a line paints that begins there: the whole group of the piece in front, or nothing beside the garment.
  List<Ref<DrawableItem>> GetPriorityDrawItemsFromPosition(Vector3 worldPoint) const;
  /// The finished pieces. One that fails is missing.
  Task<std::vector<DrawnSkinPart>> GeneratePngDataForAllItemsAsync();

  /// Opaque where the garment is, and transparent beside it. None before it is initialised.
  Ref<RenderTexture> GetCompositingMask() const { return _compositingMask; }
  /// What the mask covers, in the group's own units.
  Rect GetCompositeTexturesRect() const { return _compositeTexturesRect; }

 protected:
  void Destroyed() override { Deinitialize(); }

 private:
  void CreateCompositingMask();

  List<Ref<DrawableItem>> _drawableItems;
  Ref<DrawableItem> _foldedItem;
  Ref<DrawableItem> _foldedSampleItem;  // on which the folded picture lies
  List<DrawGroup> _drawGroups;

  Ref<RenderTexture> _compositingMask;
  Rect _compositeTexturesRect;

  FIELDS(Component, _drawableItems, _foldedItem, _foldedSampleItem, _drawGroups)
};

}  // namespace Corvane::World
