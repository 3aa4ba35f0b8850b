/*
 * Runs the effect that draws an obscurer's layer, from the prop's initialisation until its despawn
 * or destruction. While the behaviour is enabled the effect is a render pass of the world camera,
 * and each late update gathers the revealers that overlap the layer and tints it by them.
 */
#include "game/Gameplay/lighting/ObscurerBehaviour.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/lighting/ObscurerEffect.h"
#include "game/Gameplay/lighting/RevealerBehaviour.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void ObscurerBehaviour::OnInit(Shared<SavedProp>) {
  const Vector3 size = _obscurerRenderer->GetBounds().GetSize();
  // Keeps the texels square: a layer of 3 by 2 units at a height of 128 gets a width of 192.
  const int width = TruncateToInt(size.x / size.y * static_cast<float>(_heightResolution));
  _obscurerEffect =
      MakeShared<CustomRenderPipeline::ObscurerEffect>(_obscurerMaterial, _obscurerRenderer, width, _heightResolution);
  _obscurerEffect->SetRevealers(_revealerRenderers);
  _obscurerEffect->UpdateObscurerColor(_obscurerColor);
  // Enabled does nothing while there is no effect, so the state is applied here.
  SetEffectEnabled(IsActiveAndEnabled());
}

void ObscurerBehaviour::SetEffectEnabled(bool isEnabled) {
  if (!_obscurerEffect) return;

  using Pass = CustomRenderPipeline::CustomRenderPass;
  if (_obscurerRenderer) _obscurerRenderer->SetEnabled(isEnabled);
  // Removing first keeps the pass from being added twice when it is enabled again.
  Pass::RemoveCustomRenderPass(_obscurerEffect);
  if (isEnabled) Pass::AddCustomRenderPass(GetGameplaySession()->GetWorldCamera(), _obscurerEffect);
}

void ObscurerBehaviour::EndEffect() {
  if (!_obscurerEffect) return;
  // Needs the effect still in its field, to take it out of the passes.
  SetEffectEnabled(false);
  // Emptying the field makes a second call, by Destroyed after OnDespawn, return early.
  std::exchange(_obscurerEffect, nullptr)->Dispose();
}

void ObscurerBehaviour::LateUpdate() {
  if (!_obscurerEffect) return;

  Bounds bounds = _obscurerRenderer->GetBounds();
  // Extra depth lets revealers slightly before or behind the flat layer overlap it.
  bounds.Extents.z += 1;

  Color color = _obscurerColor;
  _revealerRenderers.Clear();
  for (Ref<RevealerBehaviour> revealer : RevealerBehaviour::GetRevealers()) {
    if (!bounds.Intersects(revealer->GetRevealerRenderer()->GetBounds())) continue;
    _revealerRenderers.Add(revealer->GetRevealerRenderer());
    // Adds the colour but subtracts the alpha: a cover of 0.9 with a modifier of 0.2 is left at
    // 0.7.
    color = color + revealer->GetObscurerColorModifier() * Color(1, 1, 1, -1);
  }
  _obscurerEffect->UpdateObscurerColor(color);
}

REGISTER(ObscurerBehaviour)

}  // namespace Corvane::World
