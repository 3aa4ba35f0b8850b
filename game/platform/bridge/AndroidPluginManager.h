#pragma once

#include <map>
#include <string>
#include <string_view>

#include "game/util/Namespaces.h"
#include "native/Service.h"

namespace Corvane::Enterprise {

/// The one door from the game to the phone's activity and the services behind its getters. Calls are answered at
/// once, and their errors go to the caller. Main thread only.
class AndroidPluginManager {
 public:
  static AndroidPluginManager& Instance();

  /// `ActivityCall("openUrl", url)`, `ActivityCall<Text>("getUid")`.
  template <class ReturnType = void, class... Arguments>
  ReturnType ActivityCall(std::string_view methodName, const Arguments&... arguments) {
    return _activity->Call<ReturnType>(methodName, arguments...);
  }

  /// Calls a method of the object that a getter of the activity returns. The getter is asked until it gives one.
  template <class ReturnType = void, class... Arguments>
  ReturnType CallAnActivityRef(std::string_view getter, std::string_view methodName, const Arguments&... arguments) {
    return Resolve(getter).Call<ReturnType>(methodName, arguments...);
  }

  /// For a method that returns a List: the caller gets a copy of its own, or an absent one.
  template <class ReturnType>
  ReturnType CallAnActivityRefGetArray(std::string_view getter, std::string_view methodName) {
    return CallAnActivityRef<ReturnType>(getter, methodName).Clone();
  }

  static void NotNull(const auto& argument, std::string_view name) {
    if (!argument) ThrowArgumentNull(name);
  }

  static void Reset();

 private:
  AndroidPluginManager();

  Native::Service& Resolve(std::string_view getter);

  Shared<Native::Service> _activity;
  std::map<std::string, Shared<Native::Service>, std::less<>> _objectsByGetter;
};

}  // namespace Corvane::Enterprise
