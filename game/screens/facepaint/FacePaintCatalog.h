#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "engine/ui/Placing.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

class FacePaintCategoryDefinition;
class FacePaintCategoryTabView;

/// What an item does: paint in a colour, uncover a picture, put a sticker onto the face, or take paint away.
ENUM(FacePaintToolType, Brush, Reveal, Sticker, Eraser);

/// One thing to paint with, and its button. An item that waits behind a video is known to the inventory by its id.
class FacePaintItemDefinition : public CatalogEntry {
 public:
  /// The template of its button, a `FacePaintItemButtonView`.
  AssetReference GetItemUiReference() const { return _itemUiReference; }
  Ref<FacePaintCategoryDefinition> GetCategory() const { return _category; }
  FacePaintToolType GetToolType() const { return _toolType; }
  Color GetColor() const { return _color; }
  Vector2 GetBrushSize() const { return _brushSize; }
  float GetSpacing() const { return _spacing; }
  AssetReference GetRevealTextureReference() const { return _revealTextureReference; }
  AssetReference GetStickerTextureReference() const { return _stickerTextureReference; }
  float GetStickerHeight() const { return _stickerHeight; }
  /// One that isn't can't be painted with.
  bool IsEnabled() const { return _isEnabled; }

 private:
  AssetReference _itemUiReference;
  Ref<FacePaintCategoryDefinition> _category;
  FacePaintToolType _toolType = FacePaintToolType::Brush;
  Color _color = Color::White;
  Vector2 _brushSize{1, 1};                // in pixels of the paint
  float _spacing = 0.05f;                  // between stamps, in widths of the brush; 0 leaves it to the tool
  AssetReference _revealTextureReference;  // both pictures are also those of the buttons
  AssetReference _stickerTextureReference;
  float _stickerHeight = 1;  // world units
  bool _isEnabled = true;

  FIELDS(CatalogEntry, _itemUiReference, _category, _toolType, _color, _brushSize, _spacing, _revealTextureReference,
         _stickerTextureReference, _stickerHeight, _isEnabled)
};

/// A tab of the painting screen, and how its buttons are laid out, in units of the UI.
class FacePaintCategoryDefinition : public Asset {
 public:
  const Text& GetId() const { return _id; }
  AssetReference GetIconReference() const { return _iconReference; }
  int GetItemsPerRow() const { return _itemsPerRow; }
  Vector2 GetItemSize() const { return _itemSize; }
  Vector2 GetItemSpacing() const { return _itemSpacing; }
  float GetCategoryItemsTabWidth() const { return _categoryItemsTabWidth; }
  Padding GetItemScrollerPadding() const { return _itemScrollerPadding; }
  Alignment GetItemScrollerChildAlignment() const { return _itemScrollerChildAlignment; }
  const ReadOnlyList<Ref<FacePaintItemDefinition>>& GetItems() const { return _items; }

 private:
  Text _id;
  AssetReference _iconReference;
  int _itemsPerRow = 1;  // less counts as 1
  Vector2 _itemSize{100, 100};
  Vector2 _itemSpacing;
  float _categoryItemsTabWidth = 200;
  Padding _itemScrollerPadding;
  Alignment _itemScrollerChildAlignment = Alignment::TopLeft;
  List<Ref<FacePaintItemDefinition>> _items;

  FIELDS(Asset, _id, _iconReference, _itemsPerRow, _itemSize, _itemSpacing, _categoryItemsTabWidth,
         _itemScrollerPadding, _itemScrollerChildAlignment, _items)
};

/// The tabs, in their order.
class FacePaintCatalog : public Asset {
 public:
  const ReadOnlyList<Ref<FacePaintCategoryDefinition>>& GetCategories() const { return _categories; }
  /// The one that is opened first: without an authored one the first, and none when there are none.
  Ref<FacePaintCategoryDefinition> GetInitialCategory() const;

 private:
  List<Ref<FacePaintCategoryDefinition>> _categories;
  Ref<FacePaintCategoryDefinition> _initialCategory;

  FIELDS(Asset, _categories, _initialCategory)
};

/// What the panel is made of.
class FacePaintUiResources : public Asset {
 public:
  Ref<FacePaintCategoryTabView> GetCategoryTabView() const { return _categoryTabView; }

 private:
  Ref<FacePaintCategoryTabView> _categoryTabView;

  FIELDS(Asset, _categoryTabView)
};

}  // namespace Corvane::World
