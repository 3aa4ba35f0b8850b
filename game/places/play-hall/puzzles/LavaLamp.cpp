/*
 * Subscribes to two lists of states when created, and tints the particle renderers with the colour
 * of the list whose state is entered. Until one is entered, the materials keep the colour they
 * have.
 */
#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/states/StateComponent.h"

namespace Corvane::World {

/// Colours the particles of a lamp by its state.
class LavaLamp : public Component {
  void Created() override {
    ColorOnEntering(_onStates, _onParticlesColor);
    ColorOnEntering(_offStates, _offParticlesColor);
  }

  void ColorOnEntering(const List<Ref<StateComponent>>& states, Color color) {
    for (const Ref<StateComponent>& state : states) {
      // The colour is copied into the handler, while the renderers are read from the lamp on each
      // entry.
      _entered.push_back(state->OnEntered.Add(this, [this, color](Ref<StateComponent>) {
        for (const Ref<Renderer>& renderer : _vfxParticleRenderers)
          renderer->GetMaterial()->SetColor(BaseProperties::Tint, color);
      }));
    }
  }

  List<Ref<StateComponent>> _onStates;
  List<Ref<StateComponent>> _offStates;
  Color _offParticlesColor;
  Color _onParticlesColor;
  List<Ref<Renderer>> _vfxParticleRenderers;

  std::vector<Connection> _entered;

  FIELDS(Component, _onStates, _offStates, _offParticlesColor, _onParticlesColor, _vfxParticleRenderers)
};

REGISTER(LavaLamp)

}  // namespace Corvane::World
