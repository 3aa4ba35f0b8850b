/*
 * Turns the catalog's JSON into maps and back, answers questions about bundles and downloads from
 * them, and lets the bake fill them. The Stored types mirror the JSON, in which a map is a pair of
 * parallel lists; Deserialize and Serialize copy between them and the catalog. Keys and values
 * that the catalog holds as views go through StringCanon, since the strings they come from end
 * with the call. In the bake, SetResults leaves the checksums and hashes that the later setters
 * copy, so it comes first.
 */
#include "engine/assets/AssetCatalog.h"

#include "engine/assets/BundleFile.h"
#include "engine/assets/StringCanon.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/json/Json.h"

namespace Engine {
namespace {

struct StoredDependencies {
  // Wider than the catalog's own 32 bits, so both signed and unsigned spellings of a checksum fit.
  int64_t Crc = 0;
  std::string Hash;
  List<std::string> Dependencies;

  template <class Json>
  void Members(Json& json) {
    json("_crc", Crc)("_hash", Hash)("_dependencies", Dependencies);
  }
};

// Adds just the JSON names to the public type. Deserialize can therefore store one as its base,
// and Serialize can wrap a base in braces.
struct StoredDlcDetails : DlcDetails {
  template <class Json>
  void Members(Json& json) {
    json("_url", _url)("_size", _size)("_hash", _hash);
  }
};

struct StoredDlcReference : DlcReferenceDetails {
  template <class Json>
  void Members(Json& json) {
    json("_dependentBundles", _dependentBundles);
  }
};

/// A map as two lists. Where one is longer, its rest is left out.
template <class Value>
struct StoredIndex {
  List<std::string> Keys;
  List<Value> Values;

  int Count() const { return std::min(Keys.Count(), Values.Count()); }
  void Add(std::string_view key, Value value) {
    Keys.Add(std::string(key));
    Values.Add(std::move(value));
  }
};

// The whole JSON document. Members is used for reading and for writing, so a key that is renamed
// here changes in both directions, and catalogs already written under the old key no longer match.
struct StoredCatalog {
  StoredIndex<std::string> Assets;
  StoredIndex<StoredDependencies> Bundles;
  StoredIndex<StoredDlcReference> DlcReferences;
  StoredIndex<StoredDlcDetails> DlcBundles;
  std::string StorageKey;
  DlcBuildType BuildType = DlcBuildType::Debug;
  bool UsesStore = false;
  OrderedMap<std::string, std::string> FixedGuids;

