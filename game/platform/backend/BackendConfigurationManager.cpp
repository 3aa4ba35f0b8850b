/*
 * Holds the backend's JSON configuration and gives each registered type its own parsed record of
 * it. It begins with the cached document or a default. Each download is parsed on the pool for all
 * registered types, then stored and delivered to their listeners, one download after the other.
 * Parse errors are carried as values until they can be posted as events, and the last document
 * that suited every type serves as a fallback.
 */
#include "game/platform/backend/BackendConfigurationManager.h"

#include <algorithm>

#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/json/JsonNameError.h"
#include "game/log/CvLog.h"
#include "game/platform/events/ServiceEvents.h"
#include "game/platform/plugins/GridPlugin.h"

namespace Corvane::Enterprise {
namespace {

constexpr const char* ConfigurationKind = "grid";

/// Any whole JSON object reads as this.
struct KeylessConfiguration {
  template <class Json>
  void Members(Json&) {}
};

/// Takes the innermost list item around that byte out of a document. False where there is no list.
bool TryCutItemOut(std::string& json, size_t offset) {
  std::vector<size_t> starts;  // of the items that are open, a list's or 0 for an object
  for (size_t i = 0; i < offset; ++i) {
    switch (json[i]) {
      // Skips a whole string, so that brackets and commas inside it do not count. After a
      // backslash one more character is passed over, so an escaped quote does not end it.
      case '"':
        while (json[++i] != '"') i += json[i] == '\\';
        break;
      case '[':
      case '{':
        // A list item starts at 1 or later, which leaves 0 free to mark an object.
        starts.push_back(json[i] == '[' ? i + 1 : 0);
        break;
      case ']':
      case '}':
        starts.pop_back();
        break;
      case ',':
        // Only a comma directly in a list begins a new item; one between the members of an object
        // changes nothing.
        if (starts.back() > 0) starts.back() = i + 1;
    }
  }
  while (!starts.empty() && starts.back() == 0) starts.pop_back();
  if (starts.empty()) return false;

  size_t start = starts.back();
  JsonReader item(std::string_view(json).substr(start));
  item.Skip();
  size_t end = start + item.GetOffset();
  // One neighbouring comma goes with the item, so the list stays valid. In [7,8,9], cutting 8
  // takes the comma after it and leaves [7,9]; cutting 9 finds none there, takes the one before it
  // and leaves [7,8].
  if (json[end] == ',') {
    ++end;
  } else if (json[start - 1] == ',') {
    --start;
  }
  json.erase(start, end - start);
  return true;
}

std::string FullTextOfError(std::exception_ptr error) {
  const ErrorDescription description = Describe(error);
  return std::string(Trim(Format("{0}: {1}\n{2}", description.Kind, description.Message, description.StackTrace)));
}

}  // namespace

BackendConfigurationManager::BackendConfigurationManager(Ref<IGridPlugin> gridPlugin, const Shared<BackendSettings>&,
                                                         Text defaultConfiguration)
    : _gridPlugin(gridPlugin) {
  _freshDataDownload = gridPlugin->OnFreshDataDownload.Add(this, &BackendConfigurationManager::FreshDataDownload);
  const Text cached = gridPlugin->LoadGridData();
  // A cache of nothing but white space counts as no cache.
  _jsonData = cached.IsNullOrWhiteSpace() ? defaultConfiguration : cached;
}

auto BackendConfigurationManager::RegisterConfigurationTypeInternal(std::type_index type, ParseJsonAction parse)
    -> Shared<RegisteredConfigurationType> {
  if (!_registeredTypes.ContainsKey(type)) {
    // Parsed at once, so a type registered after a download starts with the held document.
    // Registering a type again returns the first entry and ignores the new parser.
    _registeredTypes.Add(type, MakeShared<RegisteredConfigurationType>(parse, ParseHeldDocument(parse)));
  }
  return _registeredTypes[type];
}

bool BackendConfigurationManager::Trigger(const Shared<RegisteredConfigurationType>& type,
                                          const ConfigurationChangedListener& listener) {
  // A type without a record gets another try at the held document. If that yields nothing, the
  // listener is not called and the result is false.
  const AnyRecord record = type->ParsedObject ? type->ParsedObject : ParseHeldDocument(type->Parse);
  if (record) Apply(listener, record);
  return record != nullptr;
}

auto BackendConfigurationManager::ParseHeldDocument(ParseJsonAction parse) const -> AnyRecord {
  if (!_jsonData) return nullptr;
  // An error in the held document is posted, while one in the fallback below is dropped.
  if (AnyRecord record = TakeOrReport(TryParse(parse, *_jsonData))) return record;
  const Text good = _gridPlugin->LoadGoodGridData();
  return good ? TryParse(parse, *good).Record : nullptr;
}

auto BackendConfigurationManager::TryParse(ParseJsonAction parse, std::string json) -> ParseOutcome {
  try {
    while (true) {
      try {
        // Each pass parses the text afresh after one item has been cut, so it gets shorter until
        // it parses or no list encloses the error. The text is a copy; the caller's document stays
        // whole.
        return {.Record = parse(json)};
      } catch (const JsonNameError& error) {
        // The server writes one document for all versions: what only newer ones know costs its own entry.
        if (!TryCutItemOut(json, error.GetOffset())) throw;
      }
    }
  } catch (...) {
    return {.Error = std::current_exception()};
  }
}

auto BackendConfigurationManager::TakeOrReport(const ParseOutcome& outcome) -> AnyRecord {
  if (outcome.Error) BackendConfigParseError::Create(ConfigurationKind, FullTextOfError(outcome.Error)).Post();
  return outcome.Record;
}

void BackendConfigurationManager::Apply(const ConfigurationChangedListener& listener, const AnyRecord& record) {
  try {
    listener(record);
  } catch (...) {
    // Reported here and then thrown on, so the caller of Trigger sees the failure as well.
    BackendConfigApplyError::Create(ConfigurationKind, FullTextOfError(std::current_exception())).Post();
    CvLog::Report.NotifyException(std::current_exception());
    throw;
  }
}

void BackendConfigurationManager::FreshDataDownload(const Text& json) {
  // Chained to the previous task, so that documents take effect in the order of their arrival.
  _lastTask = ParseAndDeliver(json.ToString(), _registeredTypes.Values(), _lastTask);
}

Task<> BackendConfigurationManager::ParseAndDeliver(std::string json, List<Shared<RegisteredConfigurationType>> types,
                                                    Task<> predecessor) {
  try {
    co_await predecessor;
  } catch (const OperationCancelled&) {
    throw;  // the program closes
  } catch (...) {
    // The failure of an earlier download is reported but does not hold up this one.
    CvLog::Report.NotifyFatalException(std::current_exception());
  }

  std::vector<ParseJsonAction> parsers;
  for (const auto& type : types) parsers.push_back(type->Parse);
  // Without registered types the document must still parse as an object. With no outcomes at all,
  // all_of below would be true and any_of false: the text would be kept as good, yet not be held.
  if (parsers.empty()) parsers.push_back(&ParseType<KeylessConfiguration>);
  const Task<std::vector<ParseOutcome>> job = OnPool([parsers, json] {
    std::vector<ParseOutcome> outcomes;
    for (ParseJsonAction parse : parsers) outcomes.push_back(TryParse(parse, json));
    return outcomes;
  });
  const std::vector<ParseOutcome> outcomes = co_await job;

  // Every type must parse for the document to become the fallback, but one is enough for it to be
  // held. If one of three types fails, the held document changes and the fallback stays. Saving
  // comes first, because the next line moves the text away.
  if (std::ranges::all_of(outcomes, &ParseOutcome::HasRecord)) _gridPlugin->KeepGoodGridData(json);
  if (std::ranges::any_of(outcomes, &ParseOutcome::HasRecord)) _jsonData = std::move(json);
  Barrier([&] { Deliver(types, outcomes); });
}

void BackendConfigurationManager::Deliver(const List<Shared<RegisteredConfigurationType>>& types,
                                          const std::vector<ParseOutcome>& outcomes) {
  // All parse errors are told first, because a failing listener ends the delivery.
  std::vector<AnyRecord> records;
  for (const ParseOutcome& outcome : outcomes) records.push_back(TakeOrReport(outcome));

  for (int i = 0; i < types.Count(); ++i) {
    // A type that failed to parse keeps its previous record, and its listeners are not called.
    if (!records[i]) continue;
    types[i]->ParsedObject = records[i];
    types[i]->Listeners.Raise(records[i]);
  }
  // Raised even when some types failed to parse, but not after a listener has thrown.
  OnNewConfigurationDownload.Raise();
}

}  // namespace Corvane::Enterprise
