/*
 * Adds a material to a renderer while a clip plays, and takes it off when the clip pauses or is
 * destroyed. The asset resolves both references with the graph's resolver and hands them to the
 * behaviour, whose flag pairs each append with one removal.
 */
#include "game/media/materials/MaterialAppendAsset.h"

#include "engine/timeline/PlayableGraph.h"

namespace Corvane::World {
namespace {

class MaterialAppendBehaviour : public Playable {
 public:
  MaterialAppendBehaviour(Ref<Renderer> renderer, Ref<Material> material) : _renderer(renderer), _material(material) {}

 private:
  void Playing() override {
    // The flag is exchanged last, so with no renderer or no material it stays false and nothing is
    // removed later.
    if (_renderer && _material && !std::exchange(_initialized, true)) _renderer->AppendMaterial(_material);
  }
  void Paused() override { RevertChanges(); }
  void Destroyed() override { RevertChanges(); }

  void RevertChanges() {
    if (_renderer && std::exchange(_initialized, false)) _renderer->RemoveAppendedMaterial(_material);
  }

  Ref<Renderer> _renderer;
  Ref<Material> _material;
  bool _initialized = false;
};

}  // namespace

Ref<Playable> MaterialAppendAsset::CreatePlayable(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return graph->Add<MaterialAppendBehaviour>(renderer.Resolve(graph->GetResolver()),
                                             materialToAppend.Resolve(graph->GetResolver()));
}

void MaterialAppendAsset::Read(const JsonValue& json, ContentReader& reader) {
  Base::Read(json, reader);
  if (!json.Find("renderer")) ReadContent(renderer, JsonValue("renderer"), reader);
  // The fallback name is "material", unlike the key that is looked for.
  if (!json.Find("materialToAppend")) ReadContent(materialToAppend, JsonValue("material"), reader);
}

REGISTER(MaterialAppendAsset)

}  // namespace Corvane::World
