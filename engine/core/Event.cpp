/*
 * Keeps the subscriptions of an event and ends them from either side. Disconnect and Clear only
 * mark a subscription, and Tidy then drops those that no longer listen. A raise holds the list
 * that it walks, so changes are made to a copy.
 */
#include "engine/core/Event.h"

#include <algorithm>
#include <utility>

namespace Engine {

Connection& Connection::operator=(Connection&& other) {
  if (this == &other) return *this;
  Disconnect();
  _subscription = std::move(other._subscription);
  return *this;
}

bool Connection::IsConnected() const {
  const std::shared_ptr<Subscription> subscription = _subscription.lock();
  return subscription && subscription->IsListening();
}

void Connection::Disconnect() {
  // The member is emptied first, so a repeated call finds nothing to end.
  const std::shared_ptr<Subscription> subscription = std::exchange(_subscription, {}).lock();
  if (!subscription) return;
  subscription->IsConnected = false;
  if (subscription->Source) subscription->Source->Tidy();
}

EventBase::~EventBase() {
  if (!_subscriptions) return;
  // A raise in progress may keep subscriptions alive longer than the event. Disconnect must then
  // find no event to tidy.
  for (const auto& subscription : *_subscriptions) subscription->Source = nullptr;
}

bool EventBase::HasHandlers() const {
  return _subscriptions && std::any_of(_subscriptions->begin(), _subscriptions->end(),
                                       [](const auto& subscription) { return subscription->IsListening(); });
}

void EventBase::Clear() {
  if (!_subscriptions) return;
  for (const auto& subscription : *_subscriptions) subscription->IsConnected = false;
  Tidy();
}

Connection EventBase::Subscribe(std::shared_ptr<Subscription> subscription) {
  subscription->Source = this;
  // Must come before the push: it creates a missing list, and detaches one that a raise is
  // walking, so the new handler waits for the next raise.
  Tidy();
  _subscriptions->push_back(subscription);
  return Connection(subscription);
}

void EventBase::Tidy() {
  if (!_subscriptions) _subscriptions = std::make_shared<Subscriptions>();
  if (_subscriptions.use_count() > 1) _subscriptions = std::make_shared<Subscriptions>(*_subscriptions);

  // What the handlers captured ends after the list is whole again: it may hold connections to this event.
  Subscriptions ended;
  std::erase_if(*_subscriptions, [&](const auto& subscription) {
    if (subscription->IsListening()) return false;
    subscription->Source = nullptr;
    ended.push_back(subscription);
    return true;
  });
}

}  // namespace Engine
