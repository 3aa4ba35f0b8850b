#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IGameCenterPlugin {
 public:
  virtual ~IGameCenterPlugin() = default;
};

/// The store's game services: signing in, scores and achievements.
class GameCenterPlugin : public Component, public IGameCenterPlugin {
 public:
  Event<bool> OnSigninStatusChanged;

  /// The phone is asked once.
  bool GetAvailable();
  bool IsSignInAvailable() { return true; }
  bool IsGameCenterAvailable();
  bool IsSignedIn();
  void SignIn();
  bool IsSignOutAvailable();
  void SignOut();
  Text GetPlayerId();
  Text GetLegacyPlayerId() { return ""; }
  Text GetPlayerDisplayName();
  /// This platform knows a leaderboard by its number alone.
  void SubmitGameScore(int num, const Text& id, int64_t score);
  void StartOpeningLeaderboard(int num, const Text& id);
  void StartOpeningAchievements();
  void UnlockAchievement(int id);
  void IncrementAchievement(int id, int steps, float percent);

 private:
  static constexpr const char* AuthenticationGetter = "getAuthentication";
  static constexpr const char* GameCenterGetter = "getGameCenter";

  // The phone's messages.
  void _OnSignIn();
  void _OnSignOut();

  std::optional<bool> _available;

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
