#pragma once

#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/timeline/ExposedReference.h"
#include "engine/timeline/TimelineClip.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A clip for a PlayableTrack: while it plays, a renderer is drawn once more with another material. The director says
/// which, as "renderer" and "material" unless the clip has other names.
class MaterialAppendAsset : public PlayableAsset {
 public:
  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject> owner) override;
  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  ExposedReference<Renderer> renderer;
  ExposedReference<Material> materialToAppend;

  FIELDS(PlayableAsset, renderer, materialToAppend)
};

}  // namespace Corvane::World
