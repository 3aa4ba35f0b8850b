#pragma once

#include "game/data/remote/BackendConfiguration.h"

namespace Corvane::World {

struct DiskSavedUserData;

/// Short ways to the player's data and to the remote configuration in force. Ask at every use: the latter is replaced.
class Current {
 public:
  static Shared<DiskSavedUserData> UserData();
  static void SaveUserData();
  /// False while the disk is too full for what a save would replace.
  static bool CanSaveUserData();

  /// `Section(&ConfigQ::_iapConfiguration)`. Never none: the authored one serves for a missing one.
  template <class T>
  static Shared<T> Section(Shared<T> ConfigQ::*member) {
    for (const Shared<ConfigQ>& sections : {Sections(), AuthoredSections()}) {
      if (sections && (*sections).*member) return (*sections).*member;
    }
    return MakeShared<T>();
  }
  /// Never none: without that section nothing is scheduled.
  static Shared<LiveOpsConfiguration> LiveOps();
  static Shared<ConfigQ> AuthoredSections();

 private:
  static Shared<ConfigQ> Sections();
};

/// What is there of a list from outside, which may be absent and may have holes.
template <class T>
List<T> PresentItems(const ReadOnlyList<T>& list) {
  List<T> present = list ? list.Clone() : List<T>();
  present.RemoveAll([](const T& item) { return !item; });
  return present;
}

}  // namespace Corvane::World
