/*
 * Carries each listed item from its download to the listeners of its type. The type is looked up
 * by name, ConfigurationCache fetches and parses the item, and each listener then accepts the
 * record or gets the authored default. A type must be registered before ProcessDownloads comes to
 * its item, since an unknown name is skipped and not tried again.
 */
#include "game/platform/cdn/CdnConfigurationManager.h"

namespace Corvane::Enterprise::CDN {

CdnConfigurationManagerBase::CdnConfigurationManagerBase(Shared<ConfigurationCache> cache,
                                                         Ref<CdnConfigurations> defaults)
    : _backendConfigCache(std::move(cache)), _defaults(defaults) {}

Shared<CdnConfigurationManagerBase::ItemType> CdnConfigurationManagerBase::GetOrAddType(const std::string& name,
                                                                                        ItemParser parser) {
  if (const Shared<ItemType> known = _types.GetOrDefault(name)) {
    // The listeners cast the record without a check, so one type must keep to one parser;
    // registering it again with the same record is fine.
    if (known->Parser.Parse != parser.Parse) throw ArgumentError("The item type is read as another record: " + name);
    return known;
  }
  for (const auto& authored : _defaults->Configurations) {
    if (authored.Name != name) continue;
    // The default is parsed before the type is added: if its JSON is broken, the error goes to the
    // registering caller and no type is left behind.
    _types.Add(name,
               MakeShared<ItemType>(ItemType{.Parser = parser, .Default = parser.Parse(authored.ConfigurationJson)}));
    return _types[name];
  }
  throw ArgumentError("The item type has no authored default: " + name);
}

Task<> CdnConfigurationManagerBase::ProcessDownloads(List<Shared<CdnItemConfiguration>> items) {
  // A copy, because the caller may change its list while a download is awaited.
  const List<Shared<CdnItemConfiguration>> downloads = items ? items.Clone() : List<Shared<CdnItemConfiguration>>();
  for (int i = 0; i < downloads.Count(); ++i) {
    const Shared<CdnItemConfiguration> download = downloads[i];
    const std::string name = download ? download->type.ToString() : "";
    if (!_types.ContainsKey(name)) continue;

    Shared<CdnConfiguration> item;
    try {
      const auto loading =
          _backendConfigCache->DownloadAndCacheItems(_types[name]->Parser, download->sha, download->url, name);
      item = co_await loading;
    } catch (const OperationCancelled&) {
      // Cancelled: the listeners hear nothing, and Latest stays as it was.
      continue;
    } catch (const std::exception& error) {
      ConfigurationCache::ReportUpdateConfigError(name, download->url,
                                                  std::string("Failed downloading (") + error.what() + ")");
    }
    // Reached with no item after a failure, so that the defaults are handed out. An error from a
    // listener is not caught here and ends the run.
    OnItemLoaded(name, download->url, item);
  }
}

void CdnConfigurationManagerBase::OnItemLoaded(const std::string& name, const Text& url,
                                               const Shared<CdnConfiguration>& item) {
  const Shared<ItemType> type = _types[name];
  if (type->Listeners.IsEmpty()) return;

  type->Latest = item;
  // A copy, so a listener may register another one during the loop; the newcomer waits for the
  // next item.
  for (const Listener& listener : type->Listeners.Clone()) {
    if (item && listener.Accept(item->JsonObject)) {
      ConfigurationCache::ReportUpdateConfigSuccess(name, url, "");
      continue;
    }
    if (item) ConfigurationCache::ReportUpdateConfigError(name, url, "Failed updating item config");
    listener.Fallback(type->Default);
  }
}

REGISTER(CdnConfigurations::Configuration)
REGISTER(CdnConfigurations)

}  // namespace Corvane::Enterprise::CDN
