/*
 * Tweens the colour of a UI graphic through a chain of clips. The mixer remembers the colour that
 * the graphic has when the mixer is made, starts each frame's chain from it, and puts it back on
 * revert.
 */
#include "game/media/timeline/tracks/GraphicColorTweenTrack.h"

#include "engine/math/Math.h"

namespace Corvane::World {
namespace {

class GraphicColorTweenMixerBehaviour : public MixerBehaviourBase {
 public:
  explicit GraphicColorTweenMixerBehaviour(Ref<Graphic> target) : _target(target) {
    if (target) _originalColor = target->GetColor();
  }

  void RevertChanges() override {
    if (_target) _target->SetColor(_originalColor);
  }

 private:
  void ProcessFrame(const FrameData&, Ref<Object>) override {
    if (!_target) return;

    Color color = _originalColor;
    for (int i = 0; i < GetInputCount(); ++i) {
      const auto& input = GetBehaviour<PlayableBehaviourBase>(i);
      // Each clip gets the colour that the one before has left. If the second of three is the
      // first with a weight, the first two are applied and the third is not.
      color = input.ClipReference.As<GraphicColorTweenClip>()->Evaluate(color, input.GetNormalizedTime());
      _target->SetColor(color);
      if (input.GetWeight() > 0) return;
    }
  }

  Ref<Graphic> _target;
  Color _originalColor;
};

}  // namespace

Color GraphicColorTweenClip::Evaluate(Color current, float time) const {
  const auto choose = [current](TweenSource source, Color value) {
    if (source == TweenSource::AbsoluteValue) return value;
    return source == TweenSource::CurrentValue ? current : Color::Clear;
  };
  // With the default curve, a time of 0.5 gives the colour halfway between both ends.
  return Lerp(choose(fromSource, fromValue), choose(toSource, toValue), interpolation.Evaluate(time));
}

void GraphicColorTweenClip::Read(const JsonValue& json, ContentReader& reader) {
  const auto readEnd = [&](std::string_view key, TweenSource& source, Color& value) {
    const JsonValue* color = json.Find(key);
    if (!color) return;
    source = TweenSource::AbsoluteValue;
    reader.Within(key, [&] { Engine::ReadContent(value, *color, reader); });
  };
  reader.ReadFields(*this, json, {"from", "to"});
  // Read after the fields, so a short form wins over a source and value given in the same content.
  // Without the key, both stay as they are.
  readEnd("from", fromSource, fromValue);
  readEnd("to", toSource, toValue);
}

Ref<Playable> GraphicColorTweenTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<GraphicColorTweenMixerBehaviour>(graph, FindBinding(graph).As<Graphic>());
}

REGISTER(GraphicColorTweenClip)
REGISTER(GraphicColorTweenTrack)

}  // namespace Corvane::World
