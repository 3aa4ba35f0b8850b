#pragma once

#include "game/log/IReportSubscriber.h"

namespace Corvane::Enterprise {

/// Breadcrumbs and metadata for the phone's crash reporter. Game code reports through CvLog.
class BugsnagPlugin {
 public:
  static void ReportBreadcrumb(const Text& message);
  static void ReportBreadcrumb(const Text& message, CvLogs::BreadcrumbType type,
                               const CvLogs::BreadcrumbMetadata& metadata);
  static void AddMetadata(const Text& section, const Text& key, const Text& value);
};

}  // namespace Corvane::Enterprise
