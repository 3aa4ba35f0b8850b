#pragma once

#include "engine/graphics/Geometry.h"
#include "game/Gameplay/rendering/pipeline/CustomRenderPass.h"

namespace Engine {
class Material;
class Renderer;
}  // namespace Engine

namespace Corvane::CustomRenderPipeline {

/// Paints the layer that an obscurer's renderer shows: its colour first, then the revealers. The layer is the unit
/// square around the renderer's object.
class ObscurerEffect : public CustomRenderPass {
 public:
  ObscurerEffect(Ref<Material> obscurerMaterial, Ref<Renderer> obscurerRenderer, int xResolution, int yResolution);

  Ref<RenderTexture> GetTexture() const { return _obscurerTexture; }
  Color GetObscurerColor() const;
  void UpdateObscurerColor(Color color);
  void SetRevealers(List<Ref<Renderer>> revealers) { _revealers = revealers; }

  void OnPreRender(DrawList& list, Ref<Camera> camera) override;
  void Dispose() override;

 private:
  static constexpr float HalfSize = 0.5f;

  Geometry _mesh;
  Ref<RenderTexture> _obscurerTexture;
  Ref<Material> _obscurerMaterial;
  Ref<Renderer> _obscurerRenderer;
  List<Ref<Renderer>> _revealers;
};

}  // namespace Corvane::CustomRenderPipeline
