#pragma once

#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The settings that are fixed when the game is built.
struct BuildConfig {
  /// Also names the collection of preferences that holds the saved game.
  static constexpr const char* ApplicationIdentifier = "com.corvane.klwworld";
  /// Saved games are migrated by it.
  static constexpr const char* Version = "1.4.0";
  /// Holds the icons of promoted applications.
  static constexpr const char* PromoContentServer = "https://content.corvane.example";

  static constexpr const char* ProductName = "KLW World";
  static constexpr const char* MakerName = "Corvane";
  /// Where the Chinese edition is filed.
  static constexpr const char* FilingRegistryUrl = "https://filing.registry.example";
  // The hosts of the legal and support pages: the games' site, its Chinese edition, a publisher's, and the maker's.
  static constexpr const char* FamilyHost = "games.corvane.example";
  static constexpr const char* ChinaHost = "china.corvane.example";
  static constexpr const char* LunarisHost = "www.lunaris.example";
  static constexpr const char* MakerHost = "www.corvane.example";
  /// Gets the logs and crash reports that a user chooses to send.
  static constexpr const char* SupportEmail = "support@corvane.example";

  static constexpr bool IsProd = false;
  static constexpr bool IsDevel = false;
  static constexpr bool IsProdOrDevel = IsProd || IsDevel;
  static constexpr bool IsRelease = !IsProdOrDevel;

  static constexpr const char* GetBuildType() { return IsProd ? "Production" : IsDevel ? "Development" : "Release"; }
};

}  // namespace Corvane::Enterprise
