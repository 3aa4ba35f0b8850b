#include "engine/core/Clock.h"
#include "engine/math/Math.h"
#include "engine/math/Noise.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/landing/IPassesBy.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"

namespace Corvane::World {

FLAGS_ENUM(SceneBoundConstraint, Both = -1, Horizontal = 1, Vertical = 2);

/// Drifts on a wind that turns this way and that. It is held inside the place, or flies off for good. Whoever rides in
/// it comes back out of a locked part, where no finger would reach them.
class BalloonComponent : public PropTag, public IPassesBy {
 protected:
  void OnInit(Shared<SavedProp>) override {
    if (_disablesSave) GetProp()->SetSaveEnabled(false);
    _randomNoiseSeed = Random::Range(-100, 100);
    SetEnabled(_startsEnabled);
  }

  void FixedUpdate() override {
    const Ref<Transform> transform = GetProp()->GetTransform();
    const Vector2 position = transform->GetPosition();
    const Vector2 push = GetCurl(position) + GetBoundaryPush(position) * _maxConstrainStrength;
    const Vector2 step = (_constantSpeed + _moveSpeed * push) * Clock::GetDeltaTime();
    Vector3 next = transform->GetPosition() + Vector3(step, 0);
    if (!GetProp()->GetChildren().IsEmpty()) {
      constexpr float ReturnSpeed = 2;
      const float open = GetGameplaySession()->GetMap()->KeepOutOfLockedPart(next.x);
      next.x = MoveTowards(next.x, open, ReturnSpeed * Clock::GetDeltaTime());
    }
    transform->SetPosition(next);
    if (_destroyOutsideMapBounds && GetProp()->GetChildren().IsEmpty() && IsOutside()) {
      GetPropLifeTimeUtils()->Despawn(GetProp());
    }
  }

 private:
  Bounds GetSceneBounds() const { return GetGameplaySession()->GetMap()->GetCameraDragComponent()->GetBounds(); }

  /// Wind that goes round the hills of the noise, and never blows from or to one point.
  Vector2 GetCurl(Vector2 position) const {
    constexpr float Step = 0.0001f;
    constexpr float NoisePeriod = 289;  // beyond it, differences would be lost in rounding

    const float time = std::fmod(Clock::GetUnscaledTime() * _noiseScrollSpeed, NoisePeriod);
    const Vector2 at = (Vector2(_randomNoiseSeed) + position) / _curlNoiseScale + Vector2(time);
    const auto slope = [&](Vector2 step) {
      return (GradientNoise(at.x + step.x, at.y + step.y) - GradientNoise(at.x - step.x, at.y - step.y)) / (2 * Step);
    };
    return {slope({0, Step}), -slope({Step, 0})};
  }

  /// 0 well inside the place, 1 at its edge.
  Vector2 GetBoundaryPush(Vector2 position) const {
    const Bounds scene = GetSceneBounds();
    const Vector2 room = Vector2(scene.Extents) - _softBoundsMargin;
    const Vector2 center = scene.Center;
    Vector2 push = (glm::clamp(position, center - room, center + room) - position) / _softBoundsMargin;
    if (!HasFlag(_sceneBoundConstraint, SceneBoundConstraint::Horizontal)) push.x = 0;
    if (!HasFlag(_sceneBoundConstraint, SceneBoundConstraint::Vertical)) push.y = 0;
    return push;
  }

  bool IsOutside() const {
    Bounds outline = _boundCollider->GetBounds();
    outline.Extents += Vector3(_boundMargins, 0);
    const Bounds scene = GetSceneBounds();
    return std::abs(outline.Center.x - scene.Center.x) > outline.Extents.x + scene.Extents.x ||
           std::abs(outline.Center.y - scene.Center.y) > outline.Extents.y + scene.Extents.y;
  }

  bool _disablesSave = false;
  bool _startsEnabled = false;
  Vector2 _constantSpeed;       // units per second
  float _curlNoiseScale = 1;    // units that a hill of the noise is wide
  float _noiseScrollSpeed = 0;  // hills a second
  float _moveSpeed = 0;
  SceneBoundConstraint _sceneBoundConstraint = SceneBoundConstraint::Both;
  float _maxConstrainStrength = 0;
  float _softBoundsMargin = 1;
  bool _destroyOutsideMapBounds = false;  // once nothing of it is in the place, unless it carries somebody
  Ref<Collider> _boundCollider;
  Vector2 _boundMargins;

  float _randomNoiseSeed = 0;

  FIELDS(PropTag, _disablesSave, _startsEnabled, _constantSpeed, _curlNoiseScale, _noiseScrollSpeed, _moveSpeed,
         _sceneBoundConstraint, _maxConstrainStrength, _softBoundsMargin, _destroyOutsideMapBounds, _boundCollider,
         _boundMargins)
};

REGISTER(BalloonComponent, &BalloonComponent::SetEnabled)

}  // namespace Corvane::World
