#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "game/screens/trackers/ScreenTrackers.h"

namespace Corvane::World {

class CharacterTrayComponent;
class CharacterTrayState;
class GameplaySession;
class PropComponent;
class PropParent;
struct CharacterTrayData;

/// Tells of one opening of the character tray: at once that it is open, then who moves in and out, and at its closing
/// what was done with it.
class CharacterTrayStateTracker : public IScreenStateTracker {
 public:
  explicit CharacterTrayStateTracker(Ref<CharacterTrayState> characterTrayState);

  Ref<BaseState> GetState() const override { return _state; }
  void Enable() override;
  void Disable() override { _subscriptions.clear(); }

 private:
  void OnPropMoveWillStart(Ref<PropComponent> prop);
  void OnPropMoveEnded(Ref<PropComponent> prop, Ref<PropParent> oldParent, Ref<PropParent> newParent);
  void PostCharacterTrayCloseEvent();

  static bool IsCharacter(Ref<PropComponent> prop);
  /// Of somebody in another's arms, that one's. -1 outside the tray.
  int FindSlot(Ref<PropComponent> character) const;
  static int64_t CountCharactersOn(Ref<PropComponent> prop);
  int64_t GetNumberOfCharactersInScene() const;
  Shared<CharacterTrayData> GetCharacterTrayData() const;

  Ref<BaseState> _state;
  Shared<GameplaySession> _gameplaySession;
  Ref<CharacterTrayComponent> _tray;
  int64_t _firstStartRunningDurationInMsOnCharacterTrayOpened;
  OrderedMap<Text, int> _characterPositionsInTrayBeforeMoveStarted;  // by id, of those that are being carried out
  int _numberOfCharactersPlaced = 0;
  bool _didScrollCharacterTray = false;
  std::vector<Connection> _subscriptions;
};

}  // namespace Corvane::World
