// What chooses among the transitions of a state.

#include "game/Gameplay/states/StateComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/util/CollectionExtensions.h"
#include "game/util/LogicalOperatorType.h"

namespace Corvane::World::StateManagement::TransitionConditions {

namespace {

bool HasAllLabels(Ref<PropComponent> prop, const List<PropLabel>& labels) {
  return CollectionExtensions::Contains(prop->GetPropCatalogEntry()->GetLabels().GetLabels(LabelsListType::All),
                                        labels);
}

}  // namespace

class DataIsObjectCondition : public StateTransitionCondition {
  bool Evaluate(const StateTransitionData& data) const override {
    const Ref<Object>* object = std::get_if<Ref<Object>>(&data);
    return (object && *object && *object == _object) == _shouldMatch;
  }

  Ref<Object> _object;
  bool _shouldMatch = false;

  FIELDS(StateTransitionCondition, _object, _shouldMatch)
};

class DataIsStringCondition : public StateTransitionCondition {
  bool Evaluate(const StateTransitionData& data) const override {
    const std::string* text = std::get_if<std::string>(&data);
    return (text && *text == _string) == _shouldMatch;
  }

  std::string _string;
  bool _shouldMatch = false;

  FIELDS(StateTransitionCondition, _string, _shouldMatch)
};

/// Whether a dragged parent went onto a prop with all these labels. Fails for all other data.
class ParentDragContextPropLabelCondition : public StateTransitionCondition {
  bool Evaluate(const StateTransitionData& data) const override {
    const ParentDragContext* drag = std::get_if<ParentDragContext>(&data);
    return drag && drag->NewPropParent && HasAllLabels(drag->NewPropParent->GetProp(), _propLabels) == _shouldContain;
  }

  List<PropLabel> _propLabels;
  bool _shouldContain = false;

  FIELDS(StateTransitionCondition, _propLabels, _shouldContain)
};

/// Whether a prop rests on one with all these labels. Fails while it rests on nothing.
class PropParentHasLabelCondition : public StateTransitionCondition {
  bool Evaluate(const StateTransitionData&) const override {
    const Ref<PropComponent> parent = _prop->GetParentProp();
    return parent && HasAllLabels(parent, _propLabels) == _shouldContain;
  }

  Ref<PropComponent> _prop;
  List<PropLabel> _propLabels;
  bool _shouldContain = false;

  FIELDS(StateTransitionCondition, _prop, _propLabels, _shouldContain)
};

/// All of its members, or any of them. Without members it passes either way.
class LogicalOperatorCondition : public StateTransitionCondition {
  bool Evaluate(const StateTransitionData& data) const override {
    return EvaluateInOrder(_conditions, _logicalOperatorType,
                           [&](const Shared<StateTransitionCondition>& member) { return member->Evaluate(data); });
  }

  List<Shared<StateTransitionCondition>> _conditions;
  LogicalOperatorType _logicalOperatorType = LogicalOperatorType::And;

  FIELDS(StateTransitionCondition, _conditions, _logicalOperatorType)
};

REGISTER(DataIsObjectCondition)
REGISTER(DataIsStringCondition)
REGISTER(ParentDragContextPropLabelCondition)
REGISTER(PropParentHasLabelCondition)
REGISTER(LogicalOperatorCondition)

}  // namespace Corvane::World::StateManagement::TransitionConditions
