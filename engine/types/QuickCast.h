#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <typeinfo>

#include "engine/core/Object.h"

namespace Engine {

/// `dynamic_cast` for searches that ask the same classes again and again: it remembers the answer for each.
template <class T>
T* QuickCast(Object& object) {
  struct Answer {
    const std::type_info* Class = nullptr;
    bool IsOne = false;
    ptrdiff_t Place = 0;  // of the T in an object of that class
  };
  static std::array<Answer, 1024> answers;

  const std::type_info& exact = typeid(object);
  Answer& answer = answers[reinterpret_cast<uintptr_t>(&exact) / alignof(std::type_info) % answers.size()];
  const auto start = reinterpret_cast<char*>(&object);
  if (answer.Class != &exact) {
    const auto found = reinterpret_cast<char*>(dynamic_cast<T*>(&object));
    answer = {&exact, found != nullptr, found ? found - start : 0};
  }
  return answer.IsOne ? reinterpret_cast<T*>(start + answer.Place) : nullptr;
}

}  // namespace Engine
