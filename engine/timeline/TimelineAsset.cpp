/*
 * Reads a timeline from its content and gathers what its parts declare. While the tracks are read,
 * their parts find the timeline through the reader's scope and enter their exposed names, signals
 * and marker names there. The flat list of output tracks is made after that, and the duration
 * follows in Loaded.
 */
#include "engine/timeline/TimelineAsset.h"

#include <algorithm>

#include "engine/core/Format.h"

namespace Engine {

std::string ReadOwnName(const JsonValue& json) {
  std::string name;
  if (const JsonValue* written = json.Find("name")) ContentReader::Within("name", [&] { name = written->AsString(); });
  return name;
}

void ReadEachOf(const JsonValue& json, std::string_view key, const std::function<void(const JsonValue&)>& read) {
  const JsonValue* list = json.Find(key);
  if (!list) return;
  ContentReader::Within(key, [&] {
    for (size_t i = 0; i < list->Items().size(); ++i) ContentReader::Within(i, [&] { read(list->Items()[i]); });
  });
}

// The same name gives the same id only within one run of the program, as std::hash promises no
// more.
int GetExposedId(std::string_view name) { return static_cast<int>(std::hash<std::string_view>()(name)); }

int ReadExposedName(const JsonValue& json, ContentReader& reader, ReferenceReader read) {
  TimelineAsset::GetBeingRead(reader).Expose(json.AsString(), read);
  return GetExposedId(json.AsString());
}

void TimelineAsset::Read(const JsonValue& json, ContentReader& reader) {
  // Also keeps a timeline that is written inside a template from holding that template's objects.
  ContentReader::Scope scope(reader, *this);
  reader.ReadFields(*this, json, {"guid", "markers", "tracks"});
  if (_duration && *_duration < 0) throw ContentError("A time can't be negative.", "duration");

  // The loose markers are wrapped as a track in content, so they are read as any other track is,
  // and come first.
  if (const JsonValue* markers = json.Find("markers")) {
    JsonValue track = JsonValue::MakeObject();
    track.Set("name", "Markers");
    track.Set("markers", *markers);
    _rootTracks.push_back(ReadPart<TrackAsset>(track, reader, &TypeOf<MarkerTrack>()));
  }
  ReadEachOf(json, "tracks",
             [&](const JsonValue& track) { _rootTracks.push_back(ReadPart<TrackAsset>(track, reader, nullptr)); });
  ListOutputTracks(_rootTracks);
  // Set last: bindings that are read inside one of the tracks and lead back to this timeline still
  // find it false, and refuse it.
  _isWhollyRead = true;
}

void TimelineAsset::ListOutputTracks(const std::vector<Ref<TrackAsset>>& tracks) {
  for (const Ref<TrackAsset>& track : tracks) {
    // Tracks A, a group of B and C, and D are listed as A, B, C, D. Groups within groups are
    // opened in the same way.
    track.As<GroupTrack>() ? ListOutputTracks(track->GetChildTracks()) : _outputTracks.push_back(track);
  }
}

// Waits until now because the end of a track may depend on the natural length of other assets. An
// authored duration wins even when it is shorter: 5 stays 5 with clips up to 7.
void TimelineAsset::Loaded() {
  double end = 0;
  for (const Ref<TrackAsset>& track : _rootTracks) end = std::max(end, track->GetEnd());
  _duration = RoundTime(_duration.value_or(end));
}

TimelineAsset& TimelineAsset::GetBeingRead(const ContentReader& reader) {
  auto* timeline = dynamic_cast<TimelineAsset*>(reader.GetScope());
  if (!timeline) throw ContentError("This can only be written inside a timeline.");
  return *timeline;
}

void TimelineAsset::Expose(const std::string& name, ReferenceReader read) {
  // TryAdd leaves a known name as it is, so the comparison lets a name be used often, but with one
  // reader only.
  _exposedNames.TryAdd(name, read);
  if (_exposedNames[name] != read) throw ContentError(Format("\"{0}\" stands for two kinds of things.", name));
}

std::string TimelineAsset::AddSignal(std::string name, const JsonValue& calls) {
  // With two signals known, the next one without a name becomes "signal 3".
  if (name.empty()) name = Format("signal {0}", _signals.Count() + 1);
  JsonValue& known = _signals.GetOrAdd(name);
  // Without calls the name is merely made known. Its entry stays null until another signal of that
  // name brings them, and otherwise the bindings must.
  if (calls.IsNull()) return name;

  if (!known.IsNull()) throw ContentError(Format("The signal \"{0}\" has its calls already.", name), "do");
  known = calls;
  return name;
}

void TimelineAsset::ClaimMarkerName(const std::string& name) {
  if (name.empty()) throw ContentError("It needs a name.");
  if (!_markerNames.insert(name).second) throw ContentError(Format("Two markers are named \"{0}\".", name), "name");
}

REGISTER(TimelineAsset)

}  // namespace Engine
