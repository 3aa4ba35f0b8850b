#pragma once

#include "engine/assets/AssetReference.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// For the pictures and materials that a category or a sale may leave out: none then.
template <class T>
Ref<T> LoadIfSet(const Shared<AssetLoader>& assetLoader, const AssetReference& reference) {
  return reference.RuntimeKeyIsValid() ? assetLoader->Load<T>(reference) : nullptr;
}

}  // namespace Corvane::World
