/*
 * Plays a video from a file onto an image and keeps the music silent meanwhile. Play starts a
 * prepared video directly; otherwise it only asks for preparation, and the completion handler
 * wired in Created sets the texture and starts it. The engine's start event then mutes the music,
 * and Stop restores it from the saved settings. A second component samples pixels at intervals and
 * warns while they are all alike.
 */
#include "game/presentation/widgets/UiVideoPlayer.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/graphics/Texture.h"
#include "engine/math/Random.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/video/VideoPlayer.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"

namespace Corvane::World {
namespace {

Ref<WorldAudioManager> FindUiVideoPlayerAudio() {
  const Ref<PresentationSystem> presentation = PresentationSystem::Instance();
  return presentation ? presentation->GetWorldAudioManager() : nullptr;
}

}  // namespace

// Reads the saved settings, not what held before the video, so music that the user has switched
// off stays off.
void UiVideoPlayer::TryRestoreMusic() {
  const Ref<WorldAudioManager> audio = FindUiVideoPlayerAudio();
  if (!audio) return;
  const Shared<DiskSavedUserData> user = Current::UserData();
  audio->SetMixerSnapshot(user->IsMusicEnabled, user->IsSfxEnabled, MusicBlendTime);
}

void UiVideoPlayer::Created() {
  _connections.push_back(_videoPlayer->OnStarted.Add(this, [this] {
    MuteMusic();
    OnPlaybackStarted.Raise();
  }));
  _connections.push_back(_videoPlayer->OnPrepareCompleted.Add(this, [this] {
    const Ref<Texture> texture = _videoPlayer->GetTexture();
    _videoOutput->SetTexture(texture);
    // The cast prevents an integer division: 1920 by 1080 gives 1.78, not 1.
    _aspectRatioFitter->SetAspectRatio(static_cast<float>(texture->GetWidth()) / texture->GetHeight());
    // The player may have been switched off while it prepared; the texture is set then, but
    // nothing starts.
    if (_videoPlayer->IsActiveAndEnabled()) ShowAndPlay();
  }));
  _connections.push_back(_videoPlayer->OnError.Add(this, [this](const std::string& message) {
    OnVideoError.Raise("PlayerError: " + message + " \n" + GetCurrentVideoInfo(true, true));
  }));
  // The picture lasts only as long as the engine's player has the file open.
  _connections.push_back(_videoPlayer->OnClosed.Add(this, [this] {
    if (_videoOutput) _videoOutput->SetEnabled(false);
  }));
  _videoOutput->SetEnabled(false);
}

void UiVideoPlayer::InitializeFromFilePath(const Text& path) {
  if (!path) throw ArgumentNullError("path cannot be null");
  if (path->empty()) throw ArgumentError("path cannot be empty");
  _videoPlayer->SetUrl(*path);
}

void UiVideoPlayer::Play(bool forcePrepare) {
  if (!_videoPlayer->IsActiveAndEnabled()) return;

  if (forcePrepare || !_videoPlayer->IsPrepared()) {
    _videoPlayer->Prepare();
  } else {
    ShowAndPlay();
  }
  _wakeLock.SetIsOn(true);
}

void UiVideoPlayer::Pause() { _videoPlayer->Pause(); }

void UiVideoPlayer::Stop() {
  if (_videoPlayer) _videoPlayer->Stop();
  TryRestoreMusic();
  _wakeLock.SetIsOn(false);
}

std::string UiVideoPlayer::GetCurrentVideoInfo(bool includeClockTime, bool includeFrameTime) const {
  std::string info = "Video: " + _videoPlayer->GetUrl();
  if (includeClockTime) info += Format(" - Time: {0:N1} s", _videoPlayer->GetTime());
  if (includeFrameTime) info += Format(" - Frame: {0}", _videoPlayer->GetFrame());
  return info;
}

void UiVideoPlayer::ShowAndPlay() {
  _videoOutput->SetEnabled(true);
  _videoPlayer->Play();
}

void UiVideoPlayer::MuteMusic() {
  const Ref<WorldAudioManager> audio = FindUiVideoPlayerAudio();
  if (!audio) return;
  // The video's own sound follows the music setting, while the snapshot keeps effects as they are
  // now.
  _videoPlayer->SetVolume(Current::UserData()->IsMusicEnabled ? 1 : 0);
  audio->SetMixerSnapshot(false, audio->GetSfxEnabled(), MusicBlendTime);
}

void SimpleVideoPlaybackCheck::HandlePrepareCompleted(Ref<VideoPlayer> videoPlayer) {
  _initialized = videoPlayer->IsPrepared();
  if (!_initialized) return;
  // The interval counts from here: at 2 seconds apart, the sixth sample, and with it the first
  // verdict, comes no sooner than 12 seconds from now.
  _lastCheckTime = Clock::GetRealTime();
  _colorHistory.clear();
  _isErrorState = _correctPlaybackDetected = false;
}

void SimpleVideoPlaybackCheck::LateUpdate() {
  if (_correctPlaybackDetected || !_initialized || !_player->IsPlaying()) return;
  const double now = Clock::GetRealTime();
  if (now - _lastCheckTime < _checkInterval) return;
  _lastCheckTime = now;

  _colorHistory.push_back(SamplePixel());
  if (_colorHistory.size() > HistoryLength) _colorHistory.pop_front();
  if (_colorHistory.size() < HistoryCheckMinLength) return;

  // Searches for two neighbouring samples that differ; reaching the end means that all are equal.
  // The exchange raises the warning once, not at each further check. A difference found later
  // withdraws it and ends the sampling until the flag is reset.
  if (std::ranges::adjacent_find(_colorHistory, std::not_equal_to()) == _colorHistory.end()) {
    if (!std::exchange(_isErrorState, true)) OnPotentialPlaybackError.Raise();
  } else {
    _correctPlaybackDetected = true;
    if (std::exchange(_isErrorState, false)) OnFalsePositiveDetected.Raise();
  }
}

uint32_t SimpleVideoPlaybackCheck::SamplePixel() const {
  // The place is random, so samples can differ by place as well as by time. Copying the four bytes
  // avoids reading them through a pointer that may not be aligned for uint32_t.
  const Pixels& picture = _player->GetTexture()->GetPixels();
  uint32_t pixel = 0;
  std::memcpy(&pixel, &picture.Bytes[size_t(Random::Range(0, picture.Width * picture.Height)) * 4], 4);
  return pixel;
}

REGISTER(UiVideoPlayer, &UiVideoPlayer::Pause, &UiVideoPlayer::Stop)
REGISTER(SimpleVideoPlaybackCheck)

}  // namespace Corvane::World
