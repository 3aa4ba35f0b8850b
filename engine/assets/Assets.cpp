/*
 * Loads shipped assets by path and keeps each result until Reset. A load looks among the kept
 * results, then asks the catalog which bundle holds the path, opens that bundle's dependencies and
 * the bundle itself, and has the AssetStore load the asset. Where that gives none, the store's
 * ReplaceMissing answers instead.
 */
#include "engine/assets/Assets.h"

#include <set>

#include "engine/assets/AssetBundle.h"
#include "engine/assets/AssetStore.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/device/Paths.h"

namespace Engine {
namespace {

struct BuiltInAssets {
  Shared<AssetCatalog> Catalog;
  std::set<std::string> TriedBundles;
  std::map<std::string, Ref<Asset>, std::less<>> Loaded;
} builtInAssets;

/// Its hold is never given up.
void OpenBuiltInBundle(const std::string& name) {
  // The name goes in before the opening, so a bundle is tried once, whether or not it opens.
  if (builtInAssets.TriedBundles.insert(name).second)
    AssetBundle::Open(Paths::GetShipped() / BakedFolders::Bundles / name);
}

Ref<Asset> LoadBuiltInAsset(std::string_view path) {
  if (const auto known = builtInAssets.Loaded.find(path); known != builtInAssets.Loaded.end()) return known->second;
  if (!Assets::Has(path)) return nullptr;

  const Shared<AssetCatalog> catalog = Assets::GetCatalog();
  const std::string bundle = catalog->GetBundleForAsset(catalog->GetGuidForPath(path));
  for (const std::string& dependency : catalog->GetAllDependencies(bundle)) OpenBuiltInBundle(dependency);
  OpenBuiltInBundle(bundle);

  const Ref<Asset> asset = AssetStore::Get().Load(path);
  // A failed load is kept too, as none, so later calls for the path don't go to the bundle again.
  builtInAssets.Loaded.emplace(path, asset);
  return asset;
}

}  // namespace

Ref<Object> Assets::Load(std::string_view path, AssetType type) {
  const Ref<Asset> asset = LoadBuiltInAsset(path);
  if (!asset) return AssetStore::Get().ReplaceMissing(path, type.Holds);

  const Ref<Object> fitting = type.Fit(asset);
  if (!fitting) throw ArgumentError(Format("The asset '{0}' is no {1}.", path, type.GetName()));
  return fitting;
}

bool Assets::Has(std::string_view path) {
  const Shared<AssetCatalog> catalog = GetCatalog();
  const std::string_view guid = catalog->GetGuidForPath(path);
  // An asset in a DLC bundle counts as not shipped although the catalog lists it, so Load treats
  // it as missing.
  return catalog->HasAsset(guid) && !catalog->IsDlcBundle(catalog->GetBundleForAsset(guid));
}

Shared<AssetCatalog> Assets::GetCatalog() {
  Shared<AssetCatalog>& catalog = builtInAssets.Catalog;
  if (!catalog) catalog = AssetCatalog::LoadBuiltIn(AssetCatalog::DefaultName);
  // An empty catalog is kept when none was loaded, so callers need no check for null.
  if (!catalog) catalog = MakeShared<AssetCatalog>();
  return catalog;
}

// The tried bundles are forgotten along with the assets, so that a later load opens them anew.
void Assets::Reset() { builtInAssets = {}; }

ON_RESET(Assets, &Assets::Reset)

}  // namespace Engine
