#pragma once

#include "game/platform/assets/AssetLoader.h"

/// For references that may be unset.
namespace Corvane::World::AssetLoaderExtensions {

/// None for an unset reference, without asking the loader.
template <class T>
Ref<T> LoadSafe(const Shared<AssetLoader>& assetLoader, const AssetReference& assetReference) {
  return assetReference.RuntimeKeyIsValid() ? assetLoader->Load<T>(assetReference) : nullptr;
}

template <class T>
Ref<T> LoadSafe(const AssetReference& assetReference, const Shared<AssetLoader>& assetLoader) {
  return LoadSafe<T>(assetLoader, assetReference);
}

/// Whether an asset came.
template <class T>
bool TryLoad(const Shared<AssetLoader>& assetLoader, const AssetReference& assetReference, Ref<T>& asset) {
  asset = nullptr;
  asset = LoadSafe<T>(assetLoader, assetReference);
  return asset != nullptr;
}

template <class T>
bool TryLoad(const AssetReference& assetReference, const Shared<AssetLoader>& assetLoader, Ref<T>& asset) {
  return TryLoad(assetLoader, assetReference, asset);
}

}  // namespace Corvane::World::AssetLoaderExtensions
