/*
 * Holds the panel's settings, its tabs and the one that is open, and gives the tabs access to the
 * editor, the button prefab and the places for their buttons and views. The fields named in FIELDS
 * have to be there before Initialize, which sets up the other three. Tabs call back here to move
 * to another tab or to hide the garment, so both sides know each other.
 */
#pragma once

#include "game/Gameplay/widgets/PointerEventReceiver.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"

namespace Corvane::World {

class FashionDesignerItemElement;
class FashionDesignerTab;
class FashionDesignerTabButton;
class PropComponent;
class WorldVerticalLayoutGroup;

/// The tabs beside the drawing board, of which always one is open. While this is switched off, nothing that belongs to
/// them answers a finger.
class FashionDesignerUi : public Component {
 public:
  /// A panel in which tabs show their items.
  struct RequisitePanelDefinition : Record {
    FashionDesignerRootPanelType _type = FashionDesignerRootPanelType::LeftHand;
    // Switched on and off with the tabs that use it.
    Ref<SceneObject> _element;
    // The parent for the item views of those tabs.
    Ref<Transform> _content;

    FIELDS(Record, _type, _element, _content)
  };

  void Initialize(Ref<PropComponent> prop);

  Ref<FashionDesignerTabButton> GetCategoryTabButtonPrefab() const { return _categoryTabButtonPrefab; }
  Ref<Transform> GetCategoryTabButtonsContainer() const { return _categoryTabButtonsContainer; }
  Ref<FashionDesignerEditor> GetEditor() const { return _editor; }
  // Throws ArgumentError if no panel has this type.
  Ref<Transform> FindRequisitePanelContent(FashionDesignerRootPanelType type) const;

  // Does nothing for the tab that is already open.
  void EnterTransitionTo(Shared<FashionDesignerTab> tab);
  void EnterTransitionToFirstTabOfType(FashionDesignerTabType type);
  void EnterTransitionToFirstClothingTemplateTab() {
    EnterTransitionToFirstTabOfType(FashionDesignerTabType::ClothingTemplate);
  }
  /// Of the garment on the board and its buttons.
  void SetClothingControlsEditorVisibility(bool isVisible);

 protected:
  // Reaches the receivers of closed tabs too.
  void Enabled() override { SetReceiversEnabled(true); }
  void Disabled() override { SetReceiversEnabled(false); }

 private:
  const RequisitePanelDefinition& FindRequisitePanel(FashionDesignerRootPanelType type) const;
  Ref<SceneObject> FindRequisitePanelElement(Shared<FashionDesignerTab> tab) const;
  void AddTab(Ref<FashionDesignerCategoryDefinition> definition);
  void SetReceiversEnabled(bool isEnabled);

  Ref<FashionDesignerTabButton> _categoryTabButtonPrefab;
  Ref<FashionDesignerEditor> _editor;
  Ref<SceneObject> _clothingItemControlsPanel;
  Ref<Transform> _categoryTabButtonsContainer;
  Ref<WorldVerticalLayoutGroup> _categoryTabButtonsLayoutGroup;
  // Their order is that of the tabs, and decides which one is the first of its type.
  List<Ref<FashionDesignerCategoryDefinition>> _categoryDefinitions;
  List<RequisitePanelDefinition> _requisitePanels;

  Ref<PropComponent> _prop;
  List<Shared<FashionDesignerTab>> _tabs;
  // Empty until Initialize opens the default one.
  Shared<FashionDesignerTab> _activeTab;

  FIELDS(Component, _categoryTabButtonPrefab, _editor, _clothingItemControlsPanel, _categoryTabButtonsContainer,
         _categoryTabButtonsLayoutGroup, _categoryDefinitions, _requisitePanels)
};

}  // namespace Corvane::World
