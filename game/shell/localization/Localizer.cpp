/*
 * Passes each request for a text to the LocalizationManager that is set at that moment; a Game
 * reset drops it, so requests throw again.
 */
#include "game/shell/localization/Localizer.h"

#include "engine/core/Frame.h"
#include "game/shell/localization/LocalizationManager.h"

namespace Corvane::LocalizationV2 {

std::string Localizer::GetText(const Text& key) {
  if (!LocalizationManager::Instance()) throw InvalidOperationError("Initialize not called yet");
  return LocalizationManager::Instance()->GetText(key);
}

ON_RESET(Game, [] { LocalizationManager::SetInstance(nullptr); })

}  // namespace Corvane::LocalizationV2
