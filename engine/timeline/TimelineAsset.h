#pragma once

#include <functional>
#include <set>

#include "engine/timeline/TrackAsset.h"

namespace Engine {

/// Tracks that play together. In content it has "tracks", and may have "duration" and "markers", which make a marker
/// track before all others; content/timelines/README.md shows the forms.
class TimelineAsset : public Asset {
 public:
  /// In seconds. Unless it is authored: up to the end of the last clip or marker.
  double GetDuration() const { return _duration.value_or(0); }
  /// Whether it shows only fifteen pictures a second, in step with all that moves slowly: what flickers or flutters
  /// for ever would else have the screen drawn in every frame.
  bool MovesInSteps() const { return _movesInSteps; }
  const std::vector<Ref<TrackAsset>>& GetRootTracks() const { return _rootTracks; }
  /// In order, with the members of groups in the place of those, and without layers.
  const std::vector<Ref<TrackAsset>>& GetOutputTracks() const { return _outputTracks; }

  /// What the clips leave to a director, by name.
  const OrderedMap<std::string, ReferenceReader>& GetExposedNames() const { return _exposedNames; }
  /// The calls of the signals by their names; null where a director must give them.
  const OrderedMap<std::string, JsonValue>& GetSignals() const { return _signals; }
  /// False only in a circle of references that leads back here.
  bool IsWhollyRead() const { return _isWhollyRead; }

  void Read(const JsonValue& json, ContentReader& reader) override;
  void Loaded() override;

  // For its parts, while they are read.
  static TimelineAsset& GetBeingRead(const ContentReader& reader);
  void Expose(const std::string& name, ReferenceReader read);
  /// Answers the name; a signal that has none gets one.
  std::string AddSignal(std::string name, const JsonValue& calls);
  void ClaimMarkerName(const std::string& name);

 private:
  void ListOutputTracks(const std::vector<Ref<TrackAsset>>& tracks);

  std::optional<double> _duration;
  bool _movesInSteps = false;

  std::vector<Ref<TrackAsset>> _rootTracks;
  std::vector<Ref<TrackAsset>> _outputTracks;
  OrderedMap<std::string, ReferenceReader> _exposedNames;
  OrderedMap<std::string, JsonValue> _signals;
  std::set<std::string> _markerNames;
  bool _isWhollyRead = false;

  FIELDS(Asset, _duration, _movesInSteps)
};

// How the parts of a timeline are read.

/// Empty when it has no "name".
std::string ReadOwnName(const JsonValue& json);
/// For each item of the list under a key, if there is one.
void ReadEachOf(const JsonValue& json, std::string_view key, const std::function<void(const JsonValue&)>& read);

/// An asset that is written in place, of the usual class unless it names one.
template <class T>
Ref<T> ReadPart(JsonValue json, ContentReader& reader, const Type* usual) {
  json.Set("is", ContentReader::ReadClass(json, usual).GetFullName());
  Ref<T> part;
  ReadContent(part, json, reader);
  return part;
}

}  // namespace Engine
