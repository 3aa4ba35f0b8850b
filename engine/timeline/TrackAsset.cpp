/*
 * Reads a track with its clips, markers and child tracks from content, and makes the playables
 * that a timeline's graph consists of. Read fills the lists and checks what may stand in them;
 * Loaded then needs the clips complete, because it places, sorts and joins them. The Create
 * methods are defaults that a derived track can override.
 */
#include "engine/timeline/TrackAsset.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineAsset.h"

namespace Engine {

// One step up is enough, since ReadChildTrack refuses layers within layers. A track in a group is
// its own output track.
Ref<TrackAsset> TrackAsset::GetOutputTrack() { return _parent && !_parent.As<GroupTrack>() ? _parent : Ref(this); }

// Clips up to 4, a marker at 6 and a child ending at 5 give 6; an empty track gives 0. Muted
// children count too.
double TrackAsset::GetEnd() const {
  double end = 0;
  for (const Shared<TimelineClip>& clip : _clips) end = std::max(end, clip->GetEnd());
  for (const Ref<Marker>& marker : _markers) end = std::max(end, marker->GetTime());
  for (const Ref<TrackAsset>& child : _childTracks) end = std::max(end, child->GetEnd());
  return end;
}

Ref<Object> TrackAsset::ReadBinding(const JsonValue& json, ContentReader& reader) const {
  return ReadReferenceTo<Object>(json, reader);
}

Ref<Playable> TrackAsset::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) { return graph->Add(); }

Ref<Playable> TrackAsset::CreateClipPlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner,
                                             Shared<TimelineClip> clip) {
  return clip->GetAsset()->CreatePlayable(graph, owner);
}

Ref<Playable> TrackAsset::CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // Null makes TimelinePlayable::BuildTrack use the track's own mixer directly.
  return _childTracks.empty() ? nullptr : graph->Add();
}

void TrackAsset::Read(const JsonValue& json, ContentReader& reader) {
  SetIdentity({}, ReadOwnName(json));
  // The listed keys are read by the lines around this one; unlisted, they would be refused as
  // unknown fields.
  reader.ReadFields(*this, json, {"name", "clips", "markers", "tracks"});
  ReadEachOf(json, "clips", [&](const JsonValue& clip) { ReadClip(clip, reader); });
  ReadEachOf(json, "markers",
             [&](const JsonValue& marker) { _markers.push_back(ReadPart<Marker>(marker, reader, &TypeOf<Signal>())); });
  ReadEachOf(json, "tracks", [&](const JsonValue& track) { ReadChildTrack(track, reader); });

  if (Ref(this).As<GroupTrack>() && (!_target.IsNull() || !_markers.empty())) {
    throw ContentError("A group has neither a target nor markers.");
  }
}

void TrackAsset::ReadClip(const JsonValue& json, ContentReader& reader) {
  const ClipKind kind = GetClipKind();
  const std::string& track = Type::Of(*this).GetName();
  if (!kind.Accepts) throw ContentError(Format("{0} has no clips.", track));

  const Shared<TimelineClip>& clip = _clips.emplace_back(MakeShared<TimelineClip>());
  clip->Read(json, reader, kind.Usual);
  // Only a clip that has been read has an asset to test.
  if (!kind.Accepts(*clip->GetAsset())) {
    throw ContentError(Format("{0} takes no {1}.", track, Type::Of(*clip->GetAsset()).GetName()), "is");
  }
}

void TrackAsset::ReadChildTrack(const JsonValue& json, ContentReader& reader) {
  const bool isGroup = static_cast<bool>(Ref(this).As<GroupTrack>());
  // In a group there is no usual class, so each member must name its own with "is"; a layer
  // defaults to the class of its track.
  const Ref<TrackAsset> child = ReadPart<TrackAsset>(json, reader, isGroup ? nullptr : &Type::Of(*this));
  child->_parent = this;
  _childTracks.push_back(child);

  const bool isLayer = &Type::Of(*child) == &Type::Of(*this) && child->_target.IsNull() && child->_childTracks.empty();
  if (!isGroup && !isLayer) throw ContentError("A layer is of its track's class, and has no target and no layers.");
}

void TrackAsset::Loaded() {
  double end = 0;
  for (const Shared<TimelineClip>& clip : _clips) {
    // Each clip is given the end of the one written before it, so this must come before the sort,
    // which loses the written order.
    clip->Place(end);
    end = clip->GetEnd();
  }
  std::ranges::stable_sort(_clips, {}, [](const Shared<TimelineClip>& clip) { return clip->GetStart(); });
  // Meets neighbours by start, pair by pair; with no clip or just one nothing happens.
  for (size_t i = 1; i < _clips.size(); ++i) _clips[i - 1]->Meet(*_clips[i]);
}

REGISTER(TrackAsset)
REGISTER(GroupTrack)
REGISTER(MarkerTrack)
REGISTER(PlayableTrack)

}  // namespace Engine
