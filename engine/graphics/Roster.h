#pragma once

#include <vector>

#include "engine/core/List.h"
#include "engine/core/Ref.h"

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
  List<Ref<T>> GetActive() const {
    std::vector<Ref<T>> active;
    active.reserve(_members.size());
    for (const Ref<T>& member : _members) {
      const T* living = member.Get();
      if (living && living->IsActiveAndEnabled()) active.push_back(member);
    }
    return List<Ref<T>>(std::move(active));
  }

 private:
  void Tidy() {
    std::erase(_members, nullptr);
    _nextTidying = 2 * _members.size() + 16;
  }

  std::vector<Ref<T>> _members;
  size_t _nextTidying = 0;
};

}  // namespace Engine
