#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Tells when the phone has dropped what it was asked to show.
class IDialogsPlugin {
 public:
  Event<> OnNativeDialogCanceled;

  virtual ~IDialogsPlugin() = default;
};

/// IDialogsPlugin on the phone.
class DialogsPlugin : public Component, public IDialogsPlugin {
 private:
  // The phone's messages.
  void _NativeDialogCancelled();

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
