#include "engine/timeline/AnimationTrack.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/timeline/PlayableGraph.h"

namespace Engine {
namespace {

/// Blends all layers of one animation track, and writes each field once.
class AnimationMixer : public Playable {
 public:
  AnimationMixer(Ref<AnimationTrack> track, Ref<Object> bound, const PlayableGraph& graph) : _track(track) {
    Bind(bound, graph);
  }

 private:
  struct Field {
    AnimatedProperty Property;
    Vector4 Value;
    Vector4 Mask;    // the numbers that this frame drives
    Vector4 Change;  // by the active clips of one layer
  };

  struct BoundCurve {
    const Curve* Values;
    size_t FieldIndex;
    Vector4 Mask;
  };

  struct BoundClip {
    Shared<TimelineClip> Clip;
    std::vector<BoundCurve> Curves;
  };

  void GraphStarted() override {
    const Shared<IReferenceResolver> resolver = GetGraph()->GetResolver();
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
    for (Field& field : _fields) {
      field.Value = field.Property.GetOriginal();
      field.Mask = {};
    }
    for (size_t i = 0; i < _layers.size(); ++i) Blend(_layers[i], *GetInput(static_cast<int>(i)));

    // Switching an object runs its callbacks, which may lead back here or revert all fields.
    const PlayableGraph& graph = *GetGraph();
    const unsigned revision = graph.GetRevision();
    for (size_t i = 0; i < _fields.size() && graph.GetRevision() == revision; ++i) {
      _fields[i].Property.Write(_fields[i].Value, _fields[i].Mask);
    }
  }

  void Blend(const std::vector<BoundClip>& clips, const Playable& layer) {
    for (size_t i = 0; i < clips.size(); ++i) {
      const Playable& input = *layer.GetInput(static_cast<int>(i));
      const TimelineClip& clip = *clips[i].Clip;
      const bool isLeftBehind = !input.IsActive() && GetTime() >= clip.GetEnd();
      if (isLeftBehind ? !clip.LeavesItsEnd() : !input.IsActive()) continue;

      for (const BoundCurve& curve : clips[i].Curves) {
        Field& field = _fields[curve.FieldIndex];
        const Vector4 change = (curve.Values->Evaluate(static_cast<float>(input.GetTime())) - field.Value) * curve.Mask;
        isLeftBehind ? field.Value += change : field.Change += change * input.GetWeight();
        field.Mask = glm::max(field.Mask, curve.Mask);
      }
    }
    for (Field& field : _fields) field.Value += std::exchange(field.Change, {});
  }

  void Revert() {
    for (size_t i = 0; i < _fields.size(); ++i) _fields[i].Property.Write({}, {});
  }

  void Bind(Ref<Object> bound, const PlayableGraph& graph) {
    _bound = bound;
    _fields.clear();
    _layers.clear();
    const Ref<SceneElement> element = bound.As<SceneElement>();
    if (!element) return;

    for (const TrackAsset* layer : _track->GetLayers()) {
      std::vector<BoundClip>& clips = _layers.emplace_back();
      for (const Shared<TimelineClip>& clip : layer->GetClips()) {
        clips.push_back(BindClip(clip, *element->GetOwner(), graph));
      }
    }
  }

  BoundClip BindClip(const Shared<TimelineClip>& clip, const SceneObject& root, const PlayableGraph& graph) {
    BoundClip bound = {clip};
    const Ref<const AnimationClip> played = clip->GetAsset().As<AnimationClip>()->Resolve(graph);
    if (!played) return bound;
    for (const AnimationClip::Channel& channel : played->GetChannels()) {
      // The bake has checked what content binds. Of an object that code has bound, one curve may miss alone.
      Barrier([&] {
        const AnimatedProperty property(root, channel.Path);
        bound.Curves.push_back({&channel.Values, FindOrAdd(property), property.GetMask(channel.Path.Axis)});
      });
    }
    return bound;
  }

  size_t FindOrAdd(const AnimatedProperty& property) {
    for (size_t i = 0; i < _fields.size(); ++i) {
      if (_fields[i].Property.IsSameAs(property)) return i;
    }
    _fields.push_back({property});
    return _fields.size() - 1;
  }

  Ref<AnimationTrack> _track;
  Ref<Object> _bound;
  std::vector<Field> _fields;
  std::vector<std::vector<BoundClip>> _layers;
  bool _revertsOnStop = false;
  bool _revertsOnDestroy = false;
};

}  // namespace

Ref<Playable> AnimationClip::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) { return graph->Add(); }

double AnimationClip::GetNaturalDuration() const {
  float end = 0;
  for (const Channel& channel : _channels) end = std::max(end, channel.Values.GetEndTime());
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
  return graph->Add<AnimationMixer>(this, graph->GetResolver()->GetGenericBinding(this), *graph);
}

REGISTER(AnimationClip)
REGISTER(AnimationTrack)

}  // namespace Engine
