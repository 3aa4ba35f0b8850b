/*
 * Opens a web address, or shows a native page in the Chinese Android store. That store is handled
 * first, so there the address is not opened and the network is not asked. Elsewhere a missing
 * network and an address that isn't for the web both end in the same dialog.
 */
#include "game/presentation/dialogs/UrlOpener.h"

#include "engine/core/Names.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/plugins/Publishing.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {

void UrlOpener::TryOpenUrl(const Text& url, const Text& what) {
  if (Publishing::GetGroup() == StoreGroup::ChinaAndroid) {
    if (what.IsNullOrEmpty()) throw NotImplementedError("URL not implemented for CN Android: " + url.ToString());
    return AppPlugin::ShowNativeHtml(what);
  }

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (IsWebAddress(url.OrEmpty()) && managers->IsNetworkAvailable()) return AppPlugin::ResolveAndOpenUrl(url);
  managers->GetStateMachineManager()->QueueStateChange(SceneSM::Dialog4::NoInternetState);
}

/// Addresses come from the remote configuration too, and the phone would start whatever they name.
bool UrlOpener::IsWebAddress(std::string_view url) {
  const std::string start = ToLowerAscii(url.substr(0, 8));
  return start.starts_with("https://") || start.starts_with("http://");
}

}  // namespace Corvane::World
