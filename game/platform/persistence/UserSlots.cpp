/*
 * Keeps several records side by side in one collection of preferences, each under its slot's id as
 * the key, next to a JSON list of the ids and the id in use. The constructor loads the list and
 * the current id into memory; reads and writes of a record then go to the current id, and a
 * changed list is written back whole.
 */
#include "game/platform/persistence/UserSlots.h"

#include <algorithm>

#include "engine/json/Json.h"

namespace Corvane::Enterprise {
namespace {

constexpr const char* CurrentUserIdKey = "PersistenceManager::CurrentUserId";
constexpr const char* UnreadableRecordKeyPrefix = "PersistenceManager::Unreadable.";

/// A slot's id is its key, so it must differ from all of the manager's own.
bool IsFitAsSlotId(std::string_view id) {
  constexpr size_t LongestId = 32;
  const bool isAscii = std::ranges::all_of(id, [](unsigned char letter) { return letter < 0x80; });
  // all_of also holds for an empty id, hence the separate test; an ASCII id of 32 letters passes,
  // one of 33 does not.
  return !id.empty() && id.size() <= LongestId && isAscii && !id.starts_with("PersistenceManager");
}

}  // namespace

UserSlots::UserSlots(Shared<IPreferences> preferences)
    : _preferences(std::move(preferences)),
      _currentId(*_preferences->GetString(CurrentUserIdKey, SingleSlotId)),
      _availableIds(ParseIds(_preferences->GetString(AvailableUserIdsKey, nullptr))) {}

List<std::string> UserSlots::ParseIds(const Text& json) {
  List<std::string> ids;
  const auto stored = TryFromJson<List<std::string>>(json.OrEmpty());
  if (!stored) return ids;

  for (const std::string& id : stored) {
    // The first of several equal ids keeps its place: ["0","a","0"] gives "0", "a".
    if (!ids.Contains(id)) ids.Add(id);
  }
  return ids;
}

void UserSlots::Select(const std::string& id) {
  if (id == _currentId) return;
  _preferences->Set(CurrentUserIdKey, Text(id));
  _currentId = id;
}

void UserSlots::EnsureSingleSlot() {
  _currentId = SingleSlotId;
  if (_availableIds.Count() == 1 && _availableIds.First() == SingleSlotId) return;

  _availableIds = {SingleSlotId};
  _preferences->Set(CurrentUserIdKey, SingleSlotId);
  SaveIds();
}

bool UserSlots::TryAdd(const Text& id, const std::string& record) {
  if (!IsFitAsSlotId(id.OrEmpty()) || _availableIds.Contains(*id)) return false;

  _availableIds.Add(*id);
  // SaveIds ends with Save, so the record needs no Save of its own here.
  _preferences->Set(id, Text(record));
  SaveIds();
  return true;
}

std::string UserSlots::ReadCurrent() const { return *_preferences->GetString(_currentId, ""); }

void UserSlots::WriteCurrent(const std::string& record) {
  _preferences->Set(_currentId, Text(record));
  _preferences->Save();
}

// For slot "0" the copy lands under "PersistenceManager::Unreadable.0", a key that TryAdd refuses
// as an id; a second call replaces the first copy.
void UserSlots::SetCurrentAside() { _preferences->Set(UnreadableRecordKeyPrefix + _currentId, Text(ReadCurrent())); }

void UserSlots::SaveIds() {
  _preferences->Set(AvailableUserIdsKey, Text(ToJson(_availableIds)));
  _preferences->Save();
}

}  // namespace Corvane::Enterprise
