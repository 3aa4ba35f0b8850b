#pragma once

#include <optional>
#include <type_traits>

#include "game/util/Namespaces.h"

namespace Corvane::World::MiscExtensions {

template <class Number>
bool IsBetweenInclusive(Number value, std::type_identity_t<Number> min, std::type_identity_t<Number> max) {
  return min <= value && value <= max;
}

/// From one Ref to another, or from one Shared to another. What is no T gives none.
template <template <class> class Handle, class From, class T>
bool TryCast(const Handle<From>& object, Handle<T>& result) {
  result = object.template As<T>();
  return result != nullptr;
}

/// Without a value, the type's default.
template <class T>
bool TryGetValue(const std::optional<T>& optional, T& value) {
  value = optional.value_or(T());
  return optional.has_value();
}

}  // namespace Corvane::World::MiscExtensions
