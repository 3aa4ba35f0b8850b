#pragma once

#include "game/devmenu/framework/DeveloperMenuChoices.h"
#include "game/devmenu/framework/DeveloperMenuElementUiComponent.h"

namespace Engine {
class Button;
class Image;
class Label;
class Sprite;
}  // namespace Engine

// The views of lists and choices: a title, and a row for each text.
namespace Corvane::DeveloperMenu {

/// A text that can be tapped.
class DeveloperMenuListItemUiComponent : public UiComponent {
 public:
  void Bind(int index, const Text& label, std::function<void()> onClick);
  int GetIndex() const { return _index; }

  /// A row of a list has no such state.
  virtual void SetSelected(bool selected);
  bool IsSelected() const { return _isSelected; }

 protected:
  void Paint(Color text, Color background);

 private:
  Ref<Button> _button;
  Ref<Label> _labelText;
  Ref<Image> _background;

  int _index = 0;
  bool _isSelected = false;

  FIELDS(UiComponent, _button, _labelText, _background)
};

/// One that is chosen or not. An icon beside the text has a colour for either.
class DeveloperMenuDropdownItemUiComponent : public DeveloperMenuListItemUiComponent {
 public:
  void SetSelected(bool selected) override;

 protected:
  Ref<Image> GetIcon() const { return _icon; }

 private:
  Ref<Image> _icon;

  FIELDS(DeveloperMenuListItemUiComponent, _icon)
};

/// One that can be chosen beside others: the icon is a box with or without a tick.
class DeveloperMenuCheckListItemUiComponent : public DeveloperMenuDropdownItemUiComponent {
 public:
  void SetSelected(bool selected) override;

 private:
  Ref<Sprite> _selectedIcon;
  Ref<Sprite> _deselectedIcon;

  FIELDS(DeveloperMenuDropdownItemUiComponent, _selectedIcon, _deselectedIcon)
};

/// Owns the rows.
template <class Element>
class DeveloperMenuRowsUiComponent : public DeveloperMenuViewOf<Element> {
 protected:
  /// In the place of those of an earlier binding.
  void ShowRows(const Text& title, const List<Text>& texts, std::function<void(int index)> onClick);
  void SelectRows(const std::function<bool(int index)>& isSelected);

 private:
  Ref<DeveloperMenuListItemUiComponent> _itemTemplate;
  Ref<Label> _labelText;
  Ref<Transform> _content;

  List<Ref<DeveloperMenuListItemUiComponent>> _elements;

  TEMPLATE_FIELDS(DeveloperMenuViewOf<Element>, _itemTemplate, _labelText, _content)
};

class DeveloperMenuListUiComponent : public DeveloperMenuRowsUiComponent<DeveloperMenuList> {
 protected:
  void Show(const Shared<DeveloperMenuList>& element) override;

  FIELDS(DeveloperMenuRowsUiComponent<DeveloperMenuList>)
};

class DeveloperMenuDropdownUiComponent : public DeveloperMenuRowsUiComponent<DeveloperMenuDropdown> {
 protected:
  void Show(const Shared<DeveloperMenuDropdown>& element) override;

  FIELDS(DeveloperMenuRowsUiComponent<DeveloperMenuDropdown>)
};

/// The members of an enumeration.
template <class Element>
class DeveloperMenuMembersUiComponent : public DeveloperMenuRowsUiComponent<Element> {
 protected:
  void Show(const Shared<Element>& element) override;

  TEMPLATE_FIELDS(DeveloperMenuRowsUiComponent<Element>)
};

class DeveloperMenuDropdownEnumUiComponent : public DeveloperMenuMembersUiComponent<DeveloperMenuDropdownEnum> {
  FIELDS(DeveloperMenuMembersUiComponent<DeveloperMenuDropdownEnum>)
};

class DeveloperMenuDropdownEnumFlagsUiComponent
    : public DeveloperMenuMembersUiComponent<DeveloperMenuDropdownEnumFlags> {
  FIELDS(DeveloperMenuMembersUiComponent<DeveloperMenuDropdownEnumFlags>)
};

template <class Element>
class DeveloperMenuCheckListUiComponent : public DeveloperMenuRowsUiComponent<Element> {
 protected:
  void Show(const Shared<Element>& element) override;

  TEMPLATE_FIELDS(DeveloperMenuRowsUiComponent<Element>)
};

class DeveloperMenuCheckListStringUiComponent : public DeveloperMenuCheckListUiComponent<DeveloperMenuCheckListString> {
  FIELDS(DeveloperMenuCheckListUiComponent<DeveloperMenuCheckListString>)
};

class DeveloperMenuCheckListEnumUiComponent : public DeveloperMenuCheckListUiComponent<DeveloperMenuCheckListEnum> {
  FIELDS(DeveloperMenuCheckListUiComponent<DeveloperMenuCheckListEnum>)
};

}  // namespace Corvane::DeveloperMenu
