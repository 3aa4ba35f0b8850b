#pragma once

#include "game/devmenu/framework/DeveloperMenuElements.h"

namespace Corvane::DeveloperMenu {

/// One of several texts.
class DeveloperMenuDropdown : public DeveloperMenuElement {
 public:
  DeveloperMenuDropdown(Text label, int selectedOptionIndex, List<Text> options,
                        DeveloperMenuCallback<int, Text> onChange);

  const ReadOnlyList<Text>& GetOptions() const { return _options; }
  /// The selected index stays.
  void SetOptions(List<Text> newOptions);
  int GetSelectedOptionIndex() const { return _selectedOptionIndex; }
  /// Moves an index that there isn't to the nearest one.
  void SetSelectedOptionIndex(int index);
  void Invoke(int newSelectedOptionIndex, const Text& selectedOption);

  /// 0 for an empty list.
  static int GetValidIndex(int index, const ReadOnlyList<Text>& array);

  DeveloperMenuCallback<int, Text> OnChange;
  Text Label;

 private:
  ReadOnlyList<Text> _options;
  int _selectedOptionIndex;
};

/// A value of any ENUM.
class EnumValue {
 public:
  template <NamedEnum E>
  EnumValue(E value) : _names(&GetEnumNames(value)), _number(static_cast<int>(value)) {}

  int GetNumber() const { return _number; }
  std::string ToString() const { return _names->ToString(_number); }
  template <NamedEnum E>
  E As() const {
    return static_cast<E>(_number);
  }
  /// The same enumeration's value with that number.
  EnumValue WithNumber(int number) const;
  /// Every member of the enumeration, by its number as an unsigned one.
  List<EnumValue> ListMembers() const;

  bool operator==(const EnumValue&) const = default;

 private:
  const EnumNames* _names;
  int _number;
};

/// One member of an enumeration.
class DeveloperMenuDropdownEnum : public DeveloperMenuElement {
 public:
  DeveloperMenuDropdownEnum(Text label, EnumValue state, DeveloperMenuCallback<EnumValue> onChange)
      : Label(std::move(label)), State(state), OnChange(std::move(onChange)) {}

  void Invoke(EnumValue state);
  bool IsSelected(EnumValue member) const { return member == State; }

  Text Label;
  EnumValue State;
  DeveloperMenuCallback<EnumValue> OnChange;
};

/// Any flags of an enumeration.
class DeveloperMenuDropdownEnumFlags : public DeveloperMenuElement {
 public:
  DeveloperMenuDropdownEnumFlags(Text label, EnumValue state, DeveloperMenuCallback<EnumValue> onChange)
      : OnChange(std::move(onChange)), Label(std::move(label)), State(state) {}

  /// Sets the bits of an option, or clears them all if any is set. The option 0 clears everything.
  void Invoke(EnumValue state);
  /// Whether the state has all of the member's bits; of the member 0, whether it has none.
  bool IsSelected(EnumValue member) const;

  DeveloperMenuCallback<EnumValue> OnChange;
  Text Label;
  EnumValue State;
};

/// Several of several options.
template <class T>
class DeveloperMenuCheckList : public DeveloperMenuElement {
 public:
  DeveloperMenuCheckList(Text label, List<T> options, List<int> selectedIndexes, DeveloperMenuCallback<int, T> onChange)
      : OnChange(std::move(onChange)),
        Label(std::move(label)),
        Options(std::move(options)),
        SelectedIndexes(std::move(selectedIndexes)) {}

  /// Chooses that option, or no longer, and tells which one it was.
  void Invoke(int newSelection, const T& selectedOption) {
    if (!SelectedIndexes.Remove(newSelection)) SelectedIndexes.Add(newSelection);
    CallIfPresent(OnChange, newSelection, selectedOption);
  }

  DeveloperMenuCallback<int, T> OnChange;
  Text Label;
  List<T> Options;
  List<int> SelectedIndexes;  // in the order in which they were chosen
};

class DeveloperMenuCheckListString : public DeveloperMenuCheckList<Text> {
 public:
  using DeveloperMenuCheckList::DeveloperMenuCheckList;
};

class DeveloperMenuCheckListEnum : public DeveloperMenuCheckList<EnumValue> {
 public:
  using DeveloperMenuCheckList::DeveloperMenuCheckList;
};

}  // namespace Corvane::DeveloperMenu
