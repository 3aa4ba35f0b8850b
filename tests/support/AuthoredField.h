#pragma once

#include "engine/types/Type.h"

namespace Testing {

/// An authored field, which the class itself only lets be read.
template <class T>
T& FieldOf(Engine::Record& record, std::string_view name) {
  T* field = Engine::Type::Of(record).FindField(record, name)->As<T>(record);
  if (!field) throw Engine::InvalidCastError(std::string(name));
  return *field;
}

}  // namespace Testing
