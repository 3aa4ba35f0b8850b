#include "engine/assets/AssetStore.h"

#include <algorithm>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"

namespace Engine {

/// One load: an asset and all that it refers to and that isn't loaded yet.
class AssetStore::Batch : public AssetLookUp {
 public:
  Batch(AssetStore& store, std::vector<BytesAhead> readAhead) : _store(store), _readAhead(std::move(readAhead)) {}

  Object* FindAsset(std::string_view path) override {
    const auto found = _store._slots.find(path);
    if (found == _store._slots.end()) return nullptr;

    Slot& slot = found->second;
    // Marked before reading, so a circle ends here: if A refers to B and B to A, B gets the
    // unfinished A instead of reading it again. A failed asset isn't tried twice either.
    if (!std::exchange(slot.WasTried, true)) Read(slot);
    return slot.Loaded.Get();
  }

  Object* ReplaceMissing(std::string_view path, const Object::Test& isWanted) override {
    return _store.ReplaceMissing(path, isWanted).Get();
  }

  void Finish() {
    for (const Ref<Asset>& asset : _read) AssetReader::TellLoaded(asset);
  }

 private:
  void Read(Slot& slot) {
    bool isUsable = false;
    try {
      AssetReader(*this).Read(*slot.Entry, slot.Loaded);
      isUsable = !slot.Entry->HasBytes || Decode(slot);
    } catch (const std::exception& error) {
      if (!slot.Loaded) slot.Loaded = new Asset;
      slot.Loaded->SetIdentity(Guid::ParseOrEmpty(slot.Entry->Guid), slot.Entry->Path);
      slot.Loaded->ReportDamage(error.what());
      isUsable = slot.Loaded->UseStandIn();
    }

    // Added after its references were read, which gives Finish its order: when A refers to B, B
    // comes first, also if B refers back to A.
    if (isUsable) return _read.push_back(slot.Loaded);
    slot.Loaded->Unload();
    // The damage is in the log already; with the path noted here, ReplaceMissing doesn't report it
    // as missing too.
    _store._missing.try_emplace(slot.Entry->Path);
  }

  bool Decode(const Slot& slot) {
    Asset& asset = *slot.Loaded;
    // Kept for decoding again after a discard. Holding the file keeps the entry, which points into
    // it, alive.
    asset._readBytes = [file = slot.File, entry = slot.Entry] { return file->ReadBytes(*entry); };

    // Entries are matched by address. Bytes that weren't read ahead are read from the file on the
    // spot.
    const auto ahead = std::ranges::find(_readAhead, slot.Entry, &BytesAhead::Entry);
    if (ahead == _readAhead.end() || !ahead->Bytes) return asset.DecodeOrStandIn(asset._readBytes);
    return asset.DecodeOrStandIn([&] { return std::move(*ahead->Bytes); });
  }

