#pragma once

#include "game/Gameplay/reactions/TappableComponent.h"

namespace Corvane::World {

/// Makes its prop vanish with an effect, when content tells it to.
class DestroyerComponent : public PropTag {
 public:
  void Destroy();

 private:
  VfxPrefabIdentifier _despawnVfx;

  bool _isDestroying = false;

  FIELDS(PropTag, _despawnVfx)
};

/// Makes its prop vanish with an effect at a tap: a soap bubble.
class TappableDestroyerComponent : public TappableComponent {
 protected:
  void HandleTap(Shared<TouchEventData> touch) override;

 private:
  VfxPrefabIdentifier _despawnVfx;

  bool _isDestroying = false;

  FIELDS(TappableComponent, _despawnVfx)
};

/// Its prop lasts only as long as it is carried.
class DestroyOnReleaseComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void HandleParentChanged(Ref<PropParent> surface);

  Ref<TimelineDirector> _destroyVfx;  // plays first, if there is one

  FIELDS(PropTag, _destroyVfx)
};

/// Clears its prop at each visit. What rested on the cleared props can be spared, and goes to the map's DropOffHandler.
class DestroyChildrenOnLoadComponent : public PropTag {
 protected:
  void OnPropLoaded() override;

 private:
  Shared<PropInteractionCondition> _condition;
  bool _dropOffSubChildren = false;
  bool _respectMaxChildCount = false;
  Shared<PropInteractionCondition> _dropOffCondition;

  FIELDS(PropTag, _condition, _dropOffSubChildren, _respectMaxChildCount, _dropOffCondition)
};

}  // namespace Corvane::World
