#pragma once

#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/AudioTap.h"
#include "engine/audio/Voice.h"

namespace Engine {

/// A voice, seen from both threads.
class MixChannel {
 public:
  /// The main thread's copy.
  Voice Wanted;
  /// To be set when `Wanted` got a new position or starts or stops; else those follow what was mixed.
  bool HasJumped = false;

 private:
  friend class Mixdown;

  Voice _mixed;
  StereoGain _heardGain;
  bool _isListed = false;
};

/// The software mixer: sums voices to stereo and keeps the audio clock.
///
/// The main thread and the thread that mixes each have their own copy of a voice and meet only in Exchange. So
/// the clock and all positions stand still and agree while a frame runs, and its changes are heard together.
class Mixdown {
 public:
  /// Takes a channel in with the next exchange. It leaves by itself when it has stopped.
  void Add(const std::shared_ptr<MixChannel>& channel);
  /// Hands over what the main thread wants, and takes back positions and the clock.
  void Exchange();
  /// Frames that had been mixed at the last exchange.
  int64_t GetClock() const { return _exchangedClock; }
  /// The old tap is not running any more when this returns.
  void SetTap(AudioTap tap);

  /// Mixes the next stereo frames, on any thread.
  void Render(std::span<float> output);
  /// Lets frames pass without a device. They are only mixed when there is a tap.
  void Skip(int64_t frames);

 private:
  /// Gains glide over one block, some 6 ms, so that neither a fade nor a stop clicks.
  static constexpr int BlockFrames = 256;

  /// The last block of a voice that was cut off.
  struct Tail {
    Voice Rest;
    StereoGain From;
  };

  void HandOver(MixChannel& channel);
  void MixBlock(int frames, float* output);

  std::vector<std::shared_ptr<MixChannel>> _added;
  int64_t _exchangedClock = 0;

  std::mutex _mutex;  // guards what follows, and the private part of listed channels
  std::vector<std::shared_ptr<MixChannel>> _channels;
  std::vector<Tail> _tails;
  int64_t _clock = 0;
  AudioTap _tap;
};

}  // namespace Engine
