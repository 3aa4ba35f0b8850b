#pragma once

#include <typeinfo>

#include "engine/ui/UiComponent.h"
#include "game/devmenu/framework/DeveloperMenuElements.h"

namespace Engine {
class Label;
}

namespace Corvane::DeveloperMenu {

/// Shows one element of a page, and hands it what fingers do. Binding the same one again changes nothing but the look:
/// one tap stays one action.
class DeveloperMenuElementUiComponent : public UiComponent {
 public:
  void OnBind(const Shared<DeveloperMenuElement>& binding);
  /// Once a frame: binds again what was marked dirty.
  void OnUpdate();
  /// The class of elements that it is for.
  virtual const std::type_info& GetDomainType() const = 0;

 protected:
  /// Leaves everything as it is for an element of another class.
  virtual void Bind(const Shared<DeveloperMenuElement>& binding) = 0;

  /// Writes the element's text. It also names the view, so that scripts find it: "Speed", "Home page".
  void ShowLabel(const Ref<Label>& label, const Text& text, const char* kind = "");
  /// To the menu's log.
  static void WriteLog(const std::string& message);

 private:
  Shared<DeveloperMenuElement> _activeBinding;

  FIELDS(UiComponent)
};

/// Knows which class its elements are of.
template <class Element>
class DeveloperMenuViewOf : public DeveloperMenuElementUiComponent {
 public:
  const std::type_info& GetDomainType() const override { return typeid(Element); }

 protected:
  void Bind(const Shared<DeveloperMenuElement>& binding) final {
    if (const Shared<Element> element = binding.template As<Element>()) Show(element);
  }
  virtual void Show(const Shared<Element>& element) = 0;

  TEMPLATE_FIELDS(DeveloperMenuElementUiComponent)
};

}  // namespace Corvane::DeveloperMenu
