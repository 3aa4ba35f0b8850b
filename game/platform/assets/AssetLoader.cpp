/*
 * Keeps one owner's account with the AssetManager: what it has loaded and what it is still
 * loading. Load and LoadAsync record a reference once the manager holds it for this owner id, and
 * Unload strikes it out again. GiveAllBack, which serves both Dispose and
 * UnloadAllAndCancelAsyncLoads, returns everything and raises _round, by which a LoadAsync that
 * resumes later sees that its result is no longer wanted.
 */
#include "game/platform/assets/AssetLoader.h"

#include <unordered_set>

#include "engine/core/Format.h"
#include "game/platform/assets/AssetManager.h"

namespace Corvane::Enterprise {

AssetLoader::AssetLoader(Shared<AssetManager> assetManager)
    : _assetManager(assetManager), _assetOwnerId(assetManager->GetNewOwnerId()) {}

Ref<Object> AssetLoader::Load(const IAssetReference& reference, AssetType type) {
  ThrowIfDisposed();
  const Ref<Object> asset = _assetManager->Load(reference, _assetOwnerId, type);
  // Recorded once however often it is loaded, just as the manager keeps one Sync entry per owner,
  // so one Unload settles both.
  _loadedReferences.TryAdd(reference, true);
  return asset;
}

Task<Ref<Object>> AssetLoader::LoadAsync(IAssetReference reference, AssetType type) {
  ThrowIfDisposed();
  if (_loadedReferences.ContainsKey(reference)) co_return Load(reference, type);

  const int round = _round;
  List<IAssetReference> loading = _asyncLoadingReferences;
  loading.Add(reference);
  const Task<Ref<Object>> load = _assetManager->LoadAsync(reference, _assetOwnerId, type);
  load.WhenDone([loading, reference] { loading.Remove(reference); });
  const Ref<Object> asset = co_await load;

  // Those who waited for the same load went on first, and may have done anything to this loader.
  const bool isHeld = _assetManager->IsHeldBy(reference, _assetOwnerId);
  if (round != _round) {
    // The manager may have taken the hold before an earlier waiter gave all back: round is 0,
    // _round is 1, and GiveAllBack found neither a record nor a running load. The hold is returned
    // here, unless a newer load has recorded the reference and relies on it.
    if (isHeld && !_loadedReferences.ContainsKey(reference)) _assetManager->Unload(reference, _assetOwnerId);
    throw OperationCancelled();
  }
  // An earlier waiter may have unloaded the asset, and then there is no hold to remember.
  if (isHeld) _loadedReferences.TryAdd(reference, true);
  co_return asset;
}

void AssetLoader::AddReference(const IAssetReference& reference) {
  ThrowIfDisposed();
  _assetManager->AddReference(reference, _assetOwnerId);
}

void AssetLoader::Unload(const IAssetReference& reference) {
  ThrowIfDisposed();
  if (!_loadedReferences.Remove(reference)) {
    throw InvalidOperationError(Format("Asset '{0}' not loaded!", reference.GetRuntimeKey()));
  }
  _assetManager->Unload(reference, _assetOwnerId);
}

void AssetLoader::UnloadAllAndCancelAsyncLoads() {
  ThrowIfDisposed();
  GiveAllBack();
}

void AssetLoader::Dispose() {
  // Marked first: a waiter that hears of the cancellation must not load again through this loader.
  if (!std::exchange(_disposedValue, true)) GiveAllBack();
}

void AssetLoader::GiveAllBack() {
  ++_round;
  const auto loaded = std::exchange(_loadedReferences, {});
  // A copy, because a load that ends removes its reference from the live list.
  const List<IAssetReference> loading = _asyncLoadingReferences.Clone();
  const Shared<AssetManager> manager = _assetManager;  // a waiter may drop this loader
  const uint64_t ownerId = _assetOwnerId;

  for (const IAssetReference& reference : loaded.Keys()) manager->Unload(reference, ownerId);
  std::unordered_set<IAssetReference> cancelled;  // each once, for a waiter may ask again at once
  for (const IAssetReference& reference : loading) {
    // CancelLoadAsync throws when nothing is loading, as when the load has ended or another owner
    // has cancelled it.
    if (!cancelled.insert(reference).second || !manager->IsLoadingFor(reference, ownerId)) continue;
    manager->CancelLoadAsync(reference, ownerId);
  }
}

void AssetLoader::ThrowIfDisposed() const {
  if (_disposedValue) throw ObjectDisposedError(Format("{0}: {1}", "AssetLoader", _assetOwnerId));
}

}  // namespace Corvane::Enterprise
