#pragma once

namespace Corvane::Enterprise {

/// Passes what is reported to CvLog on to the phone's crash reporter.
class CvLogSubscriber {
 public:
  /// After ExceptionHandler::Init. Later calls do nothing.
  static void Init();
  static void Reset();

 private:
  class ReportSubscriber;

  static bool _isSubscribed;
};

}  // namespace Corvane::Enterprise
