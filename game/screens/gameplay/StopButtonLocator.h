#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Camera;
}

namespace Corvane::World {

/// A screen that tells the video recorder where its stop button belongs.
class IStopButtonLocatorProvider {
 public:
  virtual ~IStopButtonLocatorProvider() = default;

  /// Set when the place has moved; the recorder clears it once it has followed.
  virtual bool GetStopButtonScreenPositionChanged() const = 0;
  virtual void SetStopButtonScreenPositionChanged(bool changed) = 0;
  virtual Vector2 GetStopButtonScreenPosition() const = 0;
};

/// Marks that place in a screen's template.
class StopButtonLocator : public Component {
 public:
  bool HasChanged() const;
  void SetHasChanged(bool changed);
  Vector2 GetScreenPosition(Ref<Camera> uiCamera) const;

 private:
  uint32_t _seenChangeCount = 0;  // no transform ever has 0

  FIELDS(Component)
};

}  // namespace Corvane::World
