#pragma once

#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The one way from a screen to an address outside the game.
class UrlOpener {
 public:
  /// Shows the no-internet dialog where it can't. `what` names the phone's own page that stands for the address in
  /// the Chinese Android store.
  static void TryOpenUrl(const Text& url, const Text& what = nullptr);

 private:
  static bool IsWebAddress(std::string_view url);
};

}  // namespace Corvane::World
