#pragma once

#include "engine/scene/Component.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// Colours one renderer's grey picture by a variation of a set. It writes the renderer's block, never its material.
class RendererColorManipulationComponent : public Component {
 public:
  /// For a prop's colour events; only the variation counts.
  void ApplyColorData(const ColorPair&, Guid colorVariationGuid) { ApplyColorVariation(colorVariationGuid); }
  /// An unknown one shows the first row.
  void ApplyColorVariation(Guid colorVariationGuid);
  /// An index outside the set changes nothing.
  void ApplyColorVariationIndex(int index);

  // These three show nothing yet.
  void SetColorVariation(Guid colorVariationGuid) { _variation = colorVariationGuid; }
  void SetRenderer(Ref<Renderer> renderer) { _renderer = renderer; }
  void SetColorVariationSet(Ref<ColorVariationSet> colorVariationSet) { _colorVariationSet = colorVariationSet; }

 protected:
  void Created() override;

 private:
  void CommitDataToRenderer();
  void ApplyRow(int row);

  Ref<Renderer> _renderer;  // left out: the one on its own object
  Ref<ColorVariationSet> _colorVariationSet;
  SerializedGuid _variation;

  FIELDS(Component, _renderer, _colorVariationSet, _variation)
};

}  // namespace Corvane::World
