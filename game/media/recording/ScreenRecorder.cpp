/*
 * Films what a camera draws and a listener hears into a video file. At the end of each drawn frame
 * the camera's callback gives the encoder the picture copied one frame before, and the listener's
 * tap adds sound on a clock of its own. Update moves the video clock, in microseconds, and checks
 * the encoder. When that check or the finish fails, TryWith ends the recording and reports the
 * error.
 */
#include "game/media/recording/ScreenRecorder.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ScreenReader.h"
#include "engine/video/VideoEncoder.h"

namespace Corvane::World {

Vector2Int ScreenRecorder::ChooseFrameSize(Vector2Int cameraSize) {
  constexpr int widest = 1024;
  // Sides go up to a multiple of 16, and are at least 16: 1080 becomes 1088.
  const auto roundUp = [](int side) { return (std::max(side, 1) + 15) / 16 * 16; };
  if (roundUp(cameraSize.x) <= widest) return {roundUp(cameraSize.x), roundUp(cameraSize.y)};
  // Keeps the proportions at the greatest width: 1920 by 1080 becomes 1024 by 576, and 1080 by
  // 1920 becomes 1024 by 1824. The height has no limit.
  return {widest, roundUp(static_cast<int>(static_cast<float>(cameraSize.y) / cameraSize.x * widest))};
}

ScreenRecorder::ScreenRecorder() = default;

ScreenRecorder::~ScreenRecorder() = default;

void ScreenRecorder::StartRecording(std::filesystem::path videoPath, Ref<Camera> cameraToRecord,
                                    Ref<AudioListener> listener) {
  if (IsRecording()) return;

  const Vector2Int size = ChooseFrameSize(Vector2Int(cameraToRecord->GetPixelSize()));
  _lastUsedPath = std::move(videoPath);
  _videoTime = _audioTime = 0;
  // Below zero means that no picture has been copied yet, which StopRecording tests.
  _copiedPictureTime = -1;
  _reader = std::make_unique<ScreenReader>();
  _encoder = std::make_unique<VideoEncoder>(_lastUsedPath, VideoSettings{.Width = size.x,
                                                                         .Height = size.y,
                                                                         .FramesPerSecond = VideoRecordFps,
                                                                         .VideoBitRate = VideoRecordBitRate,
                                                                         .SampleRate = Audio::GetSampleRate(),
                                                                         .AudioBitRate = AudioRecordBitRate});
  SetUpCamera(cameraToRecord, listener);
}

bool ScreenRecorder::StopRecording() {
  if (!IsRecording()) return false;

  // Stopped at once, it is a film of this moment.
  if (_copiedPictureTime < 0) Screen::DrawNow();
  CleanUpCamera();
  // The newest picture is still in the reader, since a picture is handed over one frame after its
  // copy.
  _encoder->AddPicture(_reader->Take(), _copiedPictureTime);
  // On failure TryWith has cleaned up already.
  if (!TryWith([](VideoEncoder& encoder) { encoder.Finish(); })) return false;
  CleanUp();
  return true;
}

void ScreenRecorder::ChangeCamera(Ref<Camera> newCamera, Ref<AudioListener> listener) {
  if (!IsRecording() || !newCamera) return;
  CleanUpCamera();
  SetUpCamera(newCamera, listener);
}

void ScreenRecorder::Update() {
  if (!IsRecording() || !TryWith([](VideoEncoder& encoder) { encoder.CheckHealth(); })) return;
  // Unscaled time keeps the film at real speed when the game is slowed. Half a second adds 500000.
  _videoTime += static_cast<int64_t>(Clock::GetUnscaledDeltaTime() * 1e6);
}

void ScreenRecorder::SetUpCamera(Ref<Camera> camera, Ref<AudioListener> listener) {
  _filmed = camera->OnRenderStage.Add(this, [this](RenderStage stage, DrawList&) {
    if (stage == RenderStage::End) DispatchFrameToEncoder();
  });
  _listener = listener;
  if (!listener) return;

  // Between two screens nobody listens. The sound goes on where the picture is, and the gap stays silent.
  _audioTime = std::max(_audioTime, static_cast<double>(_videoTime));
  listener->SetTap([this, sampleRate = Audio::GetSampleRate()](std::span<const float> samples, int channels) {
    constexpr double longestLag = 250'000;
    // A small lag is left alone, so that blocks of sound follow each other without gaps. With the
    // video at 1000000, sound at 800000 goes on from there, but sound at 700000 moves up to the
    // video.
    if (_videoTime - _audioTime > longestLag) _audioTime = _videoTime;
    _encoder->AddSound(samples, static_cast<int64_t>(_audioTime));
    // 2048 samples in 2 channels at 48000 a second add about 21333 microseconds. The clock is a
    // double, so the fractions aren't lost from block to block.
    _audioTime += 1e6 * samples.size() / channels / sampleRate;
  });
}

void ScreenRecorder::CleanUpCamera() {
  _filmed.Disconnect();
  if (const Ref<AudioListener> listener = std::exchange(_listener, nullptr)) listener->SetTap(nullptr);
}

void ScreenRecorder::CleanUp() {
  if (!IsRecording()) return;
  // The callback and the tap both use the encoder, so they go before it does.
  CleanUpCamera();
  _reader = nullptr;
  _encoder = nullptr;
}

void ScreenRecorder::DispatchFrameToEncoder() {
  // Take comes before Copy, so this is the picture of the previous call and goes with the time
  // noted then.
  _encoder->AddPicture(_reader->Take(), _copiedPictureTime);
  _reader->Copy();
  _copiedPictureTime = _videoTime;
}

bool ScreenRecorder::TryWith(void (*step)(VideoEncoder&)) {
  try {
    step(*_encoder);
    return true;
  } catch (const std::exception& error) {
    // Comes before the event, so that its handlers find the camera and the encoder released
    // already.
    CleanUp();
    OnRecorderError.Raise(dynamic_cast<const VideoDiskFullError*>(&error) ? StorageErrorCode : EncoderErrorCode,
                          error.what());
    return false;
  }
}

REGISTER(ScreenRecorder)

}  // namespace Corvane::World
