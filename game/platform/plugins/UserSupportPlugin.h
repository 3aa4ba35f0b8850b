#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The phone's support centre, and its messages for the user.
class IUserSupportPlugin {
 public:
  Event<bool> OnUserSupportMessagePendingChange;

  virtual ~IUserSupportPlugin() = default;

  virtual bool IsAvailable() = 0;
  virtual bool IsMessagePending() = 0;
  virtual void ShowCenter() = 0;
  virtual void ShowPendingMessage() = 0;
};

/// IUserSupportPlugin on the phone.
class UserSupportPlugin : public Component, public IUserSupportPlugin {
 public:
  bool IsAvailable() override;
  bool IsMessagePending() override;
  void ShowCenter() override;
  void ShowPendingMessage() override;

 private:
  static constexpr const char* Getter = "getUserSupportBinding";

  // The phone's messages.
  void _OnUserSupportMessagePendingChange(const Text& flag);

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
