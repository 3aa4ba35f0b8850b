#pragma once

// The events of props: tapped, hovered, dropped, and the controls of the train.

#include "engine/json/JsonRecord.h"
#include "game/analytics/events/CoordinatesData.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

struct DragStartCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct DragEndCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct DragLandCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct HoverStartCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct HoverEndCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

struct TapEndCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

/// Where a prop was lifted, was let go, and comes to rest.
struct DragCoordinatesData {
  Shared<DragStartCoordinatesData> Start;
  Shared<DragEndCoordinatesData> End;
  Shared<DragLandCoordinatesData> LandLocation;

  template <class Json>
  void Members(Json& json) {
    json("start", Start)("end", End)("landLocation", LandLocation);
  }
};

/// Where the dragged prop was when a hover began and ended.
struct HoverCoordinatesData {
  Shared<HoverStartCoordinatesData> Start;
  Shared<HoverEndCoordinatesData> End;

  template <class Json>
  void Members(Json& json) {
    json("start", Start)("end", End);
  }
};

/// Where the finger tapped a prop.
struct TappingCoordinatesData {
  Shared<TapEndCoordinatesData> End;

  template <class Json>
  void Members(Json& json) {
    json("end", End);
  }
};

/// The ids around a moved prop and its target. After a character's children come the options of its skin parts.
struct ObjectStructureData {
  List<Text> StartObjectChildren = nullptr;
  List<Text> TargetObjectParents = nullptr;  // nearest first
  List<Text> TargetObjectChildren = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("startObjectChildren", StartObjectChildren)("targetObjectParents", TargetObjectParents);
    json("targetObjectChildren", TargetObjectChildren);
  }
};

/// Custom data of a drop.
struct DropDescriptionData {
  bool IsBuilderMode = false;
  Text SceneId;
  int64_t TimeSinceDragStart = 0;  // milliseconds
  Text Interaction;                // "move", "combine", "destroy" or "equip"
  Shared<ObjectStructureData> ObjectStructure;
  Shared<DragCoordinatesData> Coordinates;
  List<Text> PropLabel = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("isBuilderMode", IsBuilderMode)("sceneId", SceneId)("timeSinceDragStart", TimeSinceDragStart);
    json("interaction", Interaction)("objectStructure", ObjectStructure)("coordinates", Coordinates);
    json("propLabel", PropLabel);
  }
};

/// Custom data of a hover.
struct HoverDescriptionData {
  bool IsBuilderMode = false;
  Text SceneId;
  int64_t TimeSinceDragStart = 0;  // milliseconds, to the end of the hover
  Text Interaction;                // the last of the dragged prop, or "fidget"
  Shared<ObjectStructureData> ObjectStructure;
  Shared<HoverCoordinatesData> Coordinates;
  List<Text> PropLabel = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("isBuilderMode", IsBuilderMode)("sceneId", SceneId)("timeSinceDragStart", TimeSinceDragStart);
    json("interaction", Interaction)("objectStructure", ObjectStructure)("coordinates", Coordinates);
    json("propLabel", PropLabel);
  }
};

/// Custom data of a tap on a prop.
struct TappingDescriptionData {
  bool IsBuilderMode = false;
  Text SceneId;
  Text Interaction;  // the last of the prop, or "fidget"
  Shared<TappingCoordinatesData> Coordinates;
  List<Text> PropLabel = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("isBuilderMode", IsBuilderMode)("sceneId", SceneId)("interaction", Interaction)("coordinates", Coordinates);
    json("propLabel", PropLabel);
  }
};

/// The time is that at which the move began.
BQ_EVENT(ObjectDrop, "object", "drop", OnDemand, Res(TimeSinceFirstStartApp), P1(ObjectId), P2(TargetObjectId),
         Data(DropDescriptionData));
BQ_EVENT(ObjectHover, "object", "hover", OnDemand, Res(TimeSinceFirstStartApp), P1(ObjectId), P2(TargetObjectId),
         Data(HoverDescriptionData));
BQ_EVENT(ObjectTap, "object", "tap", OnDemand, Res(TimeSinceFirstStartApp), P1(ObjectId), Data(TappingDescriptionData));

BQ_EVENT(PropTrainButtonClick, "prop-train-button", "click", OnDemand, Res(TimeSinceFirstStartApp), P1(ButtonId),
         P2(TrainState));

}  // namespace Corvane::World
