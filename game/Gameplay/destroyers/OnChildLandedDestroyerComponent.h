#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Swallows what lands on a surface, with the food that rests on it.
class OnChildLandedDestroyerComponent : public PropTag {
 public:
  /// Out of the fingers' reach and still, or a prop like any other again.
  static void DisableProp(Ref<PropComponent> prop);
  static void EnableProp(Ref<PropComponent> prop);
  /// Lets what passes the test fall off a prop, also from what rests on it.
  static void DropLoad(Ref<PropComponent> holder, const PropPredicate& test, List<Ref<PropComponent>> propsToIgnore);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

  /// Decides what becomes of the prop and of the effect's object when that has played. Here, both go.
  virtual void RegisterAfterVFXCompletionAction(Ref<PropComponent> draggedProp, Ref<TimelineDirector> timelineDirector);

  /// Whether what rests on the prop goes with it. All else falls off.
  virtual bool TakesLoad(Ref<PropComponent> load) const;

  Ref<PropParent> GetPropParent() const { return _propParent; }

 private:
  void HandleChildLanded(Ref<PropComponent> child);

  Ref<PropParent> _propParent;  // left out: that of its object
  Shared<PropInteractionCondition> _condition;
  AuthoredEvent<Ref<PropComponent>> _onPropDestroyed;
  VfxPrefabIdentifier _destroyVfxPrefabIdentifier;  // without one the prop is despawned at once

  FIELDS(PropTag, _propParent, _condition, _onPropDestroyed, _destroyVfxPrefabIdentifier)
};

}  // namespace Corvane::World
