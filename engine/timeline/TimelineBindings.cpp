/*
 * Ties a shared timeline to the things it drives in one place, and answers for them by track, id
 * or signal name. Read takes the timeline first, because the other three parts are checked against
 * its tracks, exposed names and signals. Each part then walks through what the timeline has, not
 * through what is written, so that defaults apply and gaps are noticed.
 */
#include "engine/timeline/TimelineBindings.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/SceneElement.h"

namespace Engine {
namespace {

// Anything that is neither a scene element nor an asset gets an empty name.
std::string NameOfBound(Ref<Object> object) {
  if (Ref<SceneElement> element = object.As<SceneElement>()) return element->GetName();
  if (Ref<Asset> asset = object.As<Asset>()) return asset->GetName();
  return "";
}

// The readers below look up only names that the timeline knows, so a misspelt one would go
// unnoticed without this check.
template <class IsKnown>
void CheckBoundNames(const JsonValue& written, std::string_view kind, IsKnown isKnown) {
  for (const auto& [name, value] : written.Entries()) {
    if (!isKnown(name)) throw ContentError(Format("The timeline has no such {0}.", kind), name);
  }
}

}  // namespace

std::string TimelineBind::ToString() const {
  return "bindKey: " + NameOfBound(bindKey) + ", bindObject: " + NameOfBound(bindObject);
}

std::string TimelineExposedReference::ToString() const {
  return Format("{0}: {1}, {2}: {3}", "propertyName", propertyName, "propertyValue", NameOfBound(propertyValue));
}

Ref<Object> TimelineBindings::GetGenericBinding(Ref<TrackAsset> track) const {
  if (!track) return nullptr;
  // A binding is found only under the track that GetOutputTrack answers, which need not be the one
  // asked about.
  const auto found = std::ranges::find(bindings, track->GetOutputTrack(), &TimelineBind::bindKey);
  return found == bindings.end() ? nullptr : found->bindObject;
}

// Replaces the object of a track that is bound already, so each track has one entry at most.
void TimelineBindings::SetGenericBinding(Ref<TrackAsset> track, Ref<Object> bind) {
  const auto found = std::ranges::find(bindings, track, &TimelineBind::bindKey);
  TimelineBind& binding = found == bindings.end() ? bindings.emplace_back() : *found;
  binding.bindKey = track;
  binding.bindObject = bind;
}

// Takes an id made by GetExposedId; an unknown one gives none.
Ref<Object> TimelineBindings::GetReferenceValue(int id) const {
  const auto found = std::ranges::find(exposedReferences, id, &TimelineExposedReference::propertyName);
  return found == exposedReferences.end() ? nullptr : found->propertyValue;
}

void TimelineBindings::RaiseSignal(std::string_view name) const {
  const auto found = std::ranges::find(signals, name, &SignalReaction::Name);
  // A name without a reaction is passed over silently.
  if (found != signals.end()) found->Calls.RaiseEachAlone();
}

std::string TimelineBindings::ToString() const {
  std::string text = NameOfBound(timelineAsset) + "\n";
  for (const TimelineBind& binding : bindings) text += binding.ToString() + "\n";
  for (const TimelineExposedReference& reference : exposedReferences) text += reference.ToString() + "\n";
  return text;
}

// Content

void TimelineBindings::Read(const JsonValue& json, ContentReader& reader) {
  // Anything but an object is taken as the timeline itself, and the three other parts then count
  // as empty.
  if (json.IsObject()) {
    reader.ReadFields(*this, json, {"bindings", "exposedReferences", "signals"});
  } else {
    ReadContent(timelineAsset, json, reader);
  }
  // Without a timeline there is nothing to check the names against, so the rest is not read.
  if (!timelineAsset) return;
  if (!timelineAsset->IsWhollyRead()) throw ContentError("A timeline can't refer to a template that plays it.");

  const auto readPart = [&](std::string_view key, auto read) {
    // A part that isn't written is read as an empty object and not skipped: its defaults must
    // still be applied, and a reference or signal that is needed must still be missed.
    const JsonValue* written = json.IsObject() ? json.Find(key) : nullptr;
    reader.Within(key, [&] { (this->*read)(written ? *written : JsonValue::MakeObject(), reader); });
  };
  readPart("bindings", &TimelineBindings::ReadBindings);
  readPart("exposedReferences", &TimelineBindings::ReadExposedReferences);
  readPart("signals", &TimelineBindings::ReadSignals);
}

void TimelineBindings::ReadBindings(const JsonValue& written, ContentReader& reader) {
  const std::vector<Ref<TrackAsset>>& tracks = timelineAsset->GetOutputTracks();
  CheckBoundNames(written, "track", [&](const std::string& name) {
    return std::ranges::any_of(tracks, [&](const Ref<TrackAsset>& track) { return track->GetName() == name; });
  });

  // What is written here goes before the track's own target, and a track with neither stays
  // unbound. Tracks that share a name all get what is written for it.
  for (const Ref<TrackAsset>& track : tracks) {
    const JsonValue* given = written.Find(track->GetName());
    const JsonValue& target = given ? *given : track->GetTarget();
    if (target.IsNull()) continue;
    // A track without a name is reported by its class, so that an error still shows where it
    // arose.
    reader.Within(track->GetName().empty() ? Type::Of(*track).GetName() : track->GetName(),
                  [&] { SetGenericBinding(track, track->ReadBinding(target, reader)); });
  }
}

void TimelineBindings::ReadExposedReferences(const JsonValue& written, ContentReader& reader) {
  const OrderedMap<std::string, ReferenceReader>& names = timelineAsset->GetExposedNames();
  CheckBoundNames(written, "reference", [&](const std::string& name) { return names.ContainsKey(name); });

  for (const auto& exposed : names) {
    const JsonValue* given = written.Find(exposed.Key);
    // Only a name that starts with '#' may be left out. It then serves as its own value: "#Door"
    // is read as if "#Door" had been written for it.
    if (!given && !exposed.Key.starts_with('#')) throw ContentError("The timeline needs it.", exposed.Key);

    TimelineExposedReference& reference = exposedReferences.emplace_back();
    // Clips ask by this id, so it must be made by the same function as in ReadExposedName.
    reference.propertyName = GetExposedId(exposed.Key);
    reader.Within(exposed.Key,
                  [&] { reference.propertyValue = exposed.Value(given ? *given : JsonValue(exposed.Key), reader); });
  }
}

void TimelineBindings::ReadSignals(const JsonValue& written, ContentReader& reader) {
  const OrderedMap<std::string, JsonValue>& known = timelineAsset->GetSignals();
  CheckBoundNames(written, "signal", [&](const std::string& name) { return known.ContainsKey(name); });

  for (const auto& signal : known) {
    const JsonValue* given = written.Find(signal.Key);
    // Calls written here replace those of the timeline, and are not added to them. They can be
    // left out only where the timeline has its own.
    if (!given && signal.Value.IsNull()) throw ContentError("The timeline needs it.", signal.Key);

    SignalReaction& reaction = signals.emplace_back();
    reaction.Name = signal.Key;
    reader.Within(signal.Key, [&] { ReadContent(reaction.Calls, given ? *given : signal.Value, reader); });
  }
}

void ReadContent(Shared<TimelineBindings>& bindings, const JsonValue& json, ContentReader& reader) {
  // Reads into a new object, so whoever still shares the old one sees no change.
  bindings = MakeShared<TimelineBindings>();
  bindings->Read(json, reader);
}

REGISTER(TimelineBind)
REGISTER(TimelineExposedReference)
REGISTER(SignalReaction)
REGISTER(TimelineBindings)

}  // namespace Engine
