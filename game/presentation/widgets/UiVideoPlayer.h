#pragma once

#include <deque>
#include <vector>

#include "engine/core/Event.h"
#include "engine/device/WakeLock.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class AspectFitter;
class RawImage;
class VideoPlayer;
}  // namespace Engine

namespace Corvane::World {

/// A video on a screen. While it plays the music is silent and the display stays on; the owner ends both by Stop, also
/// after an error.
class UiVideoPlayer : public Component {
 public:
  /// Seconds in which the music goes and comes.
  static constexpr float MusicBlendTime = 0.3f;

  Event<> OnPlaybackStarted;
  Event<std::string> OnVideoError;

  static void TryRestoreMusic();

  /// Throws for a path that is absent or empty.
  void InitializeFromFilePath(const Text& path);
  /// Does nothing while the engine's player is switched off.
  void Play(bool forcePrepare);
  void Pause();
  void Stop();
  std::string GetCurrentVideoInfo(bool includeClockTime, bool includeFrameTime) const;

 protected:
  void Created() override;

 private:
  void ShowAndPlay();
  void MuteMusic();

  Ref<VideoPlayer> _videoPlayer;
  Ref<RawImage> _videoOutput;
  Ref<AspectFitter> _aspectRatioFitter;

  WakeLock _wakeLock;
  std::vector<Connection> _connections;

  FIELDS(Component, _videoPlayer, _videoOutput, _aspectRatioFitter)
};

/// Looks at single pixels of a video, and warns when they never differ: its decoding may have stalled. The owner
/// switches it on and tells it of each prepared video.
class SimpleVideoPlaybackCheck : public Component {
 public:
  static constexpr size_t HistoryCheckMinLength = 6;
  static constexpr size_t HistoryLength = 8;

  Event<> OnPotentialPlaybackError;
  Event<> OnFalsePositiveDetected;

  void HandlePrepareCompleted(Ref<VideoPlayer> videoPlayer);
  bool IsErrorState() const { return _isErrorState; }
  void SetIsErrorState(bool isErrorState) { _isErrorState = isErrorState; }
  bool GetCorrectPlaybackDetected() const { return _correctPlaybackDetected; }
  void SetCorrectPlaybackDetected(bool isDetected) { _correctPlaybackDetected = isDetected; }

 protected:
  void Created() override { SetEnabled(false); }
  void LateUpdate() override;

 private:
  uint32_t SamplePixel() const;

  Ref<VideoPlayer> _player;
  float _checkInterval = 2;  // seconds

  bool _initialized = false;
  bool _isErrorState = false;
  bool _correctPlaybackDetected = false;
  double _lastCheckTime = 0;  // real time
  std::deque<uint32_t> _colorHistory;

  FIELDS(Component, _player, _checkInterval)
};

}  // namespace Corvane::World
