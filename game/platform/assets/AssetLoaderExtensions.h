#pragma once

#include "game/platform/assets/AssetLoader.h"

/// For references that may be unset.
namespace Corvane::World::AssetLoaderExtensions {

/// None for an unset reference, without asking the loader.
template <class T>
Ref<T> LoadSafe(const Shared<AssetLoader>& assetLoader, const AssetReference& assetReference) {
  return assetReference.RuntimeKeyIsValid() ? assetLoader->Load<T>(assetReference) : nullptr;
}

}  // namespace Corvane::World::AssetLoaderExtensions
