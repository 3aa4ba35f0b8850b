/*
 * Writes a clip's text into the bound label in the first frame processed after the clip starts,
 * then not again until Playing clears the flag.
 */
#include "game/media/timeline/tracks/TextValueTrack.h"

namespace Corvane::World {
namespace {

class TextValueBehaviour : public BehaviourOf<TextValueClip> {
  void Playing() override { _textSet = false; }

  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    // A frame without a bound object leaves the flag unset, so a later one still writes.
    if (_textSet || !bound) return;
    const Ref<Label> label = bound.As<Label>();
    if (!label) throw InvalidCastError();
    label->SetText(GetClip().GetText());
    _textSet = true;
  }

  bool _textSet = false;
};

}  // namespace

Ref<PlayableBehaviourBase> TextValueClip::CreateScriptPlayable(Ref<PlayableGraph> graph) {
  return graph->Add<TextValueBehaviour>();
}

REGISTER(TextValueClip)
REGISTER(TextValueTrack)

}  // namespace Corvane::World
