/*
 * Runs the settings screen: entering it hides the pages, brings the toggles in line with the
 * current audio state, and shows or hides items by store group, certification links and backend
 * configuration. Page buttons go through SetActivePage, which keeps one page and its button active
 * together. The audio and ad toggles write to the saved user data at once, while a world reset
 * passes through a question popup and then a loading dialog before this screen closes. The support
 * connection made in OnEnter lasts until OnExit.
 */
#include "game/screens/settings/SettingsState.h"

#include "engine/core/WhileAlive.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/GameBackendConfigurationManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/PlayTime.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/compliance/UserSupportManager.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/platform/plugins/Publishing.h"
#include "game/platform/urls/UrlManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/presentation/dialogs/PopupStateData.h"
#include "game/screens/dialogs/LoadingState.h"
#include "game/screens/settings/SettingsControls.h"
#include "game/screens/settings/Toast.h"
#include "game/screens/worldmap/WorldMapState.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void SettingsState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  // No page is selected at entry, so the background of the right pane is hidden with the pages;
  // the first page button brings it back through SetActivePage.
  for (const auto& each : {_gameOptionsPage, _helpSupportPage, _privoPage, _secondaryPaneBackground})
    each->SetActive(false);

  // The toggles show what the audio manager has in force, the same source that ToggleAudio reads
  // before it flips a switch.
  const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
  _musicToggle->SetChecked(audio->GetMusicEnabled(), /*animated=*/false);
  _sfxToggle->SetChecked(audio->GetSfxEnabled(), /*animated=*/false);
  ShowRegionalItems();
  ShowCertification();
  ShowRemoteItems();

  const Shared<UserSupportManager> support = ManagerSystem::Instance()->GetUserSupportManager();
  _supportMessagePending = support->OnSupportMessagePending.Add(this, &SettingsState::OnSupportMessagePending);
  // The event brings later changes; a message that was already pending before this screen opened
  // is picked up by asking once here.
  ShowSupportBadges(support->IsMessagePending());
}

void SettingsState::ShowRegionalItems() {
  const StoreGroup group = Publishing::GetGroup();
  const bool isChinaAndroid = group == StoreGroup::ChinaAndroid;
  // The two lists are opposites: on ChinaAndroid the first is shown and the second hidden, and in
  // every other group it is the reverse.
  for (const Ref<SceneObject> item : _androidChinaOnlyItems) item->SetActive(isChinaAndroid);
  for (const Ref<SceneObject> item : _androidChinaHiddenItems) item->SetActive(!isChinaAndroid);
  _chinaCleanAccountButton->SetActive(isChinaAndroid || group == StoreGroup::ChinaAppStore);

  _filingTextRect->GetOwner()->SetActive(Publishing::IsChina());
  if (!Publishing::IsChina()) return;
  // The footer and the lower edge of the scroll view both move up by the height of the filing
  // text, to make room for it. With a text 40 high, a footer at y = 10 goes to 50 and an offset
  // minimum of 100 becomes 140.
  const Vector2 raise(0, _filingTextRect->GetSize().y);
  _footerRect->SetAnchoredPosition(_footerRect->GetAnchoredPosition() + raise);
  _scrollViewRect->SetOffsetMin(_scrollViewRect->GetOffsetMin() + raise);
}

void SettingsState::ShowCertification() {
  const Shared<UrlManager> urls = ManagerSystem::Instance()->GetUrlManager();
  // COPPA goes before GDPR: with both links set, the key is "common.gdpr.privo-coppa". With
  // neither, the key is null, which hides the button and leaves the text as it was.
  const char* key = !urls->GetPrivoCoppa().IsNullOrEmpty()  ? "common.gdpr.privo-coppa"
                    : !urls->GetPrivoGdpr().IsNullOrEmpty() ? "common.settings.privo_certified.gdpr"
                                                            : nullptr;
  // Its seal leads to the web, which that store's edition doesn't open.
  _privoButton->GetOwner()->SetActive(key && Publishing::GetGroup() != StoreGroup::ChinaAndroid);
  if (key) RichTextExtensions::SetLocalizedText(_privoText, Localizer::GetText(key));
}

