#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "game/serialization/PopUpRecords.h"

namespace Corvane::Enterprise {

class BackendConfigurationManager;
class IAppSession;
class IPreferences;
class PopUp;
struct CommonBackendConfiguration;

/// Decides whether a pop-up may come now, by the rules for all of them and by its own, and counts those that came.
class PopUpManager : public SharedObject {
 public:
  /// The rules serve while the remote configuration has none; without them the built-in ones do.
  PopUpManager(const Shared<BackendConfigurationManager>& backendConfigurationManager, Shared<IAppSession> appSession,
               Shared<IPreferences> preferences, const List<Ref<PopUp>>& popups,
               Shared<MasterPopUpBEConfig> config = nullptr);

  /// On the way between the two states of these names. The reason of a refusal is added to the text.
  bool CanShow(Ref<PopUp> popUp, const Text& from, const Text& to, std::string& failReason) const;
  bool CanPrepare(Ref<PopUp> popUp) const;

  void OnPopUpOpened(Ref<PopUp> popUp);
  void OnPopUpClosed(Ref<PopUp> popUp);

  /// Within it only the number of pop-ups is limited, afterwards only the time between them.
  bool IsStartSessionTimeWindow() const;
  bool IsMidSessionCooldownActive() const;

 private:
  static constexpr const char* PrefKey = "PopUpManager::PopUpPrefs";

  bool CanShowAny(std::string& failReason) const;
  List<Text> ListNameAndGroups(const Text& stateName) const;
  void OnNewSession();
  void UpdateGridData(const Shared<CommonBackendConfiguration>& configuration);
  static Shared<PopUpBEConfig> FindRules(const List<Shared<PopUpBEConfig>>& all, const Text& id);
  void Save() const;

  Shared<IAppSession> _appSession;
  Shared<IPreferences> _preferences;
  List<Ref<PopUp>> _popups;
  Shared<MasterPopUpBEConfig> _defaultConfig;
  Shared<MasterPopUpBEConfig> _config;
  MasterPopUpPrefs _prefs;
  Ref<PopUp> _current;
  bool _openedInStartSession = false;
};

}  // namespace Corvane::Enterprise
