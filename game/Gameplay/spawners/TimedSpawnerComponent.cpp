/*
 * Keeps one prop on offer by switching itself off and on. TrySpawn puts the next prop of the list
 * on the target surface, and the parent change that follows disables the tag, which stops Update.
 * Once content enables it again, Update counts up to the interval and spawns the next.
 */
#include "game/Gameplay/spawners/TimedSpawnerComponent.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"

namespace Corvane::World {

void TimedSpawnerComponent::OnPropInitialized(Shared<SavedProp>) {
  _blockSavingOnlyOnTargetSurface ? _targetSurface->SetSaveEnabled(false) : GetProp()->SetCanSaveChildren(false);
  UntilDespawn(GetGameEventBus()->OnPropParentChanged.Add(this, &TimedSpawnerComponent::HandleParentChanged));
}

void TimedSpawnerComponent::Update() {
  // Time spent at rest isn't counted towards the interval.
  if (IsResting()) return;
  _timeSinceLastSpawn += Clock::GetDeltaTime();
  if (_timeSinceLastSpawn < _spawnInterval) return;

  // What went beyond the interval is dropped: after a long frame, 2.5 seconds at an interval of 1
  // still make one prop, not two.
  _timeSinceLastSpawn = 0;
  TrySpawn(true, SpawnReason::TimedSpawn);
}

bool TimedSpawnerComponent::TrySpawn(bool animate, SpawnReason reason) {
  if (IsResting()) return false;

  const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(_propsToSpawn[_currentIndex], animate);
  // Needs at least one prop in the list. With three the index runs 0, 1, 2, 0.
  _currentIndex = (_currentIndex + 1) % _propsToSpawn.Count();
  const Vector3 pivot = prop->GetAttachPoint()->GetTransform()->GetPosition();
  _targetSurface->ForceAddChild(prop, GetTransform()->GetPosition() + _offset + pivot, /*animate=*/false);
  if (const Ref<LightingBehaviour> lighting = prop->GetLightingBehaviour()) lighting->ForceUpdateLitState();

  _onPropSpawned.Raise(prop);
  _onPropSpawnedWithReason.Raise(prop, reason);
  return true;
}

bool TimedSpawnerComponent::IsResting() const {
  return GetProp()->IsDespawning() || (_disableInBuilderMode && GetGameplaySession()->IsBuilderModeActive());
}

// The bus tells of other props too, hence the comparison with the target surface. A prop that
// leaves it and comes straight back passes both branches, and the order matters: it ends up taking
// no drops.
void TimedSpawnerComponent::HandleParentChanged(Ref<PropComponent> prop, Ref<PropParent> oldSurface,
                                                Ref<PropParent> newSurface) {
  if (oldSurface == _targetSurface) {
    prop->SetSpawnSource(PropSpawnSource::PropSpawner);
    PropLifeTimeUtils::SetTakesDrops(prop, true);
  }
  // What a finger has only pressed is on offer again, too.
  if (newSurface == _targetSurface) {
    PropLifeTimeUtils::SetTakesDrops(prop, false);
    SetEnabled(false);
  }
}

REGISTER(TimedSpawnerComponent)

}  // namespace Corvane::World
