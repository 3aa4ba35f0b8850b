#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/util/SimpleTimer.h"

// Tags that make props fall off a surface, never back onto the same prop. Where content names no surface, it is the one
// on the tag's own object.

namespace Corvane::World {

/// A newcomer pushes off all that was there.
class DropChildrenOnChildAdded : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void HandleChildAdded(Ref<PropComponent> newcomer);

  Ref<PropParent> _propParent;

  FIELDS(PropTag, _propParent)
};

/// What lands falls on after a while, as through a hoop. Each landing begins the wait anew, for all that lie there.
class DropChildrenOnChildLanded : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void HandleChildLanded(Ref<PropComponent> child);
  void DropLanded();

  Ref<PropParent> _propParent;
  float _delay = 0;  // seconds

  SimpleTimer _timer;
  List<Ref<PropComponent>> _landed;  // and still here

  FIELDS(PropTag, _propParent, _delay)
};

/// What the player puts here loses its own load.
class UnparentOnChildAdded : public PropTag {
 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  void HandleChildAdded(Ref<PropComponent> child);

  Ref<PropParent> _propParent;
  Shared<PropInteractionCondition> _filterCondition;  // of the newcomer and each prop of its load

  FIELDS(PropTag, _propParent, _filterCondition)
};

}  // namespace Corvane::World
