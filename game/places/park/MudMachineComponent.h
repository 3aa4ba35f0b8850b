#pragma once

#include "game/Gameplay/reactions/PointerDownComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Engine {
class Collider;
class ParticleSystem;
}  // namespace Engine

namespace Corvane::World {

class AudioEventData;
class MudMachineComponent;
class VfxCatalogEntry;

/// Starts its machine.
class MudMachineButton : public PointerDownComponent {
 public:
  void SetButtonPressed(bool pressed, bool instant);
  void ToggleColliderObject(bool enable);
  void PlayMudTransformationAfterEffect();
  void PlayMudTransformationSfx();

 protected:
  void HandlePointerDown(Shared<TouchEventData> touch) override;

 private:
  Ref<MudMachineComponent> _mudMachineComponent;
  Ref<StateMachineComponent> _stateMachineComponent;
  StatePair _pressedStates;
  StatePair _unpressedStates;
  Ref<Collider> _buttonCollider;
  Ref<ParticleSystem> _mudMachineAfterEffect;
  Ref<AudioEventData> _mudMachinEffectSfx;

  FIELDS(PointerDownComponent, _mudMachineComponent, _stateMachineComponent, _pressedStates, _unpressedStates,
         _buttonCollider, _mudMachineAfterEffect, _mudMachinEffectSfx)
};

/// A machine with a button for each of its effects. A press plays its timeline, at whose end whoever is inside gets
/// that effect.
class MudMachineComponent : public PropTag {
 public:
  void OnMudMachineButtonPressed(Ref<MudMachineButton> button);
  /// For the timeline to call.
  void OnMudMachineTransformationEnd();

  virtual bool GetLimitButtons() const { return true; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  virtual void ApplyVfxToCharacter(Ref<CharacterPropComponent> character);

  List<Ref<MudMachineButton>> _mudMachineButtons;
  List<Ref<VfxCatalogEntry>> _mudMachineVfx;  // in the order of the buttons

 private:
  void ShowPressedStates(bool instant);
  void SetButtonsTouchable(bool isTouchable);

  Ref<TimelineDirector> _mudMachineTimeline;
  Ref<PropParent> _characterSurface;

  int _currentMudMachineButton = -1;  // pressed last
  bool _isTransforming = false;

  FIELDS(PropTag, _mudMachineTimeline, _mudMachineButtons, _mudMachineVfx, _characterSurface)
};

/// Each run gives the character the next of its effects, round the list.
class SlimeMachineComponent : public MudMachineComponent {
 public:
  bool GetLimitButtons() const override { return _mudMachineButtons.Count() < 2; }

 protected:
  void ApplyVfxToCharacter(Ref<CharacterPropComponent> character) override;

  FIELDS(MudMachineComponent)
};

}  // namespace Corvane::World
