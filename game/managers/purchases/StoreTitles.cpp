// The desktop's store has no catalog of its own: it asks about a pack by the name that the shop gives it.

#include "engine/device/Application.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/platform/localization/Localizer.h"
#include "native/desktop/DesktopStore.h"

namespace Corvane::World {

BEFORE_FIRST_SCENE([] {
  Native::DesktopStore::FindTitle = [](const Text& id) {
    const Ref<WorldIapPack> pack = IapPacks::FindById(id);
    return pack ? Text(Localizer::GetText(pack->_iapOfferLocalData->_titleLocalizationKey)) : Text();
  };
})

}  // namespace Corvane::World
