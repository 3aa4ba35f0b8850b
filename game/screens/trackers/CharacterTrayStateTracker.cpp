/*
 * Reports how the character tray is used during one opening. Creating the tracker posts the open
 * event and notes the time, and `Enable` then subscribes to the tray, its scroller and the moves
 * of props. For each move the slot before is compared with the slot after, to tell whether a
 * character left the tray or came in. The close event sums up the time, the characters placed and
 * whether the tray was scrolled.
 */
#include "game/screens/trackers/CharacterTrayStateTracker.h"

#include "engine/graphics/Camera.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/managers/PlayTime.h"
#include "game/screens/tray/CharacterTrayState.h"

namespace Corvane::World {

// `_tray` is found through `_gameplaySession`. Members are initialised in the order of their
// declaration, so the session has to be declared first.
CharacterTrayStateTracker::CharacterTrayStateTracker(Ref<CharacterTrayState> characterTrayState)
    : _state(characterTrayState),
      _gameplaySession(characterTrayState->GetGameplaySession()),
      _tray(_gameplaySession->GetMap()->GetCharacterTray()->GetCharacterTrayComponent()),
      _firstStartRunningDurationInMsOnCharacterTrayOpened(GetTimeSinceFirstStartAppMs()) {
  // The time within the session: started at 10000 ms and opened at 25000 ms, it reports 15000.
  CharacterTrayOpen::Create(
      GetTimeSinceFirstStartAppMs() - _gameplaySession->GetTimeSinceAppStartOnGameSessionStarted(),
      _gameplaySession->GetMapID(), GetNumberOfCharactersInScene(), GetCharacterTrayData())
      .Post();
}

void CharacterTrayStateTracker::Enable() {
  using Self = CharacterTrayStateTracker;
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  const Ref<DragComponent> scroller = _tray->GetCharacterSurface()->GetDragComponent();
  _subscriptions.push_back(_tray->OnClosed.Add(this, &Self::PostCharacterTrayCloseEvent));
  _subscriptions.push_back(scroller->OnScrollEnded.Add(this, [this] { _didScrollCharacterTray = true; }));
  _subscriptions.push_back(bus->OnPropMoveWillStart.Add(this, &Self::OnPropMoveWillStart));
  _subscriptions.push_back(bus->OnPropMoveEnded.Add(this, &Self::OnPropMoveEnded));
}

// The slot has to be noted now, since it can't be looked up once the character has left. No entry
// means that the character was not in the tray.
void CharacterTrayStateTracker::OnPropMoveWillStart(Ref<PropComponent> prop) {
  if (!IsCharacter(prop)) return;
  const int slot = FindSlot(prop);
  if (slot >= 0)
    _characterPositionsInTrayBeforeMoveStarted.Set(prop->GetCharacterPropComponent()->GetCharacterId(), slot);
}

void CharacterTrayStateTracker::OnPropMoveEnded(Ref<PropComponent> prop, Ref<PropParent> oldParent,
                                                Ref<PropParent> newParent) {
  if (!IsCharacter(prop)) return;
  const Text id = prop->GetCharacterPropComponent()->GetCharacterId();
  const std::optional<int> oldSlot = _characterPositionsInTrayBeforeMoveStarted.TryGet(id);
  // Removed before the early return below, so that an old slot can't be taken for the start of a
  // later move.
  _characterPositionsInTrayBeforeMoveStarted.Remove(id);
  const int slot = FindSlot(prop);
  // Only a crossing of the tray's edge counts. From slot 3 to none is a move out, from none to
  // slot 2 a move in, and from slot 3 to slot 5 nothing is posted.
  if (!oldParent || !newParent || oldSlot.has_value() == (slot >= 0)) return;

  const Text sceneId = _gameplaySession->GetMapID();
  if (oldSlot) {
    // Not taken back when a character returns: out, in and out again counts as 2.
    ++_numberOfCharactersPlaced;
    CharacterTrayMoveOut::Create(sceneId, id, GetNumberOfCharactersInScene(), *oldSlot).Post();
  } else {
    CharacterTrayMoveIn::Create(sceneId, id, GetNumberOfCharactersInScene(), slot).Post();
  }
}

void CharacterTrayStateTracker::PostCharacterTrayCloseEvent() {
  using SwipeUsed = CharacterTrayClose::SwipeUsedEnum;
  CharacterTrayClose::Create(GetTimeSinceFirstStartAppMs() - _firstStartRunningDurationInMsOnCharacterTrayOpened,
                             _gameplaySession->GetMapID(), GetNumberOfCharactersInScene(), _numberOfCharactersPlaced,
                             _didScrollCharacterTray ? SwipeUsed::True : SwipeUsed::False, GetCharacterTrayData())
      .Post();
}

bool CharacterTrayStateTracker::IsCharacter(Ref<PropComponent> prop) {
  return prop && prop->GetCharacterPropComponent();
}

// Climbs from the character through its parents, so one that is held by another in slot 4 also
// gives 4. The result is -1 if none of them has a slot.
int CharacterTrayStateTracker::FindSlot(Ref<PropComponent> character) const {
  for (Ref<PropComponent> holder = character; holder; holder = holder->GetParentProp()) {
    const int slot = _tray->GetCharacterSurface()->GetCharacterSlotIndex(holder);
    if (slot >= 0) return slot;
  }
  return -1;
}

// Goes through the whole tree below `prop`, which isn't counted itself. A chair adds 0, the
// character on it 1 and a baby in its arms 1 more, which makes 2.
int64_t CharacterTrayStateTracker::CountCharactersOn(Ref<PropComponent> prop) {
  int64_t count = 0;
  for (const Ref<PropComponent> child : prop->GetChildren()) count += IsCharacter(child) + CountCharactersOn(child);
  return count;
}

int64_t CharacterTrayStateTracker::GetNumberOfCharactersInScene() const {
  return CountCharactersOn(_gameplaySession->GetMap()->GetProp());
}

Shared<CharacterTrayData> CharacterTrayStateTracker::GetCharacterTrayData() const {
  const Ref<CharacterTraySurface> strip = _tray->GetCharacterSurface();
  List<Shared<PositionInTrayData>> positions;
  // Only direct children of the tray are listed; a character held by another has no entry of its
  // own.
  for (const Ref<PropComponent> child : _tray->GetProp()->GetChildren())
    positions.Add(MakeShared<PositionInTrayData>(child->GetId(), strip->GetCharacterSlotIndex(child)));

  const Ref<DragComponent> scroller = strip->GetDragComponent();
  // The second value tells whether there is anything to scroll: true for content 12 wide in a view
  // of 8, false if both are equal.
  return MakeShared<CharacterTrayData>(_gameplaySession->GetWorldCamera()->GetTransform()->GetPosition().x,
                                       scroller->GetContentWidth() > scroller->GetFrustumWorldSize().x, positions);
}

}  // namespace Corvane::World
