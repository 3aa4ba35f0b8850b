/*
 * Checks which files go with a letter to support: the log paths remembered from earlier runs, the
 * current run's log, and the developers' files found in the persistent folder.
 */
#include "game/platform/support/MailSender.h"

#include <unistd.h>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/EnginePreferences.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "game/log/FileLogger.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace MailSenderTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

TEST("The letter to support names one log a run, then the developers' files, and nothing else") {
  StartPlugins();
  const std::string folder = Paths::GetPersistent();
  EnginePreferences::SetString("FileLogger.LogFilePaths", "a,b");
  // The last two must stay out: one lacks a known prefix, and the other lies inside a folder that
  // merely has one.
  for (const char* name : {"/qa_1.json", "/heatmap_1.png", "/saved.json", "/qa_folder/x"}) WriteFile(folder + name, "");

  // The name holds the run's start time and process id.
  const std::string log = Format("{0}/CvAppLog_2026-01-01-12-00-00_{1}.log", folder, getpid());
  const std::vector<Text> expected = {"a", "b", log, folder + "/heatmap_1.png", folder + "/qa_1.json"};
  CHECK(MailSender::GetAttachmentPaths().Items() == expected);
  // Time alone must not add a second log to the same run.
  Clock::Sleep(5);
  CHECK(MailSender::GetAttachmentPaths().Items() == expected);

  // The reset acts as a new run, whose log is the sixth path.
  CvLogs::FileLogger::Reset();
  CHECK(MailSender::GetAttachmentPaths().Count() == 6);
  MailSender::SendLogs();
  CHECK(TakeTold().find("KLW World Logs") != std::string::npos);
}

}  // namespace MailSenderTest
