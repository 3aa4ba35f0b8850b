#pragma once

// The events of the character creator and the character selector.

#include "engine/json/JsonRecord.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

/// What a character wears of one customization group.
struct EquippedItemsData {
  Text CategoryId;
  Text SubcategoryId;
  Text ItemId;   // or "None"
  Text ColorId;  // the display name, "NoColorOptions" or "None"

  template <class Json>
  void Members(Json& json) {
    json("categoryId", CategoryId)("subcategoryId", SubcategoryId)("itemId", ItemId)("colorId", ColorId);
  }
};

/// Custom data that describes a whole character.
struct CharacterDescriptionData {
  Text CharacterId;
  List<Shared<EquippedItemsData>> EquippedItems = nullptr;  // every group, in the catalog's order

  template <class Json>
  void Members(Json& json) {
    json("characterId", CharacterId)("equippedItems", EquippedItems);
  }
};

/// A cell of the grid of options, counted from 0.
struct ItemPositionData {
  int64_t Col = 0;
  int64_t Row = 0;

  template <class Json>
  void Members(Json& json) {
    json("col", Col)("row", Row);
  }
};

/// How many columns and rows that grid has.
struct GridDimensionData {
  int64_t Col = 0;
  int64_t Row = 0;

  template <class Json>
  void Members(Json& json) {
    json("col", Col)("row", Row);
  }
};

/// Custom data of choosing an option.
struct CharacterCreatorItemData {
  Text CharacterId;
  Text SubcategoryId;
  bool IsNew = false;  // it showed the notification badge
  Shared<ItemPositionData> ItemPosition;
  Shared<GridDimensionData> GridDimension;

  template <class Json>
  void Members(Json& json) {
    json("characterId", CharacterId)("subcategoryId", SubcategoryId)("isNew", IsNew)("itemPosition", ItemPosition);
    json("gridDimension", GridDimension);
  }
};

/// A character in the selector.
struct CharacterListData {
  Text ObjectId;
  double Position = 0;

  template <class Json>
  void Members(Json& json) {
    json("objectId", ObjectId)("position", Position);
  }
};

/// All characters in the selector. No event carries it.
struct CharacterSelectorDescriptionData {
  List<Shared<CharacterListData>> CharacterList = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("characterList", CharacterList);
  }
};

struct CharacterCreatorEnter final : IBqEvent {
  enum class TypeOfEnterEnum { Edit, Create };
  static constexpr std::array TypeOfEnterValues{"edit", "create"};

  BQ_MEMBERS(CharacterCreatorEnter, "character-creator", "enter", Always, Res(TimeSinceFirstStartApp),
             P1(PreviousScreenId), P2Choice(TypeOfEnter), P5(ObjectId), Data(CharacterDescriptionData));
};

BQ_EVENT(CharacterCreatorSelectCategory, "character-creator", "select-category", Always, P1(CategoryId), P3(Position),
         P5(CharacterId));
BQ_EVENT(CharacterCreatorSelectSubcategory, "character-creator", "select-subcategory", Always, P1(SubcategoryId),
         P2(CategoryId), P5(CharacterId));
BQ_EVENT(CharacterCreatorSelectItem, "character-creator", "select-item", Always, P1(ItemId), P2(ColorId),
         P5(CategoryId), Data(CharacterCreatorItemData));
BQ_EVENT(CharacterCreatorSelectColor, "character-creator", "select-color", Always, P1(ColorId), P2(ItemId),
         P3(Position), P5(CategoryId));
BQ_EVENT(CharacterCreatorScrollToBottom, "character-creator", "scroll-to-bottom", Always, P1(CategoryId));
BQ_EVENT(CharacterCreatorRandomGenerator, "character-creator", "random-generator", Always, P1(CharacterId),
         Data(CharacterDescriptionData));
BQ_EVENT(CharacterCreatorStoreEnter, "character-creator", "store-enter", Always, Res(TimeSinceFirstStartAppMs),
         P1(PreviousCategoryId), P5(PayingType));
BQ_EVENT(CharacterCreatorCreate, "character-creator", "create", Always, Res(TimeInCreator), P1(ObjectId),
         P4(ObjectTaps), Data(CharacterDescriptionData));
BQ_EVENT(CharacterCreatorEdit, "character-creator", "edit", Always, Res(TimeInCreator), P1(ObjectId), P3(SeqNum),
         P4(ObjectTaps), Data(CharacterDescriptionData));

/// The time is in whole seconds.
BQ_EVENT(CharacterSelectorEnter, "character-selector", "enter", Always, Res(TimeSinceFirstStartApp), P1(EntryPoint),
         P3(UnlockedSlots), P4(PopulatedSlots));
BQ_EVENT(CharacterSelectorDelete, "character-selector", "delete", Always, Res(TimeSinceCreated), P1(ObjectId));

}  // namespace Corvane::World