void SettingsState::ShowRemoteItems() {
  const auto game =
      ManagerSystem::Instance()->GetGameBackendConfigurationManager()->GetBackendConfiguration()->_configQ;
  // Either part of the configuration may be absent; that counts as switched off and hides its
  // item.
  const auto subscription = game->_manageSubscriptionButtonConfiguration;
  _manageSubscriptionButton->SetActive(subscription && subscription->_manageSubscriptionButtonEnabled);

  const auto recommendation = game->_personalizedRecommendationConfiguration;
  const bool offersIba = recommendation && recommendation->_enablePersonalizedRecommendationConfiguration;
  _ibaToggle->GetOwner()->SetActive(offersIba);
  // The saved choice is read only when the toggle is offered; a hidden toggle keeps whatever state
  // it had.
  if (offersIba) _ibaToggle->SetChecked(Current::UserData()->IsInterestBasedAdsEnabled, /*animated=*/false);
}

void SettingsState::ShowSupportBadges(bool isPending) {
  _supportMessagePendingNotificationBadgePrimary->SetActive(isPending);
  _supportMessagePendingNotificationBadgeSecondary->SetActive(isPending);
}

void SettingsState::OnSupportMessagePending(bool isPending) {
  ShowSupportBadges(isPending);
  // The flag is cleared only once nothing is pending, so the next message starts with it unset.
  // While a message is pending it is left alone.
  if (!isPending) Current::UserData()->DidShowUserSupportMessagePendingPopup = false;
}

// Parental mode ends at every transition out, but the open page is put away only if the state is
// about to be destroyed. Otherwise the page stays selected for the return.
void SettingsState::OnTransitionOutStarted() {
  ManagerSystem::Instance()->GetParentalGateManager()->ExitParentalMode();
  if (WillStateBeDestroyed()) SetActivePage(nullptr, nullptr);
}

void SettingsState::OnExit() {
  BaseState::OnExit();
  _supportMessagePending.Disconnect();
}

void SettingsState::SetActivePage(Ref<SceneObject> page, Ref<SettingsPageButton> button) {
  // A click on the button of the open page changes nothing; it doesn't close the page.
  if (page == _activePage) return;

  // Works on whatever page the members hold at the moment of the call. It therefore has to run
  // with false before they are reassigned and with true afterwards. With no page it does nothing,
  // which covers the first selection and the call with two nulls.
  const auto show = [this](bool isShown) {
    if (!_activePage) return;
    _activePage->SetActive(isShown);
    _activePageButton->SetIsActive(isShown);
  };
  show(false);
  _activePage = page;
  _activePageButton = button;
  show(true);
  _secondaryPaneBackground->SetActive(page != nullptr);
}

void SettingsState::OnOptionsButtonClicked() {
  SetActivePage(_gameOptionsPage, _optionsButton);
  // Runs at every click, also when the options page is already open and SetActivePage has returned
  // early.
  _secretFpsCounterToggle->TryToggleFpsCounter();
}

// Flips one channel and carries the other over. Comparing with isMusic does both: for Music with
// music on and effects on, music is true != true, so off, and effects is true == true, so still
// on. For Sounds, isMusic is false, so music keeps its value and effects is inverted.
void SettingsState::ToggleAudio(Switch which) {
  using Change = SettingsSettingsChangeMusicAndSound;
  const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
  const bool isMusic = which == Switch::Music;
  const bool music = audio->GetMusicEnabled() != isMusic;
  const bool effects = audio->GetSfxEnabled() == isMusic;
  const bool isOn = isMusic ? music : effects;

  // The snapshot covers both channels at once, so the untouched one has to be passed with its
  // present value.
  audio->SetMixerSnapshot(music, effects, /*transitionTime=*/0.3f);
  (isMusic ? Current::UserData()->IsMusicEnabled : Current::UserData()->IsSfxEnabled) = isOn;
  (isMusic ? _musicToggle : _sfxToggle)->SetChecked(isOn, /*animated=*/false);
  Change::Create(which, isOn ? Change::NewSettingEnum::On : Change::NewSettingEnum::Off).Post();
}

