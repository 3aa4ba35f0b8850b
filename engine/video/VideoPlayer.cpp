/*
 * Plays a video by leaving the decoding to background jobs. Prepare opens the file and reads its
 * first picture and sound; from then on Update moves the time and requests the picture for it. The
 * player and its jobs share a Reading, which the player leaves alone while _isBusy is set. Stop
 * lets go of the Reading, and with that the result of a running job is ignored.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/video/VideoFile.h"

namespace Engine {

// Shared with the running job, so it outlives a Stop or the player until that job is done.
struct VideoPlayer::Reading {
  std::string Path;
  bool WantsSound = false;
  double Time = 0;

  std::unique_ptr<VideoFile> File;
  VideoSound Sound;
  Pixels Picture;
  bool IsPictureNew = false;
};

void VideoPlayer::SetUrl(std::string url) {
  if (url == _url) return;
  Stop();
  _url = std::move(url);
}

void VideoPlayer::Prepare() {
  Stop();
  _reading = std::make_shared<Reading>();
  _reading->Path = _url;
  _reading->WantsSound = bool(_audioSource);
  const auto open = [](Reading& reading) {
    reading.File = std::make_unique<VideoFile>(reading.Path);
    if (!reading.File->ReadPictureAt(0, reading.Picture)) throw VideoError("The video has no picture");
    if (reading.WantsSound) reading.Sound = VideoFile::ReadSound(reading.Path);
  };
  Read(open, &VideoPlayer::OnOpened);
}

void VideoPlayer::Play() {
  if (_isPlaying) return;
  if (!IsPrepared()) {
    // A Reading that is there already means that preparing is under way, so a second Play only
    // repeats the wish.
    if (!_reading) Prepare();
    _playsWhenPrepared = true;
    return;
  }

  if (_time >= _length) _time = 0;
  _isPlaying = true;
  if (_sound) {
    _audioSource->SetTime(_time);
    _audioSource->Play();
  }
  OnStarted.Raise();
}

void VideoPlayer::Pause() {
  _isPlaying = _playsWhenPrepared = false;
  if (_sound && _audioSource) _audioSource->Stop();
}

void VideoPlayer::Stop() {
  Pause();
  _reading = nullptr;
  _isBusy = false;
  _time = 0;
  _frame = -1;
  if (_sound) std::exchange(_sound, nullptr)->Unload();
  // Only a video that was prepared has a texture, so OnClosed isn't raised for others. It comes
  // last, when a listener finds everything reset.
  if (!_texture) return;
  std::exchange(_texture, nullptr)->Unload();
  OnClosed.Raise();
}

void VideoPlayer::SetVolume(float volume) {
  _volume = volume;
  if (_audioSource) _audioSource->SetVolume(volume);
}

void VideoPlayer::Update() {
  if (!_isPlaying) return;

  _time += std::min(Clock::GetUnscaledDeltaTime(), Clock::MaximumDeltaTime);
  if (_time >= _length) {
    // The time stays at the end, by which Play knows to start over.
    if (!_isLooping) return Pause();
    _time = 0;
    if (_sound) {
      _audioSource->SetTime(0);
      _audioSource->Play();
    }
  }

  // Time runs on while a job is busy, and the next one gets the latest time. Slow decoding thus
  // skips pictures instead of falling behind.
  if (_isBusy) return;
  _reading->Time = _time;
  Read([](Reading& reading) { reading.IsPictureNew = reading.File->ReadPictureAt(reading.Time, reading.Picture); },
       &VideoPlayer::OnPictureRead);
}

void VideoPlayer::Read(void (*job)(Reading&), void (VideoPlayer::*then)()) {
  _isBusy = true;
  const auto deliver = [player = Ref(this), reading = _reading, then](std::exception_ptr error) {
    // Ignores the result if the player is gone or has moved on. The captured pointer keeps the old
    // Reading alive, so a new one can't have the same address.
    if (!player || player->_reading != reading) return;
    player->_isBusy = false;
    if (!error) return (*player.*then)();
    try {
      std::rethrow_exception(error);
    } catch (const std::exception& failure) {
      player->Stop();
      player->OnError.Raise(failure.what());
    }
  };
  Background::Run([job, reading = _reading] { job(*reading); }, deliver);
}

void VideoPlayer::OnOpened() {
  _length = _reading->File->GetLength();
  _frame = 0;
  _texture = Texture::Create(std::move(_reading->Picture));
  if (VideoSound sound = std::move(_reading->Sound); !sound.Samples.empty()) {
    _sound = AudioClip::Create(std::move(sound.Samples), sound.Channels, sound.SampleRate);
    _audioSource->SetClip(_sound);
    _audioSource->SetVolume(_volume);
  }

  OnPrepareCompleted.Raise();
  // A listener may have destroyed the player, or paused it, which clears the wish to play.
  if (IsAlive() && _playsWhenPrepared) Play();
}

void VideoPlayer::OnPictureRead() {
  if (!_reading->IsPictureNew) return;
  _frame = _reading->File->GetPictureNumber();
  // The texture gets the new pixels and its old buffer goes back to the Reading, where the next
  // picture of the same size can reuse it.
  std::swap(_texture->ChangePixels(), _reading->Picture);
}

REGISTER(VideoPlayer, &VideoPlayer::Play, &VideoPlayer::Pause, &VideoPlayer::Stop)

}  // namespace Engine
