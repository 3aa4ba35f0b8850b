#include "engine/particles/ParticleSystem.h"

#include <algorithm>
#include <climits>

#include "engine/core/Clock.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// The three sources number their particles apart.
constexpr uint32_t FirstBurstParticle = 1u << 30, FirstExtraParticle = 1u << 31;

}  // namespace

// Playing

List<Ref<ParticleSystem>> ParticleSystem::GetFamily() const {
  return GetComponentsInChildren<ParticleSystem>(Inactive::Include);
}

void ParticleSystem::Play() {
  for (const Ref<ParticleSystem>& system : GetFamily()) {
    const bool wasPaused = std::exchange(system->_isPaused, false);
    if (!system->_isEmitting && !(wasPaused && system->_isRunning)) system->Restart();
  }
}

void ParticleSystem::Restart() {
  _seed = _randomSeed ? *_randomSeed : Random::Below(INT_MAX);
  _extraCount = 0;
  _startTime = _time;
  _isRunning = _isEmitting = true;
}

void ParticleSystem::Stop(ParticleStopBehaviour behaviour) {
  for (const Ref<ParticleSystem>& system : GetFamily()) system->_isEmitting = system->_isPaused = false;
  if (behaviour == ParticleStopBehaviour::StopEmittingAndClear) Clear();
}

void ParticleSystem::Clear() {
  for (const Ref<ParticleSystem>& system : GetFamily()) system->_particles.clear();
}

void ParticleSystem::Simulate(float seconds, bool restart) {
  for (const Ref<ParticleSystem>& system : GetFamily()) {
    if (restart) {
      system->_particles.clear();
      system->Restart();
    }
    system->Advance(seconds);
    system->_isPaused = true;
  }
}

void ParticleSystem::Emit(int count) {
  _isRunning = true;
  for (int i = 0; i < count; ++i) AddParticle(_time, FirstExtraParticle + _extraCount++);
}

void ParticleSystem::SetStartColors(Color first, Color second) {
  _startColor = first;
  _secondStartColor = second;
}

void ParticleSystem::Enabled() {
  if (_playOnEnable && !_isEmitting) Restart();
}

void ParticleSystem::Disabled() {
  _particles.clear();
  _isRunning = _isEmitting = _isPaused = false;
}

void ParticleSystem::LateUpdate() {
  if (!IsPlaying()) return;
  Advance(Clock::GetDeltaTime());
  if (_isEmitting || !_particles.empty()) return;

  for (const Ref<ParticleSystem>& system : GetFamily()) {
    if (system->IsActiveAndEnabled() && (system->_isEmitting || !system->_particles.empty())) return;
  }
  _isRunning = false;
  RunStopAction();
}

void ParticleSystem::RunStopAction() {
  if (_stopAction == ParticleStopAction::Disable) GetOwner()->SetActive(false);
  if (_stopAction == ParticleStopAction::Destroy) Destroy(GetOwner());
  if (_stopAction == ParticleStopAction::Callback) OnStopped.Raise();
}

// Emitting

void ParticleSystem::Advance(float seconds) {
  const double from = _time - _startTime;
  _time += std::max(seconds, 0.0f);
  std::erase_if(_particles, [&](const Particle& particle) { return _time - particle.Birth >= particle.Lifetime; });
  if (!_isEmitting) return;
  // The way begins with the first frame: whoever made the object may set it down only after it began to play.
  if (from == 0) _lastWayPoint = GetTransform()->GetPosition();

  const double to = _time - _startTime;
  _isEmitting = _loops || to < _duration;
  if (!_emissionEnabled) return;
  // What would be dead by now needn't be born.
  EmitBetween(std::max(from, to - std::max(_lifetime.x, _lifetime.y)), _isEmitting ? to : _duration);
  EmitAlongWay();
}

/// In seconds of this play; the end is not included.
void ParticleSystem::EmitBetween(double from, double to) {
  for (double number = std::ceil(from * _rate); number < to * _rate; ++number) {
    AddParticle(_startTime + number / _rate, static_cast<uint64_t>(number) % FirstBurstParticle);
  }

  const double round = std::max(_duration, 0.01f);
  uint32_t perRound = 0, before = 0;
  for (const ParticleBurst& burst : _bursts) perRound += burst.Count;
  for (const ParticleBurst& burst : _bursts) {
    for (double lap = std::max(std::ceil((from - burst.At) / round), 0.0); lap * round + burst.At < to; ++lap) {
      const uint32_t first = FirstBurstParticle + static_cast<uint32_t>(lap) * perRound + before;
      for (int i = 0; i < burst.Count; ++i) AddParticle(_startTime + lap * round + burst.At, first + i);
    }
    before += burst.Count;
  }
}

void ParticleSystem::EmitAlongWay() {
  if (_ratePerUnit <= 0) return;
  const Vector2 position = GetTransform()->GetPosition();
  const float step = 1 / _ratePerUnit;
  for (int i = 0; i < _maxParticles && glm::distance(position, _lastWayPoint) >= step; ++i) {
    _lastWayPoint = MoveTowards(_lastWayPoint, position, step);
    AddParticle(_time, FirstExtraParticle + _extraCount++, _staysInWorld ? _lastWayPoint - position : Vector2());
  }
}

