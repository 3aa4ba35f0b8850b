#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// A named running time, as text.
struct RunningTime {
  Text id;
  Text time;

  template <class Json>
  void Members(Json& json) {
    json("id", id)("time", time);
  }
};

}  // namespace Corvane::Enterprise
