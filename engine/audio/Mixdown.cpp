/*
 * Sums the voices of the listed channels block by block and carries changes between the two copies
 * of each voice. Add collects new channels without the lock; Exchange takes them in and calls
 * HandOver for each one. Render, or Skip without a device, then advances them through MixBlock,
 * which moves the clock.
 */
#include "engine/audio/Mixdown.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"

namespace Engine {
namespace {

/// Bends a sum that is too loud towards full scale instead of clipping it.
float LimitSoftly(float sample) {
  // Up to 0.8 a sample is unchanged; above that it nears 1 without passing it: 1.0 becomes 0.9.
  constexpr float Knee = 0.8f;
  const float excess = std::abs(sample) - Knee;
  if (excess <= 0) return sample;

  return std::copysign(Knee + (1 - Knee) * excess / (excess + 1 - Knee), sample);
}

}  // namespace

void Mixdown::Add(const std::shared_ptr<MixChannel>& channel) {
  if (channel->_isListed) return;

  channel->_isListed = true;
  _added.push_back(channel);
}

void Mixdown::Exchange() {
  std::lock_guard lock(_mutex);
  _channels.insert(_channels.end(), _added.begin(), _added.end());
  _added.clear();

  for (const auto& channel : _channels) HandOver(*channel);
  std::erase_if(_channels, [](const auto& channel) { return !channel->_isListed; });
  // Set last, as HandOver needs the previous value to measure how much of a pause has passed since
  // then.
  _exchangedClock = _clock;
}

void Mixdown::HandOver(MixChannel& channel) {
  Voice& wanted = channel.Wanted;
  Voice& mixed = channel._mixed;
  const bool wasSounding = mixed.IsPlaying && !mixed.IsPaused && mixed.Start < _clock;
  // The old voice is copied before it is overwritten, and as a tail it fades to zero during the
  // next block.
  if (wasSounding && (channel.HasJumped || wanted.IsPaused)) {
    _tails.push_back({mixed, channel._heardGain});
    _tails.back().Rest.Gain = {};
  }

  if (channel.HasJumped) {
    channel._heardGain = wanted.Gain;
    channel.HasJumped = false;
  } else {
    wanted.Position = mixed.Position;
    wanted.IsPlaying = mixed.IsPlaying;
    if (mixed.IsPaused) wanted.Postpone(_clock - _exchangedClock);
  }
  // On resuming, the gain then glides up from zero.
  if (wanted.IsPaused) channel._heardGain = {};

  channel._isListed = wanted.IsPlaying;
  // Lets go of the sound in both copies, since `mixed` takes this one over.
  if (!wanted.IsPlaying) wanted.Samples = nullptr;
  mixed = wanted;
}

void Mixdown::SetTap(AudioTap tap) {
  std::lock_guard lock(_mutex);
  _tap = std::move(tap);
}

void Mixdown::Render(std::span<float> output) {
  std::lock_guard lock(_mutex);
  std::fill(output.begin(), output.end(), 0.0f);

  const int frames = output.size() / 2;
  for (int done = 0; done < frames; done += BlockFrames) {
    MixBlock(std::min(BlockFrames, frames - done), &output[2 * done]);
  }

  for (float& sample : output) sample = LimitSoftly(sample);
  if (_tap) Barrier([&] { _tap(output, 2); });
}

void Mixdown::Skip(int64_t frames) {
  // Only the main thread writes the tap, and only it skips.
  while (frames > 0) {
    float block[2 * BlockFrames];
    const int count = std::min<int64_t>(frames, _tap ? BlockFrames : Voice::OutputRate);
    if (_tap) {
      // Render takes the mutex itself, so it must not be held here.
      Render({block, block + 2 * count});
    } else {
      std::lock_guard lock(_mutex);
      MixBlock(count, nullptr);
    }
    frames -= count;
  }
}

void Mixdown::MixBlock(int frames, float* output) {
  for (const auto& channel : _channels) {
    Voice& voice = channel->_mixed;
    voice.Advance(_clock, frames, channel->_heardGain, output);
    if (!voice.IsPaused) channel->_heardGain = voice.Gain;
  }

  for (Tail& tail : _tails) tail.Rest.Advance(_clock, frames, tail.From, output);
  _tails.clear();
  _clock += frames;
}

}  // namespace Engine
