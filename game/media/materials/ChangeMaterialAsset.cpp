#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/timeline/ExposedReference.h"
#include "engine/timeline/PlayableGraph.h"
#include "engine/timeline/TimelineClip.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class ChangeMaterialBehaviour : public Playable {
 public:
  ChangeMaterialBehaviour(Ref<Renderer> target, Ref<Material> newMaterial)
      : _target(target), _newMaterial(newMaterial) {}

 private:
  void Playing() override {
    if (!_target || std::exchange(_initialized, true)) return;
    _ownMaterial = _target->ExchangeOwnMaterial(nullptr);
    _originalMaterial = _target->GetSharedMaterial();
    _target->SetSharedMaterial(_newMaterial);
  }
  void Paused() override { RevertChanges(); }
  void Destroyed() override { RevertChanges(); }

  void RevertChanges() {
    if (!std::exchange(_initialized, false)) return;
    if (_target) {
      _target->SetSharedMaterial(_originalMaterial);
      _target->ExchangeOwnMaterial(_ownMaterial);
    } else if (_ownMaterial) {
      _ownMaterial->Unload();
    }
  }

  Ref<Renderer> _target;
  Ref<Material> _newMaterial;
  Ref<Material> _originalMaterial;
  Ref<Material> _ownMaterial;  // the renderer's, if it had one; this clip's to end meanwhile
  bool _initialized = false;
};

/// A clip for a PlayableTrack: while it plays, a renderer is drawn with another material. The director says which, as
/// "target" and "newMaterial" unless the clip has other names.
class ChangeMaterialAsset : public PlayableAsset {
 public:
  Ref<Playable> CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) override {
    return graph->Add<ChangeMaterialBehaviour>(target.Resolve(graph->GetResolver()),
                                               newMaterial.Resolve(graph->GetResolver()));
  }

  void Read(const JsonValue& json, ContentReader& reader) override {
    Base::Read(json, reader);
    if (!json.Find("target")) ReadContent(target, JsonValue("target"), reader);
    if (!json.Find("newMaterial")) ReadContent(newMaterial, JsonValue("newMaterial"), reader);
  }

 private:
  ExposedReference<Renderer> target;
  ExposedReference<Material> newMaterial;

  FIELDS(PlayableAsset, target, newMaterial)
};

REGISTER(ChangeMaterialAsset)

}  // namespace Corvane::World
