#include "tools/bake/ContentCheck.h"

#include "engine/core/Format.h"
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
