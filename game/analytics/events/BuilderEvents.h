#pragma once

// The events of the builder mode.

#include "engine/json/JsonRecord.h"
#include "game/analytics/events/CoordinatesData.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

struct BuildItemCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct PreviewCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

/// A prop that stands in the location.
struct EquippedBuilderItemsData {
  Text ItemId;
  Text CategoryId;  // empty for a prop that the builder doesn't offer
  Shared<BuildItemCoordinatesData> Position;

  template <class Json>
  void Members(Json& json) {
    json("itemId", ItemId)("categoryId", CategoryId)("position", Position);
  }
};

/// Custom data of leaving the builder.
struct BuilderModeExitData {
  List<Shared<EquippedBuilderItemsData>> EquippedItems = nullptr;  // depth first, without characters

  template <class Json>
  void Members(Json& json) {
    json("equippedItems", EquippedItems);
  }
};

/// The place of an option in the panel.
struct PositionInBuilderListData {
  Text SubcategoryId;
  int64_t Index = 0;  // in the whole tab

  template <class Json>
  void Members(Json& json) {
    json("subcategoryId", SubcategoryId)("index", Index);
  }
};

/// Custom data of a tap on an option.
struct BuilderObjectData {
  Shared<PositionInBuilderListData> ItemPosition;

  template <class Json>
  void Members(Json& json) {
    json("itemPosition", ItemPosition);
  }
};

/// Custom data of deleting a prop.
struct DeleteBuilderObjectData {
  List<Text> DeletedChildrenItems = nullptr;  // depth first, without characters

  template <class Json>
  void Members(Json& json) {
    json("deletedChildrenItems", DeletedChildrenItems);
  }
};

/// Custom data of a paint's preview.
struct PreviewInfoData {
  Shared<PreviewCoordinatesData> PreviewPosition;
  Text MeshId;  // name and type of the surface's renderer

  template <class Json>
  void Members(Json& json) {
    json("previewPosition", PreviewPosition)("meshId", MeshId);
  }
};

BQ_EVENT(BuilderEnter, "builder", "enter", Always, Res(TimeSinceFirstStartAppMs), P1(SceneId));
BQ_EVENT(BuilderExit, "builder", "exit", Always, Res(TimeSinceBuilderEnterMs), P1(SceneId), Data(BuilderModeExitData));

BQ_EVENT(BuilderListShow, "builder-list", "show", Always, P1(SceneId));
BQ_EVENT(BuilderListHide, "builder-list", "hide", Always, P1(SceneId));
BQ_EVENT(BuilderListSelectCategory, "builder-list", "select-category", Always, P1(CategoryId), P2(SceneId),
         P3(Position));
BQ_EVENT(BuilderListStoreEnter, "builder-list", "store-enter", Always, Res(TimeSinceFirstStartAppMs),
         P1(PreviousCategoryId), P5(PayingType));

BQ_EVENT(BuilderObjectTap, "builder-object", "tap", Always, Res(TimeSinceFirstStartAppMs), P1(ItemId), P2(SceneId),
         P5(CategoryId), Data(BuilderObjectData));
BQ_EVENT(BuilderObjectDrop, "builder-object", "drop", Always, Res(TimeSinceFirstStartAppMs), P1(ItemId), P2(SceneId),
         P5(CategoryId));
BQ_EVENT(BuilderObjectDelete, "builder-object", "delete", Always, Res(TimeSinceFirstStartAppMs), P1(ItemId),
         P2(SceneId), P5(DeleteSource), Data(DeleteBuilderObjectData));
BQ_EVENT(BuilderObjectMirror, "builder-object", "mirror", Always, Res(TimeSinceFirstStartAppMs), P1(ItemId),
         P2(SceneId));
BQ_EVENT(BuilderObjectPreview, "builder-object", "preview", Always, Res(TimeSinceFirstStartAppMs), P1(ItemId),
         P2(SceneId), P5(CategoryId), Data(PreviewInfoData));

}  // namespace Corvane::World
