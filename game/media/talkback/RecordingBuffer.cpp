/*
 * Collects microphone samples on the main thread and feeds them to a VoiceConversion on a second
 * one. Before StartConverting, each window that isn't speech is overwritten by the next;
 * afterwards samples are only appended, and the converter follows their count under the mutex.
 * SetDoneCollectingData lets it finish, and TakeProcessedSound joins it and hands out the result.
 * Abort ends it early, and has to run before the samples are cleared.
 */
#include "game/media/talkback/RecordingBuffer.h"

#include <pthread.h>

#include <algorithm>
#include <numeric>

#include "engine/math/Math.h"
#include "game/media/talkback/AudioProcessors.h"
#include "game/media/talkback/TalkBackSettings.h"

namespace Corvane::World {

// Rate, window and capacity are fixed here: at 16000 Hz, a delay of 0.1 s makes windows of 1600
// samples, and 15 s make room for 240000.
RecordingBuffer::RecordingBuffer(Ref<TalkBackSettings> settings)
    : _settings(settings),
      _sampleRate(settings->GetSampleRate()),
      _minSilenceSamples(std::max(RoundToInt(settings->MicrophoneRecordingStartDelay * _sampleRate), 1)),
      _maxSamplesToCapture(_sampleRate * settings->GetMaxRecordingTime()),
      _audioProcessor(settings->AudioProcessor) {}

void RecordingBuffer::ClearBuffer() {
  Abort();
  _samples = {};
  _processedSound = {};
  _failure = nullptr;
  _samplesCaptured = _samplesChunkIndex = _trailingSilentChunks = 0;
  _audioBufferAvgSampleValue = 0;
  _doneCollectingData = false;
}

int RecordingBuffer::AddSamples(std::span<const float> data) {
  const int channels = _settings->MicrophoneChannels;
  const int frames = std::min<int>(data.size() / channels, _maxSamplesToCapture - _samplesCaptured - 1);
  if (frames < 1) return 0;

  // Only now: most visits to a place never listen.
  if (_samples.empty()) _samples.resize(_maxSamplesToCapture);
  // Written without the lock, because the converter doesn't read past _samplesCaptured, which
  // grows only afterwards. The vector keeps its size meanwhile, so spans of it stay valid.
  for (int i = 0; i < frames; ++i) _samples[_samplesCaptured + i] = data[i * channels];

  const std::lock_guard lock(_mutex);
  _samplesCaptured += frames;
  _changed.notify_one();
  return frames;
}

std::span<const float> RecordingBuffer::GetWindow(int offset) const {
  return std::span(_samples).subspan(offset, _minSilenceSamples);
}

int RecordingBuffer::CountAboveRoom(int offset, float factor, float step) const {
  // In a quiet room the step decides, in a loud one the factor: with 1.3 and 0.061, a level of 0.1
  // gives 0.161 rather than 0.13, and 0.5 gives 0.65 rather than 0.561.
  const float threshold = std::max(_audioBufferAvgSampleValue * factor, _audioBufferAvgSampleValue + step);
  return std::ranges::count_if(GetWindow(offset), [&](float sample) { return std::abs(sample) > threshold; });
}

void RecordingBuffer::CalculateSilenceBarrier() {
  float peak = 0;
  for (const float sample : GetWindow(0)) peak = std::max(peak, std::abs(sample));

  std::deque<float>& peaks = _audioBufferLastFramesMax;
  peaks.push_back(std::min(peak, 1.0f));
  if (std::ssize(peaks) > std::max(_settings->ListenAverageFramesCount, 1)) peaks.pop_front();
  _audioBufferAvgSampleValue = std::accumulate(peaks.begin(), peaks.end(), 0.0f) / peaks.size();
  _samplesCaptured = 0;
}

bool RecordingBuffer::ShouldStartRecording() const {
  float sum = 0;
  for (const float sample : GetWindow(0)) sum += std::abs(sample);
  return sum >= _settings->ListenStartRecordingFactor * _minSilenceSamples &&
         CountAboveRoom(0, _settings->ListenSilenceStartFactor, _settings->ListenSilenceEnviromentAbsDeltaStart) >
             CrackleSamples;
}

bool RecordingBuffer::ShouldStopRecording() {
  const int offset = _samplesChunkIndex * _minSilenceSamples;
  if (_samplesCaptured > offset + _minSilenceSamples) {
    const bool isSilence = CountAboveRoom(offset, _settings->ListenSilenceEndFactor,
                                          _settings->ListenSilenceEnviromentAbsDeltaEnd) < CrackleSamples;
    // The first chunk is where the speech was found.
    _trailingSilentChunks = isSilence && _samplesChunkIndex > 0 ? _trailingSilentChunks + 1 : 0;
    ++_samplesChunkIndex;
  }
  // With windows of 0.1 s and a limit of 5, half a second of unbroken silence ends the recording;
  // a louder chunk starts the count again.
  return _trailingSilentChunks >= _settings->ListenStopMaxSilenceChunks;
}

void RecordingBuffer::StartConverting() {
  Abort();
  if (!_audioProcessor) _audioProcessor = std::make_shared<ZtxPlugin>(_sampleRate);
  // Set before the thread starts, which could otherwise see false and return at once.
  _running = true;
  _soundConversionThread =
      std::thread([this, conversion = VoiceConversion(*_settings, _audioProcessor, _sampleRate, _minSilenceSamples),
                   longestSlice = std::max(_settings->MaxSamplesToProcess, 1)]() mutable {
        pthread_setname_np(pthread_self(), "SoundConversion");
        try {
          ProcessSamples(conversion, longestSlice);
        } catch (...) {
          // An exception that left the thread would terminate the program, so it is kept for
          // TakeProcessedSound.
          _failure = std::current_exception();
        }
        _running = false;
      });
}

void RecordingBuffer::ProcessSamples(VoiceConversion& conversion, int longestSlice) {
  for (int index = 0;;) {
    std::unique_lock lock(_mutex);
    _changed.wait(lock, [&] { return !_running || _doneCollectingData || _samplesCaptured > index; });
    if (!_running) return;
    const bool isLast = _doneCollectingData;
    // With 3000 samples counted and slices of 1024, it takes 1024, 1024 and 952. The last slice
    // has no limit and may be empty, but Finish still has to run to flush the processor.
    const int count = isLast ? _samplesCaptured - index : std::min(_samplesCaptured - index, longestSlice);
    lock.unlock();

    const auto slice = std::span<const float>(_samples).subspan(index, count);
    if (isLast) {
      _processedSound = conversion.Finish(slice);
      return;
    }
    conversion.Add(slice);
    index += count;
  }
}

void RecordingBuffer::SetDoneCollectingData() {
  const std::lock_guard lock(_mutex);
  _doneCollectingData = true;
  _changed.notify_one();
}

ProcessedSound RecordingBuffer::TakeProcessedSound() {
  if (_soundConversionThread.joinable()) _soundConversionThread.join();
  if (_failure) std::rethrow_exception(std::exchange(_failure, nullptr));
  return std::move(_processedSound);
}

void RecordingBuffer::Abort() {
  if (!_soundConversionThread.joinable()) return;
  {
    const std::lock_guard lock(_mutex);
    // Under the lock although it is atomic: a change between the converter's test and its sleep
    // would lose the wake-up.
    _running = false;
    _changed.notify_one();
  }
  _soundConversionThread.join();
}

}  // namespace Corvane::World
