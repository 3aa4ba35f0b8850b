#pragma once

#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class GridLayout;
class RectTransform;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class ButtonUI;
class FacePaintCatalog;
class FacePaintCategoryDefinition;
class FacePaintCategoryTabView;
class FacePaintItemButtonView;
class FacePaintItemDefinition;
class FacePaintUiResources;
class ScrollRectExtended;

/// The panel beside the face: a tab for each category, the things of the open one, and the button that clears all. It
/// knows nothing of painting.
class FacePaintUiView : public Component {
 public:
  /// None when a category has nothing that can be used.
  Event<Ref<FacePaintItemDefinition>> OnItemSelected;
  /// The sticker that was selected last follows a finger, which is there on the screen.
  Event<Vector2> OnStickerPulled;
  Event<> OnClearCanvasButtonClicked;

  /// Opens the first category, and so selects something.
  void Initialize(Ref<FacePaintCatalog> catalog, Ref<FacePaintUiResources> resources, Shared<AssetLoader> assetLoader);
  /// Also selects its first usable item, unless that is a sticker, which would land on the face.
  void ShowCategory(Ref<FacePaintCategoryDefinition> definition);
  void SelectItem(Ref<FacePaintItemDefinition> definition);

 private:
  void AddItemButtons(Ref<FacePaintCategoryDefinition> category);
  void RemoveItemButtons();
  void LayOut(Ref<FacePaintCategoryDefinition> category);
  /// What can be used at once, before the eraser and what is locked.
  Ref<FacePaintItemDefinition> FindInitialItem() const;
  void MarkSelected(Ref<FacePaintItemDefinition> definition);

  Ref<Transform> _categoryTabParent;
  Ref<GridLayout> _itemGridLayout;  // holds the items
  Ref<ScrollRectExtended> _itemScrollRect;
  Ref<RectTransform> _categoryItemsTab;  // as wide as the category says
  Ref<ButtonUI> _clearButton;

  Shared<AssetLoader> _assetLoader;
  List<Ref<FacePaintCategoryTabView>> _categoryTabs;
  List<Ref<FacePaintItemButtonView>> _itemButtons;
  Connection _clearClicked;

  FIELDS(Component, _categoryTabParent, _itemGridLayout, _itemScrollRect, _categoryItemsTab, _clearButton)
};

}  // namespace Corvane::World
