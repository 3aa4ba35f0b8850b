#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <typeindex>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/json/Json.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IGridPlugin;
struct BackendSettings;

/// Holds the remote configuration, and hands it to each listener as the record that the listener asks for. Fresh
/// documents are parsed on the pool, one at a time, and delivered in the order of their arrival. A type for which
/// a fresh document is broken keeps its last record, and a document that no record comes of replaces nothing. At
/// a later start such a type is read from the last document that was good for all.
class BackendConfigurationManager : public SharedObject {
 public:
  /// After the listeners have had a fresh document, also one that no record came of.
  Event<> OnNewConfigurationDownload;

  /// The default serves when the phone has no document cached.
  BackendConfigurationManager(Ref<IGridPlugin> gridPlugin, const Shared<BackendSettings>& backendSettings,
                              Text defaultConfiguration = nullptr);

  /// Whether a document is held. The cached one counts, be it readable or not.
  bool GetReady() const { return !_jsonData.IsNull(); }

  /// Calls the listener after every fresh document, and at once if a record is to be had; false if none is. The
  /// listener is a member function of the owner or a lambda, and ends with the owner. Its error is reported, and goes
  /// on to the caller or ends the delivery.
  template <class T, KnownOwner Owner, class Function>
  bool RegisterAndTriggerConfigurationChanged(Owner* owner, Function listener) {
    const ConfigurationChangedListener untyped = [owner, listener](const AnyRecord& record) {
      const Shared<T> typed = std::static_pointer_cast<T>(record);
      if constexpr (std::is_member_function_pointer_v<Function>) {
        (owner->*listener)(typed);
      } else {
        listener(typed);
      }
    };
    const auto type = RegisterConfigurationTypeInternal(typeid(T), &ParseType<T>);
    type->Listeners.Add(owner, [untyped](const AnyRecord& record) { Apply(untyped, record); }).Keep();
    return Trigger(type, untyped);
  }

  template <class T>
  void RegisterConfigurationType() {
    RegisterConfigurationTypeInternal(typeid(T), &ParseType<T>);
  }

 private:
  using AnyRecord = std::shared_ptr<void>;
  using ParseJsonAction = AnyRecord (*)(std::string_view json);
  using ConfigurationChangedListener = std::function<void(const AnyRecord&)>;

  struct RegisteredConfigurationType {
    ParseJsonAction Parse;
    AnyRecord ParsedObject;
    Event<AnyRecord> Listeners;
  };

  /// A record, or why there is none.
  struct ParseOutcome {
    AnyRecord Record;
    std::exception_ptr Error;

    bool HasRecord() const { return Record != nullptr; }
  };

  template <class T>
  static AnyRecord ParseType(std::string_view json) {
    return std::make_shared<T>(FromJson<T>(json));
  }

  /// On any thread.
  static ParseOutcome TryParse(ParseJsonAction parse, std::string json);
  static AnyRecord TakeOrReport(const ParseOutcome& outcome);
  static void Apply(const ConfigurationChangedListener& listener, const AnyRecord& record);

  Shared<RegisteredConfigurationType> RegisterConfigurationTypeInternal(std::type_index type, ParseJsonAction parse);
  bool Trigger(const Shared<RegisteredConfigurationType>& type, const ConfigurationChangedListener& listener);
  AnyRecord ParseHeldDocument(ParseJsonAction parse) const;

  void FreshDataDownload(const Text& json);
  Task<> ParseAndDeliver(std::string json, List<Shared<RegisteredConfigurationType>> types, Task<> predecessor);
  void Deliver(const List<Shared<RegisteredConfigurationType>>& types, const std::vector<ParseOutcome>& outcomes);

  Ref<IGridPlugin> _gridPlugin;
  Task<> _lastTask = CompletedTask();
  OrderedMap<std::type_index, Shared<RegisteredConfigurationType>> _registeredTypes;
  Text _jsonData;
  Connection _freshDataDownload;
};

}  // namespace Corvane::Enterprise
