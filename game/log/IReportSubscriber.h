#pragma once

#include <exception>
#include <string>

#include "engine/core/Enum.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::CvLogs {

ENUM(BreadcrumbType, Manual, Error, Log, Navigation, Process, Request, State, User);

using BreadcrumbMetadata = OrderedMap<std::string, Text>;

/// Takes what the game reports about itself. It is called on the thread that reports.
class IReportSubscriber {
 public:
  virtual ~IReportSubscriber() = default;

  virtual void LeaveBreadcrumb(const Text& message) = 0;
  virtual void LeaveBreadcrumb(const Text& message, BreadcrumbType type, const BreadcrumbMetadata& metadata) = 0;
  virtual void AddMetadata(const Text& section, const Text& key, const Text& value) = 0;
  virtual void NotifyException(std::exception_ptr error) = 0;
  virtual void NotifyFatalException(std::exception_ptr error) = 0;
};

}  // namespace Corvane::CvLogs
