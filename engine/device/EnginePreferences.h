#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// Small settings that outlast a run, in one file of the persistent folder. A key holds one value; asked for another
/// kind than it has, it answers the default. Changes are written by Save, at a pause and when the program closes.
class EnginePreferences {
 public:
  static int GetInt(std::string_view key, int defaultValue = 0);
  static float GetFloat(std::string_view key, float defaultValue = 0);
  static std::string GetString(std::string_view key, std::string_view defaultValue = {});

  static void SetInt(std::string_view key, int value);
  /// Throws ArgumentError unless the value is finite.
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);

  static bool HasKey(std::string_view key);
  static void Remove(std::string_view key);
  static void Clear();

  /// Waits for the disk. Throws FileError.
  static void Save();

  static void Reset();
};

}  // namespace Engine
