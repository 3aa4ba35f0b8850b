/*
 * Feeds configuration documents to a real BackendConfigurationManager through the simulated phone,
 * first as a cached constant and later as a message.
 */
#include "tests/support/RemoteConfiguration.h"

#include "game/platform/bridge/NativePlatformContext.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Testing {

Engine::Shared<Corvane::Enterprise::BackendConfigurationManager> MakeRemoteConfiguration(
    const Engine::Text& cachedJson) {
  using namespace Corvane::Enterprise;
  StartPlugins();
  // The cached document must be in place before the manager is made, so that it is there from the
  // manager's first look.
  Native::Phone::Get().GetActivity()->DefineConstant("loadGridData", cachedJson);
  return Engine::MakeShared<BackendConfigurationManager>(NativePlatformContext::GetGridPlugin(), nullptr);
}

void ReceiveConfiguration(std::string json) {
  Receive("_OnFreshGridDataDownload", std::move(json));
  Step();
}

}  // namespace Testing
