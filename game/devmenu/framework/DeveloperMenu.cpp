/*
 * Remembers the active page and lets it rebuild itself on opening and on every update. Initialize
 * also puts a new context tracker in place, which a reset of the game takes away again.
 */
#include "game/devmenu/framework/DeveloperMenu.h"

#include "engine/core/Frame.h"

namespace Corvane::DeveloperMenu {

void DeveloperMenu::Initialize(const Shared<DeveloperMenuPage>& root, const Shared<DeveloperMenuPage>& settings) {
  ActiveContextTracker::SetInstance(MakeShared<ActiveContextTracker>());
  _rootPage = root;
  // There is an active page from the start, so it can be asked for before anything was opened.
  _activePage = root;
  _settingsPage = settings;
  _settingsPage->SetParent(root);
}

void DeveloperMenu::Open(const Shared<DeveloperMenuPage>& page) {
  _activePage = page;
  page->Open();
  page->RebuildIfNeeded();
}

void DeveloperMenu::Update() {
  if (_activePage) _activePage->RebuildIfNeeded();
}

ON_RESET(Game, [] { ActiveContextTracker::SetInstance(nullptr); })

}  // namespace Corvane::DeveloperMenu
