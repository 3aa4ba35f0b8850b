#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "game/platform/preferences/IPreferences.h"

namespace Native {
class Service;
}

namespace Corvane::Enterprise {

/// One named collection of texts that the phone keeps. It is read whole when it is made, and every change is handed
/// to the phone at once. An absent key or value throws ArgumentNullError. Main thread only.
class Preferences : public IPreferences {
 public:
  explicit Preferences(std::string name);

  bool HasKey(const Text& key) const;
  void Remove(const Text& key) override;
  void Clear() override;
  /// Every change is with the phone already.
  void Save() override {}

  bool GetBool(const Text& key, bool defaultValue) const override;
  int GetInt(const Text& key, int defaultValue) const override;
  /// Also reads "1,000" and "5.0".
  int64_t GetLong(const Text& key, int64_t defaultValue) const override;
  Text GetString(const Text& key, const Text& defaultValue) const override;
  /// The phone keeps every collection twice. This is what the second one has under that key, where it differs; it lasts
  /// until the key is set.
  Text GetStringFromCopy(const Text& key) const;

  using IPreferences::Set;
  void Set(const Text& key, bool value) override;
  void Set(const Text& key, int value) override;
  void Set(const Text& key, const Text& value) override;
  void Set(const Text& key, DateTime value) override;

  /// Lets go of the phone; a change after it throws ObjectDisposedError.
  void Dispose() { _phoneStore = nullptr; }

 private:
  Native::Service& GetPhoneStore() const;

  std::string _name;
  OrderedMap<std::string, Text> _storedValues;
  Shared<Native::Service> _phoneStore;
};

}  // namespace Corvane::Enterprise
