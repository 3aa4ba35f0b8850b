#include "engine/assets/Asset.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"

namespace Engine {
namespace {

std::vector<Ref<Asset>> madeAssets;

void UnloadEach(std::vector<Ref<Asset>>& assets) {
  // The list is emptied first, so an Unload that changes it doesn't disturb this loop.
  for (const Ref<Asset>& asset : std::exchange(assets, {})) {
    if (asset) asset->Unload();
  }
}

}  // namespace

void Asset::SetIdentity(const Guid& guid, std::string name) {
  _guid = guid;
  _name = std::move(name);
}

void Asset::Unload() {
  Barrier([this] { Discard(); });
  UnloadEach(_assetsInPlace);
  Retire();
}

void Asset::ReportDamage(std::string_view reason) {
  if (!std::exchange(_hasReportedDamage, true)) Log::Error(Format("The asset '{0}' is damaged: {1}", _name, reason));
}

void Asset::UseData() {
  _frameOfLastUse = Clock::GetFrameCount();
  // The flag falls before the decoding, so damaged bytes aren't tried again at every use.
  if (std::exchange(_isDiscarded, false)) DecodeOrStandIn(_readBytes);
}

bool Asset::DecodeOrStandIn(const std::function<std::string()>& readBytes) {
  try {
    Decode(readBytes());
    return true;
  } catch (const std::exception& error) {
    ReportDamage(error.what());
    return UseStandIn();
  }
}

void Asset::DiscardIfUnused() {
  // What is on the screen was last used when the frame before this one was drawn.
  const bool isInUse = _frameOfLastUse >= std::max(0, Clock::GetFrameCount() - 1);
  if (isInUse || _isDiscarded || _hasReportedDamage || !_readBytes || !CanDecodeAgain()) return;

  Discard();
  _isDiscarded = true;
}

void KeepMadeAsset(Ref<Asset> asset) {
  if (madeAssets.size() == madeAssets.capacity()) std::erase(madeAssets, nullptr);
  madeAssets.push_back(asset);
}

ON_RESET(Assets, [] { UnloadEach(madeAssets); })
REGISTER(Asset)

}  // namespace Engine
