/*
 * Declares two prop tags that take liquid through one interface, one with colours and timelines to
 * answer it, the other with drinking animations. Each offers its own raycast target and gets the
 * catalog entry through ReceiveLiquid. The drinking one also holds on to that entry and has a
 * timer, as its potion animation is played after a delay.
 */
#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/Gameplay/liquids/ILiquidReceiver.h"
#include "game/util/SimpleTimer.h"

namespace Corvane::World {

class CharacterAnimatorController;
class ColorReplacerComponent;
class ColorVariationSet;

/// Takes any liquid and keeps only its colour, as a sink does.
class LiquidDrainerComponent : public PropTag, public ILiquidReceiver, public IPotentialDropHandler {
 public:
  Ref<RaycastTarget> GetRaycastTarget() const override { return _raycastTarget; }
  void ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) override;

  // A potential drop that starts or ends leaves this class's state as it is.
  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget>) override {}
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

 private:
  Ref<ColorVariationSet> _colorVariationSet;
  // This and the timelines are lists: they may be empty or hold several, so no code may count on a
  // first one.
  List<Ref<ColorReplacerComponent>> _colorReplacerComponents;
  List<Ref<TimelineDirector>> _drainTimelineDirectors;
  Ref<RaycastTarget> _raycastTarget;

  FIELDS(PropTag, _colorVariationSet, _colorReplacerComponents, _drainTimelineDirectors, _raycastTarget)
};

/// Lets a character drink, and show what it tasted like.
class CharacterLiquidDrinkComponent : public PropTag, public ILiquidReceiver {
 public:
  Ref<RaycastTarget> GetRaycastTarget() const override { return _liquidReceiverTarget; }
  void ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) override;
  // The drainer doesn't override this and keeps what it inherits.
  float GetEndOfStream() const override;

  void PlayNormalDrinkAnimation();
  void PlaySpicyDrinkAnimation();
  void PlayPotionDrinkAnimation();
  /// The one that belongs to the last drink's taste.
  void PlayRandomPotionAnimationAfterDelay();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  Ref<CharacterAnimatorController> GetAnimatorController() const;

  Ref<TimelineDirector> _normalLiquidTimeline;
  Ref<TimelineDirector> _spicyLiquidTimeline;
  Ref<TimelineDirector> _potionLiquidTimeline;
  Ref<RaycastTarget> _liquidReceiverTarget;

  // The timer and the last liquid are left out of FIELDS, unlike the timelines and the target
  // above.
  SimpleTimer _potionAnimationTimer;
  Ref<LiquidCatalogEntry> _liquid;  // the last that it drank

  FIELDS(PropTag, _normalLiquidTimeline, _spicyLiquidTimeline, _potionLiquidTimeline, _liquidReceiverTarget)
};

}  // namespace Corvane::World