  template <class Json>
  void Members(Json& json) {
    json("_assetToBundleMapKeys", Assets.Keys)("_assetToBundleMapValues", Assets.Values);
    json("_bundleToBundleDependenciesMapKeys", Bundles.Keys)("_bundleToBundleDependenciesMapValues", Bundles.Values);
    json("_dlcReferenceToBundleMapKeys", DlcReferences.Keys)("_dlcReferenceToBundleMapValues", DlcReferences.Values);
    json("_dlcBundleToDlcDetailsMapKeys", DlcBundles.Keys)("_dlcBundleToDlcDetailsMapValues", DlcBundles.Values);
    json("_dlcStorageKey", StorageKey)("_dlcBuildType", BuildType)("_usePlayStoreAssetDelivery", UsesStore);
    json("_fixedGuids", FixedGuids);
  }
};

}  // namespace

Shared<AssetCatalog> AssetCatalog::LoadBuiltIn(std::string_view name) {
  try {
    const BundleFile file(Paths::GetShipped() / name);
    // The catalog's text is the Fields of the file's first entry. A file without entries makes
    // at(0) throw, which ends in the log like other damage.
    return Deserialize(file.GetEntries().at(0).Fields);
  } catch (const FileError&) {
    // An absent file is an ordinary answer and isn't logged. This handler has to stand before the
    // general one, which would log it.
    return nullptr;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return nullptr;
  }
}

Shared<AssetCatalog> AssetCatalog::Deserialize(std::string_view text) {
  const auto stored = FromJson<StoredCatalog>(text);
  const auto catalog = MakeShared<AssetCatalog>();

  for (int i = 0; i < stored.Bundles.Count(); ++i) {
    const StoredDependencies& bundle = stored.Bundles.Values[i];
    // The cast keeps the low 32 bits: a stored -1 becomes 4294967295, the same checksum written as
    // unsigned.
    catalog->_bundleToBundleDependenciesMap.Add(stored.Bundles.Keys[i],
                                                {static_cast<uint32_t>(bundle.Crc), bundle.Hash, bundle.Dependencies});
  }
  for (int i = 0; i < stored.Assets.Count(); ++i) {
    // Both sides are kept as views, and `stored` ends with this function, so they must point at
    // canonical strings.
    catalog->_assetToBundleMap.Add(StringCanon::Canon(stored.Assets.Keys[i]),
                                   StringCanon::Canon(stored.Assets.Values[i]));
  }
  for (int i = 0; i < stored.DlcReferences.Count(); ++i) {
    catalog->_dlcReferenceToBundleMap.Add(StringCanon::Canon(stored.DlcReferences.Keys[i]),
                                          stored.DlcReferences.Values[i]);
  }
  for (int i = 0; i < stored.DlcBundles.Count(); ++i) {
    catalog->_dlcBundleToDlcDetailsMap.Add(stored.DlcBundles.Keys[i], stored.DlcBundles.Values[i]);
  }

  catalog->_dlcStorageKey = stored.StorageKey;
  catalog->_dlcBuildType = stored.BuildType;
  catalog->_usePlayStoreAssetDelivery = stored.UsesStore;
  catalog->_fixedGuids = stored.FixedGuids;
  return catalog;
}

// The reverse of Deserialize. The bake's _bundleToBundleDetailsMap isn't written; what is needed
// of it has been copied into the other maps by the setters.
std::string AssetCatalog::Serialize() const {
  StoredCatalog stored{.StorageKey = _dlcStorageKey,
                       .BuildType = _dlcBuildType,
                       .UsesStore = _usePlayStoreAssetDelivery,
                       .FixedGuids = _fixedGuids};
  for (const auto& [guid, bundle] : _assetToBundleMap) stored.Assets.Add(guid, std::string(bundle));
  for (const auto& [name, bundle] : _bundleToBundleDependenciesMap) {
    stored.Bundles.Add(name, {bundle._crc, bundle._hash, bundle._dependencies});
  }
  for (const auto& [guid, details] : _dlcReferenceToBundleMap) stored.DlcReferences.Add(guid, {details});
  for (const auto& [name, details] : _dlcBundleToDlcDetailsMap) stored.DlcBundles.Add(name, {details});
  return ToJson(stored);
}

std::string_view AssetCatalog::GetGuidForPath(std::string_view path) const {
  // A fixed GUID goes before the one computed from the path. An asset whose GUID comes from
  // elsewhere would otherwise be looked up under a key that the catalog doesn't hold.
  const std::optional<std::string> fixed = _fixedGuids.TryGet(std::string(path));
  // The chosen GUID is a temporary string, so the returned view has to be the canonical one.
  return StringCanon::Canon(fixed ? *fixed : Guid::FromName(path).ToDigits());
}

std::string AssetCatalog::GetBundleForAsset(std::string_view assetGuid) const {
  const std::optional<std::string_view> bundle = _assetToBundleMap.TryGet(assetGuid);
  if (!bundle) throw InvalidOperationError(Format("Couldn't get bundle for asset '{0}'.", assetGuid));
  return std::string(*bundle);
}

List<std::string> AssetCatalog::GetAllDependencies(const std::string& bundle) const {
  // An unknown bundle is asked for first and gets an empty list, while GetAssetBundleHash throws
  // for the same name.
  if (!_bundleToBundleDependenciesMap.ContainsKey(bundle)) return {};
  return _bundleToBundleDependenciesMap[bundle]._dependencies;
}

std::string AssetCatalog::GetAssetBundleHash(const std::string& bundle) const {
  if (!_bundleToBundleDependenciesMap.ContainsKey(bundle)) {
    throw InvalidOperationError("'" + bundle + "' is not a bundle!");
  }
  return _bundleToBundleDependenciesMap[bundle]._hash;
}

uint32_t AssetCatalog::GetAssetBundleCrc(const std::string& bundle) const {
  // The default entry has a _crc of 0, which is how an unknown bundle comes to give 0.
  return _bundleToBundleDependenciesMap.GetOrDefault(bundle)._crc;
}

DlcDetails AssetCatalog::GetDlcBundleDetails(const std::string& bundle) const {
  if (!IsDlcBundle(bundle)) throw InvalidOperationError("'" + bundle + "' bundle is not a DLC bundle!");
  return _dlcBundleToDlcDetailsMap[bundle];
}

List<std::string> AssetCatalog::GetDlcBundlesForDlcReference(std::string_view dlcGuid, bool shouldThrowOnMiss) const {
  // The flag matters for an unknown GUID alone: it chooses between an exception and an empty list.
  if (_dlcReferenceToBundleMap.ContainsKey(dlcGuid)) return _dlcReferenceToBundleMap[dlcGuid]._dependentBundles;
  if (shouldThrowOnMiss) throw InvalidOperationError(Format("'{0}' is not a DLC reference!", dlcGuid));
  return {};
}

List<std::string> AssetCatalog::GetAllDlcDependencies(const std::string& dlcBundle) const {
  GetDlcBundleDetails(dlcBundle);  // refuses a shipped bundle

  // The list is cloned because GetAllDependencies returns the stored one, and the removal below
  // would cut the shipped bundles out of the catalog itself.
  List<std::string> dependencies = GetAllDependencies(dlcBundle).Clone();
  // If the bundle needs "shared", "dlcA" and "dlcB", and "shared" is shipped, then "dlcA" and
  // "dlcB" remain. A bundle that lists itself stays in its own result.
  dependencies.RemoveAll([this](const std::string& name) { return !IsDlcBundle(name); });
  return dependencies;
}

void AssetCatalog::SetResults(const OrderedMap<std::string, BundleDetails>& results,
                              const OrderedMap<std::string, std::string>& assetToBundle) {
  // A clone, so the entries that SetCustomDlcFilesToBundleDetails adds later don't reach the
  // caller's map.
  _bundleToBundleDetailsMap = results.Clone();
  _assetToBundleMap.Clear();
  for (const auto& [guid, bundle] : assetToBundle) {
    _assetToBundleMap.Add(StringCanon::Canon(guid), StringCanon::Canon(bundle));
  }
}

void AssetCatalog::SetCustomDependencies(const OrderedMap<std::string, List<std::string>>& bundleToDependencies) {
  _bundleToBundleDependenciesMap.Clear();
  for (const auto& [bundle, dependencies] : bundleToDependencies) {
    // The checksum and hash come from SetResults; the caller gives nothing but the names of the
    // dependencies.
    const BundleDetails& details = _bundleToBundleDetailsMap[bundle];
    _bundleToBundleDependenciesMap.Add(bundle, {details.Crc, details.Hash, dependencies.Clone()});
  }
}

void AssetCatalog::SetCustomDlcFilesToBundleDetails(const OrderedMap<std::string, BundleDetails>& files) {
  for (const auto& [name, details] : files) {
    _bundleToBundleDetailsMap.Add(name, details);
    // These files get an entry with no dependencies, which replaces one of the same name.
    // SetCustomDependencies clears this map, so calling it afterwards would lose them.
    _bundleToBundleDependenciesMap.Set(name, {details.Crc, details.Hash, {}});
  }
}

void AssetCatalog::SetDlcReferenceToBundleMap(const OrderedMap<std::string, List<std::string>>& dlcGuidToBundles) {
  _dlcReferenceToBundleMap.Clear();
  for (const auto& [guid, bundles] : dlcGuidToBundles) {
    // The GUID is made canonical because the key is a view, and the list is cloned so that the
    // catalog doesn't share it with the caller.
    _dlcReferenceToBundleMap.Add(StringCanon::Canon(guid), {bundles.Clone()});
  }
}

void AssetCatalog::SetDlcBundleDetails(const OrderedMap<std::string, DlcBundlePlace>& places) {
  _dlcBundleToDlcDetailsMap.Clear();
  _dlcStorageKey.clear();
  for (const auto& [bundle, place] : places) {
    // The catalog has room for one storage key, so the first place sets it and the others must
    // agree: "a", "a" passes, and "a", "b" throws at the second.
    if (_dlcStorageKey.empty()) _dlcStorageKey = place.StorageKey;
    if (place.StorageKey != _dlcStorageKey) {
      throw InvalidOperationError("Multiple storage keys??? " + _dlcStorageKey + " - " + place.StorageKey + ".");
    }
    // The hash is taken from the bake's details, so the setters that fill those have to run before
    // this one.
    _dlcBundleToDlcDetailsMap.Add(bundle, {"", place.Size, _bundleToBundleDetailsMap[bundle].Hash});
  }
}

}  // namespace Engine
