#pragma once

#include <string>

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "game/platform/preferences/IPreferences.h"

namespace Corvane::Enterprise {

/// The users' records as texts in one collection of preferences: which slots there are, and which is in use.
class UserSlots {
 public:
  static constexpr const char* SingleSlotId = "0";
  static constexpr const char* AvailableUserIdsKey = "PersistenceManager::AvailableUserIds";

  explicit UserSlots(Shared<IPreferences> preferences);

  /// None for what is no JSON array of texts.
  static List<std::string> ParseIds(const Text& json);

  const std::string& GetCurrentId() const { return _currentId; }
  /// For this run only.
  void SetCurrentId(std::string id) { _currentId = std::move(id); }
  /// Also for the runs to come.
  void Select(const std::string& id);
  /// Forgets the other slots; their records stay where they are.
  void EnsureSingleSlot();

  /// False, and no change, for an id that is taken or unfit as a key.
  bool TryAdd(const Text& id, const std::string& record);

  /// Empty when there is none.
  std::string ReadCurrent() const;
  void WriteCurrent(const std::string& record);
  /// Keeps a copy of what is stored in the current slot, where no save overwrites it.
  void SetCurrentAside();

 private:
  void SaveIds();

  Shared<IPreferences> _preferences;
  std::string _currentId;
  List<std::string> _availableIds;
};

}  // namespace Corvane::Enterprise
