/*
 * Lets a test play the phone's side: it starts the plug-ins, sends messages to the game and reads
 * back the calls that the phone was told.
 */
#include "tests/support/TestPhone.h"

#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/lifecycle/EnterpriseInitializer.h"
#include "tests/support/Test.h"

namespace Testing {

void StartPlugins() {
  Corvane::Enterprise::EnterpriseInitializer::Init();
  Corvane::Enterprise::NativePlatformContext::Init();
  Corvane::Enterprise::NativePlatformContext::StartSendingMessages();
}

void Receive(std::string receiver, std::string payload, std::string objectName) {
  Native::Phone::Get().Send(std::move(receiver), std::move(payload), std::move(objectName));
  Step();
}

std::string TakeTold(std::string_view holding) {
  std::string lines;
  for (const std::string& line : Native::Told::TakeUnread()) {
    // An empty text is found in every line, so the default gives all calls. Lines that don't match
    // are gone for later looks as well.
    if (line.find(holding) != line.npos) lines += (lines.empty() ? "" : "\n") + line;
  }
  return lines;
}

}  // namespace Testing
