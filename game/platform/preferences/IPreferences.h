#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Values by key that outlast the run. A key that is missing, or whose value isn't of the type that is asked for,
/// reads as the caller's default.
class IPreferences {
 public:
  virtual ~IPreferences() = default;

  virtual void Remove(const Text& key) = 0;
  virtual void Clear() = 0;
  virtual void Save() = 0;

  virtual bool GetBool(const Text& key, bool defaultValue) const = 0;
  virtual int GetInt(const Text& key, int defaultValue) const = 0;
  virtual int64_t GetLong(const Text& key, int64_t defaultValue) const = 0;
  virtual Text GetString(const Text& key, const Text& defaultValue) const = 0;
  DateTime GetDateTime(const Text& key, DateTime defaultValue) const;
  TimeSpan GetTimespan(const Text& key, TimeSpan defaultValue) const;

  virtual void Set(const Text& key, bool value) = 0;
  virtual void Set(const Text& key, int value) = 0;
  virtual void Set(const Text& key, const Text& value) = 0;
  virtual void Set(const Text& key, DateTime value) = 0;
  /// Without it a literal would be stored as "True".
  void Set(const Text& key, const char* value) { Set(key, Text(value)); }
  void Set(const Text& key, int64_t value);
  void Set(const Text& key, TimeSpan value) { Set(key, value.GetTicks()); }
};

}  // namespace Corvane::Enterprise
