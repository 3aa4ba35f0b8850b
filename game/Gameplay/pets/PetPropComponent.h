#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Collider;
class ParticleSystem;
}  // namespace Engine

namespace Corvane::World {

class GenericAnimalAnimatorComponent;

/// A person or an animal.
bool IsSomebody(Ref<PropComponent> prop);

/// Makes a prop an animal: it dangles while it is carried, stands up where it is put, and may poop after a meal.
class PetPropComponent : public PropTag {
 public:
  MEMBER_ENUM(StandAnimationTrigger, OnParentChanged, OnPropLanded);

  Ref<GenericAnimalAnimatorComponent> GetAnimalAnimatorComponent() const { return _animalAnimatorComponent; }
  const ReadOnlyList<Ref<SceneObject>>& GetObjectsToDisableInUiPreview() const { return _objectsToDisableInUiPreview; }
  /// Of each meal. That of a pet's catalog entry goes before the tag's own.
  float GetPoopChance() const;
  bool HasSpecialPoop() const { return _specialPoopProp != nullptr; }

  /// Only asks the animator, which chooses the moment.
  void TryToPoop();
  void BrushingStarted();
  void BrushingStopped();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void OnMoveStarted(Ref<PropComponent> prop);
  void OnParentChanged(Ref<PropComponent> prop, Ref<PropParent> oldParent, Ref<PropParent> newParent);
  void OnLanded(Ref<PropComponent> prop);
  void PlayStandAnimation();
  void SpawnPoop();

  float _poopDelay = 0.9f;  // seconds after the animator has asked for it
  Ref<PropComponent> _poopProp;
  Ref<PropComponent> _specialPoopProp;
  float _poopChance = 1;
  float _specialPoopChance = 0.1f;  // of each poop
  Ref<Transform> _poopSpawnLocation;
  Ref<GenericAnimalAnimatorComponent> _animalAnimatorComponent;
  Ref<Collider> _fallDownArea;
  List<Ref<SceneObject>> _objectsToDisableInUiPreview;
  StandAnimationTrigger _standAnimationTrigger = StandAnimationTrigger::OnParentChanged;
  bool _triggerSpecialVfxWhenBrushing = false;
  Ref<ParticleSystem> _specialBrushingVfx;

  bool _firstTime = true;  // it has never been put on a surface
  SimpleTimer _simpleTimer;

  FIELDS(PropTag, _poopDelay, _poopProp, _specialPoopProp, _poopChance, _specialPoopChance, _poopSpawnLocation,
         _animalAnimatorComponent, _fallDownArea, _objectsToDisableInUiPreview, _standAnimationTrigger,
         _triggerSpecialVfxWhenBrushing, _specialBrushingVfx)
};

}  // namespace Corvane::World
