#pragma once

#include "engine/core/OrderedMap.h"
#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Corvane::DeveloperMenu {

/// Things that pages may need, by an id. It keeps none of them.
class ActiveContextTracker {
 public:
  static Shared<ActiveContextTracker> Instance() { return _instance; }
  static void SetInstance(Shared<ActiveContextTracker> instance) { _instance = std::move(instance); }

  /// In the place of what had that id.
  void Register(const std::string& id, const Shared<SharedObject>& context) { _contexts.Set(id, context); }
  void Unregister(const std::string& id) { _contexts.Remove(id); }
  void RemoveAllContexts() { _contexts.Clear(); }
  /// None also once it is gone.
  Shared<SharedObject> Find(const std::string& id) const { return _contexts.GetOrDefault(id).Lock(); }

 private:
  static inline Shared<ActiveContextTracker> _instance;

  OrderedMap<std::string, Weak<SharedObject>> _contexts;
};

/// Which page of the menu is open. Drawing it is the view's business.
class DeveloperMenu {
 public:
  /// Once. The settings are reached from every page.
  void Initialize(const Shared<DeveloperMenuPage>& root, const Shared<DeveloperMenuPage>& settings);

  Shared<DeveloperMenuPage> GetRootPage() const { return _rootPage; }
  /// The one that is shown, or was last.
  Shared<DeveloperMenuPage> GetActivePage() const { return _activePage; }
  Shared<DeveloperMenuPage> GetSettingsPage() const { return _settingsPage; }

  void Open(const Shared<DeveloperMenuPage>& page);
  /// In every frame in which the menu is shown.
  void Update();

 private:
  Shared<DeveloperMenuPage> _rootPage;
  Shared<DeveloperMenuPage> _activePage;
  Shared<DeveloperMenuPage> _settingsPage;
};

}  // namespace Corvane::DeveloperMenu
