/*
 * Forwards breadcrumbs and error metadata to the phone's activity and keeps nothing itself.
 */
#include "game/platform/plugins/BugsnagPlugin.h"

#include "engine/json/Json.h"
#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {

void BugsnagPlugin::ReportBreadcrumb(const Text& message) {
  AndroidPluginManager::Instance().ActivityCall("reportBreadcrumb", message);
}

void BugsnagPlugin::ReportBreadcrumb(const Text& message, CvLogs::BreadcrumbType type,
                                     const CvLogs::BreadcrumbMetadata& metadata) {
  // The metadata crosses as one JSON text and the type as text too. They are sent with metadata
  // before type, the reverse of this method's own parameters.
  AndroidPluginManager::Instance().ActivityCall("reportBreadcrumbWithMetadata", message, ToJson(metadata),
                                                ToString(type));
}

void BugsnagPlugin::AddMetadata(const Text& section, const Text& key, const Text& value) {
  AndroidPluginManager::Instance().ActivityCall("addErrorReportingMetadata", section, key, value);
}

}  // namespace Corvane::Enterprise
