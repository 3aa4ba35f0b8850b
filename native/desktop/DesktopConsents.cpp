/*
 * Stands in for the phone's permission dialogs and its consent form. A request goes through
 * Decide, which takes the answer from the settings or asks in a dialog; the answer is stored in
 * the phone's Memory, and a message tells the game. Later questions are answered from Memory
 * through Recall, so the store has to be written before the message is sent.
 */
#include "native/desktop/DesktopConsents.h"

#include "engine/json/JsonValue.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneDialog.h"

namespace Native {

DesktopConsents::DesktopConsents(DesktopPhone& phone) : _phone(phone) {
  Service& permissions = phone.Provide("getPermissions");
  const auto request = [this](const Text& id, bool /*explains*/, bool offersFix) { RequestPermission(*id, offersFix); };
  permissions.Define("requestOptionalPermission", request);
  permissions.Define("requestCrucialPermission", request);
  permissions.Define("requestPermissionViaSystemSettings", [this](const Text& id) { RequestPermission(*id, true); });
  permissions.Define("getPermissionState", [this](const Text& id) -> int { return GetPermissionNumber(*id); });

  Service& compliance = phone.Provide("getComplianceManagerWrapper");
  compliance.Define("collectUserCompliancePreferences", [this] { CollectConsent(_phone.Settings.Consent); });
  compliance.DefineConstant("canShowCompliancePreferencesSettings", true);
  compliance.Define("showCompliancePreferencesSettings", [this] { CollectConsent(Answer::Ask); });
  compliance.Define("isCompliant", [this](const Text& /*check*/, const Text& /*id*/) { return MayRecordPlay(); });

  // Invites the game to collect consent only while no answer is remembered; a parent's No counts
  // as one.
  _gameReady = phone.OnGameReady.Add([this] {
    if (Recall("consent") == Answer::Ask) _phone.Send("_OnCompliancePreferenceCollectionReady");
  });
}

// The texts are taken by value, since the coroutine may outlive the caller's strings. A dialog
// yields Yes or No; Never can come from a setting alone.
Task<Answer> DesktopConsents::Decide(Answer setting, std::string title, std::string question) {
  if (setting != Answer::Ask) co_return setting;
  const Task<bool> dialog = PhoneDialog::Ask(_phone.Translate(title), _phone.Translate(question));
  co_return co_await dialog ? Answer::Yes : Answer::No;
}

Answer DesktopConsents::Recall(const std::string& key) const {
  // A stored text that names no Answer counts as not asked yet.
  return ParseEnum<Answer>(_phone.Memory.Get(key).ToString()).value_or(Answer::Ask);
}

DesktopConsents::PermissionNumber DesktopConsents::GetPermissionNumber(const std::string& id) const {
  const Answer said = Recall("permission." + id);
  if (said == Answer::Yes) return Granted;
  // A No still gives MayBeAsked, so the next request asks again; Never is what blocks.
  return said == Answer::Never ? Blocked : MayBeAsked;
}

Task<> DesktopConsents::RequestPermission(std::string id, bool asksAgainWhenBlocked) {
  const PermissionNumber before = GetPermissionNumber(id);
  // A permission that is granted, or blocked without leave to ask again, skips the question, but
  // the game still gets its result below.
  if (before == MayBeAsked || (before == Blocked && asksAgainWhenBlocked)) {
    const Task<Answer> decision = Decide(_phone.Settings.Permissions.GetOrDefault(id), id, "May the game use this?");
    const Answer answer = co_await decision;
    _phone.Memory.Set("permission." + id, ToString(answer));
  }

  JsonValue result = JsonValue::MakeObject();
  // Reads the number back from Memory, so it holds the new answer: after a Yes for "Microphone",
  // that name goes out with 1.
  result.Set(id, static_cast<int>(GetPermissionNumber(id)));
  _phone.Send("_OnPermissionRequestResult", result.ToText());
}

Task<> DesktopConsents::CollectConsent(Answer setting) {
  Task<Answer> decision =
      Decide(setting, "For parents", "May the game record how it is played, so that it can get better?");
  const Answer answer = co_await decision;
  // Stored first, so that a game which calls isCompliant on the message gets the new answer.
  _phone.Memory.Set("consent", ToString(answer));
  _phone.Send("_OnUserCompliancePreferencesCollected");
}

}  // namespace Native
