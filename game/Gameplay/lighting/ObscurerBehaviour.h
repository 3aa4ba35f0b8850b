#pragma once

#include "engine/math/Color.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Material;
class Renderer;
}  // namespace Engine

namespace Corvane::CustomRenderPipeline {
class ObscurerEffect;
}

namespace Corvane::World {

/// Covers a part of a place with a coloured layer, into which revealers draw their holes.
class ObscurerBehaviour : public PropTag {
 public:
  /// None before the prop is initialised, and after its despawn.
  const Shared<CustomRenderPipeline::ObscurerEffect>& GetEffect() const { return _obscurerEffect; }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { EndEffect(); }
  void Enabled() override { SetEffectEnabled(true); }
  void Disabled() override { SetEffectEnabled(false); }
  void Destroyed() override { EndEffect(); }
  void LateUpdate() override;

 private:
  void SetEffectEnabled(bool isEnabled);
  void EndEffect();

  Ref<Material> _obscurerMaterial;
  Ref<Renderer> _obscurerRenderer;  // one unit wide and high before it is scaled
  Color _obscurerColor = Color::Black;
  int _heightResolution = 128;

  Shared<CustomRenderPipeline::ObscurerEffect> _obscurerEffect;
  List<Ref<Renderer>> _revealerRenderers;

  FIELDS(PropTag, _obscurerMaterial, _obscurerRenderer, _obscurerColor, _heightResolution)
};

}  // namespace Corvane::World
