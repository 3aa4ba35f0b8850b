/*
 * Swaps a prop for its follower in two steps: a request records the parent surface and the
 * position, and SpawnFollower later builds the new prop from that record, normally in the next
 * Update. The component is enabled only for a pending request, so Update does its work once and
 * rests again. With a timeline the request waits for the bookmark, otherwise it is made at once.
 */
#include "game/places/farm/SpawnReplacerComponent.h"

#include "game/Gameplay/landing/HiddenProps.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/media/timeline/TimelineBookmark.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void SpawnReplacerComponent::OnInit(Shared<SavedProp>) { SetEnabled(false); }

void SpawnReplacerComponent::Spawn() {
  const Ref<PropComponent> prop = GetProp();
  if (prop->IsDespawning() || _spawnPending || GetPropLifeTimeUtils()->IsVanishing(prop)) return;

  // Surface and position are read before the timeline plays, so the follower lands where the prop
  // stood at the start, even if the effect moves it.
  const Ref<PropParent> surface = prop->GetParentSurface();
  const Vector3 position = prop->GetTransform()->GetPosition();
  if (!_timelineDirector) return ScheduleFollower(surface, position);

  const Shared<ITimelineDirector> player = _timelineDirector->BuildPlayer();
  UntilDespawn(player->BookmarkReached.Add(this, [this, surface, position](Ref<TimelineBookmark> bookmark) {
    if (bookmark->GetName() == SpawnBookmark) ScheduleFollower(surface, position);
  }));
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(prop, _timelineDirector);
  player->PlayFromStart();
}

void SpawnReplacerComponent::ScheduleFollower(Ref<PropParent> surface, Vector3 position) {
  _propParent = surface;
  _propPosition = position;
  _spawnPending = true;
  SetEnabled(true);
}

void SpawnReplacerComponent::SpawnBeforeSave() {
  Spawn();
  // With a timeline, nothing is pending until its bookmark is reached, and the follower is then
  // left to the timeline.
  if (_spawnPending) SpawnFollower();
}

void SpawnReplacerComponent::Update() {
  // When the place is left, nothing grows in its beds any more.
  _propParent->GetProp()->IsDespawning() ? SetEnabled(false) : SpawnFollower();
}

void SpawnReplacerComponent::SpawnFollower() {
  _spawnPending = false;
  SetEnabled(false);

  const Ref<PropComponent> follower = GetPropLifeTimeUtils()->Spawn(_propToSpawn, /*animated=*/true);
  follower->GetTransform()->SetPosition(_propPosition);
  _propParent->ForceAddChild(follower, _propPosition, /*animate=*/false);
  GetProp()->SetSaveEnabled(false);  // a save before it is gone would keep both
  // With a timeline, Spawn has already tied the old prop's end to that of the effect.
  if (!_timelineDirector) GetPropLifeTimeUtils()->Despawn(GetProp());
  BringHiddenPropsForward(GetGameplaySession()->GetMap()->GetProp(), follower);
}

REGISTER(SpawnReplacerComponent, &SpawnReplacerComponent::Spawn, &SpawnReplacerComponent::SetPropToSpawn)

}  // namespace Corvane::World
