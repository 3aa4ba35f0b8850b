#include "game/screens/options/CellAssets.h"

#include "game/managers/ManagerSystem.h"
#include "game/platform/assets/AssetManager.h"

namespace Corvane::World {

std::stop_token CellAssets::Begin() {
  GiveUp();
  if (!_loader) _loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  return _wanted.get_token();
}

void CellAssets::GiveUp() {
  // The token first: the load that the loader cancels must find that it isn't wanted any more.
  std::exchange(_wanted, std::stop_source()).request_stop();
  if (_loader) _loader->UnloadAllAndCancelAsyncLoads();
}

void CellAssets::Dispose() {
  Cancel();
  if (_loader) std::exchange(_loader, nullptr)->Dispose();
}

bool CellAssets::IsAtHand(const AssetReference& reference) {
  return ManagerSystem::GetAssetManager()->IsAtHand(reference);
}

}  // namespace Corvane::World
