#pragma once

#include "engine/assets/Asset.h"
#include "game/platform/util/VersionUtils.h"
#include "game/serialization/MasterPopupRecords.h"

namespace Corvane::Enterprise {

class IAppSession;
class IAppTiming;
class IPreferences;

/// Base of pop-ups that are ruled by sessions, active days and caps. The game's own pop-ups are PopUps instead.
class MasterPopup : public Asset {
 public:
  using StateGroups = List<Shared<StateGroup>>;

  Shared<MasterPopupConfiguration> GetConfiguration() const { return _masterPopupConfiguration; }

  /// Reads its history; one that can't be read starts anew. Throws without an id.
  void Init(const IPreferences& preferences);
  /// Begins the counts of a new day or version. Saves nothing.
  void CheckAndSetConfigurationDefaults();

  bool ArePopupSessionConditionsSatisfied(const IAppSession& appSession, const IAppTiming& appTiming) const;
  bool ArePopupConditionsSatisfied(const IAppSession& appSession, const IAppTiming& appTiming) const;
  /// Without an allowed transition, never.
  bool CanOpenOnTransition(const Text& fromStateName, const Text& toStateName, const StateGroups& stateGroups) const;

  void OnOpen(const IAppSession& appSession, const IAppTiming& appTiming, IPreferences& preferences);
  void OnClose(const IAppTiming& appTiming, IPreferences& preferences);
  /// In memory only.
  void ResetPreferences() { _masterPopupData = {}; }

  /// That of its last showing.
  Text GetTestGroupId() const { return _masterPopupData._lastShowTestGroupId; }
  bool IsDifferentTestGroupId(const Text& newTestGroupId) const { return GetTestGroupId() != newTestGroupId; }
  std::string GetPrefKey() const { return "InternalMasterPopUp." + _masterPopupConfiguration->_id.ToString(); }
  bool IsNewDay() const;
  bool IsNewVersion() const { return _masterPopupData._lastShowAppVersion != VersionUtils::GetAppMajorAndMinor(); }

 protected:
  MasterPopup() = default;

 private:
  static bool IsTransitionAvailable(const Text& fromStateName, const Text& toStateName,
                                    const List<Shared<MasterPopupTransition>>& transitions,
                                    const StateGroups& stateGroups);
  static bool IsStatePartOfGroup(const Text& stateName, const Text& groupName, const StateGroups& stateGroups);
  void Save(IPreferences& preferences) const;

  Shared<MasterPopupConfiguration> _masterPopupConfiguration;

  MasterPopupData _masterPopupData;

  FIELDS(Asset, _masterPopupConfiguration)
};

/// An application's master pop-ups, and the rules for all of them together.
class MasterPopupManagerConfiguration : public Asset {
 public:
  Shared<MasterPopupManagerBackendConfiguration> _masterPopupManagerBackendConfiguration;
  List<Ref<MasterPopup>> _availableMasterPopups;

  bool TryGetMasterPopupById(const Text& popupId, Ref<MasterPopup>& masterPopup) const;

  FIELDS(Asset, _masterPopupManagerBackendConfiguration, _availableMasterPopups)
};

}  // namespace Corvane::Enterprise
