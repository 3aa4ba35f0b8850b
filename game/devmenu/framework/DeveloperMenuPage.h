#pragma once

#include "engine/core/Event.h"
#include "game/devmenu/framework/DeveloperMenuChoices.h"

namespace Corvane::DeveloperMenu {

/// A list of elements that shows something or changes it. Each page derives its own, whose `Build` adds the elements
/// from what is true at that moment. It is built when it is first opened, and again after `RequestRebuild`.
class DeveloperMenuPage : public SharedObject {
 public:
  /// With the page itself.
  Event<Shared<DeveloperMenuPage>> OnRebuild;

  /// The id is what the menu remembers the page's scroll position by; unless one is given, it is new.
  explicit DeveloperMenuPage(std::string name);
  DeveloperMenuPage(std::string name, std::string id) : _name(std::move(name)), _id(std::move(id)) {}
  virtual ~DeveloperMenuPage() = default;

  const std::string& GetName() const { return _name; }
  const std::string& GetId() const { return _id; }
  const ReadOnlyList<Shared<DeveloperMenuElement>>& GetElements() const { return _elements; }
  /// Where its back button leads, or none.
  Shared<DeveloperMenuPage> GetParent() const { return _parent.Lock(); }
  void SetParent(const Shared<DeveloperMenuPage>& page) { _parent = page; }
  bool IsOpened() const { return _isOpened; }

  virtual void Open() { _isOpened = true; }
  virtual void Close() { _isOpened = false; }
  /// A page that can't be built can't be opened, and gives way to its parent while it is shown.
  virtual bool CanBuild() const { return true; }

  /// At the latest in the next frame that shows it.
  void RequestRebuild() { _shouldRebuild = true; }
  void RebuildIfNeeded();

 protected:
  /// What it has added before an error is shown.
  virtual void Build() = 0;

  // For Build. Each answers the new element, which lasts until the next one.
  Shared<DeveloperMenuOpenPageButton> AddPage(const Shared<DeveloperMenuPage>& page);
  Shared<DeveloperMenuButton> AddButton(Text label, DeveloperMenuCallback<> onClick);
  Shared<DeveloperMenuToggleButton> AddToggle(Text label, bool defaultState, DeveloperMenuCallback<bool> onClick);
  Shared<DeveloperMenuList> AddList(Text label, List<Text> list, DeveloperMenuCallback<int, Text> onRemove);
  Shared<DeveloperMenuDropdown> AddDropdown(Text label, int selectedOptionIndex, List<Text> options,
                                            DeveloperMenuCallback<int, Text> onChange);
  Shared<DeveloperMenuIntSlider> AddIntSlider(Text label, int value, int minValue, int maxValue,
                                              SliderCallbackMode mode, DeveloperMenuCallback<int> callback,
                                              int decrementStep = 1, int incrementStep = 1);
  Shared<DeveloperMenuFloatSlider> AddFloatSlider(Text label, float value, float minValue, float maxValue,
                                                  int numDecimalPlaces, SliderCallbackMode mode,
                                                  DeveloperMenuCallback<float> callback, float decrementStep = 0.1f,
                                                  float incrementStep = 0.1f);
  Shared<DeveloperMenuLabel> AddLabel(Text label, Text value);
  /// The buttons belong to the group alone: make them, don't add them.
  Shared<DeveloperMenuButtonGroup> AddButtonGroup(int numberOfColumns, List<Shared<DeveloperMenuButton>> buttons);
  Shared<DeveloperMenuHeader> AddHeader(Text label = nullptr);
  Shared<DeveloperMenuFooter> AddFooter(Text description);
  Shared<DeveloperMenuHeader> AddSpacing() { return AddHeader(""); }
  template <class Element>
  Shared<Element> AddElement(Shared<Element> element) {
    _elements.Add(element);
    return element;
  }

 private:
  void Rebuild();

  std::string _name;
  std::string _id;
  List<Shared<DeveloperMenuElement>> _elements;
  Weak<DeveloperMenuPage> _parent;
  bool _shouldRebuild = true;
  bool _isOpened = false;
};

/// A page of what may have changed since it was last shown: it is built anew whenever it is opened.
class DeveloperMenuFreshPage : public DeveloperMenuPage {
 public:
  using DeveloperMenuPage::DeveloperMenuPage;

  void Open() override {
    DeveloperMenuPage::Open();
    RequestRebuild();
  }
};

/// A page that does something in every frame in which it is shown.
class IDeveloperMenuUpdate {
 public:
  virtual void Update() = 0;

 protected:
  ~IDeveloperMenuUpdate() = default;
};

}  // namespace Corvane::DeveloperMenu
