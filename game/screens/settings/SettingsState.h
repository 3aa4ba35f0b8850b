/*
 * Declares the settings screen as a set of lifecycle overrides, button handlers and references to
 * the scene objects they act on. The Show methods decide at entry what is visible, and the
 * handlers then change the page, a toggle or the saved data. The open page and the event
 * connections are the state that changes while the screen runs.
 */
#pragma once

#include "game/analytics/events/AppEvents.h"
#include "game/presentation/BaseState.h"

namespace Engine {
class Label;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class SecretFpsCounterToggle;
class SettingsPageButton;
class SettingsToggle;
class ToastManager;

/// The grown-ups' page, behind the parental gate: a list on the left, and one page at a time on the right.
class SettingsState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override { CloseDialog(); }

 private:
  using Link = SettingsSettingsClick::LinkTypeEnum;
  using Switch = SettingsSettingsChangeMusicAndSound::SettingsTypeEnum;

  void ShowRegionalItems();
  void ShowCertification();
  void ShowRemoteItems();
  // Sets both badges alike, so they can't disagree; used at entry and again at each change of the
  // pending state.
  void ShowSupportBadges(bool isPending);
  void OnSupportMessagePending(bool isPending);

  // Page and button belong together: pass both, or null for both to close the right pane. A page
  // without its button would fail, as the button is used whenever a page is set.
  void SetActivePage(Ref<SceneObject> page, Ref<SettingsPageButton> button);
  void OnOptionsButtonClicked();
  void OnHelpSupportButtonClicked() { SetActivePage(_helpSupportPage, _helpSupportButton); }
  void OnPrivoButtonClicked() { SetActivePage(_privoPage, _privoButton); }

  void ToggleMusicEnabled() { ToggleAudio(Switch::Music); }
  void ToggleSfxEnabled() { ToggleAudio(Switch::Sounds); }
  // Flips the given channel in the mixer, the saved data and the toggle, then posts the new
  // setting.
  void ToggleAudio(Switch which);
  void ToggleIbaEnabled();

  void OnResetWorldButtonClicked();
  // Runs only after the player accepts the question; by then the reset can't be cancelled.
  void ResetWorldConfirmed();
  // Static so that the cancel action can report its decision without holding on to this screen.
  static void PostResetDecision(const char* decision);

  static void OpenLink(Link link, const Text& url, const Text& nativePage = nullptr);
  void OnEulaButtonClicked();
  void OnPrivacyPolicyButtonClicked();
  void OnAboutUsLinkClicked();
  void OnContactUsLinkClicked();
  void OnPrivoSealClicked();
  void OnManageSubscriptionButtonClicked();
  void RestorePurchases();
  void OnFaqButtonClicked();
  void OnUidButtonPressed();

  // Of the Chinese stores.
  void OnPersonalInfoButtonClicked();
  void OnThirdPartyListButtonClicked();
  void OnPermissionManagementButtonClicked();
  void OnCleanUserDataButtonClicked();
  void OnFilingTextButtonClicked();

  Ref<ToastManager> _toastManager;
  Ref<SecretFpsCounterToggle> _secretFpsCounterToggle;
  Ref<SettingsPageButton> _optionsButton;
  Ref<SettingsPageButton> _helpSupportButton;
  Ref<SettingsPageButton> _privoButton;
  List<Ref<SceneObject>> _androidChinaOnlyItems;
  List<Ref<SceneObject>> _androidChinaHiddenItems;  // links without a page of the phone's can't be opened there
  Ref<SceneObject> _chinaCleanAccountButton;
  // Its height is what the footer and scroll view are raised by, so the text's size must be right
  // before ShowRegionalItems reads it.
  Ref<RectTransform> _filingTextRect;
  Ref<RectTransform> _scrollViewRect;
  Ref<RectTransform> _footerRect;
  Ref<SceneObject> _secondaryPaneBackground;
  Ref<SceneObject> _gameOptionsPage;
  Ref<SceneObject> _helpSupportPage;
  Ref<SceneObject> _privoPage;
  Ref<SettingsToggle> _musicToggle;
  Ref<SettingsToggle> _sfxToggle;
  Ref<SettingsToggle> _ibaToggle;
  Ref<SceneObject> _supportMessagePendingNotificationBadgePrimary;
  Ref<SceneObject> _supportMessagePendingNotificationBadgeSecondary;
  Ref<Label> _privoText;
  Ref<SceneObject> _manageSubscriptionButton;

  // Null while no page is open. It changes only in SetActivePage, together with _activePageButton.
  Ref<SceneObject> _activePage;
  Ref<SettingsPageButton> _activePageButton;
  // Made in OnEnter and dropped in OnExit.
  Connection _supportMessagePending;
  // Drops itself when it first fires, so that CloseDialog is called once for a reset.
  Connection _loadingShown;

  FIELDS(BaseState, _toastManager, _secretFpsCounterToggle, _optionsButton, _helpSupportButton, _privoButton,
         _androidChinaOnlyItems, _androidChinaHiddenItems, _chinaCleanAccountButton, _filingTextRect, _scrollViewRect,
         _footerRect, _secondaryPaneBackground, _gameOptionsPage, _helpSupportPage, _privoPage, _musicToggle,
         _sfxToggle, _ibaToggle, _supportMessagePendingNotificationBadgePrimary,
         _supportMessagePendingNotificationBadgeSecondary, _privoText, _manageSubscriptionButton)
};

}  // namespace Corvane::World
