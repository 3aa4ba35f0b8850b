#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class AudioEventData;
class AudioObject;

ENUM(MusicPlayMode, OverrideIfDifferentOrContinueExisting, KeepExisting, Override);
ENUM(StopMusicTrigger, None, OnExit, OnSentToBack);

/// A screen's music, and how it treats the music that is playing.
class MusicStateComponent : public Component {
 public:
  /// None stands for silence.
  Ref<AudioEventData> GetMusicEventData() const { return _musicEventData; }
  MusicPlayMode GetPlayMode() const { return _playMode; }
  StopMusicTrigger GetStopAt() const { return _stopAt; }

 private:
  Ref<AudioEventData> _musicEventData;
  MusicPlayMode _playMode = MusicPlayMode::OverrideIfDifferentOrContinueExisting;
  StopMusicTrigger _stopAt = StopMusicTrigger::None;

  FIELDS(Component, _musicEventData, _playMode, _stopAt)
};

/// Plays one piece of music at a time.
class MusicManager : public SharedObject {
 public:
  /// While it is off, transitions start and replace nothing; they still stop music.
  bool IsEnabled() const { return _enabled; }
  void SetEnabled(bool enabled) { _enabled = enabled; }

  /// A screen begins to come in. One without a music state keeps what is playing.
  void OnTransition(Ref<MusicStateComponent> nextMusicState);
  void StopMusicIfTrigger(Ref<MusicStateComponent> previousMusicState, StopMusicTrigger trigger);
  void StopCurrentMusic();
  void StopCurrentAndPlayNew(Ref<AudioEventData> audioEventData);

 private:
  Shared<AudioObject> _currentMusic;
  Ref<AudioEventData> _currentAudioEventData;
  bool _enabled = true;
};

}  // namespace Corvane::World
