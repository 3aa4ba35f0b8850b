#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/devmenu/framework/DeveloperMenu.h"

namespace Corvane::DeveloperMenu {

class DeveloperMenuFloatingTextComponent;
class DeveloperMenuUiComponent;
class DeveloperMenuUiElementSettings;

/// The menu as its pages know it: opens and closes them, and keeps the open one up to date. It begins hidden.
class DeveloperMenuComponent : public Component {
 public:
  /// A line for everything that is done in the menu.
  Event<std::string> OnMessageLogged;

  /// The one that was created last, or none.
  static Ref<DeveloperMenuComponent> Instance() { return _instance; }

  /// Once, before anything is opened.
  void Initialize(const Shared<DeveloperMenuPage>& root);

  void Open(const Shared<DeveloperMenuPage>& page);
  void OpenRoot() { Open(_developerMenu->GetRootPage()); }
  void OpenActive() { Open(_developerMenu->GetActivePage()); }
  /// Where the menu was closed, if that page is still possible.
  void OpenActiveOrRoot();
  void OpenSettings();
  void Close();

  bool GetVisible() const;
  void SetVisible(bool visible);

  Shared<DeveloperMenuPage> GetActivePage() const { return _developerMenu->GetActivePage(); }
  Ref<DeveloperMenuUiComponent> GetUi() const { return _developerMenuUiComponent; }
  Ref<DeveloperMenuFloatingTextComponent> GetFloatingTextComponent() const {
    return _developerMenuFloatingTextComponent;
  }
  Ref<DeveloperMenuUiElementSettings> GetDeveloperMenuUiElementSettings() const {
    return _developerMenuUiElementSettings;
  }

  void Log(const std::string& message) { OnMessageLogged.Raise(message); }

  // What pages share by an id, for as long as somebody else holds it.
  void SetContext(const std::string& id, const Shared<SharedObject>& context);
  void RemoveContext(const std::string& id) { ActiveContextTracker::Instance()->Unregister(id); }
  void RemoveAllContexts() { ActiveContextTracker::Instance()->RemoveAllContexts(); }

  float GetOpacity() const;
  /// Kept within the view's limits, and for the next runs.
  void SetOpacity(float opacity);

 protected:
  void Created() override;
  void Update() override;

 private:
  void OpenPreviousPage();

  static inline Ref<DeveloperMenuComponent> _instance;

  Ref<DeveloperMenuUiComponent> _developerMenuUiComponent;
  Ref<DeveloperMenuFloatingTextComponent> _developerMenuFloatingTextComponent;
  Ref<DeveloperMenuUiElementSettings> _developerMenuUiElementSettings;

  Shared<DeveloperMenu> _developerMenu;

  FIELDS(Component, _developerMenuUiComponent, _developerMenuFloatingTextComponent, _developerMenuUiElementSettings)
};

}  // namespace Corvane::DeveloperMenu
