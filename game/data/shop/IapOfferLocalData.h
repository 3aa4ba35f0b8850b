#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "engine/math/Color.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"
#include "game/data/remote/IapListing.h"

namespace Corvane::World {

class PropCatalogEntry;
class WorldIapPack;

ENUM(OfferContentType, Narrative, Builder, Outfit, Furniture, Character);
ENUM(MainStoreOfferCategory, CharacterCreator, Narrative, Builder, Bundles);

/// How many things of one kind an offer holds.
struct ContentInfo : Record {
  OfferContentType _type = OfferContentType::Narrative;
  int _amount = 0;

  FIELDS(Record, _type, _amount)
};

/// The pictures of an offer.
struct IapOfferSpriteData : Record {
  AssetReference _creativeTextureReference;
  AssetReference _creativeFlatOverrideTextureReference;  // where the shop asks for a flat one

  FIELDS(Record, _creativeTextureReference, _creativeFlatOverrideTextureReference)
};

/// What a pack unlocks: entries of any kind.
class IapRewardsCatalog : public Catalog<CatalogEntry> {
  FIELDS(Catalog<CatalogEntry>)
};

/// What is authored of an offer: what it gives, and how the shop shows it.
class IapOfferLocalData : public Asset {
 public:
  /// A row of the detailed view.
  struct DetailedContentDefinition : Record {
    List<ContentInfo> _contentInfos;
    AssetReference _contentSpriteReference;
    DlcReference _contentSpriteDlcReference;  // where that picture is downloaded

    FIELDS(Record, _contentInfos, _contentSpriteReference, _contentSpriteDlcReference)
  };

  bool _unlocksScene = false;
  Ref<IapRewardsCatalog> _packRewardsCatalog;  // none for a bundle, which gives what its packs give
  Ref<WorldIapPack> _mainPack;
  Text _titleLocalizationKey;
  List<Text> _detailedOfferDescriptionLocalizationKeys;
  MainStoreOfferCategory _mainStoreOfferCategory = MainStoreOfferCategory::CharacterCreator;
  bool _isCollection = false;
  bool _showInSceneMiniShop = true;  // for authors; the game doesn't read it
  bool _isMegaBundle = false;
  List<Ref<WorldIapPack>> _allowedBundlesMainIapPacksToShowInShop;
  List<ContentInfo> _contentInfos;
  List<Ref<WorldIapPack>> _bundlePacks;
  Color _iapThemeColor = Color::FromBytes(214, 216, 255);
  List<Shared<DetailedContentDefinition>> _detailedContentDefinitions;
  Text _videoAssetPath;
  Text _chineseVideoAssetPath;
  Shared<IapOfferSpriteData> _iapOfferSpriteData;
  Ref<PropCatalogEntry> _contextualShopPropCatalogEntry;  // the map in which it is sold

  /// That of this build's store.
  Text GetVideoAssetPath() const;
  Ref<WorldIapPack> GetMainIapPack() const { return _mainPack; }
  Text GetMainSuffixId() const;
  Text GetMainId() const;

  bool IsBundle() const { return !_bundlePacks.IsNullOrEmpty(); }
  bool IsSubscription() const;
  bool IsBundleOrSubscription() const { return IsBundle() || IsSubscription(); }
  TileType GetTileType() const { return IsBundle() || _isCollection ? TileType::Big : TileType::Small; }

  FIELDS(Asset, _unlocksScene, _packRewardsCatalog, _mainPack, _titleLocalizationKey,
         _detailedOfferDescriptionLocalizationKeys, _mainStoreOfferCategory, _isCollection, _showInSceneMiniShop,
         _isMegaBundle, _allowedBundlesMainIapPacksToShowInShop, _contentInfos, _bundlePacks, _iapThemeColor,
         _detailedContentDefinitions, _videoAssetPath, _chineseVideoAssetPath, _iapOfferSpriteData,
         _contextualShopPropCatalogEntry)
};

}  // namespace Corvane::World
