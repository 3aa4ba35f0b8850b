#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>

#include "engine/core/Ref.h"
#include "game/media/talkback/VoiceConversion.h"

namespace Corvane::World {

/// Keeps what the microphone hears, tells speech from the noise of the room, and converts the speech on a thread of its
/// own while it comes in. Nothing of it reaches the disk.
class RecordingBuffer {
 public:
  explicit RecordingBuffer(Ref<TalkBackSettings> settings);
  ~RecordingBuffer() { Abort(); }

  /// Stops the conversion, and forgets all but the room's latest peaks.
  void ClearBuffer();
  /// Interleaved. Answers how many it kept: 0 when it is full.
  int AddSamples(std::span<const float> data);

  bool GetEnoughtSamplesForSilenceDetection() const { return _samplesCaptured > _minSilenceSamples; }
  /// Counts the first window as the room's noise, and begins anew.
  void CalculateSilenceBarrier();
  bool ShouldStartRecording() const;
  /// Looks at one more chunk, if that is complete.
  bool ShouldStopRecording();

  void StartConverting();
  void SetDoneCollectingData();
  bool IsRunning() const { return _running; }
  /// Waits for the conversion, which needs SetDoneCollectingData to end. Throws what it failed with.
  ProcessedSound TakeProcessedSound();
  void Abort();

 private:
  /// Fewer samples than this above a threshold are a crackle.
  static constexpr int CrackleSamples = 20;

  std::span<const float> GetWindow(int offset) const;
  int CountAboveRoom(int offset, float factor, float step) const;
  void ProcessSamples(VoiceConversion& conversion, int longestSlice);

  Ref<TalkBackSettings> _settings;
  int _sampleRate;
  int _minSilenceSamples;  // of a window
  int _maxSamplesToCapture;
  std::shared_ptr<IAudioProcessor> _audioProcessor;

  std::deque<float> _audioBufferLastFramesMax;
  float _audioBufferAvgSampleValue = 0;
  int _samplesChunkIndex = 0;
  int _trailingSilentChunks = 0;

  // The thread reads only the samples that are counted, and the main thread writes only behind them.
  std::vector<float> _samples;
  std::mutex _mutex;  // for changes of the next three
  int _samplesCaptured = 0;
  bool _doneCollectingData = false;
  std::atomic<bool> _running = false;
  std::condition_variable _changed;

  // The thread's, until it is joined.
  ProcessedSound _processedSound;
  std::exception_ptr _failure;
  std::thread _soundConversionThread;
};

}  // namespace Corvane::World
