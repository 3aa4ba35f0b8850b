#pragma once

#include <functional>
#include <optional>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

class CameraDragComponent;

/// Places the world's camera within its scroller's limits, at once or over time. A height that others animate, as the
/// tray does, is added to every place.
class WorldCameraAnimator : public SharedObject {
 public:
  using Action = std::function<void()>;

  WorldCameraAnimator(Ref<Camera> worldCamera, Ref<CameraDragComponent> cameraDrag)
      : _worldCamera(worldCamera), _cameraDrag(cameraDrag) {}

  /// Ends a running animation where it is; its action runs at once. The action may be none.
  void PlayAnimation(Vector2 startPosition, Vector2 endPosition, float startOrthographicSize, float endOrthographicSize,
                     float duration, Action onComplete);
  /// At the present size, and along the scroller's baseline.
  void PlayHorizontalAnimation(Vector2 startPosition, Vector2 endPosition, float duration, Action onComplete);
  bool IsAnimating() const { return _animation.has_value(); }
  /// Once a frame, by the screen.
  void OnUpdate();

  float GetCurrentPositionX() const;
  Vector2 GetCurrentBaselinePosition() const;
  void SetPositionX(float x);
  void SetPosition(float x, float y);

  float GetAdditivePositionY() const { return _additivePositionY; }
  /// From the next placing on.
  void SetAdditivePositionY(float y) { _additivePositionY = y; }
  /// At once.
  void SetAdditiveYPosition(float y);

 private:
  struct Animation {
    Vector2 Start, End;  // without the added height
    float StartSize, EndSize;
    float Duration;
    Action OnComplete;
    bool IsOnlyHorizontal = false;
    float Time = 0;
  };

  Ref<Camera> _worldCamera;
  Ref<CameraDragComponent> _cameraDrag;
  std::optional<Animation> _animation;
  float _additivePositionY = 0;
};

}  // namespace Corvane::World
