#pragma once

#include "engine/json/JsonRecord.h"
#include "game/data/saved/IdSet.h"
#include "game/data/saved/SavedTextureData.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// What a character wears of one customization group.
struct CharacterCustomizationSlot {
  bool Equipped = false;
  Text OptionDefinitionId;           // absent when nothing is equipped
  Text OverrideColorVariationSetId;  // absent: the option's own set
  int ColorVariationIndex = 0;
  OrderedMap<std::string, Shared<SavedTextureData>> UserGeneratedSkinParts = nullptr;  // by rig part

  template <class Json>
  void Members(Json& json) {
    json("e", Equipped)("oI", OptionDefinitionId)("oCVSI", OverrideColorVariationSetId)("cVI", ColorVariationIndex);
    json("uGSP", UserGeneratedSkinParts);
  }
};

/// A character's look.
struct CharacterRecipe {
  OrderedMap<std::string, Shared<CharacterCustomizationSlot>> GroupIdToSlot;
  IdSet GroupsEditedByUser = nullptr;  // absent until the first is marked
  int64_t EditCount = 0;
  TimeSpan CreatedAt;  // the application's running time since its first start
  bool CreatedByUser = false;

  template <class Json>
  void Members(Json& json) {
    json("cIdToS", GroupIdToSlot)("cEBU", GroupsEditedByUser)("eC", EditCount)("cA", CreatedAt)("cBU", CreatedByUser);
  }
};

}  // namespace Corvane::World
