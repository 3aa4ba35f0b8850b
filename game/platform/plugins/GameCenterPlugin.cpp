/*
 * Puts questions and orders about signing in, scores and achievements to two objects of the phone,
 * each fetched through its own getter. One getter leads to the sign-in and the player, the other
 * to leaderboards and achievements. Only the availability of the sign-in object is remembered; the
 * other answers are fetched anew at each call. Signing in and out return nothing: the change
 * arrives later as a message and is raised as one event, with true for in and false for out.
 */
#include "game/platform/plugins/GameCenterPlugin.h"

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

// This is about the sign-in object; IsGameCenterAvailable asks the other one. False is remembered
// just like true, so a later change is not seen. A call that throws leaves the field empty, and
// the next one asks again.
bool GameCenterPlugin::GetAvailable() {
  if (!_available)
    _available = AndroidPluginManager::Instance().CallAnActivityRef<bool>(AuthenticationGetter, "isAvailable");
  return *_available;
}

bool GameCenterPlugin::IsGameCenterAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(GameCenterGetter, "isAvailable");
}

bool GameCenterPlugin::IsSignedIn() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(AuthenticationGetter, "isSignedIn");
}

void GameCenterPlugin::SignIn() { AndroidPluginManager::Instance().CallAnActivityRef(AuthenticationGetter, "signIn"); }

bool GameCenterPlugin::IsSignOutAvailable() {
  return AndroidPluginManager::Instance().CallAnActivityRef<bool>(AuthenticationGetter, "isSignOutSupported");
}

void GameCenterPlugin::SignOut() {
  AndroidPluginManager::Instance().CallAnActivityRef(AuthenticationGetter, "signOut");
}

Text GameCenterPlugin::GetPlayerId() {
  return AndroidPluginManager::Instance().CallAnActivityRef<Text>(AuthenticationGetter, "getPlayerId");
}

Text GameCenterPlugin::GetPlayerDisplayName() {
  return AndroidPluginManager::Instance().CallAnActivityRef<Text>(AuthenticationGetter, "getPlayerDisplayName");
}

// The id is dropped, so the number must be the one that the phone knows.
void GameCenterPlugin::SubmitGameScore(int num, const Text& /*id*/, int64_t score) {
  AndroidPluginManager::Instance().CallAnActivityRef(GameCenterGetter, "submitGameScore", num, score);
}

void GameCenterPlugin::StartOpeningLeaderboard(int num, const Text& /*id*/) {
  AndroidPluginManager::Instance().CallAnActivityRef(GameCenterGetter, "openLeaderboard", num);
}

void GameCenterPlugin::StartOpeningAchievements() {
  AndroidPluginManager::Instance().CallAnActivityRef(GameCenterGetter, "openAchievements");
}

void GameCenterPlugin::UnlockAchievement(int id) {
  AndroidPluginManager::Instance().CallAnActivityRef(GameCenterGetter, "unlockAchievement", id);
}

// Nothing is added up here: steps and percent go on as they are given.
void GameCenterPlugin::IncrementAchievement(int id, int steps, float percent) {
  AndroidPluginManager::Instance().CallAnActivityRef(GameCenterGetter, "setAchievementSteps", id, steps, percent);
}

void GameCenterPlugin::_OnSignIn() { OnSigninStatusChanged.Raise(true); }

void GameCenterPlugin::_OnSignOut() { OnSigninStatusChanged.Raise(false); }

REGISTER(GameCenterPlugin, &GameCenterPlugin::_OnSignIn, &GameCenterPlugin::_OnSignOut)

}  // namespace Corvane::Enterprise
