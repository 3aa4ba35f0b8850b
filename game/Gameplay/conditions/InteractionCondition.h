#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Whether something may happen between the prop that holds the condition and another, which may be none. Conditions
/// are authored inside their holder and change nothing. This base also sees the tags that take part.
class InteractionCondition : public Record {
 public:
  virtual bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropTag> thisPropInteractionComponent,
                         Ref<PropComponent> otherProp, Ref<PropTag> otherPropInteractionComponent) const = 0;

  FIELDS(Record)
};

/// A condition on the two props; what most holders have.
class PropInteractionCondition : public InteractionCondition {
 public:
  virtual bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const = 0;

  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropTag>, Ref<PropComponent> otherProp, Ref<PropTag>) const final {
    return CanInvoke(thisProp, otherProp);
  }

  FIELDS(InteractionCondition)
};

class AlwaysFalseCondition : public PropInteractionCondition {
  bool CanInvoke(Ref<PropComponent>, Ref<PropComponent>) const override { return false; }

  FIELDS(PropInteractionCondition)
};

/// How a holder asks a condition that content may leave out: none passes.
bool Passes(const Shared<PropInteractionCondition>& condition, Ref<PropComponent> thisProp,
            Ref<PropComponent> otherProp = nullptr);

/// A test of one prop, made on this prop, on the other, or on both. An other prop that is none passes.
class ThisOtherPropInteractionCondition : public PropInteractionCondition {
 public:
  using PropInteractionCondition::CanInvoke;
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropComponent> otherProp) const override;

  virtual bool CanInvoke(Ref<PropComponent> prop) const = 0;

 private:
  bool _checkThisProp = false;
  bool _checkOtherProp = false;

  FIELDS(PropInteractionCondition, _checkThisProp, _checkOtherProp)
};

/// A test of one tag, made on that of this prop, of the other, or of both. A tag that is none fails.
class ThisOtherInteractionCondition : public InteractionCondition {
 public:
  bool CanInvoke(Ref<PropComponent> thisProp, Ref<PropTag> thisPropInteractionComponent, Ref<PropComponent> otherProp,
                 Ref<PropTag> otherPropInteractionComponent) const final;

  virtual bool CanInvoke(Ref<PropTag> propInteractionComponent) const = 0;

 private:
  bool _checkThisProp = false;
  bool _checkOtherProp = false;

  FIELDS(InteractionCondition, _checkThisProp, _checkOtherProp)
};

}  // namespace Corvane::World
