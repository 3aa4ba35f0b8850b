#include "tools/bake/ContentCheck.h"

#include "engine/core/Format.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/catalog/InventoryItems.h"
#include "tools/bake/BakeError.h"

namespace Bake {

using namespace Engine;

ContentCheck::ContentCheck(std::deque<Source>& sources, const Downloads& downloads) : _downloads(downloads) {
  for (Source& source : sources) _assets.emplace(source.Stored.Path, Checked{&source});
}

ContentCheck::~ContentCheck() {
  for (const auto& [path, asset] : _assets) {
    if (asset.Made) asset.Made->Unload();
  }
}

void ContentCheck::Run() {
  for (auto& [path, asset] : _assets) Read(asset);
  CheckInventoryIds();
}

void ContentCheck::Read(Checked& asset) {
  if (asset.Made) return;

  Source* const outer = std::exchange(_reading, asset.Written);
  try {
    AssetReader(*this).Read(asset.Written->Stored, asset.Made);
  } catch (const std::exception& error) {
    if (!_firstFailure) _firstFailure = std::make_exception_ptr(BakeError(asset.Written->File, error.what()));
    std::rethrow_exception(_firstFailure);
  }
  _reading = outer;
}

void ContentCheck::CheckInventoryIds() const {
  using namespace Corvane::World;
  std::map<const Object*, std::string> files;
  for (const auto& [path, asset] : _assets) files[asset.Made.Get()] = asset.Written->File;

  for (const auto& [path, asset] : _assets) {
    const Ref<CatalogIndex> catalogs = asset.Made.As<CatalogIndex>();
    std::map<std::string, std::string> fileOfId;
    for (const Ref<CatalogEntry> item : catalogs ? CollectInventoryItems(*catalogs) : List<Ref<CatalogEntry>>()) {
      const std::string id = item->GetId().ToString(), file = files[item.Get()];
      const auto [other, isNew] = fileOfId.emplace(id, file);
      if (!isNew) throw BakeError(file, Format("id: \"{0}\" is taken by {1}", id, other->second));
    }
  }
}

Object* ContentCheck::FindAsset(std::string_view path) {
  const auto found = _assets.find(path);
  if (found == _assets.end()) return nullptr;

  std::vector<std::string>& needs = _reading->Stored.Needs;
  if (std::ranges::count(needs, path) == 0) needs.emplace_back(path);
  Read(found->second);
  return found->second.Made.Get();
}

void ContentCheck::CheckReference(std::string_view name, bool isDlc) {
  if (isDlc && !_downloads.References.ContainsKey(std::string(name))) {
    throw ContentError(Format("There is no \"{0}\" in {1}.", name, Downloads::FileName));
  }
  if (!isDlc && !_assets.contains(name)) ReplaceMissing(name, nullptr);
}

}  // namespace Bake
