#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/assets/AssetReader.h"
#include "engine/core/Event.h"

namespace Engine {

/// The open bundles and what has been loaded from them. It lies behind AssetBundle and Assets; the game calls only
/// those.
class AssetStore {
 public:
  /// The bytes of an asset, to be read ahead of its load on any thread.
  struct BytesAhead {
    std::shared_ptr<const BundleFile> File;
    const BundleFile::Entry* Entry;
    std::optional<std::string> Bytes;
  };

  static AssetStore& Get();

  /// A bundle of one name is open once, however often it is held; it closes with the last Release.
  void Hold(std::shared_ptr<const BundleFile> file);
  void Release(const std::string& bundle);

  /// The path of the asset; empty when that bundle is not open or doesn't hold it.
  std::string FindPath(const std::string& bundle, std::string_view guid) const;
  /// What a load of the asset would have to read now.
  std::vector<BytesAhead> ListBytesNeeded(const std::string& path) const;
  /// With all that it refers to. None when no open bundle has it, or when it is damaged and has no stand-in.
  Ref<Asset> Load(std::string_view path, std::vector<BytesAhead> readAhead = {});

  /// Reports the asset once, and answers a stand-in if the wanted type has one.
  Ref<Object> ReplaceMissing(std::string_view path, const Object::Test& isWanted);

  void Reset();

 private:
  class Batch;

  struct Slot {
    std::shared_ptr<const BundleFile> File;
    const BundleFile::Entry* Entry;
    Ref<Asset> Loaded;
    bool WasTried = false;
  };

  struct OpenBundle {
    std::shared_ptr<const BundleFile> File;
    int Holds = 0;
  };

  void Close(const std::string& bundle);
  void DiscardUnusedData();
  static Ref<Asset> MakeStandIn(const std::string& path, const Object::Test& isWanted);

  std::map<std::string, OpenBundle> _bundles;
  std::map<std::string, Slot, std::less<>> _slots;          // by path
  std::map<std::string, Ref<Asset>, std::less<>> _missing;  // that were reported, with their stand-ins
  Connection _releasingCaches;
};

}  // namespace Engine
