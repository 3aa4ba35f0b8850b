#pragma once

#include "engine/core/Event.h"
#include "engine/ui/lists/CellView.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class ColorVariationButton;
class ColorVariationsPanel;
class DisplayableOption;
class ScrollRectExtended;

/// The colours of the panel's last recolourable option.
class ColorVariationsListView : public Component, public ICellSource {
 public:
  /// With the option and its new index.
  Event<Shared<DisplayableOption>, int> OnColorVariationDataChanged;

  void Initialize(Ref<ColorVariationsPanel> panel);
  Ref<ColorVariationsPanel> GetPanel() const { return _panel; }

  int GetNumberOfCells(Ref<RecyclingList> scroller) override;
  float GetCellViewSize(Ref<RecyclingList> scroller, int dataIndex) override;
  Ref<CellView> GetCellView(Ref<RecyclingList> scroller, int dataIndex) override;

  void HandleVariationButtonClicked(Ref<ColorVariationButton> button);
  void HandleVariationSelected(int newIndex);
  /// Shows the colours anew, from the first.
  void HandleOptionChanged();
  /// Another colour is the active one.
  void MarkDirty() { _isDirty = true; }
  void MarkDataDirty() { _isDirty = _dataDirty = true; }
  void HandleDirty();
  void SetInteractable(bool interactable);

 private:
  Ref<ColorVariationButton> GetButtonPrefab() const;
  void UpdateScrollShadowsVisibility();

  Ref<ScrollRectExtended> _scrollRect;
  Ref<RecyclingList> _scroller;

  Ref<ColorVariationsPanel> _panel;
  bool _isDirty = false;
  bool _dataDirty = false;
  Connection _scrolled;

  FIELDS(Component, _scrollRect, _scroller)
};

/// One colour, named as that. A tap counts only while the panel is all the way in.
class ColorVariationButton : public CellView {
 public:
  void Initialize(Ref<ColorVariationsListView> listView, int variationIndex);
  void RefreshCellView() override;

  float GetHeight() const { return _height; }
  int GetVariationIndex() const { return _variationIndex; }
  /// None is, while the option's group has an override.
  bool GetIsActive(Shared<DisplayableOption> option) const;

 protected:
  void Created() override;

 private:
  void HandleClicked();

  float _height = 0;
  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;
  Ref<Image> _activeStateBackgroundFill;
  Ref<Image> _fill;

  Ref<ColorVariationsListView> _listView;
  int _variationIndex = 0;
  Connection _clicked;

  FIELDS(CellView, _height, _button, _animatedStateManager, _activeStateBackgroundFill, _fill)
};

}  // namespace Corvane::World
