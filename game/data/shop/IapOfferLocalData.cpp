/*
 * Answers for an offer by way of its main pack, whose class the header only declares.
 */
#include "game/data/shop/IapOfferLocalData.h"

#include "game/data/props/PropCatalogEntry.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {

Text IapOfferLocalData::GetVideoAssetPath() const {
  // The other path isn't tried when the chosen one is empty.
  return Publishing::IsChina() ? _chineseVideoAssetPath : _videoAssetPath;
}

// The main pack must be set: it is read without a check.
Text IapOfferLocalData::GetMainSuffixId() const { return _mainPack->SuffixId; }

Text IapOfferLocalData::GetMainId() const { return _mainPack->Id; }

bool IapOfferLocalData::IsSubscription() const { return _mainPack->IsSubscription(); }

REGISTER(ContentInfo)
REGISTER(IapOfferSpriteData)
REGISTER(IapRewardsCatalog)
REGISTER(IapOfferLocalData::DetailedContentDefinition)
REGISTER(IapOfferLocalData)

}  // namespace Corvane::World
