/*
 * Collects build and device facts and a list of file paths, and hands them to the email plugin in
 * one call. The paths are gathered afresh at each SendLogs. Heat maps and QA files share one
 * folder and are told apart by their prefix.
 */
#include "game/platform/support/MailSender.h"

#include "engine/core/Format.h"
#include "engine/device/Machine.h"
#include "engine/device/Paths.h"
#include "game/log/FileLogger.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/EmailPlugin.h"
#include "game/util/BuildConfig.h"

namespace Corvane::World {

std::string MailSender::GetHeatmapDirectory() { return Paths::GetPersistent(); }

std::string MailSender::GetAppVersion() {
  // A version "1.4.0" becomes "1.4.0 prod" or "1.4.0 devel", which tells support the kind of
  // build.
  return AppPlugin::GetAppVersion().ToString() + (BuildConfig::IsProd ? " prod" : " devel");
}

std::string MailSender::GetEmailBodyWithEnvironmentInfo() {
  return Format("Platform: Android\nAppBuild: {0}\nDevice: {1}\nOS: {2}\nUid: {3}\n", GetAppVersion(),
                Machine::GetModel(), Machine::GetOperatingSystem(), AppPlugin::GetUid());
}

List<Text> MailSender::GetAttachmentPaths() {
  List<Text> paths = CvLogs::FileLogger::GetLogPaths();
  paths.AddRange(ListFiles(GetHeatmapDirectory(), "heatmap_"));
  paths.AddRange(ListFiles(GetQaFileDirectory(), "qa_"));
  return paths;
}

List<Text> MailSender::ListFiles(const std::string& folder, std::string_view prefix) {
  List<Text> paths;
  // Looks at the folder's own entries, not into subfolders. The folder must exist, or the
  // iterator's constructor throws.
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.is_regular_file() && entry.path().filename().string().starts_with(prefix))
      paths.Add(entry.path().string());
  }
  return paths;
}

void MailSender::SendLogs() {
  NativePlatformContext::GetEmailPlugin()->StartSendingLogsViaEmail(
      BuildConfig::SupportEmail, "KLW World Logs", GetEmailBodyWithEnvironmentInfo(), GetAttachmentPaths());
}

}  // namespace Corvane::World
