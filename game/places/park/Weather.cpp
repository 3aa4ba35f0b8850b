/*
 * Drives two sprites from LateUpdate through their renderers' property blocks. The puddle follows
 * the state of the rain timeline, moving its dissolve amount between full and dry, with a pause
 * before it dries. The rainbow takes its alpha from the session's current lighting interpolation.
 * Both read the present block, change one value and write it back, so that other values in the
 * block are kept.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

/// Fills while a timeline of rain plays, and dries a while after it. Its material hides it by "_DissolveAmount".
class PuddleBehaviour : public Component {
  static constexpr float Full = 0;
  // The amount runs backwards: 0 is a full puddle, and a softness of 0.2 makes 1.2 the dry end.
  float GetDry() const { return 1 + _dissolveSoftness; }

  void Created() override {
    _puddleDissolveTarget = GetDry();
    SetDissolveAmount(GetDry());
  }

  void LateUpdate() override {
    const bool isRaining = _rainTimeline->GetPlayer()->GetState() == GraphPlaybackState::Playing;
    // The delay is set only in the frame in which rain stops. Until it runs out the target remains
    // Full, so a half-filled puddle goes on filling, at the drying pace.
    if (_isRaining && !isRaining) _remainingDelay = _dryBeginDelay;
    _isRaining = isRaining;
    if (isRaining) {
      _puddleDissolveTarget = Full;
    } else if (_remainingDelay <= 0) {
      _puddleDissolveTarget = GetDry();
    }

    // Once the puddle is full in rain, or dry without it, the renderer is left alone.
    if (isRaining ? _currentPuddleDissolveAmount > Full : _currentPuddleDissolveAmount < GetDry()) {
      // The whole range is divided by the time, so softness does not change the duration. With
      // softness 0, a fill time of 0.5 and frames of 0.02 seconds, the step is 0.04, and a dry
      // puddle fills in 25 frames.
      const float step = GetDry() / (isRaining ? _timeToFill : _timeToDry) * Clock::GetDeltaTime();
      SetDissolveAmount(MoveTowards(_currentPuddleDissolveAmount, _puddleDissolveTarget, step));
    }
    if (_remainingDelay > 0) _remainingDelay -= Clock::GetDeltaTime();
  }

  void SetDissolveAmount(float amount) {
    static const PropertyId dissolveAmount("_DissolveAmount");
    _currentPuddleDissolveAmount = amount;
    PropertyBlock block = _puddleRenderer->GetPropertyBlock();
    block.SetFloat(dissolveAmount, amount);
    _puddleRenderer->SetPropertyBlock(block);
  }

  Ref<SpriteRenderer> _puddleRenderer;
  Ref<TimelineDirector> _rainTimeline;
  float _timeToDry = 2;  // seconds, as the next two
  float _timeToFill = 0.5f;
  float _dryBeginDelay = 2;
  float _dissolveSoftness = 0;  // the width of its edge, which must leave too

  float _remainingDelay = 0;
  float _currentPuddleDissolveAmount = 0;
  float _puddleDissolveTarget = 0;
  bool _isRaining = false;

  FIELDS(Component, _puddleRenderer, _rainTimeline, _timeToDry, _timeToFill, _dryBeginDelay, _dissolveSoftness)
};

/// Fades with the daylight of the prop that it is part of.
class RainbowBehaviour : public Component {
  void Created() override { _prop = GetComponentInParent<PropComponent>(); }

  void LateUpdate() override {
    const Shared<GameplaySession> session = _prop->GetGameplaySession();
    // Without a session the rainbow keeps the tint that it had.
    if (!session) return;

    PropertyBlock block = _rainbowRenderer->GetPropertyBlock();
    block.SetColor(BaseProperties::Tint,
                   Color::White.WithAlpha(session->GetLightingManager()->GetCurrentLightingInterpolation()));
    _rainbowRenderer->SetPropertyBlock(block);
  }

  Ref<SpriteRenderer> _rainbowRenderer;

  Ref<PropComponent> _prop;

  FIELDS(Component, _rainbowRenderer)
};

REGISTER(PuddleBehaviour)
REGISTER(RainbowBehaviour)

}  // namespace Corvane::World
