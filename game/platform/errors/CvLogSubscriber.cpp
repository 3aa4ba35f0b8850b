/*
 * Subscribes to CvLog's reports and turns each into a call for the crash reporter. Breadcrumbs and
 * metadata are queued through ExceptionHandler::Forward, so that the plugin is called on the main
 * thread, whichever thread reported. Exceptions go by way of the engine's log, whose listener puts
 * them in the same queue.
 */
#include "game/platform/errors/CvLogSubscriber.h"

#include <utility>

#include "engine/core/Frame.h"
#include "game/log/CvLog.h"
#include "game/platform/errors/ExceptionHandler.h"
#include "game/platform/plugins/BugsnagPlugin.h"

namespace Corvane::Enterprise {

class CvLogSubscriber::ReportSubscriber : public CvLogs::IReportSubscriber {
 public:
  void LeaveBreadcrumb(const Text& message) override {
    ExceptionHandler::Forward([message] { BugsnagPlugin::ReportBreadcrumb(message); });
  }

  void LeaveBreadcrumb(const Text& message, BreadcrumbType type, const CvLogs::BreadcrumbMetadata& metadata) override {
    // A worker may go on changing its map before the main thread reads it.
    ExceptionHandler::Forward(
        [message, type, copy = metadata.Clone()] { BugsnagPlugin::ReportBreadcrumb(message, type, copy); });
  }

  void AddMetadata(const Text& section, const Text& key, const Text& value) override {
    ExceptionHandler::Forward([section, key, value] { BugsnagPlugin::AddMetadata(section, key, value); });
  }

  void NotifyException(std::exception_ptr error) override { ExceptionHandler::DispatchException(error); }
  void NotifyFatalException(std::exception_ptr error) override { ExceptionHandler::DispatchFatalException(error); }
};

bool CvLogSubscriber::_isSubscribed = false;

void CvLogSubscriber::Init() {
  // The exchange raises the flag and gives its old value, so only the first call subscribes.
  if (!std::exchange(_isSubscribed, true)) CvLog::Report.Publisher.Subscribe(MakeShared<ReportSubscriber>());
}

// Lets the next Init subscribe again; it doesn't take the subscriber off.
void CvLogSubscriber::Reset() { _isSubscribed = false; }

ON_RESET(Game, &CvLogSubscriber::Reset)

}  // namespace Corvane::Enterprise
