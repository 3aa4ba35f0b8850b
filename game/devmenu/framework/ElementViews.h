/*
 * Declares the developer menu's views for buttons, switches, page links, labels, headers, footers
 * and sliders. The plain ones derive from DeveloperMenuViewOf and override Show, which receives
 * the element in its own type. Sliders are built in layers instead: DeveloperMenuSliderUiComponent
 * holds the controls and works in float, DeveloperMenuNumberSliderUiComponent binds an element and
 * brings in its number type, and the float and int classes at the bottom turn a position into a
 * value. A movement thus arrives as a float in OnSliderValueChanged, and GetSliderValue gives it
 * the element's type.
 */
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/devmenu/framework/DeveloperMenuElementUiComponent.h"

namespace Engine {
// Declarations are enough while the views just hold a Ref to these; code that calls their members
// has to include the full headers.
class Button;
class Image;
class Label;
class Slider;
}  // namespace Engine

// The views of buttons, texts and sliders; RowViews.h has those with rows.
namespace Corvane::DeveloperMenu {

class ToggleAnimationComponent;

class DeveloperMenuButtonUiComponent : public DeveloperMenuViewOf<DeveloperMenuButton> {
 public:
  // Public, unlike Show, so whoever holds a Ref to the button can align its text from outside.
  void SetTextAlignment(Alignment alignment);

 protected:
  void Show(const Shared<DeveloperMenuButton>& element) override;

 private:
  Ref<Button> _button;
  Ref<Label> _label;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuButton>, _button, _label)
};

/// Its buttons keep the look that they had when the page was drawn.
class DeveloperMenuButtonGroupUiComponent : public DeveloperMenuViewOf<DeveloperMenuButtonGroup> {
 protected:
  void Show(const Shared<DeveloperMenuButtonGroup>& element) override;

 private:
  // A whole button view rather than a bare Button, so what changes in
  // DeveloperMenuButtonUiComponent also reaches the groups.
  Ref<DeveloperMenuButtonUiComponent> _buttonTemplate;
  Ref<SceneObject> _rowTemplate;  // lines its children up

  FIELDS(DeveloperMenuViewOf<DeveloperMenuButtonGroup>, _buttonTemplate, _rowTemplate)
};

class DeveloperMenuToggleButtonUiComponent : public DeveloperMenuViewOf<DeveloperMenuToggleButton> {
 protected:
  void Show(const Shared<DeveloperMenuToggleButton>& element) override;

 private:
  Ref<Button> _button;
  Ref<Label> _label;
  Ref<ToggleAnimationComponent> _toggleAnimationComponent;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuToggleButton>, _button, _label, _toggleAnimationComponent)
};

class DeveloperMenuOpenPageButtonUiComponent : public DeveloperMenuViewOf<DeveloperMenuOpenPageButton> {
 protected:
  void Show(const Shared<DeveloperMenuOpenPageButton>& element) override;

 private:
  Ref<Button> _button;
  Ref<Label> _label;
  Ref<Image> _arrow;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuOpenPageButton>, _button, _label, _arrow)
};

class DeveloperMenuLabelUiComponent : public DeveloperMenuViewOf<DeveloperMenuLabel> {
 protected:
  void Show(const Shared<DeveloperMenuLabel>& element) override;

 private:
  Ref<Label> _label;
  Ref<Label> _value;
  Ref<Image> _background;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuLabel>, _label, _value, _background)
};

class DeveloperMenuHeaderUiComponent : public DeveloperMenuViewOf<DeveloperMenuHeader> {
 protected:
  void Show(const Shared<DeveloperMenuHeader>& element) override;

 private:
  Ref<Label> _label;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuHeader>, _label)
};

class DeveloperMenuFooterUiComponent : public DeveloperMenuViewOf<DeveloperMenuFooter> {
 protected:
  void Show(const Shared<DeveloperMenuFooter>& element) override;

 private:
  Ref<Label> _label;

  FIELDS(DeveloperMenuViewOf<DeveloperMenuFooter>, _label)
};

/// Tells when fingers come to its object and leave it.
class DeveloperMenuUiEventBroadcaster : public UiComponent, public IPressHandler {
 public:
  Event<> OnPointerDownCallback;
  Event<> OnPointerUpCallback;

