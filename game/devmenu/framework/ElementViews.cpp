/*
 * Fills the views from their elements and turns clicks and drags into the elements' callbacks.
 * OnBind remembers the element and calls Bind, and OnUpdate calls Bind again whenever the element
 * has been marked dirty. Binding must therefore be repeatable on the same view, which is why click
 * handlers and button rows are replaced and not added to. The sliders share one base for the
 * controls, and a template on top of it adds the element's number type, steps and callback mode.
 */
#include "game/devmenu/framework/ElementViews.h"

#include <cmath>

#include "engine/core/Format.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/layout/StackLayout.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"
#include "game/devmenu/framework/ToggleAnimationComponent.h"

namespace Corvane::DeveloperMenu {
namespace {

/// In the place of what it did before.
void SetClickHandler(const Ref<Button>& button, std::function<void()> onClick) {
  // An element that became dirty is bound to the same button again; without this, one click would
  // then run its callback twice.
  button->OnClicked.Clear();
  button->OnClicked.Add(std::move(onClick)).Keep();
}

// The tint goes on the Image of the button's own object, so button templates need one there.
void SetImageColor(const Ref<Button>& button, Color color) { button->RequireComponent<Image>()->SetColor(color); }

}  // namespace

// What all views share

void DeveloperMenuElementUiComponent::OnBind(const Shared<DeveloperMenuElement>& binding) {
  _activeBinding = binding;
  Bind(binding);
}

// Needs an earlier OnBind, since the stored element is used without a check.
void DeveloperMenuElementUiComponent::OnUpdate() {
  if (!_activeBinding->IsDirty()) return;
  // Cleared before Bind, so that a change made during the binding marks the element again and is
  // picked up in the next frame.
  _activeBinding->SetDirty(false);
  Bind(_activeBinding);
}

void DeveloperMenuElementUiComponent::ShowLabel(const Ref<Label>& label, const Text& text, const char* kind) {
  label->SetText(text);
  // The kind brings its own leading space: the text "Speed" with " label" names the object "Speed
  // label".
  GetOwner()->SetName(text.ToString() + kind);
}

void DeveloperMenuElementUiComponent::WriteLog(const std::string& message) {
  DeveloperMenuComponent::Instance()->Log(message);
}

// Buttons

void DeveloperMenuButtonUiComponent::SetTextAlignment(Alignment alignment) { _label->SetAlignment(alignment); }

void DeveloperMenuButtonUiComponent::Show(const Shared<DeveloperMenuButton>& element) {
  const auto colors = GetMenuColors();
  ShowLabel(_label, element->Label);
  _label->SetColor(element->Interactable ? colors->GetTextColor() : colors->GetDisabledTextColor());
  _button->SetIsInteractable(element->Interactable);
  SetImageColor(_button,
                element->Interactable ? colors->GetFinalActionButtonColor() : colors->GetDisabledButtonColor());
  // Captures the element and not the view, because the callback may rebuild the page and destroy
  // this view. The log comes first, so the click is on record before the callback does anything.
  SetClickHandler(_button, [element] {
    WriteLog("Button '" + element->Label.ToString() + "' clicked");
    element->Invoke();
  });
}

void DeveloperMenuButtonGroupUiComponent::Show(const Shared<DeveloperMenuButtonGroup>& element) {
  // Show may run again on the same view, and the rows of the last time would otherwise stay above
  // the new ones.
  for (const Ref<Transform> row : GetTransform()->GetChildren()) DestroyNow(row->GetOwner());

  Ref<SceneObject> row;
  for (int i = 0; i < element->Buttons.Count(); ++i) {
    // Starts a row at each multiple of Columns, which must not be zero. Five buttons in two
    // columns open rows at 0, 2 and 4, and the last row holds one button.
    if (i % element->Columns == 0) {
      row = Instantiate(_rowTemplate, GetTransform());
      row->SetName("ButtonGroupRow");
      row->RequireComponent<StackLayout>()->SetSpacing(element->Spacing);
    }
    const auto button = Instantiate(_buttonTemplate, row->GetTransform());
    button->SetTextAlignment(Alignment::Center);
    button->OnBind(element->Buttons[i]);
  }
}

void DeveloperMenuToggleButtonUiComponent::Show(const Shared<DeveloperMenuToggleButton>& element) {
  const auto colors = GetMenuColors();
  ShowLabel(_label, element->Label);
  _label->SetColor(colors->GetTextColor());
  SetImageColor(_button, colors->GetBackgroundColor());

  const Ref<ToggleAnimationComponent> knob = _toggleAnimationComponent;
  knob->SetOnOffColor(colors->GetActiveToggleBackgroundColor(), colors->GetInactiveToggleBackgroundColor(),
                      colors->GetIconColor());
  // Binding only shows the state that already holds, so the knob jumps there; a click below makes
  // it move.
  knob->SetState(element->State, /*animate=*/false);
  SetClickHandler(_button, [element, knob] {
    // Runs before the log and the knob, as both read the state that it leaves behind.
    element->Invoke();
    WriteLog(Format("ToggleButton '{0}' clicked, new value: '{1}'", element->Label, element->State));
    // The callback may have rebuilt the page, and the knob is then gone with its view.
    if (knob) knob->SetState(element->State, /*animate=*/true);
  });
}

void DeveloperMenuOpenPageButtonUiComponent::Show(const Shared<DeveloperMenuOpenPageButton>& element) {
  const auto colors = GetMenuColors();
  // Asked when the view is bound, so a page that becomes buildable later stays greyed out until
  // the next binding.
  const bool isEnabled = element->Page->CanBuild() && element->Interactable;
  ShowLabel(_label, element->Page->GetName(), " page");
  _label->SetColor(isEnabled ? colors->GetTextColor() : colors->GetDisabledTextColor());
  _arrow->SetColor(isEnabled ? colors->GetIconColor() : colors->GetDisabledIconColor());
  _button->SetIsInteractable(isEnabled);
  SetImageColor(_button, isEnabled ? colors->GetActionButtonColor() : colors->GetDisabledButtonColor());
  SetClickHandler(_button, [element] {
    WriteLog("Page '" + element->Page->GetName() + "' opened");
    DeveloperMenuComponent::Instance()->Open(element->Page);
  });
}

// Texts

void DeveloperMenuLabelUiComponent::Show(const Shared<DeveloperMenuLabel>& element) {
  ShowLabel(_label, element->Label, " label");
  _value->SetText(element->Value);
  _label->SetColor(GetMenuColors()->GetTextColor());
  _value->SetColor(GetMenuColors()->GetLabelDescriptionColor());
  _background->SetColor(GetMenuColors()->GetBackgroundColor());
}

void DeveloperMenuHeaderUiComponent::Show(const Shared<DeveloperMenuHeader>& element) {
  // Set without ShowLabel, so the object is not named after a label that is empty for a spacing.
  _label->SetText(element->Label);
  _label->SetColor(GetMenuColors()->GetHeaderTextColor());
}

void DeveloperMenuFooterUiComponent::Show(const Shared<DeveloperMenuFooter>& element) {
  _label->SetText(element->Label);
  _label->SetColor(GetMenuColors()->GetTextColor());
}

// Sliders

void DeveloperMenuSliderUiComponent::InitSlider(const Text& text, float minValue, float maxValue, bool wholeNumbers,
                                                float initValue) {
  ShowLabel(_label, text);
  _slider->SetMinValue(minValue);
  _slider->SetMaxValue(maxValue);
  _slider->SetHasWholeNumbers(wholeNumbers);
  // At the first binding no handler is connected yet, so showing the start value does not call the
  // element back.
  _slider->SetValue(initValue);
  ApplyColors();
  RefreshValueText();
  _valueChanged = _slider->OnValueChanged.Add(this, [this](float value) {
    // The callback comes before the text, which is then read from the slider's position at that
    // time.
    OnSliderValueChanged(value);
    RefreshValueText();
  });
  _pointerUp = _uiEventBroadcaster->OnPointerUpCallback.Add(this, [this] { OnPointerUp(); });
}

void DeveloperMenuSliderUiComponent::OnStep(std::function<void()> decrement, std::function<void()> increment) {
  SetClickHandler(_minusButton, std::move(decrement));
  SetClickHandler(_plusButton, std::move(increment));
}

void DeveloperMenuSliderUiComponent::ApplyColors() {
  const auto colors = GetMenuColors();
  _label->SetColor(colors->GetHeaderTextColor());
  _value->SetColor(colors->GetTextColor());
  _background->SetColor(colors->GetBackgroundColor());
  for (const Ref<Button> button : {_plusButton, _minusButton}) {
    SetImageColor(button, colors->GetFinalActionButtonColor());
  }
  for (const Ref<Image> icon : {_plusButtonIcon, _minusButtonIcon, _knob, _fillArea, _fill}) {
    icon->SetColor(colors->GetIconColor());
  }
}

float DeveloperMenuSliderUiComponent::GetSliderPosition() const { return _slider->GetValue(); }

// Prints the number as it is; the float slider overrides this to round it first.
std::string DeveloperMenuSliderUiComponent::GetValueText(float value) const { return Format("{0}", value); }

void DeveloperMenuSliderUiComponent::RefreshValueText() { _value->SetText(GetValueText(GetSliderPosition())); }

template <class Element>
void DeveloperMenuNumberSliderUiComponent<Element>::Bind(const Shared<DeveloperMenuElement>& binding) {
  const Shared<Element> element = binding.As<Element>();
  // An element of another class leaves the view as it was.
  if (!element) return;

  _activeElement = element;
  InitSlider(element->Label, element->MinValue, element->MaxValue, std::is_integral_v<Number>, element->Value);
  // Both handlers read the element's value at the time of the click, so repeated presses add up:
  // from 5 with a step of 1, two presses on plus ask for 6 and then 7.
  OnStep([this] { MoveTo(_activeElement->Value - _activeElement->DecrementStep); },
         [this] { MoveTo(_activeElement->Value + _activeElement->IncrementStep); });
}

template <class Element>
void DeveloperMenuNumberSliderUiComponent<Element>::MoveTo(Number value) {
  _activeElement->SetValue(value);
  // Passes on the value read back from the element, not the one asked for. The buttons call back
  // in either mode, as a press has no drag to wait for.
  _activeElement->Invoke(GetSliderValue(_activeElement->Value));
  Log();
}

template <class Element>
void DeveloperMenuNumberSliderUiComponent<Element>::OnSliderValueChanged(float newValue) {
  if (_activeElement->Mode == SliderCallbackMode::OnChange) _activeElement->Invoke(GetSliderValue(newValue));
}

template <class Element>
void DeveloperMenuNumberSliderUiComponent<Element>::OnPointerUp() {
  if (_activeElement->Mode == SliderCallbackMode::OnRelease) {
    // The element hears only the position at which the drag ended.
    _activeElement->Invoke(GetSliderValue(GetSliderPosition()));
  }
  // Logged here in both modes, so a drag leaves one line and not one for each change.
  Log();
}

template <class Element>
void DeveloperMenuNumberSliderUiComponent<Element>::Log() {
  WriteLog(Format("{0} '{1}' changed to a value of '{2}'", std::is_integral_v<Number> ? "IntSlider" : "FloatSlider",
                  _activeElement->Label, GetSliderValue(_activeElement->Value)));
}

float DeveloperMenuFloatSliderUiComponent::GetSliderValue(float value) const {
  // With two decimal places the shift is 100: 0.456 becomes 45.6, then 46, then 0.46. In the
  // default rounding mode an exact half goes to the even neighbour, so 0.125 becomes 0.12.
  const double shift = std::pow(10.0, GetElement()->NumDecimalPlaces);
  return static_cast<float>(std::nearbyint(value * shift) / shift);
}

std::string DeveloperMenuFloatSliderUiComponent::GetValueText(float value) const {
  // Rounded in the same way as the value for the callback, then written with two decimals: with
  // one decimal place, 0.456 becomes 0.5 and reads 0.50.
  return Format("{0:N2}", GetSliderValue(value));
}

REGISTER(DeveloperMenuElementUiComponent)
REGISTER(DeveloperMenuButtonUiComponent)
REGISTER(DeveloperMenuButtonGroupUiComponent)
REGISTER(DeveloperMenuToggleButtonUiComponent)
REGISTER(DeveloperMenuOpenPageButtonUiComponent)
REGISTER(DeveloperMenuLabelUiComponent)
REGISTER(DeveloperMenuHeaderUiComponent)
REGISTER(DeveloperMenuFooterUiComponent)
REGISTER(DeveloperMenuUiEventBroadcaster)
REGISTER(DeveloperMenuSliderUiComponent)
REGISTER(DeveloperMenuFloatSliderUiComponent)
REGISTER(DeveloperMenuIntSliderUiComponent)

}  // namespace Corvane::DeveloperMenu
