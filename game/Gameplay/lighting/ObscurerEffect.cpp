/*
 * Paints an obscurer's layer into a texture that its renderer then shows. Before a camera that
 * sees the renderer draws, the tinted cover goes into a draw list, the visible revealers follow,
 * and the texture is repainted from that list. The texture and the material belong to the effect
 * until it is disposed of.
 */
#include "game/Gameplay/lighting/ObscurerEffect.h"

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Corvane::CustomRenderPipeline {

// The material is cloned, so that tinting one obscurer leaves others with the same material alone,
// and Dispose can unload it.
ObscurerEffect::ObscurerEffect(Ref<Material> obscurerMaterial, Ref<Renderer> obscurerRenderer, int xResolution,
                               int yResolution)
    : _obscurerTexture(RenderTexture::Create(xResolution, yResolution)),
      _obscurerMaterial(obscurerMaterial->Clone()),
      _obscurerRenderer(obscurerRenderer) {
  _mesh.AddQuad({-HalfSize, -HalfSize, 1, 1}, {0, 0, 1, 1});

  // In the block, for a sprite would go before the material's picture.
  PropertyBlock block = obscurerRenderer->GetPropertyBlock();
  // The block starts from the renderer's present one, which keeps its other properties.
  block.SetTexture(BaseProperties::MainTexture, _obscurerTexture);
  obscurerRenderer->SetPropertyBlock(std::move(block));
}

Color ObscurerEffect::GetObscurerColor() const { return _obscurerMaterial->GetColor(BaseProperties::Tint); }

void ObscurerEffect::UpdateObscurerColor(Color color) { _obscurerMaterial->SetColor(BaseProperties::Tint, color); }

void ObscurerEffect::OnPreRender(DrawList&, Ref<Camera> camera) {
  // When the layer is out of view the repaint is skipped, and the texture keeps its last picture.
  if (!camera->Sees(_obscurerRenderer->GetBounds())) return;

  const Ref<Transform> place = _obscurerRenderer->GetTransform();
  DrawList layer;
  // The cover has to come first, as the revealers draw their holes into it.
  layer.Add(_mesh, {.ToWorld = place->GetLocalToWorld(), .Look = _obscurerMaterial});
  for (Ref<Renderer> revealer : _revealers) {
    if (revealer && camera->Sees(revealer->GetBounds())) revealer->Draw(layer);
  }
  // Goes from world space to the renderer's own, then scales so that an edge at HalfSize lands on
  // 1. The layer thus fills the texture wherever it stands and however it is scaled.
  _obscurerTexture->Repaint(layer, MakeTransform({}, {}, Vector3(1 / HalfSize)) * place->GetWorldToLocal());
}

void ObscurerEffect::Dispose() {
  if (_obscurerTexture) _obscurerTexture->Unload();
  if (_obscurerMaterial) _obscurerMaterial->Unload();
}

}  // namespace Corvane::CustomRenderPipeline
