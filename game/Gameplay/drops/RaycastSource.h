#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// What a target is for. A source finds those whose bits it all allows.
FLAGS_ENUM(RaycastTargetType, None = 0, Default = 1, CharacterHeadwear = 2, CharacterMask = 4, CharacterHands = 8,
           PaintableSurface = 16, MudMachineVfxHead = 32, MudMachineVfxBody = 64, Hanger = 128, CharacterWardrobe = 256,
           CarSurface = 512, FarmEmptyPlot = 1024, FarmSeedPlot = 2048, Food = 4096, Everything = -1);

ENUM(RaycastDirection, Down, Up);

/// A point from which its prop looks straight down, or up, for what could receive it.
class RaycastSource : public PropTag {
 public:
  /// With its own prop and the candidate.
  bool CheckCondition(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const;
  void SetCondition(Shared<PropInteractionCondition> condition) { _condition = std::move(condition); }
  RaycastTargetType GetAllowedRaycastTargetTypes() const { return _allowedRaycastTargetTypes; }
  void SetAllowedRaycastTargetTypes(RaycastTargetType types) { _allowedRaycastTargetTypes = types; }
  /// Whether it sees what lies behind a target that has refused.
  bool GetIgnoreFallDownAreas() const { return _ignoreFallDownAreas; }
  /// Whether it sees at least what lies behind that one.
  bool SeesThrough(Ref<PropComponent> otherProp) const;
  float GetRaycastDistance() const { return _raycastDistance; }
  RaycastDirection GetRaycastDirection() const { return _raycastDirection; }

 private:
  Shared<PropInteractionCondition> _condition;
  RaycastTargetType _allowedRaycastTargetTypes = RaycastTargetType::Default | RaycastTargetType::CharacterHands;
  bool _ignoreFallDownAreas = false;
  Shared<PropInteractionCondition> _seesThrough;
  float _raycastDistance = 30;
  RaycastDirection _raycastDirection = RaycastDirection::Down;

  FIELDS(PropTag, _condition, _allowedRaycastTargetTypes, _ignoreFallDownAreas, _seesThrough, _raycastDistance,
         _raycastDirection)
};

}  // namespace Corvane::World
