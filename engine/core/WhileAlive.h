#pragma once

#include <functional>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"

namespace Engine {

/// For a callback that may be kept longer than its owner lives: `WhileAlive(this, &Shop::Reload)` or
/// `WhileAlive(this, [this](int day) { ... })`. Once the owner is gone it does nothing, and returns false or none.
template <class Owner, class Function>
auto WhileAlive(Owner* owner, Function function) {
  if constexpr (std::is_member_function_pointer_v<Function>) {
    return WhileAlive(owner, std::bind_front(function, owner));
  } else if constexpr (std::derived_from<Owner, Object>) {
    return [owner = Ref(owner), function]<class... Args>(Args&&... args) {
      return owner ? function(std::forward<Args>(args)...) : std::invoke_result_t<const Function&, Args...>();
    };
  } else {
    return [owner = Weak(owner), function]<class... Args>(Args&&... args) {
      const auto held = owner.Lock();  // to the end of the call
      return held ? function(std::forward<Args>(args)...) : std::invoke_result_t<const Function&, Args...>();
    };
  }
}

}  // namespace Engine
