#pragma once

#include <vector>

#include "engine/timeline/ExposedReference.h"
#include "engine/timeline/Marker.h"
#include "engine/timeline/TimelineClip.h"

namespace Engine {

/// Which clips a track takes, and which it means by one without "is".
struct ClipKind {
  /// Those that are a `Family`, which may be an interface.
  template <class Family, class Usual = Family>
  static ClipKind Of() {
    return {[](const PlayableAsset& asset) { return IsObjectOf<Family>(asset); }, &TypeOf<Usual>()};
  }

  bool (*Accepts)(const PlayableAsset& asset) = nullptr;
  const Type* Usual = nullptr;
};

/// A row of a timeline: clips and markers for one bound object. In content it may have "name", "target", "muted",
/// "clips", "markers", and "tracks" for the members of a group or its own further layers.
class TrackAsset : public Asset {
 public:
  /// In the order of their starts.
  const std::vector<Shared<TimelineClip>>& GetClips() const { return _clips; }
  const std::vector<Ref<Marker>>& GetMarkers() const { return _markers; }
  const std::vector<Ref<TrackAsset>>& GetChildTracks() const { return _childTracks; }
  /// As authored, here or in a track above. Such a track is left out of graphs.
  bool IsMuted() const { return _muted || (_parent && _parent->IsMuted()); }
  /// Of a layer the track that it belongs to, whose output and bound object it shares; else this.
  Ref<TrackAsset> GetOutputTrack();
  /// Of its last clip or marker, with those of its child tracks.
  double GetEnd() const;

  /// The reference that binds it where a director says nothing else; null when there is none.
  const JsonValue& GetTarget() const { return _target; }
  /// Reads what the track is bound to, and throws if it can't drive that.
  virtual Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const;

  /// The playable that will get one input for each clip.
  virtual Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner);
  virtual Ref<Playable> CreateClipPlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner, Shared<TimelineClip> clip);
  /// The playable that will get the mixers of this track and of its layers as inputs; none where it needs none.
  virtual Ref<Playable> CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner);

  void Read(const JsonValue& json, ContentReader& reader) override;
  void Loaded() override;

 protected:
  virtual ClipKind GetClipKind() const { return {}; }

 private:
  void ReadClip(const JsonValue& json, ContentReader& reader);
  void ReadChildTrack(const JsonValue& json, ContentReader& reader);

  JsonValue _target;
  bool _muted = false;

  std::vector<Shared<TimelineClip>> _clips;
  std::vector<Ref<Marker>> _markers;
  std::vector<Ref<TrackAsset>> _childTracks;
  Ref<TrackAsset> _parent;

  FIELDS(Asset, _target, _muted)
};

/// Holds tracks, and has no output of its own.
class GroupTrack : public TrackAsset {
  FIELDS(TrackAsset)
};

/// Holds markers only. On any track, a marker without "is" is a Signal.
class MarkerTrack : public TrackAsset {
  FIELDS(TrackAsset)
};

/// Takes clips of any class; their playables do all the work.
class PlayableTrack : public TrackAsset {
 protected:
  ClipKind GetClipKind() const override { return ClipKind::Of<PlayableAsset>(); }

  FIELDS(TrackAsset)
};

}  // namespace Engine
