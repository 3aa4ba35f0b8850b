#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "game/platform/util/VersionUtils.h"
#include "game/serialization/PopUpRecords.h"

namespace Corvane::Enterprise {

class IAppSession;
class IPreferences;

/// One kind of pop-up: the rules for when it may come, and its counters, which outlast the run. A state of the game
/// that has one as its custom data is that pop-up.
class PopUp : public Asset {
 public:
  void Init(Shared<IAppSession> appSession, Shared<IPreferences> preferences);

  Text GetId() const { return GetConfig().Id; }
  /// The rules of the remote configuration; none goes back to the authored ones.
  void UpdateGrid(Shared<PopUpBEConfig> remoteConfig) { _remoteConfig = std::move(remoteConfig); }

  /// By its silences and caps. The reason of a refusal is added to the text.
  bool CanShow(std::string& failReason) const;
  /// Also by its transitions. Each side is the name of a state, and those of its groups.
  bool CanShow(const List<Text>& from, const List<Text>& to, std::string& failReason) const;
  /// Whether its content may be loaded already.
  bool CanPrepare() const;

  void OnPopUpShow();
  void OnPopUpClose();
  /// Forgets a close of another session.
  void ResetSessionParameters();

  /// Adds a reason, after "_" where there is one already. Always false.
  static bool Refuse(std::string& failReason, std::string_view reason);

 private:
  const PopUpBEConfig& GetConfig() const { return _remoteConfig ? *_remoteConfig : config; }
  const char* FindRefusal() const;
  const char* FindCap() const;
  bool IsFirstStartSilence() const;
  bool IsSessionSilence() const;
  bool IsTooSoonAfterClose(int seconds) const;
  static bool IsTransitionInRule(const List<Shared<PopUpTransition>>& rules, const List<Text>& from,
                                 const List<Text>& to);

  TimeSpan GetSessionTime() const;
  static DateTime GetToday();
  bool IsNewDay() const { return GetToday() != _prefs.LastShowDay.GetDate(); }
  bool IsNewVersion() const { return _prefs.LastShowAppVersion != VersionUtils::GetAppMajorAndMinor(); }
  std::string GetPrefKey() const { return "InternalPopUp." + GetId().ToString(); }
  void SavePrefs() const;

  PopUpBEConfig config;

  Shared<PopUpBEConfig> _remoteConfig;
  PopUpPrefs _prefs;
  Shared<IAppSession> _appSession;
  Shared<IPreferences> _preferences;

  FIELDS(Asset, config)
};

}  // namespace Corvane::Enterprise
