#pragma once

#include <vector>

#include "engine/timeline/TimelineAsset.h"
#include "engine/types/AuthoredEvent.h"

namespace Engine {

/// A track, and what it drives.
struct TimelineBind : Record {
  std::string ToString() const;

  Ref<TrackAsset> bindKey;
  Ref<Object> bindObject;

  FIELDS(Record, bindKey, bindObject)
};

/// The id of an exposed name, and what it stands for.
struct TimelineExposedReference : Record {
  std::string ToString() const;

  int propertyName = 0;
  Ref<Object> propertyValue;

  FIELDS(Record, propertyName, propertyValue)
};

/// What the signals of one name do.
struct SignalReaction : Record {
  std::string Name;
  AuthoredEvent<> Calls;

  FIELDS(Record, Name, Calls)
};

/// A timeline, and what its tracks, exposed names and signals mean in one place. In content it is the timeline's path,
/// or `{ "timelineAsset": ..., "bindings": {...}, "exposedReferences": {...}, "signals": {...} }`, each by name.
class TimelineBindings : public Record, public IReferenceResolver {
 public:
  Ref<TimelineAsset> GetTimelineAsset() const { return timelineAsset; }

  Ref<Object> GetGenericBinding(Ref<TrackAsset> track) const override;
  void SetGenericBinding(Ref<TrackAsset> track, Ref<Object> bind);
  Ref<Object> GetReferenceValue(int id) const override;
  /// Each call is a barrier.
  void RaiseSignal(std::string_view name) const override;

  /// A line for the timeline, for each binding and for each exposed reference.
  std::string ToString() const;

  void Read(const JsonValue& json, ContentReader& reader);

 private:
  void ReadBindings(const JsonValue& written, ContentReader& reader);
  void ReadExposedReferences(const JsonValue& written, ContentReader& reader);
  void ReadSignals(const JsonValue& written, ContentReader& reader);

  Ref<TimelineAsset> timelineAsset;
  std::vector<TimelineBind> bindings;
  std::vector<TimelineExposedReference> exposedReferences;
  std::vector<SignalReaction> signals;

  FIELDS(Record, timelineAsset, bindings, exposedReferences, signals)
};

void ReadContent(Shared<TimelineBindings>& bindings, const JsonValue& json, ContentReader& reader);

}  // namespace Engine
