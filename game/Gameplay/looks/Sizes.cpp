#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// A size for content and other tags to read.
class PropSizeComponent : public PropTag {
 public:
  Vector2 GetSize() const { return _size; }
  void SetSize(float x, float y) { _size = {x, y}; }

 private:
  Vector2 _size;

  FIELDS(PropTag, _size)
};

/// Scales evenly, when content tells it to.
class TransformSetScaleComponent : public Component {
 public:
  void SetLocalScale(float scale) {
    (_targetTransform ? _targetTransform : GetTransform())->SetLocalScale(Vector3(scale));
  }

 private:
  Ref<Transform> _targetTransform;  // left out: its own

  FIELDS(Component, _targetTransform)
};

REGISTER(PropSizeComponent, &PropSizeComponent::SetSize)
REGISTER(TransformSetScaleComponent, &TransformSetScaleComponent::SetLocalScale)

}  // namespace Corvane::World
