#pragma once

namespace Corvane::Enterprise {

/// Connects the log to the phone's crash reporter before the first scene is loaded.
class EnterpriseInitializer {
 public:
  /// On the main thread. Later calls do nothing.
  static void Init();
};

}  // namespace Corvane::Enterprise
