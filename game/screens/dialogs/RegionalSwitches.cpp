/*
 * Adapts scene objects to the store group the game is published for, once, when the component is
 * created.
 */
#include "game/screens/dialogs/RegionalSwitches.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

void CNSpriteSwitchController::Created() {
  // If one of the three references is missing, the image keeps its sprite.
  if (_targetImage && _defaultSprite && _cnSprite)
    _targetImage->SetSprite(Publishing::IsChina() ? _cnSprite : _defaultSprite);
}

void CNVisibilityController::Created() {
  const StoreGroup group = Publishing::GetGroup();
  // A group other than the two Chinese ones takes _visibleForRow. As the flags start as false, a
  // component left unset hides its object.
  GetOwner()->SetActive(group == StoreGroup::ChinaAndroid    ? _visibleForCnAndroid
                        : group == StoreGroup::ChinaAppStore ? _visibleForCnIos
                                                             : _visibleForRow);
}

REGISTER(CNSpriteSwitchController)
REGISTER(CNVisibilityController)

}  // namespace Corvane::World
