// What the regional editions show otherwise.

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/platform/plugins/Publishing.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Gives an image another sprite in the Chinese edition.
class CNSpriteSwitchController : public Component {
  void Created() override {
    if (_targetImage && _defaultSprite && _cnSprite)
      _targetImage->SetSprite(Publishing::IsChina() ? _cnSprite : _defaultSprite);
  }

  Ref<Image> _targetImage;
  Ref<Sprite> _defaultSprite;
  Ref<Sprite> _cnSprite;

  FIELDS(Component, _targetImage, _defaultSprite, _cnSprite)
};

/// Shows or hides its object by the store's region.
class CNVisibilityController : public Component {
  void Created() override {
    const StoreGroup group = Publishing::GetGroup();
    GetOwner()->SetActive(group == StoreGroup::ChinaAndroid    ? _visibleForCnAndroid
                          : group == StoreGroup::ChinaAppStore ? _visibleForCnIos
                                                               : _visibleForRow);
  }

  bool _visibleForRow = false;  // the rest of the world
  bool _visibleForCnAndroid = false;
  bool _visibleForCnIos = false;

  FIELDS(Component, _visibleForRow, _visibleForCnAndroid, _visibleForCnIos)
};

/// Keeps its object out of this edition, whoever switches it on.
class CnDisableSceneObjectComponent : public Component {
  void Created() override {
    _isChina = true;
    GetOwner()->SetActive(false);
  }

  void LateUpdate() override {
    if (_isChina) GetOwner()->SetActive(false);
  }

  bool _isChina = false;

  FIELDS(Component)
};

REGISTER(CNSpriteSwitchController)
REGISTER(CNVisibilityController)
REGISTER(CnDisableSceneObjectComponent)

}  // namespace Corvane::World
