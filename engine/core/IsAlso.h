#pragma once

namespace Engine {

/// Whether a pointer to a U is one to a T. Every reference asks this, and the compiler answers it several times faster
/// than std::convertible_to.
template <class U, class T>
concept IsAlso = requires(U* object, void (&take)(T*)) {
  take(object);
};

}  // namespace Engine
