/*
 * Makes the manager at its first use and keeps the object behind each getter, so later calls skip
 * the activity's getter. After Reset the next Instance call makes a new manager, and references
 * taken before it dangle.
 */
#include "game/platform/bridge/AndroidPluginManager.h"

#include <memory>

#include "engine/core/Frame.h"
#include "native/Phone.h"

namespace Corvane::Enterprise {
namespace {

std::unique_ptr<AndroidPluginManager> androidPluginManager;

}  // namespace

AndroidPluginManager::AndroidPluginManager() : _activity(Native::Phone::Get().GetActivity()) {}

AndroidPluginManager& AndroidPluginManager::Instance() {
  if (!androidPluginManager) androidPluginManager.reset(new AndroidPluginManager);
  return *androidPluginManager;
}

Native::Service& AndroidPluginManager::Resolve(std::string_view getter) {
  if (auto cached = _objectsByGetter.find(getter); cached != _objectsByGetter.end()) return *cached->second;

  const auto object = ActivityCall<Shared<Native::Service>>(getter);
  // Throws before the emplace, so a missing object is not remembered and a later call asks again.
  NotNull(object, "obj");
  _objectsByGetter.emplace(getter, object);
  return *object;
}

void AndroidPluginManager::Reset() { androidPluginManager.reset(); }

// In the last stage, as the phone itself: whatever ends earlier may still call it.
ON_RESET(Engine, &AndroidPluginManager::Reset)

}  // namespace Corvane::Enterprise
