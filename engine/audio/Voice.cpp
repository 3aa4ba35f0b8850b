/*
 * Mixes one voice into a stretch of output. Advance works out which frames of the block fall
 * between start and end, has a VoiceReader add them, and then moves Position itself, so playback
 * keeps time even when nothing is read. The reader takes its own fixed-point copy of the position
 * and walks the sound page by page, with a seam of two frames between pages.
 */
#include "engine/audio/Voice.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Sound.h"

namespace Engine {
namespace {

/// Reads a sound at any speed, between its samples on straight lines, and adds it to the output.
class VoiceReader {
 public:
  VoiceReader(const Voice& voice, double step, StereoGain gain, StereoGain slope, float* output)
      : _sound(*voice.Samples),
        _loops(voice.Loops),
        _position(voice.Position * One),
        _step(std::max<int64_t>(step * One, 1)),
        _gain(gain),
        _slope(slope),
        _output(output) {}

  template <int Channels>
  void Read(int frames) {
    const int64_t length = _sound.GetFrames() * One;
    while (frames > 0) {
      if (_position >= length && !_loops) return;
      _position %= length;

      const Sound::Page page = _sound.GetPage(_position / One);
      const int64_t lastOfPage = (page.EndFrame - 1) * One;
      // Each output sample needs two neighbours, so the last frame of a page has to go through the
      // seam.
      if (_position < lastOfPage) {
        frames -= ReadUpTo<Channels>(lastOfPage, page, frames);
      } else {
        frames -= ReadAcrossEnd<Channels>(page, frames);
      }
    }
  }

 private:
  /// Positions have 32 bits of fraction.
  static constexpr int64_t One = int64_t{1} << 32;

  /// The last frame of a page leads to the first of the next page, of the next round, or to silence.
  template <int Channels>
  int ReadAcrossEnd(const Sound::Page& page, int frames) {
    float seam[2 * Channels] = {};
    // Copied first, because asking for the next page may invalidate this one.
    std::copy_n(page.Samples + (page.EndFrame - 1 - page.FirstFrame) * Channels, Channels, seam);
    if (page.EndFrame < _sound.GetFrames() || _loops) {
      std::copy_n(_sound.GetPage(page.EndFrame % _sound.GetFrames()).Samples, Channels, seam + Channels);
    }
    return ReadUpTo<Channels>(page.EndFrame * One, {seam, page.EndFrame - 1, page.EndFrame + 1}, frames);
  }

  template <int Channels>
  int ReadUpTo(int64_t limit, const Sound::Page& page, int frames) {
    // Counts the steps that stay below the limit: 10 units away with a step of 4 gives 3, at 0, 4
    // and 8.
    frames = std::min<int64_t>(frames, (limit - _position - 1) / _step + 1);

    uint64_t position = _position - page.FirstFrame * One;
    StereoGain gain = _gain;
    const StereoGain slope = _slope;
    for (float *output = _output, *end = _output + 2 * frames; output != end; output += 2) {
      const float* here = page.Samples + (position >> 32) * Channels;
      const float* next = here + Channels;
      const float fraction = static_cast<uint32_t>(position) * (1.0f / One);
      const float left = here[0] + (next[0] - here[0]) * fraction;
      // For mono, Channels - 1 is 0, so both sides read the same sample.
      const float right = here[Channels - 1] + (next[Channels - 1] - here[Channels - 1]) * fraction;
      output[0] += left * gain.Left;
      output[1] += right * gain.Right;

      gain.Left += slope.Left;
      gain.Right += slope.Right;
      position += _step;
    }

    _gain = gain;
    _position += _step * frames;
    _output += 2 * frames;
    return frames;
  }

  Sound& _sound;
  const bool _loops;
  int64_t _position;
  // At least 1, as ReadUpTo divides by it; a pitch of 0 would otherwise make it 0.
  const int64_t _step;
  StereoGain _gain;
  const StereoGain _slope;
  float* _output;
};

}  // namespace

void Voice::Advance(int64_t clock, int frames, StereoGain from, float* output) {
  if (!IsPlaying || IsPaused) return;

  const int64_t first = std::max(Start, clock);
  // A start at 100 in a block of 256 from clock 0 gives 156 frames, written from output[200]; a
  // start after the block gives 0.
  const int count = std::max<int64_t>(std::min(End, clock + frames) - first, 0);
  const double step = double{Pitch} * Samples->GetSampleRate() / OutputRate;
  const double length = Samples->GetFrames();

  const bool isSilent = from == StereoGain() && Gain == StereoGain();
  if (output && count > 0 && length > 0 && !isSilent) {
    const StereoGain slope{(Gain.Left - from.Left) / count, (Gain.Right - from.Right) / count};
    VoiceReader reader(*this, step, from, slope, output + 2 * (first - clock));
    Samples->GetChannels() == 1 ? reader.Read<1>(count) : reader.Read<2>(count);
  }

  Position += step * count;
  // A voice at its end stops only once it has begun, so one that waits for its start keeps
  // waiting.
  if (Loops && length > 0) {
    Position = std::fmod(Position, length);
  } else if (Position >= length && count > 0) {
    Position = length;
    IsPlaying = false;
  }
  if (End <= clock + frames) IsPlaying = false;
}

void Voice::Postpone(int64_t frames) {
  Start += frames;
  // Never is INT64_MAX, and adding to it would overflow.
  if (End != Never) End += frames;
}

}  // namespace Engine
