#pragma once

#include "game/platform/preferences/IPreferences.h"

namespace Corvane::Enterprise {

/// The framework's preferences in the engine's own store. Flags and small integers are the engine's integers there,
/// and a local time comes back as UTC.
class ExtendedEnginePreferences : public IPreferences {
 public:
  bool HasKey(const Text& key) const;
  void Remove(const Text& key) override;
  void Clear() override;
  void Save() override;

  bool GetBool(const Text& key, bool defaultValue) const override;
  int GetInt(const Text& key, int defaultValue) const override;
  int64_t GetLong(const Text& key, int64_t defaultValue) const override;
  Text GetString(const Text& key, const Text& defaultValue) const override;

  using IPreferences::Set;
  void Set(const Text& key, bool value) override;
  void Set(const Text& key, int value) override;
  void Set(const Text& key, const Text& value) override;
  void Set(const Text& key, DateTime value) override;
};

}  // namespace Corvane::Enterprise
