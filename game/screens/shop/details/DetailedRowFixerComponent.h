#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Image;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

/// Gives a picture's card a height, and the width that goes with it.
class DetailedRowFixerComponent : public Component {
 public:
  void FixSizes(float targetHeight, float minWidth);
  /// A card without counters is only its picture: this hides its background, and gives the picture the height.
  float GetWidth(float targetHeight, float minWidth);
  Color GetBackgroundColor() const;

 private:
  Ref<Image> _backgroundImage;
  Ref<RectTransform> _backgroundTransform;
  Ref<Image> _creativeImage;
  Ref<RectTransform> _imageTransform;
  Ref<SceneObject> _contentCountContainer;

  FIELDS(Component, _backgroundImage, _backgroundTransform, _creativeImage, _imageTransform, _contentCountContainer)
};

}  // namespace Corvane::World
