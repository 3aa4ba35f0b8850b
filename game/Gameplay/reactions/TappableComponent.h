#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/IInteractionTrigger.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

/// Base of the tags that answer a tap: a finger that lifts where it went down, without having dragged anything.
class TappableComponent : public PropTag, public ITouchHandler {
 public:
  Ref<Renderer> GetOverrideSortingRenderer() const override { return _overrideSortingRenderer; }
  bool IsSilentInBuilder() const override { return !_interactiveWhileInBuilderMode; }
  void OnPointerClick(Shared<TouchEventData> touch) override;

 protected:
  virtual void HandleTap(Shared<TouchEventData> touch) = 0;

 private:
  Shared<PropInteractionCondition> _condition;
  Ref<Renderer> _overrideSortingRenderer;
  bool _interactiveWhileInBuilderMode = false;

  FIELDS(PropTag, _condition, _overrideSortingRenderer, _interactiveWhileInBuilderMode)
};

/// Makes the calls that content sets.
class TappableActionComponent : public TappableComponent {
 public:
  AuthoredEvent<>& GetOnTap() { return _onTap; }

 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  AuthoredEvent<> _onTap;
  AuthoredEvent<Shared<TouchEventData>> _onTapWithEventData;

  FIELDS(TappableComponent, _onTap, _onTapWithEventData)
};

/// A button in the world, which can be greyed out.
class TappableButtonComponent : public TappableComponent {
 public:
  AuthoredEvent<>& GetOnTap() { return _onTap; }
  /// Unlike a disabled component, a disabled button still catches the finger.
  void SetButtonEnabled(bool isEnabled);

 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  AuthoredEvent<> _onTap;
  List<Ref<SpriteRenderer>> _spriteRenderers;  // left out: all at and below its object
  Color _enabledColor{1, 1, 1, 1};
  Color _disabledColor{0.5f, 0.5f, 0.5f, 1};
  bool _isButtonEnabled = true;

  FIELDS(TappableComponent, _onTap, _spriteRenderers, _enabledColor, _disabledColor, _isButtonEnabled)
};

/// Land that is too wide to move as a whole: its spot comes to where it was tapped, and answers there.
class TappableLandComponent : public TappableComponent {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  Ref<Transform> _spot;
  AuthoredEvent<> _onTap;

  FIELDS(TappableComponent, _spot, _onTap)
};

/// A tap as the trigger of other tags.
class TappableEventComponent : public TappableComponent, public IInteractionTrigger {
 protected:
  void HandleTap(Shared<TouchEventData>) override { OnTrigger.Raise(); }

  FIELDS(TappableComponent)
};

/// Answers several quick taps in a row.
class SpamTappableEventComponent : public TappableComponent, public IInteractionTrigger {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  int _minNumberOfTaps = 3;
  float _maxDelayBetweenTaps = 0.5f;  // seconds
  bool _resetOnTrigger = true;        // else each further tap in time triggers again
  AuthoredEvent<> _onTrigger;

  int _currentNumberOfTaps = 0;
  double _timeOfLastTap = 0;

  FIELDS(TappableComponent, _minNumberOfTaps, _maxDelayBetweenTaps, _resetOnTrigger, _onTrigger)
};

}  // namespace Corvane::World
