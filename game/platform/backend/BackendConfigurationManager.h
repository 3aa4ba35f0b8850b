#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>

#include "engine/json/Json.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Holds the remote configuration, and hands it to each listener as the record that the listener asks for.
class BackendConfigurationManager {
 public:
  virtual ~BackendConfigurationManager() = default;

  /// Calls the listener after every fresh document, and at once if a record is to be had; false if none is.
  template <class T>
  bool RegisterAndTriggerConfigurationChanged(std::function<void(Shared<T>)> listener) {
    return RegisterAndTrigger(
        typeid(T), [](std::string_view json) -> AnyRecord { return FromJson<Shared<T>>(json).GetOwner(); },
        [listener](const AnyRecord& record) { listener(std::static_pointer_cast<T>(record)); });
  }

 protected:
  using AnyRecord = std::shared_ptr<void>;
  using ParseJsonAction = AnyRecord (*)(std::string_view json);
  using ConfigurationChangedListener = std::function<void(const AnyRecord&)>;

  virtual bool RegisterAndTrigger(const std::type_info& type, ParseJsonAction parse,
                                  ConfigurationChangedListener listener) = 0;
};

}  // namespace Corvane::Enterprise
