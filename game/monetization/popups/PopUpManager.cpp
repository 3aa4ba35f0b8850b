/*
 * Applies the limits shared by all pop-ups before asking the one concerned for its own, and keeps
 * the shared counters in the preferences. Early in a session the number of openings is limited,
 * afterwards the time since the last close. Callers must report each opening and closing, since
 * the counters advance only by those calls. A new session clears the counters, and a new remote
 * configuration replaces both levels of rules.
 */
#include "game/monetization/popups/PopUpManager.h"

#include <algorithm>

#include "engine/core/WhileAlive.h"
#include "engine/json/Json.h"
#include "game/monetization/popups/PopUp.h"
#include "game/platform/backend/BackendConfigurationManager.h"
#include "game/platform/preferences/IPreferences.h"
#include "game/platform/timing/IAppSession.h"
#include "game/serialization/CommonBackendConfiguration.h"

namespace Corvane::Enterprise {

PopUpManager::PopUpManager(const Shared<BackendConfigurationManager>& backendConfigurationManager,
                           Shared<IAppSession> appSession, Shared<IPreferences> preferences,
                           const List<Ref<PopUp>>& popups, Shared<MasterPopUpBEConfig> config)
    : _appSession(appSession),
      _preferences(preferences),
      _popups(popups.Clone()),
      _defaultConfig(config ? config : MakeShared<MasterPopUpBEConfig>()),
      _config(_defaultConfig) {
  const auto stored = TryFromJson<Shared<MasterPopUpPrefs>>(preferences->GetString(PrefKey, "").ToString());
  if (stored) _prefs = *stored;
  // Comes before the two registrations, because their callbacks go through all pop-ups and may run
  // during the registration itself.
  for (const auto popUp : _popups) popUp->Init(appSession, preferences);

  appSession->RegisterAndTriggerOnNewSessionEvent(WhileAlive(this, [this](int) { OnNewSession(); }));
  backendConfigurationManager->RegisterAndTriggerConfigurationChanged<CommonBackendConfiguration>(
      this, &PopUpManager::UpdateGridData);
}

bool PopUpManager::CanShow(Ref<PopUp> popUp, const Text& from, const Text& to, std::string& failReason) const {
  return CanShowAny(failReason) && popUp->CanShow(ListNameAndGroups(from), ListNameAndGroups(to), failReason);
}

bool PopUpManager::CanPrepare(Ref<PopUp> popUp) const { return popUp->CanPrepare(); }

bool PopUpManager::CanShowAny(std::string& failReason) const {
  if (IsStartSessionTimeWindow()) {
    if (_prefs.OpenedPopUpCount < _config->StartSessionPopUpCountLimit) return true;
    return PopUp::Refuse(failReason, "popup-start-limit-reached");
  }
  if (_openedInStartSession && _config->MidSessionCooldownDurationSeconds > 0) return false;
  return !IsMidSessionCooldownActive() || PopUp::Refuse(failReason, "popup-mid-time-window-active");
}

bool PopUpManager::IsStartSessionTimeWindow() const {
  return _appSession->GetCurrentSessionRunningDuration().GetTotalSeconds() <
         _config->StartSessionTimeWindowDurationSeconds;
}

bool PopUpManager::IsMidSessionCooldownActive() const {
  const int cooldown = _config->MidSessionCooldownDurationSeconds;
  if (_current) return cooldown > 0;

  const TimeSpan closed = _prefs.MidSessionTimeWindowStartTime;
  if (closed == TimeSpan::Zero()) return false;
  // With a cooldown of 60 and a close at 100 s, this holds up to 160 s into the session. A close
  // within the start window counts too.
  return (_appSession->GetCurrentSessionRunningDuration() - closed).GetTotalSeconds() <= cooldown;
}

// Lets a transition rule name a state or its group: with "Shop" in the group "Menus" the result is
// "Shop", "Menus".
List<Text> PopUpManager::ListNameAndGroups(const Text& stateName) const {
  List<Text> names = {stateName};
  if (!_config->TransitionStateGroups) return names;

  for (const auto group : _config->TransitionStateGroups) {
    if (group && group->StateNames && group->StateNames.Contains(stateName)) names.Add(group->GroupName);
  }
  return names;
}

void PopUpManager::OnPopUpOpened(Ref<PopUp> popUp) {
  _current = popUp;
  popUp->OnPopUpShow();
  // Counts openings after the start window as well, though CanShowAny compares the count only
  // within it.
  ++_prefs.OpenedPopUpCount;
  _openedInStartSession = IsStartSessionTimeWindow();
  Save();
}

void PopUpManager::OnPopUpClosed(Ref<PopUp> popUp) {
  // Zero would mean that none has closed.
  _prefs.MidSessionTimeWindowStartTime = std::max(_appSession->GetCurrentSessionRunningDuration(), TimeSpan(1));
  Save();
  popUp->OnPopUpClose();
  _current = nullptr;
  _openedInStartSession = false;
}

void PopUpManager::OnNewSession() {
  // The close time is measured from the start of the session, so it would be wrong against the
  // clock of the next one.
  _prefs = {};
  Save();
  for (const auto popUp : _popups) popUp->ResetSessionParameters();
}

void PopUpManager::UpdateGridData(const Shared<CommonBackendConfiguration>& configuration) {
  const Shared<Ext> ext = configuration->Ext;
  // Falls back to the default limits rather than the last remote ones, so a configuration that
  // drops them also undoes them.
  _config = ext && ext->PopUpConfiguration ? ext->PopUpConfiguration : _defaultConfig;
  for (const auto popUp : _popups)
    popUp->UpdateGrid(ext && ext->PopUps ? FindRules(ext->PopUps, popUp->GetId()) : nullptr);
}

Shared<PopUpBEConfig> PopUpManager::FindRules(const List<Shared<PopUpBEConfig>>& all, const Text& id) {
  for (const auto rules : all) {
    // Matching by id also keeps a pop-up's id stable, since GetId reads it from the rules in
    // force.
    if (rules && rules->Id == id) return rules;
  }
  return nullptr;
}

void PopUpManager::Save() const { _preferences->Set(PrefKey, Text(ToJson(_prefs))); }

}  // namespace Corvane::Enterprise
