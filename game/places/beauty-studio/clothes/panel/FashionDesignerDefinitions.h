#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/data/catalog/Catalog.h"

namespace Corvane::World {

class FashionDesignerCategoryItemDefinition;
class FashionDesignerEditor;
class IDrawTool;
class PointerEventReceiver;
class TouchEventData;

ENUM(FashionDesignerTabType, DrawTool, ClothingTemplate, Sticker);
/// On which side of the board a category's items are.
ENUM(FashionDesignerRootPanelType, LeftHand, RightHand);

/// What happens when an item is chosen.
class IItemApplicationStrategy {
 public:
  virtual ~IItemApplicationStrategy() = default;

  virtual void Apply(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<FashionDesignerEditor> editor) = 0;
  /// A finger on that receiver pulls the item out of its list.
  virtual void StartDrag(Ref<FashionDesignerEditor> /*editor*/, Ref<PointerEventReceiver> /*receiver*/,
                         Shared<TouchEventData> /*touch*/) {}
};

/// A pen, a garment to paint, or a sticker. One that waits behind a video is known to the inventory by its id.
class FashionDesignerCategoryItemDefinition : public ExtendedCatalogEntry {
 public:
  void Apply(Ref<FashionDesignerEditor> editor) { _applicationStrategy->Apply(this, editor); }

  /// The template of its element in the list, a `FashionDesignerItemElement`.
  AssetReference GetUiPrefabReference() const { return _uiPrefabReference; }
  Color GetColor() const { return _color; }
  AssetReference GetSpriteReference() const { return _spriteReference; }
  Shared<IItemApplicationStrategy> GetApplicationStrategy() const { return _applicationStrategy; }
  /// None for what doesn't paint.
  Shared<IDrawTool> GetDrawTool() const { return _drawTool; }

 private:
  AssetReference _uiPrefabReference;
  Color _color;                     // of its element
  AssetReference _spriteReference;  // left out: its element keeps its own
  Shared<IItemApplicationStrategy> _applicationStrategy;
  Shared<IDrawTool> _drawTool;

  FIELDS(ExtendedCatalogEntry, _uiPrefabReference, _color, _spriteReference, _applicationStrategy, _drawTool)
};

class FashionDesignerCategoryItemDefinitionCatalog : public Catalog<FashionDesignerCategoryItemDefinition> {
  FIELDS(Catalog<FashionDesignerCategoryItemDefinition>)
};

/// One tab beside the drawing board.
class FashionDesignerCategoryDefinition : public CatalogEntry {
 public:
  Ref<FashionDesignerCategoryItemDefinitionCatalog> GetItemDefinitionCatalog() const { return _itemDefinitionCatalog; }
  Ref<FashionDesignerCategoryItemDefinition> GetInitialItemDefinition() const { return _initialItemDefinition; }
  FashionDesignerTabType GetTabType() const { return _tabType; }
  AssetReference GetIconReference() const { return _iconReference; }
  FashionDesignerRootPanelType GetRequisitePanelType() const { return _requisitePanelType; }
  /// The template of the grid or list that shows the items.
  AssetReference GetItemCollectionViewPrefabReference() const { return _itemCollectionViewPrefabReference; }

 private:
  Ref<FashionDesignerCategoryItemDefinitionCatalog> _itemDefinitionCatalog;
  Ref<FashionDesignerCategoryItemDefinition> _initialItemDefinition;  // chosen from the beginning
  FashionDesignerTabType _tabType = FashionDesignerTabType::DrawTool;
  AssetReference _iconReference;
  FashionDesignerRootPanelType _requisitePanelType = FashionDesignerRootPanelType::LeftHand;
  AssetReference _itemCollectionViewPrefabReference;

  FIELDS(CatalogEntry, _itemDefinitionCatalog, _initialItemDefinition, _tabType, _iconReference, _requisitePanelType,
         _itemCollectionViewPrefabReference)
};

}  // namespace Corvane::World
