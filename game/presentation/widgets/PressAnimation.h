#pragma once

#include "engine/core/Ref.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Component;
class Transform;
}  // namespace Engine

namespace Corvane::World {

class AnimationCurveCatalogEntry;

/// Lets a button shrink under a finger and spring back. A member of the button, which ticks it.
class PressAnimation {
 public:
  static constexpr const char* DefaultPressCurveEntryId = "button-press-down";
  static constexpr const char* DefaultReleaseCurveEntryId = "button-release";
  static constexpr float Duration = 0.15f;  // seconds, each way

  /// A button without curves of its own has those of the catalog.
  void Initialize(Component* button, Ref<Transform> scaled, Ref<AnimationCurveCatalogEntry> pressCurve,
                  Ref<AnimationCurveCatalogEntry> releaseCurve);
  bool IsInitialized() const { return _scaled.IsSet(); }

  /// Begins anew at each call.
  void Play(bool isPressed);
  void Update(float deltaTime) { _timer.Update(deltaTime); }
  /// Back to full size at once.
  void Stop();

 private:
  Ref<Transform> _scaled;
  Ref<AnimationCurveCatalogEntry> _pressCurve;
  Ref<AnimationCurveCatalogEntry> _releaseCurve;
  bool _isPressed = false;
  SimpleTimer _timer;
};

}  // namespace Corvane::World
