/*
 * Produces and replaces the elements of a page. RebuildIfNeeded checks the request flag and
 * CanBuild, then Rebuild starts a new list, runs the derived class's Build and raises OnRebuild
 * for whoever draws the page. The Add methods are what Build calls: they wrap their arguments in a
 * new element and append it through AddElement, so the order of the calls is the order on the
 * screen.
 */
#include "game/devmenu/framework/DeveloperMenuPage.h"

#include "engine/core/Log.h"
#include "engine/math/Random.h"

namespace Corvane::DeveloperMenu {

// Each construction gets another id, so a page that is made anew without a fixed id does not find
// the scroll position of its predecessor.
DeveloperMenuPage::DeveloperMenuPage(std::string name)
    : DeveloperMenuPage(std::move(name), Random::NewGuid().ToString()) {}

// While CanBuild says no, the flag stays set, and a later call tries again. The flag starts out
// true, which is what brings about the first build.
void DeveloperMenuPage::RebuildIfNeeded() {
  if (_shouldRebuild && CanBuild()) Rebuild();
}

void DeveloperMenuPage::Rebuild() {
  // Cleared before Build runs, so that a RequestRebuild made during the build or by a listener is
  // kept for the next call.
  _shouldRebuild = false;
  _elements = {};  // a handler that runs just now may still hold the old ones
  Barrier([this] { Build(); });
  // Raised after Build, since listeners such as DrawElements read the finished list through
  // GetElements.
  OnRebuild.Raise(this);
}

// The link to the parent is weak, so a child page does not keep its parent alive. A page added by
// two others leads back to the one that added it last.
Shared<DeveloperMenuOpenPageButton> DeveloperMenuPage::AddPage(const Shared<DeveloperMenuPage>& page) {
  page->SetParent(this);
  return AddElement(MakeShared<DeveloperMenuOpenPageButton>(page));
}

Shared<DeveloperMenuButton> DeveloperMenuPage::AddButton(Text label, DeveloperMenuCallback<> onClick) {
  return AddElement(MakeShared<DeveloperMenuButton>(label, onClick));
}

// The state lives in the element, and a rebuild makes a new one, so Build has to pass the value
// that holds at that moment.
Shared<DeveloperMenuToggleButton> DeveloperMenuPage::AddToggle(Text label, bool defaultState,
                                                               DeveloperMenuCallback<bool> onClick) {
  return AddElement(MakeShared<DeveloperMenuToggleButton>(label, defaultState, onClick));
}

Shared<DeveloperMenuList> DeveloperMenuPage::AddList(Text label, List<Text> list,
                                                     DeveloperMenuCallback<int, Text> onRemove) {
  return AddElement(MakeShared<DeveloperMenuList>(label, list, onRemove));
}

Shared<DeveloperMenuDropdown> DeveloperMenuPage::AddDropdown(Text label, int selectedOptionIndex, List<Text> options,
                                                             DeveloperMenuCallback<int, Text> onChange) {
  return AddElement(MakeShared<DeveloperMenuDropdown>(label, selectedOptionIndex, options, onChange));
}

// The mode decides whether dragging calls back at each change or once at release. The steps are
// what the minus and plus buttons take off or add.
Shared<DeveloperMenuIntSlider> DeveloperMenuPage::AddIntSlider(Text label, int value, int minValue, int maxValue,
                                                               SliderCallbackMode mode,
                                                               DeveloperMenuCallback<int> callback, int decrementStep,
                                                               int incrementStep) {
  return AddElement(MakeShared<DeveloperMenuIntSlider>(label, value, minValue, maxValue, mode, callback, decrementStep,
                                                       incrementStep));
}

Shared<DeveloperMenuFloatSlider> DeveloperMenuPage::AddFloatSlider(Text label, float value, float minValue,
                                                                   float maxValue, int numDecimalPlaces,
                                                                   SliderCallbackMode mode,
                                                                   DeveloperMenuCallback<float> callback,
                                                                   float decrementStep, float incrementStep) {
  return AddElement(MakeShared<DeveloperMenuFloatSlider>(label, value, minValue, maxValue, numDecimalPlaces, mode,
                                                         callback, decrementStep, incrementStep));
}

Shared<DeveloperMenuLabel> DeveloperMenuPage::AddLabel(Text label, Text value) {
  return AddElement(MakeShared<DeveloperMenuLabel>(label, value));
}

Shared<DeveloperMenuButtonGroup> DeveloperMenuPage::AddButtonGroup(int numberOfColumns,
                                                                   List<Shared<DeveloperMenuButton>> buttons) {
  return AddElement(MakeShared<DeveloperMenuButtonGroup>(numberOfColumns, buttons));
}

// AddSpacing comes here with an empty label: a gap is a header without text.
Shared<DeveloperMenuHeader> DeveloperMenuPage::AddHeader(Text label) {
  return AddElement(MakeShared<DeveloperMenuHeader>(label));
}

Shared<DeveloperMenuFooter> DeveloperMenuPage::AddFooter(Text description) {
  return AddElement(MakeShared<DeveloperMenuFooter>(description));
}

}  // namespace Corvane::DeveloperMenu
