#include "game/Gameplay/destroyers/TrashcanComponent.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/destroyers/DestroyEffect.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/log/CvLog.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

// Swallowing

void TrashcanComponent::OnPropLoaded() {
  for (Ref<PropComponent> child : GetPropParent()->GetChildren().Clone()) Hide(child);
}

void TrashcanComponent::RegisterAfterVFXCompletionAction(Ref<PropComponent> draggedProp,
                                                         Ref<TimelineDirector> timelineDirector) {
  if (!Passes(_retrievableCondition, GetProp(), draggedProp)) {
    return OnChildLandedDestroyerComponent::RegisterAfterVFXCompletionAction(draggedProp, timelineDirector);
  }

  // The effect may outlast the place, and must go all the same.
  const auto swallow = [can = Ref(this), draggedProp, timelineDirector](const Shared<ITimelineDirector>&) {
    timelineDirector->DestroyPlayer();
    Destroy(timelineDirector->GetOwner());
    if (can && draggedProp) can->Hide(draggedProp);
  };
  timelineDirector->GetPlayer()->Completed.Add(swallow).Keep();
}

void TrashcanComponent::Hide(Ref<PropComponent> prop) {
  _disabledProps.Add(prop);
  prop->GetOwner()->SetActive(false);
  if (prop->GetMovableComponent()) prop->GetMovableComponent()->ApplyDefaultScale();

  List<Ref<PropComponent>> spawned = _disabledProps.Clone();
  spawned.RemoveAll([](Ref<PropComponent> each) { return !each || !IsSpawned(each); });
  if (spawned.Count() <= MostSpawnedKept) return;
  _disabledProps.Remove(spawned.First());
  GetPropLifeTimeUtils()->Despawn(spawned.First());
}

bool TrashcanComponent::IsSpawned(Ref<PropComponent> prop) {
  const auto isUnique = [](Ref<PropComponent> each) { return each->GetSpawnSource() != PropSpawnSource::PropSpawner; };
  return !isUnique(prop) && prop->GetChildrenCount(isUnique) == 0;
}

// Giving back

void TrashcanComponent::TryRetrieveDestroyedProp() {
  if (_draggedProp) TimelineDirectorExtensions::PlayInstant(_retrieveTimelineDirector->GetPlayer());
  FinishRetrieval();
  if (const Ref<PropComponent> prop = TakeNewest()) Retrieve(prop);
}

void TrashcanComponent::Uncover() {
  _disabledProps.Clear();
  for (const Ref<PropComponent>& prop : GetPropParent()->GetChildren()) {
    prop->GetOwner()->SetActive(true);
    EnableProp(prop);
  }
}

Ref<PropComponent> TrashcanComponent::TakeNewest() {
  _disabledProps.RemoveAll([](Ref<PropComponent> prop) { return !prop || prop->IsDespawning(); });
  if (_disabledProps.IsEmpty()) return nullptr;
  const Ref<PropComponent> newest = _disabledProps.Last();
  _disabledProps.Remove(newest);
  return newest;
}

void TrashcanComponent::Retrieve(Ref<PropComponent> prop) {
  CvLog::Report.LeaveBreadcrumb("RetrieveDestroyedProp: " + prop->GetId().ToString());
  prop->GetTransform()->SetPosition(GetTransform()->GetPosition() + _retrievePositionOffset);
  prop->GetOwner()->SetActive(true);
  if (prop->GetMovableComponent()) prop->GetMovableComponent()->UpdateLastPositionChangeTime();
  if (prop->GetGravityComponent()) prop->GetGravityComponent()->FallToSurfaceFromPoint(false);
  DisableProp(prop);

  _draggedProp = prop;
  DestroyEffect::BindVictim(_retrieveTimelineDirector, prop);
  const Shared<ITimelineDirector> player = _retrieveTimelineDirector->GetPlayer();
  _retrieveCompleted = player->Completed.Add(this, [this](const Shared<ITimelineDirector>&) { FinishRetrieval(); });
  player->PlayFromStart();
}

// The player goes first: it puts back what its tracks have changed, and must not do that later, under a finger.
void TrashcanComponent::FinishRetrieval() {
  const Ref<PropComponent> prop = std::exchange(_draggedProp, nullptr);
  if (!prop) return;
  _retrieveTimelineDirector->DestroyPlayer();
  EnableProp(prop);
}

REGISTER(TrashcanComponent, &TrashcanComponent::TryRetrieveDestroyedProp)

}  // namespace Corvane::World
