#include "game/Gameplay/destroyers/OnChildLandedDestroyerComponent.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/destroyers/DestroyEffect.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropLabels.h"
#include "game/media/timeline/TimelineDirector.h"

namespace Corvane::World {

void OnChildLandedDestroyerComponent::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildLanded.Add(this, &OnChildLandedDestroyerComponent::HandleChildLanded));
}

void OnChildLandedDestroyerComponent::HandleChildLanded(Ref<PropComponent> child) {
  if (!Passes(_condition, GetProp(), child)) return;
  GetGameEventBus()->OnWillDestroyProp.Raise(child, GetProp());
  child->SetOutlineEnabled(false);
  DisableProp(child);
  DropLoad(child, [this](Ref<PropComponent> load) { return !TakesLoad(load); }, {GetProp()});

  if (_destroyVfxPrefabIdentifier.GetValid()) {
    const Ref<TimelineDirector> effect = DestroyEffect::Make(_destroyVfxPrefabIdentifier, child, GetProp());
    RegisterAfterVFXCompletionAction(child, effect);
    DestroyEffect::Play(effect, child, GetProp());
  } else {
    GetPropLifeTimeUtils()->Despawn(child);
  }
  _onPropDestroyed.Raise(child);
}

bool OnChildLandedDestroyerComponent::TakesLoad(Ref<PropComponent> load) const {
  return load->HasLabel(PropLabel::Food);
}

void OnChildLandedDestroyerComponent::DropLoad(Ref<PropComponent> holder, const PropPredicate& test,
                                               List<Ref<PropComponent>> propsToIgnore) {
  propsToIgnore.Add(holder);
  holder->UnparentChildrenByPredicate(propsToIgnore, test);
  for (Ref<PropComponent> load : holder->GetChildren()) DropLoad(load, test, propsToIgnore);
}

void OnChildLandedDestroyerComponent::RegisterAfterVFXCompletionAction(Ref<PropComponent> draggedProp,
                                                                       Ref<TimelineDirector> timelineDirector) {
  GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(draggedProp, timelineDirector);
}

void OnChildLandedDestroyerComponent::DisableProp(Ref<PropComponent> prop) {
  if (const Ref<MovableComponent> movable = prop->GetMovableComponent()) {
    movable->SetEnabled(false);
    movable->StopAllMovement();
  }
  prop->SetEnabled(false);
}

void OnChildLandedDestroyerComponent::EnableProp(Ref<PropComponent> prop) {
  if (const Ref<MovableComponent> movable = prop->GetMovableComponent()) {
    movable->SetEnabled(movable->IsMovableProp());
    movable->ApplyDefaultScale();
  }
  prop->SetEnabled(true);
}

REGISTER(OnChildLandedDestroyerComponent)

}  // namespace Corvane::World
