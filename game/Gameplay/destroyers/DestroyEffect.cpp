/*
 * Makes, binds and plays the effects with which props vanish. Make copies the library's effect and
 * binds both props, and Play then starts the player that BindVictim built, so Make has to come
 * first. Vanish runs the whole course for a prop that is its own destroyer.
 */
#include "game/Gameplay/destroyers/DestroyEffect.h"

#include "engine/scene/Template.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

Ref<TimelineDirector> DestroyEffect::Make(const VfxPrefabIdentifier& identifier, Ref<PropComponent> victim,
                                          Ref<PropComponent> destroyer) {
  const Ref<SceneObject> prefab = VfxLibraryManager::Instance()->GetPrefab(identifier);
  const auto effect = Instantiate(prefab->RequireComponent<TimelineDirector>(), prefab->GetTransform()->GetParent());
  effect->GetOwner()->SetActive(true);
  effect->SetTrackBinding("VfxRootTransform", destroyer->GetVfxRootGameObject()->GetTransform());
  // Comes last because it builds the player, which has to find the destroyer's binding in place.
  BindVictim(effect, victim);
  return effect;
}

void DestroyEffect::Play(Ref<TimelineDirector> effect, Ref<PropComponent> victim, Ref<PropComponent> destroyer) {
  effect->GetPlayer()->PlayFromStart();
  VfxPlayerComponent::DrawAboveProps(effect->GetOwner());
  VfxDecorator::DecorateAll(destroyer->GetGameplaySession(), effect->GetOwner(), destroyer, victim);
}

// A new player, for some tracks look their object up only when they are built.
void DestroyEffect::BindVictim(Ref<TimelineDirector> director, Ref<PropComponent> victim) {
  director->SetTrackBinding("DraggedVfxRootTransform", victim->GetVfxRootGameObject()->GetTransform());
  director->SetTrackBinding("DraggedVfxRoot", victim->GetVfxRootGameObject());
  // Has to follow both bindings, or the new player could be built with the former victim.
  director->BuildPlayer();
}

void DestroyEffect::Vanish(const PropTag& tag, const VfxPrefabIdentifier& identifier) {
  const Ref<TimelineDirector> effect = Make(identifier, tag.GetProp(), tag.GetProp());
  effect->GetTransform()->SetPosition(tag.GetTransform()->GetPosition());
  // The prop stays until the effect is over, and the wait is set up before playing starts.
  tag.GetGameplaySession()->GetPropLifeTimeUtils()->DespawnWhenVfxCompleted(tag.GetProp(), effect);
  Play(effect, tag.GetProp(), tag.GetProp());
}

}  // namespace Corvane::World
