#pragma once

#include <algorithm>
#include <functional>

#include "engine/core/Enum.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::DeveloperMenu {

class DeveloperMenuPage;

/// One thing on a page. Its view shows it anew in the frame after it was marked dirty: setters do that, a plain member
/// doesn't.
class DeveloperMenuElement : public SharedObject {
 public:
  virtual ~DeveloperMenuElement() = default;

  bool IsDirty() const { return _isDirty; }
  void SetDirty(bool dirty = true) { _isDirty = dirty; }

 private:
  bool _isDirty = false;
};

/// An element that says something when it is used. Nobody needs to listen.
template <class... Args>
using DeveloperMenuCallback = std::function<void(Args...)>;

template <class... Args>
void CallIfPresent(const DeveloperMenuCallback<Args...>& callback, std::type_identity_t<Args>... args) {
  if (callback) callback(args...);
}

class DeveloperMenuButton : public DeveloperMenuElement {
 public:
  DeveloperMenuButton(Text label, DeveloperMenuCallback<> onClick)
      : Label(std::move(label)), OnClick(std::move(onClick)) {}

  void Invoke() { CallIfPresent(OnClick); }
  void SetInteractable(bool interactable);

  Text Label;
  bool Interactable = true;
  DeveloperMenuCallback<> OnClick;
};

class DeveloperMenuToggleButton : public DeveloperMenuElement {
 public:
  DeveloperMenuToggleButton(Text label, bool defaultState, DeveloperMenuCallback<bool> onClick)
      : Label(std::move(label)), State(defaultState), OnClick(std::move(onClick)) {}

  /// Flips it, and tells the new state.
  void Invoke();
  void SetState(bool enabled);

  Text Label;
  bool State;
  DeveloperMenuCallback<bool> OnClick;
};

class DeveloperMenuButtonGroup : public DeveloperMenuElement {
 public:
  DeveloperMenuButtonGroup(int columns, List<Shared<DeveloperMenuButton>> buttons, int spacing = 10)
      : Columns(columns), Buttons(std::move(buttons)), Spacing(spacing) {}

  const int Columns;
  const List<Shared<DeveloperMenuButton>> Buttons;
  const int Spacing;
};

/// Reports a slider's value on every movement, or once the finger has left it.
ENUM(SliderCallbackMode, OnChange, OnRelease);

template <class T>
class DeveloperMenuSlider : public DeveloperMenuElement {
 public:
  /// The range widens to hold the first value.
  DeveloperMenuSlider(Text label, T value, T minValue, T maxValue, SliderCallbackMode mode,
                      DeveloperMenuCallback<T> callback, T decrementStep, T incrementStep)
      : Callback(std::move(callback)),
        Label(std::move(label)),
        Value(value),
        MinValue(std::min(value, minValue)),
        MaxValue(std::max(value, maxValue)),
        DecrementStep(decrementStep),
        IncrementStep(incrementStep),
        Mode(mode) {
    SetDirty();
  }

  void SetValue(T value) {
    Value = GetClampedValue(value);
    SetDirty();
  }
  /// The value stays as it is.
  void SetRange(T minRange, T maxRange) {
    MinValue = minRange;
    MaxValue = maxRange;
    SetDirty();
  }
  /// Keeps the value within the range, but tells what it was given.
  void Invoke(T value) {
    Value = GetClampedValue(value);
    CallIfPresent(Callback, value);
  }

  DeveloperMenuCallback<T> Callback;
  Text Label;
  T Value;
  T MinValue;
  T MaxValue;
  T DecrementStep;
  T IncrementStep;
  SliderCallbackMode Mode;

 private:
  /// In an inverted range everything becomes the minimum.
  T GetClampedValue(T value) const { return std::max(std::min(value, MaxValue), MinValue); }
};

class DeveloperMenuIntSlider : public DeveloperMenuSlider<int> {
 public:
  using DeveloperMenuSlider::DeveloperMenuSlider;
};

class DeveloperMenuFloatSlider : public DeveloperMenuSlider<float> {
 public:
  DeveloperMenuFloatSlider(Text label, float value, float minValue, float maxValue, int numDecimalPlaces,
                           SliderCallbackMode mode, DeveloperMenuCallback<float> callback, float decrementStep,
                           float incrementStep)
      : DeveloperMenuSlider(std::move(label), value, minValue, maxValue, mode, std::move(callback), decrementStep,
                            incrementStep),
        NumDecimalPlaces(numDecimalPlaces) {}

  const int NumDecimalPlaces;
};

/// A caption and a value.
class DeveloperMenuLabel : public DeveloperMenuElement {
 public:
  DeveloperMenuLabel(Text label, Text value) : Label(std::move(label)), Value(std::move(value)) {}

  void SetValue(Text value);

  Text Label;
  Text Value;
};

/// Rows that can be taken away one by one.
class DeveloperMenuList : public DeveloperMenuElement {
 public:
  DeveloperMenuList(Text label, List<Text> list, DeveloperMenuCallback<int, Text> onRemove);

  const ReadOnlyList<Text>& GetList() const { return _list; }
  void SetList(List<Text> newList);
  /// An index beyond the list removes nothing, and is told all the same.
  void Invoke(int indexToRemove, const Text& listItem);

  DeveloperMenuCallback<int, Text> OnRemove;
  Text Label;

 private:
  ReadOnlyList<Text> _list;
};

/// The title of a section; without a text, an empty line.
class DeveloperMenuHeader : public DeveloperMenuElement {
 public:
  explicit DeveloperMenuHeader(Text label) : Label(std::move(label)) {}

  Text Label;
};

/// Explains what stands above it.
class DeveloperMenuFooter : public DeveloperMenuElement {
 public:
  explicit DeveloperMenuFooter(Text label) : Label(std::move(label)) { SetDirty(); }

  Text Label;
};

class DeveloperMenuOpenPageButton : public DeveloperMenuElement {
 public:
  explicit DeveloperMenuOpenPageButton(Shared<DeveloperMenuPage> page) : Page(std::move(page)) {}

  const Shared<DeveloperMenuPage> Page;
  const bool Interactable = true;
};

}  // namespace Corvane::DeveloperMenu
