/*
 * Fills the views of lists and choices with one tappable row per text, and handles the taps. A
 * Show override hands titles, texts and a click handler to ShowRows, which replaces the old rows;
 * a row's index is its link back to the element's data. Views with a selection then call refresh,
 * which asks the element about each row through SelectRows. A tap logs, invokes the element and
 * refreshes, so the marks follow the element's state and not the tap itself.
 */
#include "game/devmenu/framework/RowViews.h"

#include "engine/core/Format.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/Button.h"
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"

namespace Corvane::DeveloperMenu {
namespace {

Text NameOfOption(const Text& option) { return option; }
Text NameOfOption(const EnumValue& option) { return option.ToString(); }

template <class T>
List<Text> ListNames(const List<T>& options) {
  List<Text> names;
  for (const T& option : options) names.Add(NameOfOption(option));
  return names;
}

}  // namespace

void DeveloperMenuListItemUiComponent::Bind(int index, const Text& label, std::function<void()> onClick) {
  _index = index;
  _labelText->SetText(label);
  GetOwner()->SetName(label.ToString());
  // Binding again would otherwise leave the earlier handler in place, and one tap would run both.
  _button->OnClicked.Clear();
  _button->OnClicked.Add(std::move(onClick)).Keep();
  SetSelected(false);
}

void DeveloperMenuListItemUiComponent::SetSelected(bool selected) {
  _isSelected = selected;
  Paint(GetMenuColors()->GetTextColor(), GetMenuColors()->GetActionButtonColor());
}

void DeveloperMenuListItemUiComponent::Paint(Color text, Color background) {
  _labelText->SetColor(text);
  _background->SetColor(background);
}

void DeveloperMenuDropdownItemUiComponent::SetSelected(bool selected) {
  // The base records the state and paints the colours of a plain row; those are painted over
  // below, so this call has to come first.
  DeveloperMenuListItemUiComponent::SetSelected(selected);
  const auto colors = GetMenuColors();
  Paint(selected ? colors->GetSelectedTextColor() : colors->GetDeselectedTextColor(),
        selected ? colors->GetSelectedBackgroundColor() : colors->GetDeselectedBackgroundColor());
  _icon->SetColor(selected ? colors->GetSelectedIconColor() : colors->GetDeselectedIconColor());
}

void DeveloperMenuCheckListItemUiComponent::SetSelected(bool selected) {
  DeveloperMenuDropdownItemUiComponent::SetSelected(selected);
  GetIcon()->SetSprite(selected ? _selectedIcon : _deselectedIcon);
  // The empty box can be seen, unlike the mark of what isn't chosen.
  if (!selected) GetIcon()->SetColor(GetMenuColors()->GetDeselectedTextColor());
}

template <class Element>
void DeveloperMenuRowsUiComponent<Element>::ShowRows(const Text& title, const List<Text>& texts,
                                                     std::function<void(int index)> onClick) {
  // The base class depends on Element, so its members are found through this-> or a qualified
  // name.
  this->ShowLabel(_labelText, title);
  _labelText->SetColor(GetMenuColors()->GetHeaderTextColor());
  // Rows of an earlier binding have handlers that hold the old element, so they go before new ones
  // are made.
  for (const auto row : _elements) DestroyNow(row->GetOwner());
  _elements.Clear();
  for (int i = 0; i < texts.Count(); ++i) {
    const auto row = Instantiate(_itemTemplate, _content);
    // The index is captured by value, since the tap comes long after the loop has ended.
    row->Bind(i, texts[i], [onClick, i] { onClick(i); });
    _elements.Add(row);
  }
}

template <class Element>
void DeveloperMenuRowsUiComponent<Element>::SelectRows(const std::function<bool(int index)>& isSelected) {
  for (const auto row : _elements) row->SetSelected(isSelected(row->GetIndex()));
}

void DeveloperMenuListUiComponent::Show(const Shared<DeveloperMenuList>& element) {
  ShowRows(element->Label, element->GetList().Clone(), [element](int index) {
    // Copied before Invoke, so the text stays valid even if the handler changes the list.
    const Text row = element->GetList()[index];
    WriteLog(Format("List '{0}' deleted element '{1}' with index '{2}'", element->Label, row, index));
    element->Invoke(index, row);
    element->SetDirty();
  });
}

void DeveloperMenuDropdownUiComponent::Show(const Shared<DeveloperMenuDropdown>& element) {
  // The tap handler keeps refresh and runs it after Invoke, when this view may be gone; hence it
  // is tied to the view's life.
  const auto refresh = WhileAlive(this, [this, element] {
    SelectRows([element](int index) { return index == element->GetSelectedOptionIndex(); });
  });
  ShowRows(element->Label, element->GetOptions().Clone(), [element, refresh](int index) {
    const Text option = element->GetOptions()[index];
    WriteLog("Dropdown '" + element->Label.ToString() + "' selected with value of '" + option.ToString() + "'");
    element->Invoke(index, option);
    refresh();
  });
  // Has to follow ShowRows, because it marks the rows that exist at that moment, and Bind leaves
  // them unselected.
  refresh();
}

template <class Element>
void DeveloperMenuMembersUiComponent<Element>::Show(const Shared<Element>& element) {
  // Taken once and shared by names, marks and taps, so that row 2 stands for values[2] in all
  // three. IsSelected decides row by row, which lets several be marked for flags.
  const List<EnumValue> values = element->State.ListMembers();
  const auto refresh = WhileAlive(this, [this, element, values] {
    this->SelectRows([&](int index) { return element->IsSelected(values[index]); });
  });
  this->ShowRows(element->Label, ListNames(values), [element, values, refresh](int index) {
    DeveloperMenuElementUiComponent::WriteLog(
        Format("DropdownEnum '{0}' selected with value of '{1}'", element->Label, values[index]));
    element->Invoke(values[index]);
    refresh();
  });
  refresh();
}

template <class Element>
void DeveloperMenuCheckListUiComponent<Element>::Show(const Shared<Element>& element) {
  const auto refresh = WhileAlive(this, [this, element] {
    // Positions are compared, not texts, so two options with the same name are ticked separately.
    this->SelectRows([element](int index) { return element->SelectedIndexes.Contains(index); });
  });
  this->ShowRows(element->Label, ListNames(element->Options), [element, refresh](int index) {
    const auto option = element->Options[index];
    DeveloperMenuElementUiComponent::WriteLog("Checkbox '" + element->Label.ToString() + "' selected with value of '" +
                                              NameOfOption(option).ToString() + "'");
    element->Invoke(index, option);
    refresh();
  });
  refresh();
}

// The template bodies are visible just in this file, so a view for a further Element has to be
// instantiated here as well.
REGISTER(DeveloperMenuListItemUiComponent)
REGISTER(DeveloperMenuDropdownItemUiComponent)
REGISTER(DeveloperMenuCheckListItemUiComponent)
REGISTER(DeveloperMenuListUiComponent)
REGISTER(DeveloperMenuDropdownUiComponent)
REGISTER(DeveloperMenuDropdownEnumUiComponent)
REGISTER(DeveloperMenuDropdownEnumFlagsUiComponent)
REGISTER(DeveloperMenuCheckListStringUiComponent)
REGISTER(DeveloperMenuCheckListEnumUiComponent)

}  // namespace Corvane::DeveloperMenu
