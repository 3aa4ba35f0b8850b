#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

ENUM(AntiAddictionGameTransitionType, InterruptibleGameTransition = 1, NonInterruptibleGameTransition = 2);

/// The regional limits of play time, which may stop the game at a transition.
class IAntiAddictionPlugin {
 public:
  virtual ~IAntiAddictionPlugin() = default;

  /// False until the phone says otherwise.
  virtual bool IsAntiAddictionSystemEnabled() = 0;
  virtual void OnStateTransition(AntiAddictionGameTransitionType transition) = 0;
};

/// IAntiAddictionPlugin on the phone.
class AntiAddictionPlugin : public Component, public IAntiAddictionPlugin {
 public:
  bool IsAntiAddictionSystemEnabled() override { return _isEnabled; }
  void OnStateTransition(AntiAddictionGameTransitionType transition) override;

 private:
  // The phone's messages.
  void _AASEnabled(const Text& flag);

  bool _isEnabled = false;

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
