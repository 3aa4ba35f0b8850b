// Animation on top of what an animator plays.

#include "engine/animation/Animator.h"
#include "engine/animation/AnimatorOverlay.h"
#include "engine/timeline/AnimationTrack.h"
#include "engine/timeline/ExposedReference.h"
#include "engine/timeline/PlayableGraph.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Tells the bound animator which clips of a track and of its layers play, until the timeline stops.
class AnimatorOverlayMixer : public Playable {
 public:
  AnimatorOverlayMixer(Ref<AnimationTrack> track, size_t firstAdditiveLayer)
      : _layers(track->GetLayers()), _firstAdditiveLayer(firstAdditiveLayer) {}

 private:
  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    if (bound.As<Animator>() != _animator) Clear();
    _animator = bound.As<Animator>();
    if (!_animator) return;

    if (!_overlay) _overlay = std::make_shared<AnimatorOverlay>();
    _overlay->Layers.resize(_layers.size());
    for (size_t i = 0; i < _layers.size(); ++i) FillLayer(i);
    _animator->ShowOverlay(_overlay);
  }

  void FillLayer(size_t index) {
    AnimatorOverlay::Layer& layer = _overlay->Layers[index];
    layer.IsAdditive = index >= _firstAdditiveLayer;
    layer.Clips.clear();

    const auto& clips = _layers[index]->GetClips();
    for (size_t i = 0; i < clips.size(); ++i) {
      const Playable& input = *GetInput(static_cast<int>(index))->GetInput(static_cast<int>(i));
      if (!input.IsActive()) continue;
      layer.Clips.push_back({clips[i]->GetAsset().As<AnimationClip>()->Resolve(*GetGraph()),
                             static_cast<float>(input.GetTime()), input.GetWeight()});
    }
  }

  void GraphStopped() override { Clear(); }
  void Destroyed() override { Clear(); }

  void Clear() {
    const std::shared_ptr<AnimatorOverlay> overlay = std::exchange(_overlay, nullptr);
    if (!overlay || !_animator) return;
    overlay->Layers.clear();
    _animator->ShowOverlay(overlay);
  }

  std::vector<const TrackAsset*> _layers;
  size_t _firstAdditiveLayer;
  Ref<Animator> _animator;
  std::shared_ptr<AnimatorOverlay> _overlay;
};

/// Its curves are offsets to the bound animator's pose, by the weights of their clips.
class AdditiveAnimationTrack : public AnimationTrack {
 public:
  Ref<Object> ReadBinding(const JsonValue& json, ContentReader& reader) const override {
    AnimationTrack::ReadBinding(json, reader);  // checks the curves
    return ReadReferenceTo<Animator>(json, reader);
  }

  Ref<Playable> CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) override {
    return graph->Add<AnimatorOverlayMixer>(this, 0);
  }

  FIELDS(AnimationTrack)
};

/// Its own clips replace what they drive of the pose; those of its further layers are offsets to that.
class LayeredAdditiveAnimationTrack : public AdditiveAnimationTrack {
 public:
  Ref<Playable> CreateLayerMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) override {
    return graph->Add<AnimatorOverlayMixer>(this, 1);
  }

  FIELDS(AdditiveAnimationTrack)
};

/// Stands for the clip that each director names, as "clip" unless it says otherwise.
class AnimationClipOverride : public AnimationClip {
 public:
  Ref<const AnimationClip> Resolve(const PlayableGraph& graph) const override {
    return overrideClip.Resolve(graph.GetResolver());
  }

  void Read(const JsonValue& json, ContentReader& reader) override {
    PlayableAsset::Read(json, reader);
    if (!json.Find("overrideClip")) ReadContent(overrideClip, JsonValue("clip"), reader);
  }

 private:
  ExposedReference<AnimationClip> overrideClip;

  FIELDS(AnimationClip, overrideClip)
};

REGISTER(AdditiveAnimationTrack)
REGISTER(LayeredAdditiveAnimationTrack)
REGISTER(AnimationClipOverride)

}  // namespace Corvane::World
