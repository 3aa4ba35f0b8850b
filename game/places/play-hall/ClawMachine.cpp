/*
 * Runs one play of the machine as a chain of stages. A coin leads to MoneyAccepted, the spawned
 * toy to ToyPicked, its move to the tray to ToyDropped, and its landing back to ReadyForMoney.
 * TrySpawnToy and TryMoveToFinalSpawn each check the stage first, so a call out of turn changes
 * nothing. That lets the exit handler call them in order from whatever stage the play has reached.
 */
#include "game/places/play-hall/ClawMachine.h"

#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void ClawMachine::Created() {
  UntilDespawn(_moneyIntakeParent->OnChildAdded.Add(this, &ClawMachine::HandleMoneyAdded));
  UntilDespawn(_finalSpawnParent->OnChildLanded.Add(this, &ClawMachine::HandleRewardInFinalDropZoneLanded));
}

void ClawMachine::OnPropInitialized(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnBeforeGamePlayStateExitSave.Add(this, &ClawMachine::HandleBeforeExitSave));
  UntilDespawn(_clawSpawnParent->OnChildAdded.Add(this, &ClawMachine::HandleClawSpawnAdded));
}

void ClawMachine::HandleMoneyAdded(Ref<PropComponent> coin) {
  // The intake stays shut until BecomeReady, so no second coin is taken during a play.
  _moneyIntakeCollider->SetEnabled(false);
  _stage = ClawMachineStage::MoneyAccepted;
  _insertedMoney = coin;
  PlayPickToyAnimation();
}

void ClawMachine::PlayPickToyAnimation() { _pickToyTimelineDirector->PlayFromStart(); }

void ClawMachine::TryDespawnMoney() {
  // The coin is forgotten as it is despawned, so a repeated call does nothing.
  if (const Ref<PropComponent> coin = std::exchange(_insertedMoney, nullptr)) GetPropLifeTimeUtils()->Despawn(coin);
}

void ClawMachine::TrySpawnToy() {
  if (_stage != ClawMachineStage::MoneyAccepted) return;
  // The stage must change before the toy is added below: HandleClawSpawnAdded hears of that, and
  // at any other stage would send the toy straight to the tray.
  _stage = ClawMachineStage::ToyPicked;

  const Ref<PropComponent> reward = _possibleRewards[Random::Below(_possibleRewards.Count())];
  const Ref<PropComponent> toy =
      GetPropLifeTimeUtils()->Spawn(reward, /*animated=*/true, nullptr, PropSpawnSource::PropSpawner);
  toy->GetMovableComponent()->SetEnabled(false);
  _clawSpawnParent->ForceAddChild(toy, _clawSpawnParent->GetTransform()->GetPosition(), /*animate=*/false);
  // The offset is the toy's height downwards: a toy 1.5 high gives -1.5 on y.
  _clawGrabPointSynchronizer->SetPositionOffset({0, -toy->GetPropCatalogEntry()->GetBoundsSize().y, 0});
}

void ClawMachine::TryMoveToFinalSpawn(bool animate) {
  if (_stage != ClawMachineStage::ToyPicked) return;
  if (_clawSpawnParent->GetChildren().IsEmpty()) return BecomeReady();  // the pool has sent the toy away
  _stage = ClawMachineStage::ToyDropped;

  const Ref<PropComponent> toy = _clawSpawnParent->GetChildren().First();
  // Whatever still lies in the tray is let go first, to make room for the new toy.
  GetProp()->UnparentChildrenByPredicate(
      [&](Ref<PropComponent> child) { return child->GetParentSurface() == _finalSpawnParent; });

  const Vector3 tray = _finalSpawnParent->GetTransform()->GetPosition();
  // Without animation the toy starts at the tray itself, and the offset passed on is zero.
  const Vector3 from = animate ? _fallLocator->GetPosition() : tray;
  _finalSpawnParent->ForceAddChild(toy, from, animate, from - tray);
}

void ClawMachine::HandleRewardInFinalDropZoneLanded(Ref<PropComponent> toy) {
  BecomeReady();
  // This undoes the lock from TrySpawnToy, but only for props that are movable at all.
  toy->GetMovableComponent()->SetEnabled(toy->GetMovableComponent()->IsMovableProp());
}

void ClawMachine::BecomeReady() {
  _stage = ClawMachineStage::ReadyForMoney;
  _moneyIntakeCollider->SetEnabled(true);
}

void ClawMachine::HandleClawSpawnAdded(Ref<PropComponent>) {
  if (_stage == ClawMachineStage::ToyPicked) return;
  // A toy that arrives at the claw outside a pick goes on to the tray. The stage is borrowed to
  // pass the check in TryMoveToFinalSpawn, then put back over whatever that call set.
  const ClawMachineStage stage = std::exchange(_stage, ClawMachineStage::ToyPicked);
  TryMoveToFinalSpawn(false);
  _stage = stage;
}

void ClawMachine::HandleBeforeExitSave() {
  if (_stage == ClawMachineStage::ReadyForMoney) return;
  // An unfinished play is completed at once before the save: from MoneyAccepted a toy is spawned
  // and moved, from ToyPicked it is only moved, and from ToyDropped both calls return.
  _pickToyTimelineDirector->Stop();
  TryDespawnMoney();
  TrySpawnToy();
  TryMoveToFinalSpawn(false);
}

REGISTER(ClawMachine, &ClawMachine::MoneyEnteredSignalResponse, &ClawMachine::SpawnToySignalResponse,
         &ClawMachine::DropToySignalResponse)

}  // namespace Corvane::World