// The saved value is the source here: it is flipped first, and the toggle then shows what was
// stored.
void SettingsState::ToggleIbaEnabled() {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  saved->IsInterestBasedAdsEnabled = !saved->IsInterestBasedAdsEnabled;
  _ibaToggle->SetChecked(saved->IsInterestBasedAdsEnabled, /*animated=*/false);
}

void SettingsState::OnResetWorldButtonClicked() {
  const auto question = MakeShared<PopupStateData>();
  question->DescriptionText = Localizer::GetText("settings.game_options.reset_world.description");
  question->AcceptButtonText = Localizer::GetText("settings.game_options.reset_world.button");
  question->AcceptAction = WhileAlive(this, &SettingsState::ResetWorldConfirmed);
  // Needs no WhileAlive, since it captures nothing and calls a static function; the accept action
  // is bound to this screen and does.
  question->CancelAction = [] { PostResetDecision("cancel"); };
  QueueStateChange(SceneSM::Dialog4::PopupState, question);
}

void SettingsState::ResetWorldConfirmed() {
  PostResetDecision("confirm");
  ManagerSystem::Instance()->GetPersistentDataManager()->ResetWorldData();
  const auto map = GetBaseScreen().As<WorldMapState>();
  // The screen at the bottom need not be the world map; the cast then gives null and there is no
  // map to bring up to date.
  if (map) map->AfterWorldReset();

  const auto loading = MakeShared<LoadingStateData>();
  loading->LoadingText = Localizer::GetText("settings.game_options.resetting");
  loading->LoadingDoneText = Localizer::GetText("settings.game_options.world_reset");
  // ResetWorldData has been called before the dialog is queued, so these durations don't measure
  // its progress. The two texts stand for 1.5 each, 3 in all.
  loading->LoadingDuration = 1.5f;
  loading->LoadingDoneDuration = 1.5f;
  // Once: the loading dialog comes to the front again when the question above it has closed.
  _loadingShown = loading->OnTransitionInCompleted.Add(this, [this] {
    _loadingShown.Disconnect();
    // Settings closes only after the loading dialog has finished coming in, not as soon as the
    // dialog is queued.
    CloseDialog();
  });
  QueueStateChange(SceneSM::Dialog2::LoadingState, loading);
}

void SettingsState::PostResetDecision(const char* decision) {
  SettingsResetDecision::Create(GetTimeSinceFirstStartAppMs(), decision).Post();
}

// Holds the handlers that buttons call. ToggleAudio is reached through its two wrappers, which
// supply the switch, and ResetWorldConfirmed only through the accept action of the question.
REGISTER(SettingsState, &SettingsState::OnOptionsButtonClicked, &SettingsState::OnHelpSupportButtonClicked,
         &SettingsState::OnPrivoButtonClicked, &SettingsState::ToggleMusicEnabled, &SettingsState::ToggleSfxEnabled,
         &SettingsState::ToggleIbaEnabled, &SettingsState::RestorePurchases, &SettingsState::OnResetWorldButtonClicked,
         &SettingsState::OnManageSubscriptionButtonClicked, &SettingsState::OnAboutUsLinkClicked,
         &SettingsState::OnContactUsLinkClicked, &SettingsState::OnEulaButtonClicked,
         &SettingsState::OnPrivacyPolicyButtonClicked, &SettingsState::OnPrivoSealClicked,
         &SettingsState::OnFaqButtonClicked, &SettingsState::OnUidButtonPressed,
         &SettingsState::OnPersonalInfoButtonClicked, &SettingsState::OnThirdPartyListButtonClicked,
         &SettingsState::OnPermissionManagementButtonClicked, &SettingsState::OnCleanUserDataButtonClicked,
         &SettingsState::OnFilingTextButtonClicked)

}  // namespace Corvane::World