void ParticleSystem::SetStaysInWorld(bool stays) {
  if (std::exchange(_staysInWorld, stays) != stays) _particles.clear();
}

void ParticleSystem::AddParticle(double birth, uint32_t number, Vector2 shift) {
  if (GetParticleCount() >= _maxParticles) return;

  RandomSequence dice(uint64_t(_seed) << 32 | number);
  const auto within = [&](Vector2 range) { return Lerp(range.x, range.y, dice.Value()); };
  Particle particle = {.Birth = birth, .Lifetime = within(_lifetime)};
  if (_time - birth >= particle.Lifetime) return;

  const float distance = std::sqrt(dice.Value());
  particle.Origin = Rotated({distance, 0}, within({0, 360})) * _area / 2.0f;
  const float speed = within(_speed);
  particle.Velocity = Rotated({speed, 0}, within(_direction));
  particle.Size = within(_size);
  particle.Angle = within(_angle);
  particle.Spin = within(_spin);
  particle.Chance = dice.Value();
  particle.Tint = Lerp(_startColor, _secondStartColor.value_or(_startColor), dice.Value());

  if (_staysInWorld) {
    const Matrix4& toWorld = GetTransform()->GetLocalToWorld();
    particle.Origin = TransformPoint(toWorld, particle.Origin) + shift;
    particle.Velocity = TransformVector(toWorld, {particle.Velocity, 0});
    particle.Size *= glm::length(Vector2(toWorld[1]));
  }
  _particles.push_back(particle);
}

// Drawing

Vector2 ParticleSystem::GetPosition(const Particle& particle) const {
  const float age = static_cast<float>(_time - particle.Birth);
  // The way of a unit of speed, and of a unit of acceleration, against the drag.
  const float coasted = _drag > 0.01f ? (1 - std::exp(-_drag * age)) / _drag : age;
  const float fallen = _drag > 0.01f ? (age - coasted) / _drag : age * age / 2;
  const float phase = 6.2832f * particle.Chance;
  const float swayed = _sway == 0 ? 0 : _sway * (std::sin(phase + 5 * age) - std::sin(phase));
  return particle.Origin + particle.Velocity * coasted + Vector2(swayed, _gravity * fallen);
}

Matrix4 ParticleSystem::GetToWorld() const { return _staysInWorld ? Matrix4(1) : GetTransform()->GetLocalToWorld(); }

Bounds ParticleSystem::GetBounds() const {
  if (_particles.empty()) return {GetTransform()->GetPosition(), {}};

  float reach = 0;
  for (const Ref<Sprite>& sprite : _sprites) reach = std::max(reach, sprite ? glm::length(sprite->GetSize()) : 0);
  Vector2 min(Infinity), max(-Infinity);
  for (const Particle& particle : _particles) {
    const Vector2 position = GetPosition(particle);
    min = glm::min(min, position - reach * particle.Size);
    max = glm::max(max, position + reach * particle.Size);
  }
  return Bounds::FromMinMax({min, 0}, {max, 0}).Transformed(GetToWorld());
}

void ParticleSystem::Draw(DrawList& list) {
  if (_sprites.IsEmpty()) return;

  static Geometry geometry;
  Drawing drawing = BeginDrawing();
  drawing.ToWorld = GetToWorld();
  for (const Particle& particle : _particles) {
    const float age = static_cast<float>(_time - particle.Birth), life = age / particle.Lifetime;
    const float pick = (_spritesAreFrames ? life : particle.Chance) * _sprites.Count();
    const Ref<Sprite> sprite = _sprites[std::min(FloorToInt(pick), _sprites.Count() - 1)];
    if (!sprite || !sprite->GetTexture()) continue;

    const Vector2 size = sprite->GetSize() * particle.Size * _sizeOverLifetime.Evaluate(life);
    const Vector2 corner = -size * sprite->GetPivot(), position = GetPosition(particle);
    geometry.Clear();
    geometry.AddQuad({corner.x, corner.y, size.x, size.y}, sprite->GetUvRect(), particle.Tint);
    for (Vertex& vertex : geometry.Vertices) {
      vertex.Position = {position + Rotated(vertex.Position, particle.Angle + particle.Spin * age), 0};
    }
    drawing.Tint = _colorOverLifetime.Evaluate(life);
    drawing.Picture = sprite->GetTexture();
    drawing.PictureUv = sprite->GetUvRect();
    list.Add(geometry, drawing);
  }
}

REGISTER(ParticleBurst)
REGISTER(ParticleSystem, &ParticleSystem::Play, &ParticleSystem::Clear, &ParticleSystem::Emit,
         &ParticleSystem::SetEmissionEnabled, &ParticleSystem::SetRate, &ParticleSystem::SetStartColor,
         &ParticleSystem::StopEmitting)

}  // namespace Engine
