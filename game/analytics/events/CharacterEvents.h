#pragma once

// The events of playing with characters: their tray, actions and emojis, and the visit to the dentist.

#include "engine/json/JsonRecord.h"
#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

/// A prop in the character tray, and its slot.
struct PositionInTrayData {
  Text ObjectId;
  int64_t Position = 0;

  template <class Json>
  void Members(Json& json) {
    json("objectId", ObjectId)("position", Position);
  }
};

/// Custom data of opening and closing the character tray.
struct CharacterTrayData {
  double X = 0;              // the world camera's
  bool SwipeOption = false;  // the tray holds more than it shows
  List<Shared<PositionInTrayData>> CharacterPositionInTray = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("x", X)("swipeOption", SwipeOption)("characterPositionInTray", CharacterPositionInTray);
  }
};

/// Custom data of the tray of actions.
struct ActionTrayData {
  Text ObjectId;  // whose actions these are

  template <class Json>
  void Members(Json& json) {
    json("objectId", ObjectId);
  }
};

/// One of the dentist's tools, and how often it was put down after use.
struct ToolListData {
  Text ObjectId;
  int64_t Usages = 0;

  template <class Json>
  void Members(Json& json) {
    json("objectId", ObjectId)("usages", Usages);
  }
};

/// Custom data of leaving the dentist.
struct MinigameFinishData {
  List<Shared<ToolListData>> MinigameFinish = nullptr;  // in the order of first use

  template <class Json>
  void Members(Json& json) {
    json("minigameFinish", MinigameFinish);
  }
};

BQ_EVENT(CharacterTrayOpen, "character-tray", "open", Always, Res(TimeInScene), P1(SceneId), P3(NumCharactersOnScene),
         Data(CharacterTrayData));
BQ_EVENT(CharacterTrayMoveIn, "character-tray", "move-in", Always, P1(SceneId), P2(ObjectId), P3(NumCharactersOnScene),
         P4(Position));
BQ_EVENT(CharacterTrayMoveOut, "character-tray", "move-out", Always, P1(SceneId), P2(ObjectId),
         P3(NumCharactersOnScene), P4(Position));

struct CharacterTrayClose final : IBqEvent {
  enum class SwipeUsedEnum { True, False };  // True is 0: never cast a bool to it
  static constexpr std::array SwipeUsedValues{"true", "false"};

  BQ_MEMBERS(CharacterTrayClose, "character-tray", "close", Always, Res(TimeTrayOpened), P1(SceneId),
             P3(NumCharactersOnScene), P4(NumCharactersPlaced), P5Choice(SwipeUsed), Data(CharacterTrayData));
};

BQ_EVENT(ActionsSelect, "actions", "select", Always, P1(CharacterId), P2(ActionId), P5(ObjectId));
BQ_EVENT(ActionsTray, "actions", "tray", Always, Res(TimeSinceFirstStartAppMs), P1(CharacterId), P2(State), P5(Reason),
         Data(ActionTrayData));

BQ_EVENT(EmojisSelect, "emojis", "select", Always, P1(CharacterId), P2(EmojiId));
BQ_EVENT(EmojisTray, "emojis", "tray", Always, Res(TimeSinceFirstStartAppMs), P1(CharacterId), P2(State), P5(Reason));

BQ_EVENT(MinigameDentistStart, "minigame-dentist", "start", Always, Res(TimeSinceFirstStartApp), P1(CharacterId));
BQ_EVENT(MinigameDentistFinish, "minigame-dentist", "finish", Always, Res(TimeInMinigame), P1(CharacterId),
         Data(MinigameFinishData));

}  // namespace Corvane::World
