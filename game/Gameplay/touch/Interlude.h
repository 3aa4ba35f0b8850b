#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CameraDragComponent;
class PlayerTouchManager;

/// While a timeline has the word: no finger and no back key is answered, and the camera stays where that takes it. A
/// member of the tag that plays the timeline, which ends it at the latest in its OnDespawn.
class Interlude {
 public:
  /// Harmless while it goes on, as is the end of one that doesn't.
  void Begin(const GameplaySession& session);
  void End();

 private:
  void SetCanPlay(bool canPlay);

  bool _isOn = false;
  Ref<PlayerTouchManager> _fingers;
  Ref<CameraDragComponent> _camera;
};

}  // namespace Corvane::World
