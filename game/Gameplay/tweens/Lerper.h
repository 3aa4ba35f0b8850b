#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Moves a value from 0 to 1 or back at an even speed, and switches itself off when it is there.
class Lerper : public Component {
 public:
  /// Goes on from where the value is.
  void Play(bool reverse);
  void PlayFrom(bool reverse, float startValue);

 protected:
  virtual void OnValueChanged(float value) = 0;
  void LateUpdate() override;

 private:
  float _speed = 0;        // a second
  bool _inverted = false;  // forward leads to 0
  bool _isReversing = false;
  float _currentValue = 0;

  FIELDS(Component, _speed, _inverted, _isReversing, _currentValue)
};

}  // namespace Corvane::World
