#pragma once

#include "engine/json/JsonError.h"

namespace Engine {

/// A name that an enumeration doesn't have; a newer version may.
class JsonNameError : public JsonError {
 public:
  using JsonError::JsonError;
};

}  // namespace Engine
