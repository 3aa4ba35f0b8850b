#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Marks in a screen's template where the stop button of the video recorder belongs.
class StopButtonLocator : public Component {
 public:
  bool HasChanged() const;
  void SetHasChanged(bool changed);
  Vector2 GetScreenPosition() const;

 private:
  uint32_t _seenChangeCount = 0;  // no transform ever has 0

  FIELDS(Component)
};

/// A screen that has one.
class IStopButtonLocatorProvider {
 public:
  virtual ~IStopButtonLocatorProvider() = default;

  /// Set when the place has moved; the recorder clears it once it has followed.
  bool GetStopButtonScreenPositionChanged() const { return GetStopButtonLocator()->HasChanged(); }
  void SetStopButtonScreenPositionChanged(bool changed) { GetStopButtonLocator()->SetHasChanged(changed); }
  Vector2 GetStopButtonScreenPosition() const { return GetStopButtonLocator()->GetScreenPosition(); }

 private:
  virtual Ref<StopButtonLocator> GetStopButtonLocator() const = 0;
};

}  // namespace Corvane::World
