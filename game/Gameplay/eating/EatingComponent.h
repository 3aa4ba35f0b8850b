#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/props/IUnfinished.h"

namespace Corvane::World {

class CharacterAnimatorController;
class DinoPropComponent;
class MudMachineVFXCleaner;
class PetPropComponent;
class RandomChanceMudMachineVfxApplicatorComponent;
class TimelineDirectorHelper;

class TimelineConditionPair : public Record {
 public:
  Shared<PropInteractionCondition> Condition;  // of the eater and the food
  Ref<World::TimelineDirectorHelper> TimelineDirectorHelper;

  FIELDS(Record, Condition, TimelineDirectorHelper)
};

/// The mouth of a character, a pet or a dinosaur. It opens for what hovers over the target on this tag's object, and
/// eats what comes onto its surface.
class EatingComponent : public PropTag, public IPotentialDropHandler, public IUnfinished {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  bool IsUnfinished() const override;

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  void SetEatReady(bool isReady);
  void StartEating(Ref<PropComponent> food);
  void AnimateAnimal();
  void PlayFoodEatVfx(Ref<PropComponent> food);
  void Digest(Ref<PropComponent> food);
  void PlayFirstThatFits(const List<TimelineConditionPair>& timelines, Ref<PropComponent> food) const;

  Ref<PropParent> _eatSurface;
  Ref<MudMachineVFXCleaner> _mudMachineVFXCleaner;
  List<Ref<PropCatalogEntry>> _doctorCureProps;
  Ref<RandomChanceMudMachineVfxApplicatorComponent> _randomStinkyApplicator;
  VfxPrefabIdentifier _foodEatVfx;
  List<TimelineConditionPair> _eatTimelines;
  List<TimelineConditionPair> _onPotentialDropStartedTimelines;
  List<TimelineConditionPair> _onPotentialDropEndedTimelines;

  // At most one of these three.
  Ref<CharacterAnimatorController> _characterAnimatorController;
  Ref<PetPropComponent> _petPropComponent;
  Ref<DinoPropComponent> _dinoPropComponent;

  FIELDS(PropTag, _eatSurface, _mudMachineVFXCleaner, _doctorCureProps, _randomStinkyApplicator, _foodEatVfx,
         _eatTimelines, _onPotentialDropStartedTimelines, _onPotentialDropEndedTimelines)
};

}  // namespace Corvane::World
