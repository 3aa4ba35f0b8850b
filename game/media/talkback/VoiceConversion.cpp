/*
 * Turns one recording into the changed voice and the talk values for a mouth. Each Add passes a
 * slice through the audio processor, appends the output and measures the batches that are now
 * complete. Finish flushes the processor, measures the rest, trims, clips and fades the sound, and
 * moves it out, so an object serves a single recording.
 */
#include "game/media/talkback/VoiceConversion.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Math.h"
#include "game/media/talkback/AudioProcessors.h"
#include "game/media/talkback/TalkBackSettings.h"

namespace Corvane::World {

float ProcessedSound::TalkFrame(float time) const {
  if (TalkFrames.empty()) return 0;
  // Here time is in samples: at 16000 Hz and 15 values a second, one value covers 1066, so 1600
  // rounds to index 2.
  const size_t index = RoundToInt(time / static_cast<float>(SampleRate / TalkFramesPerSecond));
  return index < TalkFrames.size() ? TalkFrames[index] : 0;
}

VoiceConversion::VoiceConversion(const TalkBackSettings& settings, std::shared_ptr<IAudioProcessor> processor,
                                 int sampleRate, int windowLength)
    : _processor(std::move(processor)),
      _tempo(settings.GetTempo()),
      _pitch(settings.Pitch),
      _rate(settings.Rate),
      _bins(settings.TalkFrameBins),
      _noiseLimit(settings.ListenNoiseLimit),
      _loudest(settings.ListenNormalizationFactor),
      _cutOff(static_cast<int>(settings.ListenEndCutoff) * windowLength),
      _fadeOut(static_cast<int>(settings.ListenEndFadeout) * windowLength),
      _batchSize(std::ceil(static_cast<float>(sampleRate) / settings.TalkFramesPerSecond)),
      _room(size_t(sampleRate) * settings.GetMaxRecordingTime() * 2),
      _mostTalkFrames(settings.GetMaxRecordingTime() * settings.TalkFramesPerSecond + 1),
      _sound{{}, {}, sampleRate, settings.TalkFramesPerSecond} {}

void VoiceConversion::Add(std::span<const float> samples) { Process(samples, false); }

ProcessedSound VoiceConversion::Finish(std::span<const float> lastSamples) {
  Process(lastSamples, true);
  EndPass();
  return std::move(_sound);
}

void VoiceConversion::Process(std::span<const float> samples, bool isLast) {
  if (!std::exchange(_hasBegun, true)) {
    _processor->Clear();
    _processor->SetProperties(_tempo, _pitch, _rate);
  }

  // What finds no room in one slice stays in the processor, and comes with a later one.
  std::vector<float>& data = _sound.Data;
  const size_t length = data.size();
  // Opens more places than are likely to be filled, then cuts back to what was written: 1024
  // samples open up to 4096, and if 900 are written, 900 stay.
  data.resize(isLast ? _room : std::min(length + 4 * samples.size(), _room));
  data.resize(length + _processor->ProcessSound(samples, std::span(data).subspan(length), isLast));

  // Before the last slice only whole batches are measured: of 2500 new samples with batches of
  // 1067, 366 wait for the next call.
  while (data.size() - _dataAnalyseIndex >= (isLast ? 1 : _batchSize)) {
    const size_t batch = std::min(_batchSize, data.size() - _dataAnalyseIndex);
    if (_sound.TalkFrames.size() < _mostTalkFrames)
      _sound.TalkFrames.push_back(MeasureTalkValue(std::span(data).subspan(_dataAnalyseIndex, batch)));
    _dataAnalyseIndex += batch;
  }
}

/// By the highest level that one sample in fifty has, so that a click opens no mouth.
float VoiceConversion::MeasureTalkValue(std::span<const float> batch) const {
  std::vector<size_t> histogram(_bins);
  for (const float sample : batch) ++histogram[std::clamp(RoundToInt(std::abs(sample) * _bins), 0, _bins - 1)];
  int top = _bins - 1;
  while (top > 0 && histogram[top] <= batch.size() / 50) --top;

  const float level = static_cast<float>(top) / _bins;
  if (level < _noiseLimit) return 0;
  // Stretches what lies above the noise limit to a scale from 0 to 1: bin 16 of 32 is 0.5, and
  // with a limit of 0.027 it becomes 0.49.
  const float opening = (level - _noiseLimit) / (1 - _noiseLimit);
  return std::pow(opening > 0.8f ? 0.8f : opening / 0.8f, 1.5f);
}

void VoiceConversion::EndPass() {
  std::vector<float>& data = _sound.Data;
  // At least one sample is left, even of an empty sound.
  const int length = std::max(static_cast<int>(data.size()) - _cutOff, 1);
  data.resize(length);
  data.shrink_to_fit();
  for (int i = 0; i < length; ++i) {
    data[i] = std::clamp(data[i], -_loudest, _loudest);
    // Falls to 1 / _fadeOut at the last sample. With a _fadeOut of 0 the test fails for each i, so
    // nothing is divided by zero.
    if (i > length - _fadeOut) data[i] *= static_cast<float>(length - i) / _fadeOut;
  }
}

}  // namespace Corvane::World
