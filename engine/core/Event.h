#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Object.h"

namespace Engine {

class EventBase;

/// One handler of one event.
struct Subscription {
  virtual ~Subscription() = default;
  bool IsListening() const { return IsConnected && (Owner == ObjectId() || Owner.IsAlive()); }

  EventBase* Source = nullptr;  // none once the event is gone
  ObjectId Owner;
  bool IsConnected = true;
};

/// Holds a subscription, and ends it when it is destroyed or given another.
class [[nodiscard]] Connection {
 public:
  Connection() = default;
  explicit Connection(std::weak_ptr<Subscription> subscription) : _subscription(std::move(subscription)) {}
  Connection(Connection&&) = default;
  Connection& operator=(Connection&& other);
  ~Connection() { Disconnect(); }

  bool IsConnected() const;
  void Disconnect();
  /// Lets go: the subscription lasts as long as the event, or as the Object that was named as its owner.
  void Keep() { _subscription.reset(); }

 private:
  std::weak_ptr<Subscription> _subscription;
};

/// What is the same in all events. A copy of an event has no handlers.
class EventBase {
 public:
  EventBase() = default;
  EventBase(const EventBase&) {}
  EventBase& operator=(const EventBase&) { return *this; }
  ~EventBase();

  bool HasHandlers() const;
  /// Disconnects all.
  void Clear();

 protected:
  using Subscriptions = std::vector<std::shared_ptr<Subscription>>;

  Connection Subscribe(std::shared_ptr<Subscription> subscription, const Object* owner);

  std::shared_ptr<Subscriptions> _subscriptions;  // shared with the raises in progress, so copied before a change

 private:
  friend class Connection;

  /// Drops the subscriptions that have ended, and leaves a list that no raise is walking.
  void Tidy();
};

/// Calls its handlers in the order of subscription. Those added during a raise wait for the next; those removed
/// during it, or whose owner is gone, are not called. A handler's error ends the raise and goes to the raiser.
template <class... Args>
class Event : public EventBase {
 public:
  using Handler = std::function<void(const Args&...)>;

  Connection Add(Handler handler) { return Subscribe(Wrap(std::move(handler)), nullptr); }

  /// `Add(this, &Lamp::Toggle)` or `Add(this, [this] { ... })`. An owner that is an Object is not called once it is
  /// gone, so components and assets always name themselves.
  template <class Owner, class Function>
  Connection Add(Owner* owner, Function function) {
    const Object* object = nullptr;
    if constexpr (std::derived_from<Owner, Object>) object = owner;

    if constexpr (std::is_member_function_pointer_v<Function>) {
      return Subscribe(Wrap([owner, function](const Args&... args) { (owner->*function)(args...); }), object);
    } else {
      return Subscribe(Wrap(std::move(function)), object);
    }
  }

  /// Subscribes, and tells the handler the present state at once.
  Connection AddAndCall(const Args&... args, Handler handler) {
    auto subscription = Wrap(std::move(handler));
    Connection connection = Subscribe(subscription, nullptr);
    subscription->Call(args...);
    return connection;
  }

  void Raise(const Args&... args) const {
    RaiseThrough([](auto&& call) { call(); }, args...);
  }

  /// For the engine's own events, which are doors to game code: `RaiseThrough(Barrier, ...)`.
  template <class Door>
  void RaiseThrough(Door door, const Args&... args) const {
    if (!_subscriptions) return;
    std::shared_ptr<const Subscriptions> snapshot = _subscriptions;
    for (const auto& subscription : *snapshot) {
      if (subscription->IsListening()) door([&] { static_cast<Typed&>(*subscription).Call(args...); });
    }
  }

 private:
  struct Typed : Subscription {
    Handler Call;
  };

  static std::shared_ptr<Typed> Wrap(Handler handler) {
    auto subscription = std::make_shared<Typed>();
    subscription->Call = std::move(handler);
    return subscription;
  }
};

}  // namespace Engine
