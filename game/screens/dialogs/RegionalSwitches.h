#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Corvane::World {

/// Gives an image another sprite in the Chinese edition.
class CNSpriteSwitchController : public Component {
 protected:
  void Created() override;

 private:
  Ref<Image> _targetImage;
  Ref<Sprite> _defaultSprite;
  Ref<Sprite> _cnSprite;

  FIELDS(Component, _targetImage, _defaultSprite, _cnSprite)
};

/// Shows or hides its object by the store's region.
class CNVisibilityController : public Component {
 protected:
  void Created() override;

 private:
  bool _visibleForRow = false;  // the rest of the world
  bool _visibleForCnAndroid = false;
  bool _visibleForCnIos = false;

  FIELDS(Component, _visibleForRow, _visibleForCnAndroid, _visibleForCnIos)
};

}  // namespace Corvane::World
