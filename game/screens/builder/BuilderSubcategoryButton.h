#pragma once

#include "engine/core/OrderedMap.h"
#include "game/screens/options/SectionButton.h"

namespace Engine {
class RectMask;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

namespace Builder {
class DisplayableCategory;
class DisplayableSubcategory;
}  // namespace Builder

class BuilderPanel;
class BuilderSubcategory;
class DisplayableDataStorage;
class ScrollRectExtended;

/// Leads to one section of a tab. Its button hands it to the screen, as a Ref of this class.
class BuilderSubcategoryButton : public SectionButton {
 public:
  void Initialize(Ref<Sprite> icon, Ref<BuilderSubcategory> definition, Shared<DisplayableDataStorage> dataStorage);
  int GetDataIndex() const override;
  Text GetId() const override;

 private:
  Ref<BuilderSubcategory> _definition;
  Shared<DisplayableDataStorage> _dataStorage;

  FIELDS(SectionButton)
};

/// The strip of those above one tab's list. It scrolls sideways where they need more room.
class BuilderSubcategoryButtonGroup : public SectionButtonGroup {
 public:
  void Initialize(Ref<BuilderPanel> panel, Text categoryDefinitionId, Shared<AssetLoader> assetLoader);
  void Show() override;
  void SetInteractable(bool interactable);

  void UpdateButtonVisibility();
  void UpdateNotificationBadgeVisibility();
  void ActivateFirstOverlappedButton(Ref<ScrollView> scrollRect) override;

 private:
  void AddButton(Shared<Builder::DisplayableSubcategory> subcategory, Shared<AssetLoader> assetLoader);
  void UpdateScrollShadows();
  Shared<Builder::DisplayableCategory> GetCategory() const;

  Ref<ScrollRectExtended> _scrollRect;
  Ref<RectMask> _rectMask;

  Ref<BuilderPanel> _panel;
  Shared<DisplayableDataStorage> _dataStorage;
  Text _categoryDefinitionId;
  OrderedMap<Text, Ref<BuilderSubcategoryButton>> _subcategoryDefinitionIdToButton;

  FIELDS(SectionButtonGroup, _scrollRect, _rectMask)
};

}  // namespace Corvane::World
