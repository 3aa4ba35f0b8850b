/*
 * Builds analytics events and hands them as lines of JSON to a plugin. Create makes the event data
 * or, for an on-demand event of an inactive group, none; the setters fill it; Add stamps it,
 * writes it out and passes it on. Plugin, active groups, session and batch live in one object
 * shared by all builders. A BigQueryEventBatch makes Add collect the lines, and its end sends them
 * together.
 */
#include "game/platform/events/BigQueryEventBuilder.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/Log.h"
#include "engine/device/Machine.h"
#include "game/platform/plugins/BigQueryPlugin.h"
#include "game/platform/util/TimeUtils.h"
#include "game/serialization/AnalyticsRecords.h"
#include "game/serialization/RecordType.h"

namespace Corvane::Enterprise {
namespace {

struct EventTransport {
  Shared<IBigQueryPlugin> Plugin;
  BigQueryEventBuilder::GroupIds ActiveGroupIds;
  int SessionId = -1;
  bool IsBatching = false;
  List<std::string> Batch;
} eventTransport;

/// Writes an event as its record would be written, but for the slots that are not set.
class EventLineWriter {
 public:
  static std::string Write(BigQueryEventData& event) {
    EventLineWriter line;
    line._writer.BeginObject();
    event.Members(line);
    line._writer.EndObject();
    return line._writer.TakeText();
  }

  template <class T>
  EventLineWriter& operator()(std::string_view key, const T& value) {
    // Numbers are written even when 0; other values are left out while unset, except the two ids.
    if constexpr (!std::is_arithmetic_v<T>) {
      const bool isId = key == "gid" || key == "eid";
      if (!value && !isId) return *this;
    }
    _writer.WriteRawKey(key);
    WriteJson(_writer, value);
    return *this;
  }

 private:
  JsonWriter _writer;
};

int GetEventNetworkType() {
  constexpr unsigned other = 3;
  // A negative value turns into a huge unsigned one and so becomes 3 too: 2 stays 2, while 7 and
  // -1 give 3.
  return std::min(static_cast<unsigned>(Machine::GetReachability()), other);
}

}  // namespace

BigQueryEventBuilder BigQueryEventBuilder::Create(const Text& groupId, const Text& eventId, bool notOnDemand,
                                                  bool immediate) {
  BigQueryEventBuilder builder;
  // Without data the setters and Add do nothing, so callers needn't ask whether the group is
  // active.
  if (notOnDemand || IsGroupActive(groupId)) builder._data = MakeShared<BigQueryEventData>(groupId, eventId);
  return builder.SetOnDemand(!notOnDemand).SetImmediate(immediate);
}

// The setters can be const because they change the shared event, not the builder. Copies of a
// builder refer to the same event, so a value set through one shows in all.
BigQueryEventBuilder BigQueryEventBuilder::SetElapsedTime(int64_t value) const {
  if (_data) _data->Elapsedtime = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetP1(const Text& value) const {
  if (_data) _data->P1 = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetP2(const Text& value) const {
  if (_data) _data->P2 = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetP3(int64_t value) const {
  if (_data) _data->P3 = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetP4(int64_t value) const {
  if (_data) _data->P4 = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetP5(const Text& value) const {
  if (_data) _data->P5 = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetCustomData(const Text& value) const {
  if (_data) _data->Data = value;
  return *this;
}

// Fills the same slot as SetCustomData, so the later call wins. The pointer is untyped and must
// point to a record of the given type. Nothing is serialised when there is no event.
BigQueryEventBuilder BigQueryEventBuilder::SetRecord(const std::type_info& type, const void* record) const {
  if (_data) _data->Data = RecordType::Find(type).Write(record);
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetOnDemand(bool value) const {
  if (_data) _data->OnDemand = value;
  return *this;
}

BigQueryEventBuilder BigQueryEventBuilder::SetImmediate(bool value) const {
  if (_data) _data->Immediate = value;
  return *this;
}

void BigQueryEventBuilder::Add() const {
  if (!_data) return;

  // Taken here and not in Create, so the line tells when the event was added. An offset of two
  // hours is stored as 7200000.
  _data->Wifi = GetEventNetworkType();
  _data->Timestamp = TimeUtils::GetCurrentTimeMillis();
  _data->TimezomeOffset = static_cast<int>(Clock::GetLocalOffset(TimeUtils::GetNow()).GetTotalMilliseconds());
  const std::string line = EventLineWriter::Write(*_data);

  // Listeners get the line at once, even when it is batched or there is no plugin.
  OnAddEvent.Raise(line);
  if (eventTransport.IsBatching) {
    eventTransport.Batch.Add(line);
  } else if (eventTransport.Plugin) {
    eventTransport.Plugin->AddEvent(line);
  }
}

bool BigQueryEventBuilder::IsGroupActive(const Text& groupId) {
  return groupId && eventTransport.ActiveGroupIds.contains(*groupId);
}

const BigQueryEventBuilder::GroupIds& BigQueryEventBuilder::GetActiveGroupIds() {
  return eventTransport.ActiveGroupIds;
}

void BigQueryEventBuilder::SetActiveGroupIds(GroupIds groupIds) { eventTransport.ActiveGroupIds = std::move(groupIds); }

Shared<IBigQueryPlugin> BigQueryEventBuilder::GetBigQueryPlugin() { return eventTransport.Plugin; }

void BigQueryEventBuilder::SetBigQueryPlugin(Shared<IBigQueryPlugin> plugin) {
  eventTransport.Plugin = std::move(plugin);
}

int BigQueryEventBuilder::GetSessionId() { return eventTransport.SessionId; }

void BigQueryEventBuilder::SetSessionId(int sessionId) { eventTransport.SessionId = sessionId; }

void BigQueryEventBuilder::SendBatch() {
  // Batching ends and the list is emptied before the call, so a line added during it goes straight
  // to the plugin. Without a plugin the collected lines are dropped.
  eventTransport.IsBatching = false;
  const List<std::string> lines = std::exchange(eventTransport.Batch, List<std::string>());
  if (!lines.IsEmpty() && eventTransport.Plugin) eventTransport.Plugin->AddEvents(lines);
}

void BigQueryEventBuilder::Reset() {
  // Also drops unsent lines and ends batching. OnAddEvent lies outside this object and is cleared
  // apart.
  eventTransport = EventTransport();
  OnAddEvent.Clear();
}

BigQueryEventBatch::BigQueryEventBatch() { eventTransport.IsBatching = true; }

BigQueryEventBatch::~BigQueryEventBatch() { Barrier(&BigQueryEventBuilder::SendBatch); }

ON_RESET(Game, &BigQueryEventBuilder::Reset)

}  // namespace Corvane::Enterprise
