#pragma once

#include <memory>

#include "engine/assets/AssetReference.h"
#include "engine/assets/AssetType.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class AssetManager;

/// One consumer's handle on the asset manager: it remembers what it has loaded, and Dispose gives all of it back.
/// Every other operation of a disposed loader fails with ObjectDisposedError. Make it with MakeShared.
class AssetLoader : public SharedObject {
 public:
  explicit AssetLoader(Shared<AssetManager> assetManager);

  /// A template may be asked for as SceneObject or as a component of its root. A load that fails is forgotten.
  template <class T>
  Ref<T> Load(const IAssetReference& reference) {
    return Load(reference, AssetType::Of<T>()).template As<T>();
  }

  /// Ends cancelled when this loader, or another that waits for the same asset, gives up its loads.
  template <class T>
  Task<Ref<T>> LoadAsync(const IAssetReference& reference) {
    return WhenLoadedAs<T>(LoadAsync(reference, AssetType::Of<T>()));
  }

  /// Not remembered: the hold ends only after this loader has loaded the asset.
  void AddReference(const IAssetReference& reference);
  void Unload(const IAssetReference& reference);
  void UnloadAllAndCancelAsyncLoads();
  void Dispose();

 private:
  Ref<Object> Load(const IAssetReference& reference, AssetType type);
  Task<Ref<Object>> LoadAsync(IAssetReference reference, AssetType type);
  void GiveAllBack();
  void ThrowIfDisposed() const;

  Shared<AssetManager> _assetManager;
  uint64_t _assetOwnerId;
  OrderedMap<IAssetReference, bool> _loadedReferences;  // a set
  List<IAssetReference> _asyncLoadingReferences;        // once for each request
  int _round = 0;  // counts how often all was given back; a load of an earlier round is not wanted any more
  bool _disposedValue = false;
};

}  // namespace Corvane::Enterprise
