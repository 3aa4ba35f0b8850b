/*
 * Posts analytics events about what is done with props in a location: taps, hovers and drops as
 * they happen, and a heartbeat with positions once a minute. Enable subscribes to the session's
 * event bus. The start of a move is stored in _moves, and drop and hover events read it back to
 * tell how long the drag lasted. Drops heard on the bus pass through OnDropped, which filters out
 * missing props before PostObjectDropEvent builds the payload. The heartbeat is driven by OnUpdate
 * and gathers characters from its construction on.
 */
#include "game/screens/trackers/GameplayStateTracker.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/data/characters/CharacterCatalog.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/customization/ICharacterOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/platform/timing/AppSession.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {

// Both deadlines start at the present, so the first update takes a position and sends a heartbeat
// without waiting a minute.
HeartbeatTracker::HeartbeatTracker(Shared<GameplaySession> gameplaySession)
    : _gameplaySession(std::move(gameplaySession)),
      _nextHeartbeatEventTime(Clock::GetUnscaledTime()),
      _nextAddCenterPosition(Clock::GetUnscaledTime()) {
  // Read from the field, since the parameter has already been moved from.
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  const auto addCharacter = [this](Ref<PropComponent> prop) {
    if (prop->GetCharacterPropComponent()) _characterProps.Add(prop);
  };
  // These two aren't handed to UntilDisabled, so disabling the screen's tracker doesn't end them.
  // The session isn't asked who is there already: a character counts only if it spawns after this
  // point.
  bus->OnPropSpawned.Add(this, addCharacter).Keep();
  bus->OnPropDespawned.Add(this, [this](Ref<PropComponent> prop) { _characterProps.Remove(prop); }).Keep();
}

// The position comes first, so that a heartbeat due in the same frame already includes it.
void HeartbeatTracker::OnUpdate() {
  TryAddCenterPosition();
  TrySendHeartbeatEvent();
}

// The next time is set from now, not from the last deadline, so after a long frame there is one
// sample and no catching up. At 3600 samples the oldest drops out, which keeps an hour at one a
// second. Only x is kept, cut toward zero: 12.9 becomes 12 and -3.7 becomes -3.
void HeartbeatTracker::TryAddCenterPosition() {
  if (Clock::GetUnscaledTime() < _nextAddCenterPosition) return;
  _nextAddCenterPosition = Clock::GetUnscaledTime() + 1;
  if (_centerPositionPerSecond.Count() == KeptCenterPositions) _centerPositionPerSecond.RemoveAt(0);
  _centerPositionPerSecond.Add(TruncateToInt(_gameplaySession->GetWorldCamera()->GetTransform()->GetPosition().x));
}

void HeartbeatTracker::TrySendHeartbeatEvent() {
  if (Clock::GetUnscaledTime() < _nextHeartbeatEventTime) return;
  _nextHeartbeatEventTime = Clock::GetUnscaledTime() + 60;

  List<Shared<CharacterPositionsData>> characters;
  for (const Ref<PropComponent>& prop : _characterProps) {
    if (!prop) continue;
    const Vector3 position = prop->GetTransform()->GetPosition();
    characters.Add(MakeShared<CharacterPositionsData>(
        prop->GetCharacterPropComponent()->GetCharacterCatalogEntry()->GetId(), position.x, position.y));
  }
  GameInfoHeartbeat::Create(
      GetTimeSinceFirstStartAppMs(), std::to_string(ManagerSystem::Instance()->GetAppSession()->GetSessionId()),
      MakeShared<PositionData>(_gameplaySession->GetMapID(), _centerPositionPerSecond, characters))
      .Post();
}

GameplayStateTracker::GameplayStateTracker(Ref<GameplayState> gameplayState)
    : PlayStateTracker(gameplayState, gameplayState->GetGameplaySession()),
      _heartbeatTracker(MakeShared<HeartbeatTracker>(_gameplaySession)) {}

