#pragma once

#include <span>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/types/Fields.h"

namespace Engine {

/// One call that is set in content: `{ "target": "#Lamp", "call": "Dim", "with": 0.5 }`.
class AuthoredCall {
 public:
  /// `offered` are the types of the raiser's arguments, which an operation gets when "with" is left out.
  void Read(const JsonValue& json, ContentReader& reader, std::span<const std::type_info* const> offered);
  void CopyFrom(const AuthoredCall& other, const Relinker& relinker);

  /// Does nothing once the target is gone.
  void Invoke(const void* const* offered) const;

 private:
  void ReadTarget(const JsonValue& json, ContentReader& reader, const std::string& name);
  void ReadArguments(const Operation& operation, const JsonValue& json, ContentReader& reader);
  void ChooseByArguments(std::span<const Operation* const> overloads, const JsonValue& json, ContentReader& reader);
  void ChooseByOffer(std::span<const Operation* const> overloads, std::span<const std::type_info* const> offered);

  Ref<Object> _target;
  const Operation* _operation = nullptr;
  std::vector<std::shared_ptr<void>> _arguments;  // the fixed ones
};

/// The calls of an AuthoredEvent: in content a list, or a single call.
class AuthoredCalls {
 public:
  void Read(const JsonValue& json, ContentReader& reader, std::span<const std::type_info* const> offered);
  void CopyFrom(const AuthoredCalls& other, const Relinker& relinker);

  int Count() const { return static_cast<int>(_calls.size()); }
  void Invoke(const void* const* offered) const;
  void InvokeEachAlone(const void* const* offered) const;

 private:
  std::vector<AuthoredCall> _calls;
};

/// An event whose first handlers are set in content; code adds more as to any Event. A copy of its object takes the
/// authored calls along, and no others.
template <class... Args>
class AuthoredEvent : private Event<Args...> {
 public:
  using Event<Args...>::Add;
  using Event<Args...>::AddAndCall;
  /// Disconnects what code has added.
  using Event<Args...>::Clear;

  bool HasHandlers() const { return _calls.Count() > 0 || Event<Args...>::HasHandlers(); }

  void Raise(Args... args) const {
    const void* offered[] = {&args..., nullptr};
    _calls.Invoke(offered);
    Event<Args...>::Raise(args...);
  }

  /// For the engine's own events: each call and each handler is a barrier.
  void RaiseEachAlone(Args... args) const {
    const void* offered[] = {&args..., nullptr};
    _calls.InvokeEachAlone(offered);
    Event<Args...>::RaiseThrough(Barrier, args...);
  }

  friend void ReadContent(AuthoredEvent& event, const JsonValue& json, ContentReader& reader) {
    const std::type_info* offered[] = {&typeid(Args)..., nullptr};
    event._calls.Read(json, reader, {offered, sizeof...(Args)});
  }

  friend void CopyContent(AuthoredEvent& to, const AuthoredEvent& from, const Relinker& relinker) {
    to._calls.CopyFrom(from._calls, relinker);
  }

 private:
  AuthoredCalls _calls;
};

}  // namespace Engine
