#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// How the plug-ins read the text of a message from the phone.
class MessagePayload {
 public:
  /// Exactly "true"; "True" and "1" are false.
  static bool IsTrue(const Text& flag) { return flag.OrEmpty() == "true"; }

  /// The payload is read only when somebody listens. One that is no integer is logged, and raises nothing.
  static void RaiseWithInteger(const Event<int>& event, const Text& payload);
};

}  // namespace Corvane::Enterprise
