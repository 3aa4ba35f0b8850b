#pragma once

#include "engine/ui/Label.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class TextValueClip : public TimelineClipBase {
 public:
  const Text& GetText() const { return _text; }

 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override;

 private:
  Text _text;

  FIELDS(TimelineClipBase, _text)
};

/// Writes into a label, once each time that a clip begins. It puts nothing back.
class TextValueTrack : public TrackOf<Label, TextValueClip> {
  FIELDS(TrackAssetBase)
};

}  // namespace Corvane::World