  AssetStore& _store;
  std::vector<BytesAhead> _readAhead;
  std::vector<Ref<Asset>> _read;  // each after those that it refers to
};

AssetStore& AssetStore::Get() {
  static AssetStore store;
  return store;
}

void AssetStore::Hold(std::shared_ptr<const BundleFile> file) {
  // Connected at the first hold, and again at the first one after Reset, which disconnects it.
  if (!_releasingCaches.IsConnected()) {
    _releasingCaches = Application::OnReleasingCaches.Add([this] { DiscardUnusedData(); });
  }

  OpenBundle& bundle = _bundles[file->GetName()];
  // A later hold just counts; the store goes on with the file of the first.
  if (bundle.Holds++ > 0) return;
  bundle.File = file;
  // A path that another open bundle already provides stays with that bundle.
  for (const BundleFile::Entry& entry : file->GetEntries()) _slots.try_emplace(entry.Path, Slot{file, &entry});
}

void AssetStore::Release(const std::string& bundle) {
  const auto open = _bundles.find(bundle);
  if (open != _bundles.end() && --open->second.Holds == 0) Close(bundle);
}

void AssetStore::Close(const std::string& bundle) {
  // The bundle and its slots go before any Unload runs, so code called from there can't find an
  // asset that is about to end.
  const std::shared_ptr<const BundleFile> file = _bundles.extract(bundle).mapped().File;
  std::vector<Ref<Asset>> loaded;
  for (const BundleFile::Entry& entry : file->GetEntries()) {
    const auto slot = _slots.find(entry.Path);
    // Leaves alone a path whose slot belongs to another bundle.
    if (slot == _slots.end() || slot->second.File != file) continue;
    loaded.push_back(slot->second.Loaded);
    _slots.erase(slot);
  }

  for (const Ref<Asset>& asset : loaded) {
    if (asset) asset->Unload();
  }
}

std::string AssetStore::FindPath(const std::string& bundle, std::string_view guid) const {
  const auto open = _bundles.find(bundle);
  if (open == _bundles.end()) return "";

  const std::vector<BundleFile::Entry>& entries = open->second.File->GetEntries();
  const auto entry = std::ranges::find(entries, guid, &BundleFile::Entry::Guid);
  return entry == entries.end() ? "" : entry->Path;
}

std::vector<AssetStore::BytesAhead> AssetStore::ListBytesNeeded(const std::string& path) const {
  std::vector<BytesAhead> needed;
  std::set<std::string> seen;
  for (std::vector<std::string> due = {path}; !due.empty();) {
    const auto found = _slots.find(due.back());
    due.pop_back();
    // Skips what is unknown, tried before or already seen. If A needs B and C, and both need D,
    // then D is listed once, and circles come to an end.
    if (found == _slots.end() || found->second.WasTried || !seen.insert(found->first).second) continue;

    const Slot& slot = found->second;
    if (slot.Entry->HasBytes) needed.push_back({slot.File, slot.Entry});
    due.insert(due.end(), slot.Entry->Needs.begin(), slot.Entry->Needs.end());
  }
  return needed;
}

Ref<Asset> AssetStore::Load(std::string_view path, std::vector<BytesAhead> readAhead) {
  Batch batch(*this, std::move(readAhead));
  const Ref<Asset> asset = static_cast<Asset*>(batch.FindAsset(path));
  // Waits until the whole batch is read, so Loaded doesn't run while references are still being
  // set.
  batch.Finish();
  return asset;
}

Ref<Object> AssetStore::ReplaceMissing(std::string_view path, const Object::Test& isWanted) {
  const auto [missing, isNew] = _missing.try_emplace(std::string(path));
  if (isNew) Log::Error(Format("The asset '{0}' is missing.", path));

  if (!missing->second || !isWanted(*missing->second)) missing->second = MakeStandIn(missing->first, isWanted);
  return missing->second;
}

Ref<Asset> AssetStore::MakeStandIn(const std::string& path, const Object::Test& isWanted) {
  for (const char* name : {"Sprite", "Texture", "AudioClip", "Font"}) {
    const Type* type = Type::Find(name);
    if (!type) continue;

    // A refused candidate is deleted at the end of its turn; the accepted one is released to a Ref
    // and kept until reset.
    std::unique_ptr<Asset> candidate(static_cast<Asset*>(type->New()));
    if (!isWanted(*candidate) || !candidate->UseStandIn()) continue;

    const Ref<Asset> standIn = candidate.release();
    KeepMadeAsset(standIn);
    standIn->SetIdentity(Guid::FromName(path), path);
    standIn->Loaded();
    return standIn;
  }
  return nullptr;
}

void AssetStore::DiscardUnusedData() {
  for (const auto& [path, slot] : _slots) {
    // A slot that hasn't been loaded yet has nothing to discard.
    if (slot.Loaded) slot.Loaded->DiscardIfUnused();
  }
}

// Closes every bundle however many holds it has. Close takes the bundle out of the map, so the
// loop starts from the beginning each time.
void AssetStore::Reset() {
  while (!_bundles.empty()) Close(std::string(_bundles.begin()->first));
  // Forgetting the missing paths lets them be reported again after a reset.
  _missing.clear();
  _releasingCaches.Disconnect();
}

ON_RESET(Assets, [] { AssetStore::Get().Reset(); })

}  // namespace Engine
