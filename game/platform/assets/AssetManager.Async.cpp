/*
 * Loads assets without blocking, with one shared load per asset and one shared opening per bundle.
 * LoadAsync marks the bundles with Async entries, which keep their records alive, and joins or
 * starts an AsyncLoad. RunLoad opens the whole chain through OpenBundleAsync and RunOpen, reads
 * the asset from the last bundle and ends in FinishLoad, which turns the Async entries into Sync
 * holds and answers the waiters. Cancelling answers the waiters at once, but the work runs on to
 * FinishLoad, which then only cleans up.
 */
#include "game/platform/assets/AssetManager.h"

#include <algorithm>

#include "engine/assets/Asset.h"
#include "engine/core/Format.h"

namespace Corvane::Enterprise {
namespace {

[[noreturn]] void ThrowNotLoading(const char* table, std::string_view key) {
  throw InvalidOperationError(
      Format("{0} does not contain '{1}'. Bundle either already loaded or never started loading.", table, key));
}

}  // namespace

/// The one load of an asset, and all who wait for it. Each of them has an Async entry in every bundle of the chain.
struct AssetManager::AsyncLoad {
  struct Waiter {
    uint64_t Owner;
    AssetType Type;
    TaskSource<Ref<Object>> Answer;
  };

  Chain Wanted;
  std::vector<Waiter> Waiters;
  bool IsCancelled = false;
};

Task<Ref<Object>> AssetManager::LoadAsync(const IAssetReference& reference, uint64_t ownerId, AssetType type) {
  const TaskSource<Ref<Object>> answer;
  Chain chain;
  try {
    chain = GetChain(reference);
  } catch (...) {
    // A failed lookup reaches the caller through the task, like other load errors, and not as a
    // throw from this call.
    answer.SetError(std::current_exception());
    return answer.GetTask();
  }

  const OwnerId entry = {ownerId, OwnerType::Async};
  for (const std::string& name : chain.Bundles) {
    std::vector<OwnerId>& owners = _loadedBundles[name].ReferenceToOwnersMap[chain.Guid];
    // One entry serves all requests of an owner: if owner 7 asks twice, there are two waiters but
    // one Async entry in each bundle.
    if (std::ranges::count(owners, entry) == 0) owners.push_back(entry);
  }

  Shared<AsyncLoad>& load = _asyncLoadingAssets[chain.Guid];
  // A cancelled load stays in the table until its RunLoad ends. Joining it would bring no answer,
  // so a new load takes its place.
  const bool isFresh = !load || load->IsCancelled;
  if (isFresh) load = MakeShared<AsyncLoad>(AsyncLoad{chain});
  load->Waiters.push_back({ownerId, type, answer});
  // Started only after the waiter is listed, since FinishLoad answers just those it finds in
  // Waiters, and the load may finish within this call.
  if (isFresh) RunLoad(load);
  return answer.GetTask();
}

void AssetManager::CancelLoadAsync(const IAssetReference& reference, uint64_t) {
  const auto found = _asyncLoadingAssets.find(reference.GetRuntimeKey());
  if (found == _asyncLoadingAssets.end()) ThrowNotLoading("_asyncLoadingAssets", reference.GetRuntimeKey());

  const Shared<AsyncLoad> load = found->second;
  // The flag is set before the waiters hear of it. One that asks again at once then gets a fresh
  // AsyncLoad, and doesn't add to the list that the loop below walks through.
  if (std::exchange(load->IsCancelled, true)) throw InvalidOperationError("The load has already been cancelled.");
  for (const AsyncLoad::Waiter& waiter : load->Waiters) waiter.Answer.SetCancelled();
}

void AssetManager::CancelLoadAllAsync(const IAssetReference& reference, uint64_t) {
  ThrowNotLoading("_asyncLoadingAllAssets", _assetCatalog->GetBundleForAsset(reference.GetRuntimeKey()));
}

bool AssetManager::IsLoadingFor(const IAssetReference& reference, uint64_t ownerId) const {
  return IsLoadingFor(reference.GetRuntimeKey(), ownerId);
}

bool AssetManager::IsLoadingFor(std::string_view guid, uint64_t ownerId) const {
  const auto load = _asyncLoadingAssets.find(guid);
  if (load == _asyncLoadingAssets.end() || load->second->IsCancelled) return false;
  return std::ranges::count(load->second->Waiters, ownerId, &AsyncLoad::Waiter::Owner) > 0;
}

Task<> AssetManager::RunLoad(Shared<AsyncLoad> load) {
  Ref<Asset> asset;
  std::exception_ptr error;
  try {
    List<Task<>> opens;
    for (const std::string& name : load->Wanted.Bundles) opens.Add(OpenBundleAsync(name));
    const Task<> opened = All(opens);
    co_await opened;

    // A cancelled load skips the read, but still goes through FinishLoad to let go of its Async
    // entries.
    if (!load->IsCancelled) {
      // GetChain puts the asset's own bundle last; those before it are dependencies and need only
      // be open.
      const Shared<AssetBundle> own = _loadedBundles.at(load->Wanted.Bundles.back()).Bundle;
      const Task<Ref<Asset>> read = own->LoadAssetAsync(load->Wanted.Guid).GetTask();
      asset = co_await read;
    }
  } catch (...) {
    error = std::current_exception();
  }
  FinishLoad(load, asset, error);
}

Task<> AssetManager::OpenBundleAsync(std::string bundle) {
  if (_loadedBundles.at(bundle).Bundle) return CompletedTask();

  if (!_asyncLoadingBundles.contains(bundle)) {
    _asyncLoadingBundles.emplace(bundle, AsyncOpen{AssetBundle::OpenAsync(GetAssetBundlePath(bundle, false))});
    RunOpen(bundle);
  }
  // Loads of different assets that share a bundle wait for the same Done.
  return _asyncLoadingBundles.at(bundle).Done.GetTask();
}

Task<> AssetManager::RunOpen(std::string bundle) {
  // Both stay in their tables for as long as the file is being opened.
  AsyncOpen& open = _asyncLoadingBundles.at(bundle);
  BundleLoadInfo& record = _loadedBundles.at(bundle);

  Task<Shared<AssetBundle>> attempt = open.Request.GetTask();
  Shared<AssetBundle> opened = co_await attempt;
  if (!opened && !record.Bundle) {
    // The new request replaces the old one in the table, so that a LoadBundleFromFile that comes
    // now takes up the attempt that is running.
    open.Request = AssetBundle::OpenAsync(GetAssetBundlePath(bundle, true));
    attempt = open.Request.GetTask();
    opened = co_await attempt;
  }

  // A synchronous load may have been faster.
  if (!record.Bundle) record.Bundle = opened;
  // Closes only a second copy. If the synchronous load took its bundle from this same request,
  // both are one object, which must stay open.
  if (opened && opened != record.Bundle) opened->Close();

  // Copied out because the erase below destroys open.
  const TaskSource<> done = open.Done;
  const bool isOpen = record.Bundle != nullptr;
  // Must come before CloseIfUnheld, which leaves a bundle alone for as long as it is in this
  // table.
  _asyncLoadingBundles.erase(bundle);
  CloseIfUnheld(bundle);
  isOpen ? done.SetResult() : done.SetError(MakeUnableToLoadError(bundle));
}

/// All records are put right before the first waiter goes on, for it may load, unload and cancel.
void AssetManager::FinishLoad(Shared<AsyncLoad> load, Ref<Asset> asset, std::exception_ptr error) {
  // Compares the load and not the key, for a newer load of the same asset may have replaced a
  // cancelled one. It must also go before ReleaseAsyncEntries, which would otherwise take this
  // load for one still running and keep the entries.
  std::erase_if(_asyncLoadingAssets, [&](const auto& entry) { return entry.second == load; });

  std::vector<std::function<void()>> answers;
  for (const AsyncLoad::Waiter& waiter : load->Waiters) {
    if (load->IsCancelled) break;
    try {
      if (error) std::rethrow_exception(error);
      // The cast is made for each waiter, so one that asked for the wrong type fails alone. A null
      // asset fails here with NullReferenceError, whereas the synchronous Load returns none for
      // it.
      answers.push_back([waiter, cast = CastBundleAsset(asset, waiter.Type)] { waiter.Answer.SetResult(cast); });
      Hold(load->Wanted, waiter.Owner);
    } catch (...) {
      answers.push_back([waiter, failure = std::current_exception()] { waiter.Answer.SetError(failure); });
    }
  }
  // Comes after Hold, so that a bundle passes from Async to Sync entries without a moment in which
  // it has no holder and would close. An owner that waited twice is released twice; the second
  // call finds nothing and does no harm.
  for (const AsyncLoad::Waiter& waiter : load->Waiters) ReleaseAsyncEntries(load->Wanted, waiter.Owner);
  for (const auto& answer : answers) answer();
}

void AssetManager::ReleaseAsyncEntries(const Chain& chain, uint64_t ownerId) {
  if (IsLoadingFor(chain.Guid, ownerId)) return;  // it has asked again, and the entries serve the new load
  for (const std::string& name : chain.Bundles) Release(name, chain.Guid, {ownerId, OwnerType::Async});
}

}  // namespace Corvane::Enterprise
