/*
 * Joins the pages to the view. Every way to a page ends in Open, which shows the view, makes the
 * page the active one and has it rendered. Created makes the object that all the rest relies on,
 * and Initialize must follow before a page is opened or closed. Update keeps the open page current
 * and leaves it once it can't be built any more.
 */
#include "game/devmenu/framework/DeveloperMenuComponent.h"

#include "engine/core/Format.h"
#include "game/devmenu/framework/DeveloperMenuSettingsPage.h"
#include "game/devmenu/framework/DeveloperMenuUiComponent.h"
#include "game/devmenu/framework/DeveloperMenuUiElementSettings.h"
#include "game/devmenu/framework/FloatingText.h"

namespace Corvane::DeveloperMenu {

void DeveloperMenuComponent::Created() {
  _instance = this;
  _developerMenu = MakeShared<DeveloperMenu>();
  const Ref<DeveloperMenuUiComponent> ui = _developerMenuUiComponent;
  ui->OnCloseButtonPressedCallback.Add(this, &DeveloperMenuComponent::Close).Keep();
  ui->OnPreviousPageButtonPressedCallback.Add(this, &DeveloperMenuComponent::OpenPreviousPage).Keep();
  ui->OnSettingsButtonPressedCallback.Add(this, &DeveloperMenuComponent::OpenSettings).Keep();
  // Under a parent, how long the menu lives is left to that parent.
  if (!GetTransform()->GetParent()) GetOwner()->KeepAcrossScenes();
  SetVisible(false);
}

void DeveloperMenuComponent::Initialize(const Shared<DeveloperMenuPage>& root) {
  _developerMenu->Initialize(root, MakeShared<DeveloperMenuSettingsPage>("Settings", "developer-menu-settings"));
  // Hands the opacity that the settings page keeps to the view.
  SetOpacity(GetOpacity());
}

void DeveloperMenuComponent::Open(const Shared<DeveloperMenuPage>& page) {
  SetVisible(true);
  // The page is opened and rebuilt before the view renders it.
  _developerMenu->Open(page);
  _developerMenuUiComponent->Render(page);
  Log("Open page '" + page->GetName() + "'");
}

void DeveloperMenuComponent::OpenActiveOrRoot() {
  if (GetActivePage()->CanBuild()) return OpenActive();
  OpenRoot();
}

void DeveloperMenuComponent::OpenSettings() {
  const Shared<DeveloperMenuPage> settings = _developerMenu->GetSettingsPage();
  // Going back from the settings leads to the page they were called from. Without the check, a
  // second press of the button would make the settings their own parent, and going back would
  // never leave them.
  if (GetActivePage() != settings) settings->SetParent(GetActivePage());
  Open(settings);
}

void DeveloperMenuComponent::OpenPreviousPage() {
  const Shared<DeveloperMenuPage> parent = GetActivePage()->GetParent();
  // A page without a parent has nowhere to go back to and stays open.
  if (!parent) return;
  GetActivePage()->Close();
  Open(parent);
}

void DeveloperMenuComponent::Close() {
  SetVisible(false);
  // The page remains the active one, which is how OpenActiveOrRoot finds it again.
  GetActivePage()->Close();
}

bool DeveloperMenuComponent::GetVisible() const { return _developerMenuUiComponent->GetOwner()->IsActive(); }

void DeveloperMenuComponent::SetVisible(bool visible) {
  Log(Format("SetVisible: {0}", visible));
  _developerMenuUiComponent->GetOwner()->SetActive(visible);
}

void DeveloperMenuComponent::Update() {
  if (GetVisible() && GetActivePage()) {
    _developerMenu->Update();
    // Moves up one level a frame: if the parent can't be built either, the next frame goes on from
    // there. The line below asks for the active page anew, so it updates the parent and not the
    // page that was left.
    if (!GetActivePage()->CanBuild()) Open(GetActivePage()->GetParent());
    if (const auto page = GetActivePage().As<IDeveloperMenuUpdate>()) page->Update();
  }
  // Outside the condition, so that messages run on while the menu is hidden.
  _developerMenuFloatingTextComponent->UpdateFloatingText();
}

void DeveloperMenuComponent::SetContext(const std::string& id, const Shared<SharedObject>& context) {
  // The tracker is made by Initialize, so contexts can be set only after it.
  ActiveContextTracker::Instance()->Register(id, context);
}

float DeveloperMenuComponent::GetOpacity() const { return DeveloperMenuSettingsPage::GetOpacity(); }

void DeveloperMenuComponent::SetOpacity(float opacity) {
  // The view gets the value that the settings page returns, which may differ from the one asked
  // for.
  _developerMenuUiComponent->GetSettingsUi()->SetOpacity(DeveloperMenuSettingsPage::SetOpacity(opacity));
}

REGISTER(DeveloperMenuComponent)

}  // namespace Corvane::DeveloperMenu
