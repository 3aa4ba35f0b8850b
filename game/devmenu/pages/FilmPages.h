#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

// For those who film the game.
namespace Corvane::World {

using namespace DeveloperMenu;

class BaseState;
class TalkbackController;

/// Lets characters talk without a tap on the microphone, and in other voices.
class TalkbackPage : public DeveloperMenuPage {
 public:
  TalkbackPage() : DeveloperMenuPage("Talkback") {}

 protected:
  void Build() override;

 private:
  /// That of the location, or none.
  static Ref<TalkbackController> FindTalkback();
  static void RequestMic();
  static void StartTalkback();
  static void StartMouthAnimation();
  void ToggleZtx(bool useZtx);

  bool _useZtx = false;  // the voice that keeps its tempo when its pitch changes
};

/// Hides what isn't play, and brings a prepared world.
class VideoContentPage : public DeveloperMenuFreshPage {
 public:
  VideoContentPage() : DeveloperMenuFreshPage("Video Content") {}

 protected:
  void Build() override;

 private:
  static List<Ref<BaseState>> GetScreens();
  static bool IsUiVisible();
  void SetIsUiVisible(bool isVisible);
  static void SetDevButtonVisible(bool isVisible);
  static bool GetNoisyBackgroundAnimationDisabled();
  static void SetNoisyBackgroundAnimationDisabled(bool isDisabled);

  /// On the world map, once no screen is on its way: there nobody wears anything.
  void ResetKLWCharactersClothes();
  static void UnlockVideoContentCharacters();
  /// Only until somebody has left the world map for the first time.
  bool CanUnlockVideoContentMaps() const;
  void UnlockVideoContentMaps();
  static void UnlockBuilderMaps();

  bool _didUnlockMaps = false;
  Connection _loadingCompleted;
};

}  // namespace Corvane::World
