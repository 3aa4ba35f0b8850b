/*
 * Changes the state of the elements, in two ways. Setters store a value and mark the element
 * dirty, so that its view binds it again. Invoke takes what a finger did: it stores the new state
 * first and then calls the callback, which therefore finds the element already changed, and it
 * marks nothing dirty itself.
 */
#include "game/devmenu/framework/DeveloperMenuElements.h"

#include "game/devmenu/framework/DeveloperMenuChoices.h"

namespace Corvane::DeveloperMenu {

void DeveloperMenuButton::SetInteractable(bool interactable) {
  Interactable = interactable;
  SetDirty();
}

void DeveloperMenuToggleButton::Invoke() {
  State = !State;
  CallIfPresent(OnClick, State);
}

void DeveloperMenuToggleButton::SetState(bool enabled) {
  State = enabled;
  SetDirty();
}

void DeveloperMenuLabel::SetValue(Text value) {
  Value = std::move(value);
  SetDirty();
}

DeveloperMenuList::DeveloperMenuList(Text label, List<Text> list, DeveloperMenuCallback<int, Text> onRemove)
    : OnRemove(std::move(onRemove)), Label(std::move(label)), _list(std::move(list)) {
  SetDirty();
}

void DeveloperMenuList::SetList(List<Text> newList) {
  _list = std::move(newList);
  SetDirty();
}

void DeveloperMenuList::Invoke(int indexToRemove, const Text& listItem) {
  // The caller's list stays whole.
  List<Text> rest = _list.Clone();
  if (indexToRemove >= 0 && indexToRemove < rest.Count()) rest.RemoveAt(indexToRemove);
  // Stored before the callback runs, so a callback that sets another list has the last word.
  _list = rest;
  CallIfPresent(OnRemove, indexToRemove, listItem);
}

// Members are initialised in the order of their declaration. _options has to stay before
// _selectedOptionIndex in the class, because the index is checked against it.
DeveloperMenuDropdown::DeveloperMenuDropdown(Text label, int selectedOptionIndex, List<Text> options,
                                             DeveloperMenuCallback<int, Text> onChange)
    : OnChange(std::move(onChange)),
      Label(std::move(label)),
      _options(std::move(options)),
      _selectedOptionIndex(GetValidIndex(selectedOptionIndex, _options)) {
  SetDirty();
}

void DeveloperMenuDropdown::SetOptions(List<Text> newOptions) {
  _options = std::move(newOptions);
  SetDirty();
}

void DeveloperMenuDropdown::SetSelectedOptionIndex(int index) {
  _selectedOptionIndex = GetValidIndex(index, _options);
  SetDirty();
}

void DeveloperMenuDropdown::Invoke(int newSelectedOptionIndex, const Text& selectedOption) {
  // Taken as it comes, without the setter's limits, so the caller must pass an index of the list.
  _selectedOptionIndex = newSelectedOptionIndex;
  CallIfPresent(OnChange, newSelectedOptionIndex, selectedOption);
}

int DeveloperMenuDropdown::GetValidIndex(int index, const ReadOnlyList<Text>& array) {
  // Of three options, 7 becomes 2 and -1 becomes 0. For an empty list the upper limit is -1, which
  // the outer max lifts to 0, so a result of 0 doesn't prove that there is an option.
  return std::max(std::min(index, array.Count() - 1), 0);
}

EnumValue EnumValue::WithNumber(int number) const {
  // The copy carries the enumeration's names along. The number isn't checked against the members,
  // and so it can also be a combination of flags.
  EnumValue other = *this;
  other._number = number;
  return other;
}

List<EnumValue> EnumValue::ListMembers() const {
  List<EnumValue> members;
  for (const EnumNames::Entry& entry : _names->GetEntries()) members.Add(WithNumber(entry.Value));
  // Compared as unsigned numbers, a member of -1 comes last instead of first. Members with equal
  // numbers keep their order.
  std::ranges::stable_sort(members.Items(), {}, [](const EnumValue& value) { return unsigned(value._number); });
  return members;
}

void DeveloperMenuDropdownEnum::Invoke(EnumValue state) {
  State = state;
  CallIfPresent(OnChange, State);
}

void DeveloperMenuDropdownEnumFlags::Invoke(EnumValue state) {
  const int option = state.GetNumber();
  const int current = State.GetNumber();
  // With the state 0110, the option 0011 shares a bit and is cleared, which leaves 0100; the
  // option 1001 shares none and is added, which gives 1111.
  const int changed = (option & current) != 0 ? current & ~option : current | option;
  // The option 0 shares no bit with any state and would change nothing without a case of its own.
  State = state.WithNumber(option == 0 ? 0 : changed);
  CallIfPresent(OnChange, State);
}

bool DeveloperMenuDropdownEnumFlags::IsSelected(EnumValue member) const {
  const int bits = member.GetNumber();
  // A member of several bits needs them all: the state 0010 doesn't select 0011. For 0 the
  // comparison would hold in every state, so it is asked separately.
  return bits == 0 ? State.GetNumber() == 0 : (State.GetNumber() & bits) == bits;
}

}  // namespace Corvane::DeveloperMenu
