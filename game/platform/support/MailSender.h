#pragma once

#include <string>

#include "engine/core/List.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Puts together the letter to support: facts about device and build, and the files that may help.
class MailSender {
 public:
  // Where the developer menu leaves its "heatmap_*" and "qa_*" files.
  static std::string GetHeatmapDirectory();
  static std::string GetQaFileDirectory() { return GetHeatmapDirectory(); }

  static std::string GetEmailBodyWithEnvironmentInfo();
  /// The logs, whether they exist or not, then heat maps and QA files.
  static List<Text> GetAttachmentPaths();

  /// Opens the phone's mail program; the user sends it.
  static void SendLogs();

 private:
  static std::string GetAppVersion();
  static List<Text> ListFiles(const std::string& folder, std::string_view prefix);
};

}  // namespace Corvane::World
