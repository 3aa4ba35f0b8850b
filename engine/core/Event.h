#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/SharedObject.h"

namespace Engine {

class EventBase;

/// What the engine can keep in memory during a call, and knows to be gone afterwards.
template <class T>
concept KnownOwner = std::is_convertible_v<T*, const Object*> || std::is_convertible_v<T*, const SharedObject*>;

/// One handler of one event.
struct Subscription {
  virtual ~Subscription() = default;
  bool IsListening() const {
    return IsConnected && (Owner == ObjectId() || Owner.IsAlive()) && !(SharedOwner && SharedOwner->expired());
  }

  EventBase* Source = nullptr;  // none once the event is gone
  ObjectId Owner;
  std::optional<std::weak_ptr<void>> SharedOwner;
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
  /// Lets go: the subscription lasts as long as the event, or as the owner that was named.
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

  Connection Subscribe(std::shared_ptr<Subscription> subscription);

  std::shared_ptr<Subscriptions> _subscriptions;  // shared with the raises in progress, so copied before a change

 private:
  friend class Connection;

  /// Drops the subscriptions that have ended, and leaves a list that no raise is walking.
  void Tidy();
};

/// Calls its handlers in the order of subscription. Those added during a raise wait for the next; those removed
/// during it, or whose owner is gone, are not called. A handler's error ends the raise and goes to the raiser.
/// All hear the arguments as they were when the raise began.
template <class... Args>
class Event : public EventBase {
 public:
  using Handler = std::function<void(const Args&...)>;

  Connection Add(Handler handler) { return Subscribe(Wrap(std::move(handler))); }

  /// `Add(this, &Lamp::Toggle)` or `Add(this, [this] { ... })`. An owner that is an Object or a SharedObject is
  /// kept during the call and not called once it is gone, so those always name themselves.
  template <class Owner, class Function>
  Connection Add(Owner* owner, Function function) {
    std::shared_ptr<Typed> subscription;
    if constexpr (std::is_member_function_pointer_v<Function>) {
      subscription = Wrap([owner, function](const Args&... args) { (owner->*function)(args...); });
    } else {
      subscription = Wrap(std::move(function));
    }
    if constexpr (std::derived_from<Owner, Object>) subscription->Owner = owner->GetObjectId();
    if constexpr (std::derived_from<Owner, SharedObject>) subscription->SharedOwner = owner->GetLife();
    return Subscribe(std::move(subscription));
  }

  /// Subscribes, and tells the handler the present state at once.
  Connection AddAndCall(Args... args, Handler handler) {
    auto subscription = Wrap(std::move(handler));
    Connection connection = Subscribe(subscription);
    subscription->Call(args...);
    return connection;
  }

  void Raise(const Args&... args) const {
    RaiseThrough([](auto&& call) { call(); }, args...);
  }

  /// For the engine's own events, which are doors to game code: `RaiseThrough(Barrier, ...)`.
  template <class Door>
  void RaiseThrough(Door door, const Args&... args) const {
    if (_subscriptions) Deliver(_subscriptions, door, args...);
  }

 private:
  struct Typed : Subscription {
    Handler Call;
  };

  /// Takes copies of everything: a handler may change or end what the raiser passed, and the event itself.
  template <class Door>
  static void Deliver(std::shared_ptr<const Subscriptions> snapshot, Door door, Args... args) {
    for (const auto& subscription : *snapshot) {
      if (!subscription->IsListening()) continue;
      const std::shared_ptr<void> owner = subscription->SharedOwner ? subscription->SharedOwner->lock() : nullptr;
      door([&] { static_cast<Typed&>(*subscription).Call(args...); });
    }
  }

  static std::shared_ptr<Typed> Wrap(Handler handler) {
    auto subscription = std::make_shared<Typed>();
    subscription->Call = std::move(handler);
    return subscription;
  }
};

}  // namespace Engine
