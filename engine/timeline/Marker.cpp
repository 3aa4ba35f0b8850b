/*
 * Reads markers and signals while their timeline is being read, and raises a signal by its name
 * when playback reaches it.
 */
#include "engine/timeline/Marker.h"

#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineAsset.h"

namespace Engine {

void Marker::Read(const JsonValue& json, ContentReader& reader) {
  SetIdentity({}, ReadOwnName(json));
  reader.ReadFields(*this, json, {"name"});
  // Tested before the rounding, so even a tiny negative time is refused.
  if (_at < 0) throw ContentError("A time can't be negative.", "at");
  _at = RoundTime(_at);
  if (NeedsOwnName()) TimelineAsset::GetBeingRead(reader).ClaimMarkerName(GetName());
}

void Signal::Reached(Ref<PlayableGraph> graph) { graph->GetResolver()->RaiseSignal(GetName()); }

void Signal::Read(const JsonValue& json, ContentReader& reader) {
  Marker::Read(json, reader);
  if (GetName().empty() && _do.IsNull()) throw ContentError("A signal needs \"do\" or a name.");
  // The answered name replaces the one read, as Reached passes on nothing but the name.
  SetIdentity({}, TimelineAsset::GetBeingRead(reader).AddSignal(GetName(), _do));
}

REGISTER(Marker)
REGISTER(Signal)

}  // namespace Engine
