#pragma once

#include <cmath>
#include <ostream>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"

namespace Testing {

/// A listener that records what it hears. Times are seconds since it was made.
class Ears {
 public:
  Ears();
  ~Ears();

  Engine::Ref<Engine::AudioListener> GetListener() const { return _listener; }
  /// The recorded sample at a time; channel 0 is the left one.
  float At(double time, int channel = 0) const;
  /// The latest sample.
  float Now(int channel = 0) const;
  /// Of the left channel.
  std::vector<float> Between(double from, double to) const;

 private:
  Engine::Ref<Engine::AudioListener> _listener;
  std::vector<float> _samples;
};

/// On an object of its own.
Engine::Ref<Engine::AudioSource> MakeAudioSource(Engine::Ref<Engine::AudioClip> clip);

/// A mono clip whose samples all have one value, so that what is heard tells which clips play, and how loud.
Engine::Ref<Engine::AudioClip> MakeSteadyClip(float level, double seconds);
/// A mono clip that rises on a straight line from 0 to 0.5, so that what is heard tells its position.
Engine::Ref<Engine::AudioClip> MakeRisingClip(double seconds, int sampleRate = 44100);

/// Equal to within what nobody hears.
struct Near {
  double Value;
  double Tolerance = 0.001;

  friend bool operator==(double actual, const Near& near) { return std::abs(actual - near.Value) <= near.Tolerance; }
  friend std::ostream& operator<<(std::ostream& stream, const Near& near) { return stream << "about " << near.Value; }
};

}  // namespace Testing
