/*
 * Makes the AssetManager in Created, so that plots can take it in their Started, and updates it
 * each frame. The label is rewritten from the manager's loaded bundles after that update.
 */
#include "game/showroom/BundleYard.h"

#include "engine/ui/Label.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/preferences/Preferences.h"

namespace Corvane::Showroom {

void BundleYard::Created() {
  const auto preferences = MakeShared<Enterprise::Preferences>("com.corvane.world.crateforge");
  _manager = MakeShared<Enterprise::AssetManager>(Enterprise::AssetManager::Parameters{._preferences = preferences});
}

void BundleYard::Update() {
  _manager->Update();
  // The manager is updated even without a label.
  if (!_openBundles) return;

  std::string names;
  for (const std::string& name : _manager->GetLoadedBundles()) names += (names.empty() ? "" : ", ") + name;
  _openBundles->SetText(names.empty() ? "No bundle is open" : "Open: " + names);
}

REGISTER(BundleYard)

}  // namespace Corvane::Showroom
