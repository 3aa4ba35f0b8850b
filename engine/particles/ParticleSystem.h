#pragma once

#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"

namespace Engine {

class Sprite;

ENUM(ParticleStopBehaviour, StopEmittingAndClear, StopEmitting);
/// What a system does when it emits no more and the last particle of it and of those below it has died.
ENUM(ParticleStopAction, None, Disable, Destroy, Callback);

struct ParticleBurst : Record {
  float At = 0;  // seconds into each round
  int Count = 0;

  FIELDS(Record, At, Count)
};

/// Emits and draws small pictures that fly, turn and fade: sparkles, drops, hearts. A particle's whole flight follows
/// from the seed, its number and its age, so the same seed gives the same picture at any frame rate.
///
/// In content a range is `[least, most]` or one number. Play, Stop, Clear and Simulate reach the systems below too.
class ParticleSystem : public Renderer {
 public:
  /// With the stop action Callback.
  Event<> OnStopped;

  /// Begins a round, unless it is emitting. One that is paused goes on.
  void Play();
  /// Lets what flies finish.
  void StopEmitting() { Stop(ParticleStopBehaviour::StopEmitting); }
  void Stop(ParticleStopBehaviour behaviour);
  void Clear();
  /// Moves on by so much, from the start if it is to restart, and stays there, paused.
  void Simulate(float seconds, bool restart);
  /// At once, also while it is stopped.
  void Emit(int count);

  /// Until it has stopped and its particles are gone; not in a pause.
  bool IsPlaying() const { return _isRunning && !_isPaused; }
  bool IsEmitting() const { return _isEmitting; }
  int GetParticleCount() const { return static_cast<int>(_particles.size()); }

  /// For the plays from now on. Without one each draws its own.
  void SetRandomSeed(uint32_t seed) { _randomSeed = seed; }
  /// Off, it plays and nothing comes.
  bool GetEmissionEnabled() const { return _emissionEnabled; }
  void SetEmissionEnabled(bool isEnabled) { _emissionEnabled = isEnabled; }
  void SetRate(float perSecond) { _rate = perSecond; }
  Color GetStartColor() const { return _startColor; }
  /// Of new particles: one colour, or any between two.
  void SetStartColor(Color color) { SetStartColors(color, color); }
  void SetStartColors(Color first, Color second);
  const Gradient& GetColorOverLifetime() const { return _colorOverLifetime; }
  void SetColorOverLifetime(Gradient gradient) { _colorOverLifetime = std::move(gradient); }
  bool GetStaysInWorld() const { return _staysInWorld; }
  /// A change ends the particles that are flying.
  void SetStaysInWorld(bool stays);
  void SetStopAction(ParticleStopAction action) { _stopAction = action; }

  Bounds GetBounds() const override;
  void Draw(DrawList& list) override;

 protected:
  void Enabled() override;
  void Disabled() override;
  void LateUpdate() override;

 private:
  struct Particle {
    double Birth;  // on the system's clock
    float Lifetime;
    Vector2 Origin;
    Vector2 Velocity;
    float Size;
    float Angle;
    float Spin;
    float Chance;  // picks its picture, and where in its sway it begins
    Color Tint;
  };

  List<Ref<ParticleSystem>> GetFamily() const;
  void Restart();
  void Advance(float seconds);
  void EmitBetween(double from, double to);
  void EmitAlongWay();
  void AddParticle(double birth, uint32_t number, Vector2 shift = {});
  void RunStopAction();

  Vector2 GetPosition(const Particle& particle) const;
  Matrix4 GetToWorld() const;

  // Emitting
  bool _playOnEnable = true;
  float _duration = 1;  // of a round, in seconds
  bool _loops = false;
  float _rate = 0;         // a second
  float _ratePerUnit = 0;  // of the way that its object moves
  std::vector<ParticleBurst> _bursts;
  int _maxParticles = 200;
  bool _emissionEnabled = true;
  std::optional<uint32_t> _randomSeed;
  ParticleStopAction _stopAction = ParticleStopAction::None;

  // A new particle
  List<Ref<Sprite>> _sprites;
  bool _spritesAreFrames = false;  // it shows them all in its life, not one by chance
  bool _staysInWorld = false;      // it doesn't follow the object
  Vector2 _area;                   // the size of the ellipse in which it begins
  Vector2 _lifetime{1, 1};
  Vector2 _direction{0, 360};  // degrees; 90 is up
  Vector2 _speed{1, 1};
  Vector2 _size{1, 1};  // times its picture's
  Vector2 _angle;
  Vector2 _spin;  // degrees a second
  Color _startColor;
  std::optional<Color> _secondStartColor;

  // Its flight
  float _gravity = 0;  // units per second squared; negative is down
  float _drag = 0;     // it keeps e^-drag of its speed each second
  float _sway = 0;     // units to either side, about once a second
  Curve _sizeOverLifetime = Curve::Constant(0, 1, 1);
  Gradient _colorOverLifetime;

  std::vector<Particle> _particles;
  double _time = 0;
  double _startTime = 0;  // of the present play
  uint32_t _seed = 0;
  uint32_t _extraCount = 0;  // of the particles that no schedule has numbered
  Vector2 _lastWayPoint;
  bool _isRunning = false;
  bool _isEmitting = false;
  bool _isPaused = false;

  FIELDS(Renderer, _playOnEnable, _duration, _loops, _rate, _ratePerUnit, _bursts, _maxParticles, _emissionEnabled,
         _randomSeed, _stopAction, _sprites, _spritesAreFrames, _staysInWorld, _area, _lifetime, _direction, _speed,
         _size, _angle, _spin, _startColor, _secondStartColor, _gravity, _drag, _sway, _sizeOverLifetime,
         _colorOverLifetime)
};

}  // namespace Engine
