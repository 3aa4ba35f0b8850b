#pragma once

#include "engine/types/Fields.h"
#include "game/Gameplay/states/StateTransitionData.h"

namespace Corvane::World {

/// The data of a transition, where content chooses it.
class StateTransitionDataContainer : public Record {
 public:
  virtual StateTransitionData GetValue() const = 0;

  FIELDS(Record)
};

class StringDataContainer : public StateTransitionDataContainer {
 public:
  StateTransitionData GetValue() const override { return _value; }

 private:
  std::string _value;

  FIELDS(StateTransitionDataContainer, _value)
};

}  // namespace Corvane::World
