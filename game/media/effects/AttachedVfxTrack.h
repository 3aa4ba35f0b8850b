#pragma once

#include "engine/scene/Component.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

ENUM(AttachedVfxEventAction, Play, Stop);

/// Says which effect a track plays, and hangs it below its object.
class AttachedVfxParent : public Component {
 public:
  Ref<SceneObject> GetPrefab() const { return _prefab; }

 private:
  Ref<SceneObject> _prefab;

  FIELDS(Component, _prefab)
};

class AttachedVfxEvent : public Marker {
 public:
  AttachedVfxEventAction GetEventAction() const { return _eventAction; }
  bool IsRetroactive() const override { return true; }

 private:
  AttachedVfxEventAction _eventAction = AttachedVfxEventAction::Play;

  FIELDS(Marker, _eventAction)
};

/// Plays a pooled effect from one of its markers to the next, or to the effect's own end. It has no clips.
class AttachedVfxTrack : public TrackAssetBase {
 public:
  MEMBER_ENUM(PostPlaybackBehaviour, Nothing, VfxStop);

  Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const override;
  Ref<Playable> CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;

 private:
  PostPlaybackBehaviour _postPlayback = PostPlaybackBehaviour::Nothing;

  FIELDS(TrackAssetBase, _postPlayback)
};

}  // namespace Corvane::World
