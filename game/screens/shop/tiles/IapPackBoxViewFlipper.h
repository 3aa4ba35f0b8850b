#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

/// Mirrors a box, which has a side, for the other half of the screen. Picture and words stay as they are.
class IapPackBoxViewFlipper : public Component {
 public:
  void SetBoxFlipped(bool flipped);

 private:
  struct OriginalTransform {
    Vector2 AnchoredPosition;
    Vector2 AnchorMin;
    Vector2 AnchorMax;
    Vector2 Pivot;
  };

  void SaveOriginalValues();
  OriginalTransform MoveToLeftEdge(const OriginalTransform& original) const;

  Ref<RectTransform> _vfxRoot;
  Ref<RectTransform> _boxRectTransform;
  List<Ref<RectTransform>> _transformsToFlip;  // they go from the right edge to the left
  float _boxOffset = 0;

  bool _savedOriginalValues = false;
  List<OriginalTransform> _originalTransforms;
  Vector2 _originalVfxRootAnchoredPosition;
  Vector2 _originalBoxAnchoredPosition;
  Vector3 _originalBoxScale;

  FIELDS(Component, _vfxRoot, _boxRectTransform, _transformsToFlip, _boxOffset)
};

}  // namespace Corvane::World
