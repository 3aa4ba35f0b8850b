#pragma once

#include <functional>

#include "engine/assets/Asset.h"
#include "engine/json/Json.h"
#include "game/platform/cdn/ConfigurationCache.h"

namespace Corvane::Enterprise::CDN {

/// The authored items, which serve where a downloaded one doesn't.
class CdnConfigurations : public Asset {
 public:
  struct Configuration : Record {
    std::string ConfigurationJson;
    std::string Name;  // of its type

    FIELDS(Record, ConfigurationJson, Name)
  };

  List<Configuration> Configurations;

  FIELDS(Asset, Configurations)
};

/// Loads the items that the remote configuration lists, and hands each to the listeners of its type.
class CdnConfigurationManagerBase : public SharedObject {
 public:
  /// One after the other. Items of a type that was not registered are passed over.
  Task<> ProcessDownloads(List<Shared<CdnItemConfiguration>> items);

 protected:
  using AnyItem = std::shared_ptr<void>;

  struct Listener {
    std::function<bool(const AnyItem&)> Accept;
    std::function<void(const AnyItem&)> Fallback;
  };

  struct ItemType {
    ItemParser Parser;
    AnyItem Default;
    List<Listener> Listeners;
    Shared<CdnConfiguration> Latest;  // none after a load that failed
  };

  CdnConfigurationManagerBase(Shared<ConfigurationCache> cache, Ref<CdnConfigurations> defaults);

  /// Throws ArgumentError for a type without an authored item.
  Shared<ItemType> GetOrAddType(const std::string& name, ItemParser parser);

  OrderedMap<std::string, Shared<ItemType>> _types;

 private:
  void OnItemLoaded(const std::string& name, const Text& url, const Shared<CdnConfiguration>& item);

  Shared<ConfigurationCache> _backendConfigCache;
  Ref<CdnConfigurations> _defaults;
};

/// E is the application's enumeration of item types. Each is read as one kind of record.
template <NamedEnum E>
class CdnConfigurationManager : public CdnConfigurationManagerBase {
 public:
  CdnConfigurationManager(Shared<ConfigurationCache> cache, Ref<CdnConfigurations> defaults)
      : CdnConfigurationManagerBase(std::move(cache), defaults) {}

  /// Its items are loaded and kept, also without a listener.
  template <class T>
  void RegisterType(E type) {
    GetOrAddType(ToString(type), {&Parse<T>});
  }

  /// `fallback` gets the authored item when `accept` refuses the loaded one, or none could be loaded.
  template <class T>
  void Register(E type, std::function<bool(Shared<T>)> accept, std::function<void(Shared<T>)> fallback) {
    const Listener listener{[accept](const AnyItem& item) { return accept(std::static_pointer_cast<T>(item)); },
                            [fallback](const AnyItem& item) { fallback(std::static_pointer_cast<T>(item)); }};
    GetOrAddType(ToString(type), {&Parse<T>})->Listeners.Add(listener);
  }

  /// The last that its listeners were offered, or none.
  Shared<CdnConfiguration> GetItemConfig(E type) const { return _types[ToString(type)]->Latest; }

 private:
  template <class T>
  static AnyItem Parse(std::string_view json) {
    return std::make_shared<T>(FromJson<T>(json));
  }
};

}  // namespace Corvane::Enterprise::CDN
