/*
 * Starts and stops a pooled effect when the timeline reaches its markers. The bound object
 * supplies both the template and the transform to hang it from, and the mixer keeps a single
 * player, so one effect at a time belongs to the track. The track's setting decides whether that
 * effect ends with the graph.
 */
#include "game/media/effects/AttachedVfxTrack.h"

#include "game/media/effects/AttachedVfxPlayer.h"
#include "game/media/timeline/tracks/MarkerMixer.h"

namespace Corvane::World {
namespace {

class AttachedVfxMixerBehaviour : public MarkerMixer<AttachedVfxEvent> {
 public:
  explicit AttachedVfxMixerBehaviour(bool stopsWithGraph) : _stopsWithGraph(stopsWithGraph) {}

  void RevertChanges() override {
    // Without the setting the effect plays on, and goes back to its pool when it ends by itself.
    if (_stopsWithGraph) _player.Stop();
  }

 private:
  void GraphStopped() override { RevertChanges(); }

  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    // The first bound parent that has a template is kept, and later frames don't look again. A
    // bound object of another type is an error, while a parent without a template leaves the
    // markers without effect.
    if (_attachedVfxParent || !bound) return;
    const Ref<AttachedVfxParent> parent = bound.As<AttachedVfxParent>();
    if (!parent) throw InvalidCastError();
    if (parent->GetPrefab()) _attachedVfxParent = parent;
  }

  void Reach(const AttachedVfxEvent& marker) override {
    if (!_attachedVfxParent) return;
    switch (marker.GetEventAction()) {
      case AttachedVfxEventAction::Play:
        return StartPlaying();
      case AttachedVfxEventAction::Stop:
        return _player.Stop();
    }
    throw NotImplementedError();
  }

  void StartPlaying() {
    // The assignment below would only forget the former effect, which would then play on beside
    // the new one.
    _player.Stop();
    _player = AttachedVfxPlayer(_attachedVfxParent->GetPrefab(), _attachedVfxParent->GetTransform());
    _player.Play();
  }

  bool _stopsWithGraph;
  Ref<AttachedVfxParent> _attachedVfxParent;
  AttachedVfxPlayer _player;
};

}  // namespace

Ref<Object> AttachedVfxTrack::ReadBinding(const JsonValue& json, ContentReader& reader) const {
  return ReadReferenceTo<AttachedVfxParent>(json, reader);
}

Ref<Playable> AttachedVfxTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // Chosen when the mixer is made, so a later change of the setting does not reach it.
  return AddMixer<AttachedVfxMixerBehaviour>(graph, _postPlayback == PostPlaybackBehaviour::VfxStop);
}

REGISTER(AttachedVfxParent)
REGISTER(AttachedVfxEvent)
REGISTER(AttachedVfxTrack)

}  // namespace Corvane::World
