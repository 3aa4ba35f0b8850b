#pragma once

// The events of screens, of the world map and of locations as a whole.

#include "engine/json/JsonRecord.h"
#include "game/analytics/events/CoordinatesData.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

/// A pack that unlocks a location.
struct StateListData {
  Text IapSuffix;
  Text State;  // "free", "purchased" or "locked"

  template <class Json>
  void Members(Json& json) {
    json("iapSuffix", IapSuffix)("state", State);
  }
};

/// Custom data of the list of locations.
struct SceneStateListData {
  List<Shared<StateListData>> SceneList = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sceneList", SceneList);
  }
};

struct MapTapEndCoordinatesData : CoordinatesData {
  using CoordinatesData::CoordinatesData;
};

/// Where the finger tapped the world map.
struct MapTappingCoordinatesData {
  Shared<MapTapEndCoordinatesData> End;

  template <class Json>
  void Members(Json& json) {
    json("end", End);
  }
};

/// Custom data of a tap on the world map.
struct MapTapDescriptionData {
  Shared<MapTappingCoordinatesData> Coordinates;

  template <class Json>
  void Members(Json& json) {
    json("coordinates", Coordinates);
  }
};

/// Where a character stands, in world units.
struct CharacterPositionsData {
  Text CharacterId;  // of its entry in the catalog
  double X = 0;
  double Y = 0;

  template <class Json>
  void Members(Json& json) {
    json("characterId", CharacterId)("x", X)("y", Y);
  }
};

/// Custom data of the heartbeat.
struct PositionData {
  Text SceneId;
  List<int64_t> CenterPositionPerSecond = nullptr;  // the camera's x in whole units, oldest first
  List<Shared<CharacterPositionsData>> CharacterPositions = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sceneId", SceneId)("centerPositionPerSecond", CenterPositionPerSecond);
    json("characterPositions", CharacterPositions);
  }
};

namespace AnalyticsEvents {
enum class LockedStatusEnum { Unlocked, Locked };

namespace Scene {
enum class LockedStatusEnum { Unlocked, Locked };
}
}  // namespace AnalyticsEvents

inline constexpr std::array LockedStatusValues{"unlocked", "locked"};

BQ_EVENT(SceneExit, "scene", "exit", Always, Res(TimeSinceSceneEnterMs), P1(MapId));
BQ_EVENT(SceneStateList, "scene", "state-list", Always, Res(TimeSinceFirstStartAppMs), Data(SceneStateListData));

struct SceneSelect final : IBqEvent {
  using LockedStatusEnum = AnalyticsEvents::Scene::LockedStatusEnum;

  BQ_MEMBERS(SceneSelect, "scene", "select", Always, Res(TimeSinceFirstStartAppMs), P1(MapId), P5Choice(LockedStatus));
};

struct SceneShow final : IBqEvent {
  using LockedStatusEnum = AnalyticsEvents::Scene::LockedStatusEnum;

  BQ_MEMBERS(SceneShow, "scene", "show", OnDemand, Res(TimeSinceFirstStartAppMs), P1(MapId), P5Choice(LockedStatus));
};

/// The time is in whole seconds.
struct NewContentRelease final : IBqEvent {
  using LockedStatusEnum = AnalyticsEvents::LockedStatusEnum;

  BQ_MEMBERS(NewContentRelease, "new-content", "release", Always, Res(TimeSinceFirstStartApp), P1(MapId),
             P5Choice(LockedStatus));
};

/// The time is in whole seconds.
BQ_EVENT(WorldMapTap, "world-map", "tap", OnDemand, Res(TimeSinceFirstStartApp), Data(MapTapDescriptionData));

BQ_EVENT(ScreenScreenEnter, "screen", "screen-enter", Always, Res(PreviousScreenDurationMsec), P1(PreviousScreenId),
         P2(CurrentScreenId), P3(PreviousScreenFrames), P4(CurrentScreenLoadingTime));

BQ_EVENT(GameInfoHeartbeat, "game-info", "heartbeat", Immediate, Res(TimeSinceFirstStartApp), P2(SessionId),
         Data(PositionData));
BQ_EVENT(GameInfoLoadingTime, "game-info", "loading-time", Immediate, P3(LoadTime));

BQ_EVENT(TimeModeChange, "time-mode", "change", Always, P1(Mode), P2(SceneId));

}  // namespace Corvane::World
