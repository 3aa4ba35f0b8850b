#pragma once

#include <map>
#include <string>

#include "engine/core/OrderedMap.h"
#include "native/Phone.h"

namespace Native {

/// The phone of tests. It takes every call and answers with zero, false or null; it knows its store group, keeps
/// preferences in memory, and sends nothing by itself. A test gives it the answers that it cares about:
///   Phone::Get().GetActivity()->DefineConstant("getAppVersion", "1.2.0");
///   Phone::Get().Provide("getPermissions").Define("getPermissionState", [](Text id) { return 2; });
class SilentPhone : public Phone {
 public:
  using Collections = std::map<std::string, OrderedMap<std::string, std::string>>;

  /// With the collections of an earlier one, it is the same phone after a restart.
  explicit SilentPhone(Engine::Shared<Collections> collections = Engine::MakeShared<Collections>());

 private:
  Value AnswerBlank(std::string_view method, const Value& blank);

  Engine::Shared<Collections> _collections;
};

}  // namespace Native
