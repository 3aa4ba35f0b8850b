#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IUserSupportPlugin;

/// Opens the phone's support centre, and knows whether a message waits there.
class UserSupportManager {
 public:
  Event<bool> OnSupportMessagePending;

  explicit UserSupportManager(Ref<IUserSupportPlugin> userSupportPlugin);

  /// Cheap enough for every frame: the phone is asked again only after one of its pages was opened.
  bool IsMessagePending();
  void ShowCenter(const Text& currentScreenId);
  void ShowPendingMessage();

 private:
  void PendingMessageChanged(bool isPending);

  Ref<IUserSupportPlugin> _plugin;
  std::optional<bool> _isMessagePendingCached;
  Connection _pendingChanged;
};

}  // namespace Corvane::Enterprise