void GameplayStateTracker::Enable() {
  using Prop = Ref<PropComponent>;
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  UntilDisabled(bus->OnPropMoveStarted.Add(this, &GameplayStateTracker::OnPropMoveStarted));
  // The target is the prop that is the parent when the event arrives; if there is none, OnDropped
  // posts nothing.
  UntilDisabled(bus->OnPropMoveEnded.Add(
      this, [this](Prop prop, auto&, auto&) { OnDropped(prop, prop ? prop->GetParentProp() : nullptr, "move"); }));
  UntilDisabled(
      bus->OnPropCombined.Add(this, [this](Prop moved, Prop other, Prop) { OnDropped(moved, other, "combine"); }));
  UntilDisabled(
      bus->OnWillDestroyProp.Add(this, [this](Prop moved, Prop other) { OnDropped(moved, other, "destroy"); }));
  UntilDisabled(bus->OnWardrobeItemEquipped.Add(this, [this](Prop item, Ref<CharacterPropComponent> character) {
    OnDropped(item, character ? character->GetProp() : nullptr, "equip");
  }));
  UntilDisabled(bus->OnPotentialDropEnded.Add(this, &GameplayStateTracker::OnPotentialDropEnded));
  // The base adds the tap subscriptions; without this call touches would not reach PostTap.
  PlayStateTracker::Enable();
}

void GameplayStateTracker::OnPropMoveStarted(Ref<PropComponent> prop) {
  _moves.Set(prop, {GetTimeSinceFirstStartAppMs(), prop->GetTransform()->GetPosition()});
}

// A prop without a recorded move gets the present time and place, so its drag comes out with next
// to no duration and no distance, instead of a false start at zero.
GameplayStateTracker::PropMove GameplayStateTracker::GetMove(Ref<PropComponent> prop) const {
  return _moves.TryGet(prop).value_or(PropMove{GetTimeSinceFirstStartAppMs(), prop->GetTransform()->GetPosition()});
}

void GameplayStateTracker::OnDropped(Ref<PropComponent> prop, Ref<PropComponent> targetProp, const Text& interaction) {
  if (prop && targetProp) PostObjectDropEvent(prop, targetProp, interaction);
}

void GameplayStateTracker::PostObjectDropEvent(Ref<PropComponent> prop, Ref<PropComponent> targetProp,
                                               const Text& interaction) {
  if (!prop) throw ArgumentNullError("prop");
  if (!targetProp) throw ArgumentNullError("targetProp");

  // The event is stamped with the start of the drag, not with the drop. A drag from 12000 ms to
  // 12800 ms gives an event time of 12000 and a TimeSinceDragStart of 800.
  const PropMove move = GetMove(prop);
  const Vector3 end = prop->GetTransform()->GetPosition();
  // With gravity the prop may come to rest at another height than where it was let go; without it
  // both are the same. The landing x is that of the release point either way.
  const float landY = prop->GetGravityComponent() ? prop->GetGravityComponent()->GetLandPositionY() : end.y;
  const auto data = MakeShared<DropDescriptionData>(DropDescriptionData{
      .IsBuilderMode = _gameplaySession->IsBuilderModeActive(),
      .SceneId = _gameplaySession->GetMapID(),
      .TimeSinceDragStart = GetTimeSinceFirstStartAppMs() - move.StartTime,
      .Interaction = interaction,
      .ObjectStructure = GetObjectStructure(prop, targetProp),
      .Coordinates = MakeShared<DragCoordinatesData>(
          MakeShared<DragStartCoordinatesData>(move.StartPosition.x, move.StartPosition.y),
          MakeShared<DragEndCoordinatesData>(end.x, end.y), MakeShared<DragLandCoordinatesData>(end.x, landY)),
      .PropLabel = GetObjectLabels(prop)});
  ObjectDrop::Create(move.StartTime, prop->GetId(), targetProp->GetId(), data).Post();
}

