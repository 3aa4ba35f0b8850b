/*
 * Holds the tutorial flags, all false for a new player, and gives each the short key under which
 * it is saved.
 */
#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Which tutorials are done or due.
struct FtueData {
  bool _worldMapTutorialComplete = false;
  bool _canShowCharacterTrayTutorial = false;
  bool _characterTrayTutorialComplete = false;
  bool _characterCreatorTutorialComplete = false;
  bool _builderTutorialComplete = false;
  bool _talkbackTutorialComplete = false;
  bool _enableNewBuildingsWorldMapTutorial = false;  // set by an update of the game

  template <class Json>
  void Members(Json& json) {
    json("wMTC", _worldMapTutorialComplete)("csCtT", _canShowCharacterTrayTutorial);
    // The tray's "ctTC" and the creator's "cTC" differ by one letter; swapping them would exchange
    // the two flags of players with existing saves.
    json("ctTC", _characterTrayTutorialComplete)("cTC", _characterCreatorTutorialComplete);
    json("bTC", _builderTutorialComplete)("tTC", _talkbackTutorialComplete);
    json("eNBWMT", _enableNewBuildingsWorldMapTutorial);
  }
};

}  // namespace Corvane::World
