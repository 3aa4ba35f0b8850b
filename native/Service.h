#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "native/Value.h"

namespace Native {

/// An object on the phone's side: the activity, what one of its getters returns, or a class with static methods.
/// A method is chosen by its name and the types of its arguments. Main thread only.
class Service {
 public:
  /// Answers the methods that nobody defined. `blank` is the zero, false or null of the type that the caller wants.
  using Fallback = std::function<Value(std::string_view method, const Value& blank)>;

  explicit Service(std::string name, Fallback fallback = nullptr);

  /// The getter or class by which it is reached; empty for the activity.
  const std::string& GetName() const { return _name; }

  /// Throws NativeError, and whatever the method throws.
  template <class Result = void, class... Given>
  Result Call(std::string_view method, const Given&... arguments) {
    if constexpr (std::is_void_v<Result>) {
      Invoke(method, {Value(arguments)...}, Value());
    } else {
      return std::get<Result>(Invoke(method, {Value(arguments)...}, Result()));
    }
  }
  /// The answer is of the same kind as `blank`, unless that is "no result".
  Value Invoke(std::string_view method, const Arguments& arguments, const Value& blank);

  /// Adds or replaces a method. The lambda's parameters are its signature: `[](Text id, bool isLoud) { ... }`.
  template <class Function>
  void Define(std::string method, Function function) {
    DefineAs(std::move(method), std::move(function), &Function::operator());
  }
  /// A method without arguments whose answer never changes.
  void DefineConstant(std::string method, Value answer);
  /// A method that takes these arguments and does nothing but being told.
  template <class... Parameters>
  void Accept(std::string method) {
    _methods[std::move(method)] = {{Value(Parameters())...}, [](const Arguments&) { return Value(); }};
  }

  /// The phone is gone: from now on every call fails.
  void Close();

 private:
  struct Method {
    Arguments Signature;  // only the kinds count
    std::function<Value(const Arguments&)> Body;
  };

  template <class Function, class Result, class... Parameters>
  void DefineAs(std::string method, Function function, Result (Function::*)(Parameters...) const) {
    _methods[std::move(method)] = {{Value(std::decay_t<Parameters>())...}, [function](const Arguments& arguments) {
                                     return Apply<Result, std::decay_t<Parameters>...>(
                                         function, arguments, std::index_sequence_for<Parameters...>());
                                   }};
  }

  template <class Result, class... Parameters, class Function, size_t... Places>
  static Value Apply(const Function& function, const Arguments& arguments, std::index_sequence<Places...>) {
    if constexpr (std::is_void_v<Result>) {
      function(std::get<Parameters>(arguments[Places])...);
      return Value();
    } else {
      return function(std::get<Parameters>(arguments[Places])...);
    }
  }

  std::string _name;
  Fallback _fallback;
  std::map<std::string, Method, std::less<>> _methods;
};

}  // namespace Native