// Unlike a drop, a hover is stamped with its end. Its start position comes with the event, while
// the duration is measured from the move recorded in _moves, so the two need not describe the same
// moment.
void GameplayStateTracker::OnPotentialDropEnded(Ref<PropComponent> movedProp, Ref<PropComponent> targetProp,
                                                Vector3 startPosition) {
  if (!movedProp || !targetProp) return;

  const int64_t now = GetTimeSinceFirstStartAppMs();
  const Vector3 end = movedProp->GetTransform()->GetPosition();
  const auto data = MakeShared<HoverDescriptionData>(HoverDescriptionData{
      .IsBuilderMode = _gameplaySession->IsBuilderModeActive(),
      .SceneId = _gameplaySession->GetMapID(),
      .TimeSinceDragStart = now - GetMove(movedProp).StartTime,
      .Interaction = GetInteraction(movedProp),
      .ObjectStructure = GetObjectStructure(movedProp, targetProp),
      .Coordinates =
          MakeShared<HoverCoordinatesData>(MakeShared<HoverStartCoordinatesData>(startPosition.x, startPosition.y),
                                           MakeShared<HoverEndCoordinatesData>(end.x, end.y)),
      .PropLabel = GetObjectLabels(movedProp)});
  ObjectHover::Create(now, movedProp->GetId(), targetProp->GetId(), data).Post();
}

void GameplayStateTracker::PostTap(Ref<PropComponent> prop, Vector2 worldPosition) {
  const auto data = MakeShared<TappingDescriptionData>(TappingDescriptionData{
      .IsBuilderMode = _gameplaySession->IsBuilderModeActive(),
      .SceneId = _gameplaySession->GetMapID(),
      .Interaction = GetInteraction(prop),
      .Coordinates =
          MakeShared<TappingCoordinatesData>(MakeShared<TapEndCoordinatesData>(worldPosition.x, worldPosition.y)),
      .PropLabel = GetObjectLabels(prop)});
  ObjectTap::Create(GetTimeSinceFirstStartAppMs(), prop->GetId(), data).Post();
}

Text GameplayStateTracker::GetInteraction(Ref<PropComponent> prop) {
  return prop->GetLastInteraction() ? prop->GetLastInteraction() : "fidget";
}

List<Text> GameplayStateTracker::GetObjectLabels(Ref<PropComponent> prop) {
  List<Text> names;
  if (!prop->GetPropCatalogEntry()) return names;
  for (PropLabel label : prop->GetPropCatalogEntry()->GetLabels().GetLabels(LabelsListType::All))
    names.Add(Engine::ToString(label));
  return names;
}

Shared<ObjectStructureData> GameplayStateTracker::GetObjectStructure(Ref<PropComponent> prop,
                                                                     Ref<PropComponent> targetProp) {
  List<Text> parents;
  targetProp->GetParents(parents);
  return MakeShared<ObjectStructureData>(GetPropChildrenIds(prop), parents, GetPropChildrenIds(targetProp));
}

List<Text> GameplayStateTracker::GetPropChildrenIds(Ref<PropComponent> prop) {
  List<Text> ids;
  GetChildrenIdsRecursive(prop, ids);
  // A character also lists the options of its skin parts, each id once and not again if a child
  // already gave it. The ids of children aren't checked against each other.
  const Ref<CharacterCustomizationComponent> customization = prop->GetCharacterCustomizationComponent();
  if (!prop->GetCharacterPropComponent() || !customization) return ids;

  for (const auto& part : customization->GetCharacterSkinComponent()->GetSkinPartComponents()) {
    if (!part->GetSkinPartOption()) continue;
    const Text id = part->GetSkinPartOption()->GetDefinition()->GetId();
    if (!ids.Contains(id)) ids.Add(id);
  }
  return ids;
}

// Depth first, each child before its own children: with A holding B, and C beside A, the ids are
// A, B, C. The prop itself isn't listed, and one without children ends the recursion.
void GameplayStateTracker::GetChildrenIdsRecursive(Ref<PropComponent> prop, List<Text>& ids) {
  for (const Ref<PropComponent>& child : prop->GetChildren()) {
    ids.Add(child->GetId());
    GetChildrenIdsRecursive(child, ids);
  }
}

}  // namespace Corvane::World
