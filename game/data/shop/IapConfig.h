#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class WorldIapPack;
class WorldIapPacksGroup;

/// All that can be bought.
class IapConfig : public Asset {
 public:
  /// The packs that the detailed view of one pack shows beside it. All go by the suffixes of main packs.
  struct RelatedIaps : Record {
    Text _iapSuffixId;
    List<Text> _relatedIapsSuffixIds;

    FIELDS(Record, _iapSuffixId, _relatedIapsSuffixIds)
  };

  Ref<WorldIapPack> _subscriptionPack;
  List<Shared<RelatedIaps>> _relatedIaps;
  List<Text> _defaultRelatedIaps;  // for a pack that has none of its own
  Text _dummyIapSuffixId;          // its offer serves as a placeholder

  /// The packs of this build's store.
  Ref<WorldIapPacksGroup> GetIapPacksGroup() const;

 private:
  Ref<WorldIapPacksGroup> _worldIapPacksGroup;
  Ref<WorldIapPacksGroup> _chinaWorldIapPacksGroup;

  FIELDS(Asset, _subscriptionPack, _relatedIaps, _defaultRelatedIaps, _dummyIapSuffixId, _worldIapPacksGroup,
         _chinaWorldIapPacksGroup)
};

}  // namespace Corvane::World
