#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

/// Brings `Started` and the callbacks of every frame to the components that have them.
class UpdateLoop {
 public:
  /// Raised right after each component's `Disabled`, for what holds something on behalf of one.
  static inline Event<Ref<Component>> OnStopped;

  /// Of a component that has just been enabled. It drops out by itself.
  static void Enter(Component& component);
  /// For a component, when it begins or ceases to run.
  static void CountSwitch() { ++_switchCount; }
  /// Is another number whenever some component has begun or ceased to run.
  static uint64_t GetSwitchCount() { return _switchCount; }

  static void RunFixedUpdates();
  static void RunUpdates();
  static void RunLateUpdates();
  static void Reset();

 private:
  /// The components that get one callback, in their order.
  class Queue {
   public:
    explicit Queue(uint8_t bit) : _bit(bit) {}

    /// Takes effect with the next run.
    void Add(Component& component);
    bool HasNewcomers() const { return !_newcomers.empty(); }
    /// Calls all that are running. One for which `call` answers false leaves the queue.
    template <class Call>
    void Run(Call call);
    void Clear();

   private:
    struct Entry {
      int Order;
      uint64_t CreationNumber;
      Ref<Component> Member;

      bool operator<(const Entry& other) const {
        return Order != other.Order ? Order < other.Order : CreationNumber < other.CreationNumber;
      }
    };

    void AdmitNewcomers();

    uint8_t _bit;
    std::vector<Entry> _entries;
    std::vector<Entry> _newcomers;
  };

  static void RunEach(Queue& queue, void (Component::*callback)());

  static Queue _starts, _fixedUpdates, _updates, _lateUpdates;
  static inline uint64_t _switchCount = 1;
};

}  // namespace Engine
