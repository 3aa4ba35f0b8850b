#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <typeinfo>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

class IBigQueryPlugin;
struct BigQueryEventData;

/// Builds one analytics event and hands it to the phone as a line of JSON. Copies share the event; an empty builder
/// does nothing. For the main thread only.
class BigQueryEventBuilder {
 public:
  using GroupIds = std::set<std::string>;

  /// Hears every line before it is handed over.
  static inline Event<std::string> OnAddEvent;

  /// Empty for an on-demand event whose group is not active now, whatever the group is by the time of Add.
  static BigQueryEventBuilder Create(const Text& groupId, const Text& eventId, bool notOnDemand, bool immediate);

  // A slot that is not set, or set to absent text, is left out of the line.
  BigQueryEventBuilder SetElapsedTime(int64_t value) const;
  BigQueryEventBuilder SetP1(const Text& value) const;
  BigQueryEventBuilder SetP2(const Text& value) const;
  BigQueryEventBuilder SetP3(int64_t value) const;
  BigQueryEventBuilder SetP4(int64_t value) const;
  BigQueryEventBuilder SetP5(const Text& value) const;
  BigQueryEventBuilder SetCustomData(const Text& value) const;
  /// The JSON text of a record that is among the RECORD_TYPES; of none, the text `null`.
  template <class Record>
  BigQueryEventBuilder SetCustomData(const Shared<Record>& record) const {
    return SetRecord(typeid(Record), record.Get());
  }

  BigQueryEventBuilder SetOnDemand(bool value) const;
  BigQueryEventBuilder SetImmediate(bool value) const;

  /// Stamps the event with the network and the time, and sends it. Without a transport it is lost.
  void Add() const;

  static bool IsGroupActive(const Text& groupId);
  static const GroupIds& GetActiveGroupIds();
  static void SetActiveGroupIds(GroupIds groupIds);

  static Shared<IBigQueryPlugin> GetBigQueryPlugin();
  static void SetBigQueryPlugin(Shared<IBigQueryPlugin> plugin);

  /// -1 before the first session. The line doesn't carry it.
  static int GetSessionId();
  static void SetSessionId(int sessionId);

  /// Ends the batch, and hands its lines over in one call.
  static void SendBatch();

  static void Reset();

 private:
  BigQueryEventBuilder SetRecord(const std::type_info& type, const void* record) const;

  Shared<BigQueryEventData> _data;
};

/// Holds back the lines of all events for as long as it lives, and then sends them together.
class BigQueryEventBatch {
 public:
  BigQueryEventBatch();
  ~BigQueryEventBatch();
  BigQueryEventBatch(const BigQueryEventBatch&) = delete;
  BigQueryEventBatch& operator=(const BigQueryEventBatch&) = delete;
};

}  // namespace Corvane::Enterprise
