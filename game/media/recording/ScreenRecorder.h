#pragma once

#include <atomic>
#include <filesystem>
#include <memory>

#include "engine/core/Event.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class AudioListener;
class Camera;
class ScreenReader;
class VideoEncoder;
}  // namespace Engine

namespace Corvane::World {

/// Writes what the screen shows once a camera has drawn, and what a listener hears, into an MP4 file.
class ScreenRecorder : public Component {
 public:
  static constexpr int VideoRecordFps = 60;
  static constexpr int VideoRecordBitRate = 5'000'000;
  static constexpr int AudioRecordBitRate = 64'000;
  static constexpr int EncoderErrorCode = 1;
  static constexpr int StorageErrorCode = 6;

  /// With one of those codes and the reason. The recording has stopped, and its file is gone.
  Event<int, std::string> OnRecorderError;

  /// Of the film of a camera with so many pixels: multiples of 16, and no wider than 1024.
  static Vector2Int ChooseFrameSize(Vector2Int cameraSize);

  ScreenRecorder();
  ~ScreenRecorder() override;

  /// Does nothing while it records.
  void StartRecording(std::filesystem::path videoPath, Ref<Camera> cameraToRecord, Ref<AudioListener> listener);
  /// Waits until the file is whole. Whether there is one; if it can't be finished, that is an error too.
  bool StopRecording();
  void ChangeCamera(Ref<Camera> newCamera, Ref<AudioListener> listener);

  bool IsRecording() const { return bool(_encoder); }
  const std::filesystem::path& GetLastUsedPath() const { return _lastUsedPath; }

 protected:
  void Update() override;
  void Destroyed() override { CleanUp(); }

 private:
  void SetUpCamera(Ref<Camera> camera, Ref<AudioListener> listener);
  void CleanUpCamera();
  void CleanUp();
  void DispatchFrameToEncoder();
  bool TryWith(void (*step)(VideoEncoder&));

  std::filesystem::path _lastUsedPath;
  std::unique_ptr<VideoEncoder> _encoder;
  std::unique_ptr<ScreenReader> _reader;
  Connection _filmed;  // the camera, each time that it has drawn
  Ref<AudioListener> _listener;
  int64_t _copiedPictureTime = -1;  // microseconds, like the others; below 0 before the first picture
  // The thread that mixes reads the first and owns the second while it taps.
  std::atomic<int64_t> _videoTime = 0;
  double _audioTime = 0;

  FIELDS(Component)
};

}  // namespace Corvane::World
