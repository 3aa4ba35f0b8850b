/*
 * Plays keyed curves on fields of a bound object. Curves are read into channels, and reading a
 * track's binding tries the channel paths of its layers on the object, so that a wrong path shows
 * up then and not during play. A mixer binds the curves, gathers the clips of a frame layer by
 * layer in a pose, and writes that at the end. Its inputs must stand in the order of GetLayers,
 * and theirs in the order of GetClips.
 */
#include "engine/timeline/AnimationTrack.h"

#include <algorithm>

#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/Pose.h"

namespace Engine {
namespace {

/// Blends all layers of one animation track, and writes each field once.
class AnimationMixer : public Playable {
 public:
  AnimationMixer(Ref<AnimationTrack> track, Ref<Object> bound, const PlayableGraph& graph) : _track(track) {
    Bind(bound, graph);
  }

 private:
  struct Clip {
    Shared<TimelineClip> Placed;
    const Pose::BoundClip* Curves;  // null where the clip stands for none
  };

  void GraphStarted() override {
    const Shared<IReferenceResolver> resolver = GetGraph()->GetResolver();
    // The answers as of the start hold for the stop and the end. A graph destroyed before it has
    // started reverts nothing, as both are still false.
    _revertsOnStop = resolver->RevertsOnStop();
    _revertsOnDestroy = resolver->RevertsOnDestroy();
  }

  void GraphStopped() override {
    if (_revertsOnStop) Revert();
  }

  void Destroyed() override {
    if (_revertsOnDestroy) Revert();
  }

  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    if (bound != _bound) Bind(bound, *GetGraph());
    _pose.Begin();
    for (size_t i = 0; i < _layers.size(); ++i) Blend(_layers[i], *GetInput(static_cast<int>(i)));

    const PlayableGraph& graph = *GetGraph();
    // The test fails once the graph has been stopped or evaluated anew, as both raise its
    // revision.
    _pose.Write([&graph, revision = graph.GetRevision()] { return graph.GetRevision() == revision; });
  }

  void Blend(const std::vector<Clip>& clips, const Playable& layer) {
    for (size_t i = 0; i < clips.size(); ++i) {
      const auto& [placed, curves] = clips[i];
      const Playable& input = *layer.GetInput(static_cast<int>(i));
      const float seconds = static_cast<float>(input.GetTime());
      if (!curves) continue;
      if (input.IsActive()) {
        _pose.Blend(*curves, seconds, input.GetWeight());
      } else if (GetTime() >= placed->GetEnd() && placed->LeavesItsEnd()) {
        // A clip that is over but leaves its end counts at full weight, and its layer closes at
        // once, so that later clips blend over it: one that ended at 2 still does so at 3.
        _pose.Blend(*curves, seconds, 1);
        _pose.EndLayer();
      }
    }
    _pose.EndLayer();
  }

  void Revert() {
    // With no clip blended, the pose drives no number, which sends those written before back to
    // their originals.
    _pose.Begin();
    _pose.Write();
  }

  void Bind(Ref<Object> bound, const PlayableGraph& graph) {
    _bound = bound;
    // The clips hold pointers into the pose, so both are emptied together. With nothing bound, no
    // layers remain and a frame blends nothing.
    _pose = {};
    _layers.clear();
    const Ref<SceneElement> element = bound.As<SceneElement>();
    if (!element) return;

    for (const TrackAsset* layer : _track->GetLayers()) {
      std::vector<Clip>& clips = _layers.emplace_back();
      for (const Shared<TimelineClip>& clip : layer->GetClips()) {
        const Ref<const AnimationClip> played = clip->GetAsset().As<AnimationClip>()->Resolve(graph);
        // A clip without curves still takes its place, since Blend matches clips to inputs by
        // index.
        clips.push_back({clip, played ? &_pose.Bind(*element->GetOwner(), *played) : nullptr});
      }
    }
  }

  Ref<AnimationTrack> _track;
  Ref<Object> _bound;
  Pose _pose;
  std::vector<std::vector<Clip>> _layers;
  bool _revertsOnStop = false;
  bool _revertsOnDestroy = false;
};

}  // namespace

Ref<Playable> AnimationClip::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) { return graph->Add(); }

double AnimationClip::GetNaturalDuration() const {
  float end = 0;
  for (const Channel& channel : _channels) end = std::max(end, channel.Values.GetEndTime());
  // The longest channel counts: ends at 0.5 and 2 give 2. Where none ends after 0, the base class
  // decides.
  return end > 0 ? end : Base::GetNaturalDuration();
}

void AnimationClip::Read(const JsonValue& json, ContentReader& reader) {
  reader.ReadFields(*this, json, {"curves"});
  reader.Within("curves", [&] {
    for (const JsonValue::Entry& entry : json.At("curves").Entries()) {
      reader.Within(entry.Key, [&] {
        _channels.push_back({entry.Key, PropertyPath::Parse(entry.Key)});
        ReadContent(_channels.back().Values, entry.Value, reader);
      });
    }
  });
}

std::vector<const TrackAsset*> AnimationTrack::GetLayers() const {
  std::vector<const TrackAsset*> layers = {this};
  for (const Ref<TrackAsset>& layer : GetChildTracks()) {
    if (!layer->IsMuted()) layers.push_back(&*layer);
  }
  return layers;
}

Ref<Object> AnimationTrack::ReadBinding(const JsonValue& json, ContentReader& reader) const {
  const Ref<SceneObject> root = ReadReferenceTo<SceneObject>(json, reader).As<SceneObject>();
  for (const TrackAsset* layer : GetLayers()) {
    for (const Shared<TimelineClip>& clip : layer->GetClips()) {
      for (const AnimationClip::Channel& channel : clip->GetAsset().As<AnimationClip>()->GetChannels()) {
        reader.Within(channel.Name, [&] { AnimatedProperty(*root, channel.Path); });
      }
    }
  }
  return root;
}

Ref<Playable> AnimationTrack::CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  // Outputs get their objects only after the tree is built, so the mixer asks for its binding
  // here.
  return graph->Add<AnimationMixer>(this, graph->GetResolver()->GetGenericBinding(this), *graph);
}

REGISTER(AnimationClip)
REGISTER(AnimationTrack)

}  // namespace Engine
