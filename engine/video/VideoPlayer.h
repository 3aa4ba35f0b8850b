#pragma once

#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

class AudioClip;
class AudioSource;
class Texture;

/// Plays a video file into a texture, and its sound through an audio source. The file is read on the pool; a picture
/// that comes too late is left out. Disabling stops it.
class VideoPlayer : public Component {
 public:
  /// Texture and size are there, and the first picture is in it.
  Event<> OnPrepareCompleted;
  Event<> OnStarted;
  /// The texture is gone.
  Event<> OnClosed;
  /// The file can't be opened or read. The player has stopped.
  Event<std::string> OnError;

  /// The path of a file. Another one stops the player.
  const std::string& GetUrl() const { return _url; }
  void SetUrl(std::string url);

  /// Opens the file anew; ends in a later frame.
  void Prepare();
  bool IsPrepared() const { return bool(_texture); }
  /// Prepares first where that is needed.
  void Play();
  void Pause();
  /// Gives up the file and the texture.
  void Stop();
  bool IsPlaying() const { return _isPlaying; }

  /// None until it is prepared.
  Ref<Texture> GetTexture() const { return _texture; }
  /// In seconds.
  double GetTime() const { return _time; }
  /// The number of the picture that is shown, from 0; -1 while there is none.
  int GetFrame() const { return _frame; }
  /// From 0 to 1.
  float GetVolume() const { return _volume; }
  void SetVolume(float volume);

 protected:
  void Update() override;
  void Disabled() override { Stop(); }

 private:
  struct Reading;

  /// Runs the job on the pool and then the other here, unless the player was stopped meanwhile.
  void Read(void (*job)(Reading&), void (VideoPlayer::*then)());
  void OnOpened();
  void OnPictureRead();

  std::string _url;
  bool _isLooping = false;
  float _volume = 1;
  Ref<AudioSource> _audioSource;  // without one it is silent

  std::shared_ptr<Reading> _reading;  // the pool's while _isBusy
  bool _isBusy = false;
  bool _playsWhenPrepared = false;
  bool _isPlaying = false;
  double _time = 0;
  double _length = 0;
  int _frame = -1;
  Ref<Texture> _texture;
  Ref<AudioClip> _sound;

  FIELDS(Component, _url, _isLooping, _volume, _audioSource)
};

}  // namespace Engine
