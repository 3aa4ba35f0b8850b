/*
 * Plays a message's animation and destroys the toast's owner when it completes. The manager
 * creates a toast only when it holds none; otherwise the present one gets the new text and starts
 * over.
 */
#include "game/screens/settings/Toast.h"

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void Toast::Show(const Text& message) {
  RichTextExtensions::SetLocalizedText(_label, message);
  _completed = _animationHelper->RegisterPlayerCompletedHandler([this](auto&&) { Destroy(GetOwner()); });
  _animationHelper->PlayFromStart();
}

void ToastManager::ShowToast(const Text& message) {
  if (!_toast) _toast = Instantiate(_toastPrefab, GetTransform());
  _toast->Show(message);
}

REGISTER(Toast)
REGISTER(ToastManager)

}  // namespace Corvane::World