  // The PointerEvent is dropped here and below, so subscribers learn that a pointer came or left
  // but not which one or where.
  void OnPointerDown(const PointerEvent&) override { OnPointerDownCallback.Raise(); }
  void OnPointerUp(const PointerEvent&) override { OnPointerUpCallback.Raise(); }

  FIELDS(UiComponent)
};

/// What the sliders of all numbers share. The buttons beside one move it by a step, and tell the value at once.
class DeveloperMenuSliderUiComponent : public DeveloperMenuElementUiComponent {
 protected:
  // The position comes as a float even for whole numbers; the subclass that knows the element
  // converts it.
  virtual void OnSliderValueChanged(float newValue) = 0;
  virtual void OnPointerUp() = 0;
  // Not pure, because the int slider does with this text; the float slider overrides it.
  virtual std::string GetValueText(float value) const;

  float GetSliderPosition() const;
  void RefreshValueText();
  /// Binding once more tells the value again if it has changed meanwhile.
  void InitSlider(const Text& text, float minValue, float maxValue, bool wholeNumbers, float initValue);
  // Both parameters have the same type, so swapped arguments would still compile: the one for
  // minus comes first.
  void OnStep(std::function<void()> decrement, std::function<void()> increment);

 private:
  void ApplyColors();

  Ref<Label> _label;
  Ref<Label> _value;
  Ref<DeveloperMenuUiEventBroadcaster> _uiEventBroadcaster;
  Ref<Image> _background;
  Ref<Slider> _slider;
  Ref<Image> _knob;
  Ref<Image> _fillArea;
  Ref<Image> _fill;
  Ref<Button> _minusButton;
  Ref<Image> _minusButtonIcon;
  Ref<Button> _plusButton;
  Ref<Image> _plusButtonIcon;

  // Like other run-time state, the connections are left out of FIELDS, which lists the references
  // to the controls.
  Connection _valueChanged;
  Connection _pointerUp;

  FIELDS(DeveloperMenuElementUiComponent, _label, _value, _uiEventBroadcaster, _background, _slider, _knob, _fillArea,
         _fill, _minusButton, _minusButtonIcon, _plusButton, _plusButtonIcon)
};

/// A slider for the numbers of one class of elements.
template <class Element>
class DeveloperMenuNumberSliderUiComponent : public DeveloperMenuSliderUiComponent {
 public:
  // Bind takes the element as the base type DeveloperMenuElement, so this is what tells which
  // class of element the view is for.
  const std::type_info& GetDomainType() const override { return typeid(Element); }

 protected:
  using Number = decltype(Element::Value);

  void Bind(const Shared<DeveloperMenuElement>& binding) override;
  void OnSliderValueChanged(float newValue) override;
  void OnPointerUp() override;

  /// What the element is told of a position.
  virtual Number GetSliderValue(float value) const = 0;
  Shared<Element> GetElement() const { return _activeElement; }

 private:
  // Takes the element's own number type, not a slider position, so a step can be worked out
  // without passing through float.
  void MoveTo(Number value);
  void Log();

  // Private, so subclasses can read the bound element through GetElement but can't exchange it.
  Shared<Element> _activeElement;

  TEMPLATE_FIELDS(DeveloperMenuSliderUiComponent)
};

class DeveloperMenuFloatSliderUiComponent : public DeveloperMenuNumberSliderUiComponent<DeveloperMenuFloatSlider> {
 protected:
  /// Rounded to the element's decimals, halves to the even neighbour.
  float GetSliderValue(float value) const override;
  std::string GetValueText(float value) const override;

  FIELDS(DeveloperMenuNumberSliderUiComponent<DeveloperMenuFloatSlider>)
};

class DeveloperMenuIntSliderUiComponent : public DeveloperMenuNumberSliderUiComponent<DeveloperMenuIntSlider> {
 protected:
  // The cast cuts towards zero: 2.9 gives 2 and -2.9 gives -2. Positions have to lie within the
  // range of int, and whole ones are exact up to 16777216, where a float begins to skip integers.
  int GetSliderValue(float value) const override { return static_cast<int>(value); }

  FIELDS(DeveloperMenuNumberSliderUiComponent<DeveloperMenuIntSlider>)
};

}  // namespace Corvane::DeveloperMenu
