#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Collider;
}

namespace Corvane::World {

class SynchronizeTransformComponent;

ENUM(ClawMachineStage, ReadyForMoney, MoneyAccepted, ToyPicked, ToyDropped);

/// Takes a coin, and drops a toy into its tray. The signals of the claw's timeline lead from stage to stage.
///
/// The stage isn't saved: a coin that is restored in the slot begins anew, and a toy in the claw goes to the tray.
class ClawMachine : public PropTag {
 public:
  void HandleMoneyAdded(Ref<PropComponent> coin);
  void HandleRewardInFinalDropZoneLanded(Ref<PropComponent> toy);
  void HandleClawSpawnAdded(Ref<PropComponent> prop);
  /// Completes a play at once.
  void HandleBeforeExitSave();

  void PlayPickToyAnimation();
  void TryDespawnMoney();
  void TrySpawnToy();
  void TryMoveToFinalSpawn(bool animate);

  void MoneyEnteredSignalResponse() { TryDespawnMoney(); }
  void SpawnToySignalResponse() { TrySpawnToy(); }
  void DropToySignalResponse() { TryMoveToFinalSpawn(true); }

 protected:
  void Created() override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void BecomeReady();

  Ref<TimelineDirector> _pickToyTimelineDirector;
  Ref<Collider> _moneyIntakeCollider;
  List<Ref<PropComponent>> _possibleRewards;
  Ref<SynchronizeTransformComponent> _clawGrabPointSynchronizer;  // carries the claw's surface
  Ref<PropParent> _moneyIntakeParent;
  Ref<PropParent> _clawSpawnParent;
  Ref<PropParent> _finalSpawnParent;
  Ref<Transform> _fallLocator;

  Ref<PropComponent> _insertedMoney;
  ClawMachineStage _stage = ClawMachineStage::ReadyForMoney;

  FIELDS(PropTag, _pickToyTimelineDirector, _moneyIntakeCollider, _possibleRewards, _clawGrabPointSynchronizer,
         _moneyIntakeParent, _clawSpawnParent, _finalSpawnParent, _fallLocator)
};

}  // namespace Corvane::World
