/*
 * Lends out the assets of one bundle file through the shared AssetStore, which counts the holds
 * and keeps the loaded objects; a bundle itself has just a name and whether it is open. The
 * asynchronous calls read on the pool into a shared cell, and the finishing step takes the
 * contents from there on the main thread.
 */
#include "engine/assets/AssetBundle.h"

#include "engine/assets/AssetStore.h"
#include "engine/core/Log.h"
#include "engine/device/Files.h"

namespace Engine {

Shared<AssetBundle> AssetBundle::Open(const std::filesystem::path& path) {
  try {
    return MakeShared<AssetBundle>(std::make_shared<BundleFile>(path));
  } catch (const FileError&) {
    return nullptr;
  } catch (const DamagedBundleError& error) {
    Log::Error(error.what());
    return nullptr;
  }
}

AssetRequest<Shared<AssetBundle>> AssetBundle::OpenAsync(const std::filesystem::path& path) {
  const auto file = std::make_shared<std::shared_ptr<const BundleFile>>();
  // If preparing failed or is still under way, Open starts afresh and leaves alone the cell that
  // the pool may be writing.
  return {[file, path] { *file = std::make_shared<BundleFile>(path); },
          [file, path](bool isPrepared) { return isPrepared ? MakeShared<AssetBundle>(*file) : Open(path); }};
}

AssetBundle::AssetBundle(std::shared_ptr<const BundleFile> file) : _name(file->GetName()) {
  AssetStore::Get().Hold(std::move(file));
}

Ref<Asset> AssetBundle::LoadAsset(std::string_view guid) { return AssetStore::Get().Load(FindPath(guid)); }

AssetRequest<Ref<Asset>> AssetBundle::LoadAssetAsync(std::string_view guid) {
  using Ahead = std::vector<AssetStore::BytesAhead>;
  const auto ahead = std::make_shared<Ahead>(AssetStore::Get().ListBytesNeeded(FindPath(guid)));

  const auto read = [ahead] {
    for (AssetStore::BytesAhead& asset : *ahead) asset.Bytes = asset.File->ReadBytes(*asset.Entry);
  };
  // After a failed read the load meets the damage itself, and reports it.
  const auto load = [self = Shared(this), guid = std::string(guid), ahead](bool isPrepared) {
    return AssetStore::Get().Load(self->FindPath(guid), isPrepared ? std::move(*ahead) : Ahead());
  };
  return {read, load};
}

void AssetBundle::Close() {
  // A second Close does nothing; otherwise it would take away a hold that belongs to somebody
  // else.
  if (std::exchange(_isOpen, false)) AssetStore::Get().Release(_name);
}

std::string AssetBundle::FindPath(std::string_view guid) const {
  return _isOpen ? AssetStore::Get().FindPath(_name, guid) : "";
}

}  // namespace Engine
