/*
 * Lets a timeline clip switch the lighting of the bound object on or off. The clip hands its flag
 * to a playable, which finds the object's lighting element while it plays and places a request
 * with that element's applicator.
 */
#include "engine/scene/SceneObject.h"
#include "game/Gameplay/lighting/ILightingElement.h"
#include "game/Gameplay/lighting/LightingApplicator.h"
#include "game/media/timeline/tracks/TrackBases.h"

namespace Corvane::World {

class LightingReceiverBehaviour : public PlayableBehaviourBase {
 public:
  explicit LightingReceiverBehaviour(bool enableLighting) : _enableLighting(enableLighting) {}

 protected:
  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    // The bound object arrives with the frame, so the search happens here. It is kept once found,
    // and repeated on later frames while there is none.
    if (!_lightingElement) {
      _binding = bound.As<SceneObject>();
      _lightingElement = _binding ? _binding->GetComponent<ILightingElement>() : nullptr;
    }
    // The object is the requester, not the clip, so clips on the same object share one request.
    if (_lightingElement) _lightingElement->GetLightingApplicator().RequestLightingState(_binding, _enableLighting);
  }

 private:
  bool _enableLighting;
  Ref<SceneObject> _binding;
  Ref<ILightingElement> _lightingElement;
};

class LightingReceiverClip : public TimelineClipBase {
 protected:
  Ref<PlayableBehaviourBase> CreateScriptPlayable(Ref<PlayableGraph> graph) override {
    return graph->Add<LightingReceiverBehaviour>(_enableLighting);
  }

 private:
  bool _enableLighting = false;

  FIELDS(TimelineClipBase, _enableLighting)
};

/// Votes for or against the lighting of its object. The vote holds until another clip replaces it.
class LightingReceiverTrack : public TrackOf<SceneObject, LightingReceiverClip> {
  FIELDS(TrackAssetBase)
};

REGISTER(LightingReceiverClip)
REGISTER(LightingReceiverTrack)

}  // namespace Corvane::World
