#pragma once

#include <vector>

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/scene/UpdateLoop.h"

namespace Engine {

/// Components in the order in which they joined. They never need to leave: those that are gone drop out.
template <class T>
class Roster {
 public:
  void Join(Ref<T> member) {
    if (_members.size() >= _nextTidying) Tidy();
    _members.push_back(member);
  }

  /// Those that are enabled on an active object.
  List<Ref<T>> GetActive() {
    const uint64_t switchCount = UpdateLoop::GetSwitchCount();
    if (std::exchange(_switchCount, switchCount) != switchCount) FindActive();
    return List<Ref<T>>(_active);
  }

 private:
  void Tidy() {
    std::erase(_members, nullptr);
    _nextTidying = 2 * _members.size() + 16;
  }

  void FindActive() {
    _active.clear();
    for (const Ref<T>& member : _members) {
      const T* living = member.Get();
      if (living && living->IsActiveAndEnabled()) _active.push_back(member);
    }
  }

  std::vector<Ref<T>> _members;
  std::vector<Ref<T>> _active;  // until some component begins or ceases to run
  uint64_t _switchCount = 0;
  size_t _nextTidying = 0;
};

}  // namespace Engine
