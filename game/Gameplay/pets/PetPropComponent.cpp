/*
 * Runs an animal prop's reactions to being moved, its pooping and its brushing effect. The bus
 * handlers act only when the prop they are given is their own. A poop takes several steps:
 * TryToPoop raises a flag, the animator's graph answers with another at its moment, Update lowers
 * that one and starts the timer, and the timer's completion calls SpawnPoop.
 */
#include "game/Gameplay/pets/PetPropComponent.h"

#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/math/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/timeline/RestPose.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastSystem.h"
#include "game/Gameplay/pets/GenericAnimalAnimatorComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

bool IsSomebody(Ref<PropComponent> prop) {
  return prop->GetCharacterPropComponent() || prop->HasTag<PetPropComponent>();
}

void PetPropComponent::OnInit(Shared<SavedProp>) {
  const Shared<GameEventBus> bus = GetGameEventBus();
  UntilDespawn(_simpleTimer.OnComplete.Add(this, &PetPropComponent::SpawnPoop));
  UntilDespawn(bus->OnPropParentChanged.Add(this, &PetPropComponent::OnParentChanged));
  UntilDespawn(bus->OnPropMoveStarted.Add(this, &PetPropComponent::OnMoveStarted));
  UntilDespawn(bus->OnPropLanded.Add(this, &PetPropComponent::OnLanded));
}

// Being carried

void PetPropComponent::OnMoveStarted(Ref<PropComponent> prop) {
  if (prop == GetProp()) _animalAnimatorComponent->SetFloatTrigger();
}

void PetPropComponent::OnParentChanged(Ref<PropComponent> prop, Ref<PropParent>, Ref<PropParent> newParent) {
  constexpr float ScaleInTray = 0.8f;
  if (prop != GetProp()) return;

  // In a character's tray the animal shrinks to 0.8 and its fall area is off; with no new parent
  // it counts as out of the tray.
  const bool isInTray = newParent && newParent->GetProp()->GetCharacterTrayComponent();
  _fallDownArea->SetEnabled(!isInTray);
  RestPose::SetLocalScale(*prop->GetVfxRootGameObject(), Vector3(isInTray ? ScaleInTray : 1));
  if (_standAnimationTrigger == StandAnimationTrigger::OnParentChanged) PlayStandAnimation();
  // Cleared only after PlayStandAnimation, which reads it, so the animal doesn't stand up at its
  // first parent.
  _firstTime = false;
}

void PetPropComponent::OnLanded(Ref<PropComponent> prop) {
  if (prop == GetProp() && _standAnimationTrigger == StandAnimationTrigger::OnPropLanded) PlayStandAnimation();
}

void PetPropComponent::PlayStandAnimation() {
  const Ref<PropParent> surface = GetProp()->GetParentSurface();
  // Floating comes even the first time; only standing up is held back then.
  if (surface && surface->GetVisualType() == ParentVisualType::Levitate) {
    _animalAnimatorComponent->SetFloatTrigger();
  } else if (!_firstTime) {
    _animalAnimatorComponent->SetStandTrigger();
  }
}

// Pooping

float PetPropComponent::GetPoopChance() const {
  // An entry of another kind casts to null, and then the tag's own chance counts.
  const auto entry = GetProp()->GetPropCatalogEntry().As<PetPropCatalogEntry>();
  return entry ? entry->GetPoopChance() : _poopChance;
}

void PetPropComponent::TryToPoop() {
  // With a chance of 0.25, a draw of 0.2 raises the flag and one of 0.25 doesn't.
  if (Random::Value() < GetPoopChance()) _animalAnimatorComponent->SetPoopFlag(true);
}

void PetPropComponent::Update() {
  // Comes before the flag is read, so a wait that starts now isn't shortened by this frame's time.
  _simpleTimer.Update(Clock::GetDeltaTime());
  if (!_animalAnimatorComponent->GetSpawnPoopFlag()) return;
  // Left up, the flag would start the timer anew each frame.
  _animalAnimatorComponent->SetSpawnPoopFlag(false);
  _simpleTimer.Start(_poopDelay, /*loop=*/false);
}

void PetPropComponent::SpawnPoop() {
  const bool isSpecial = HasSpecialPoop() && Random::Value() < _specialPoopChance;
  const Ref<PropComponent> poop = GetPropLifeTimeUtils()->Spawn(isSpecial ? _specialPoopProp : _poopProp, true, nullptr,
                                                                PropSpawnSource::PropSpawner);
  poop->GetTransform()->SetPosition(_poopSpawnLocation->GetPosition());
  // The fall starts from where the poop is, so its position must be set first.
  poop->GetGravityComponent()->FallToSurfaceFromPoint(true);
}

// Brushing

void PetPropComponent::BrushingStarted() {
  // The effect has to be assigned only where this flag is set.
  if (_triggerSpecialVfxWhenBrushing) _specialBrushingVfx->Play();
}

void PetPropComponent::BrushingStopped() {
  if (_triggerSpecialVfxWhenBrushing) _specialBrushingVfx->StopEmitting();
}

REGISTER(PetPropComponent)

}  // namespace Corvane::World
