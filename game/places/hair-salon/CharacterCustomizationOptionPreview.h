#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Material;
class Mesh;
class Renderer;
}  // namespace Engine

namespace Corvane::World {

class CharacterOption;
class ColorVariationSet;
class ThumbnailData;
class ThumbnailPart;

/// Builds the thumbnail of an option in the world, below its own object.
class CharacterCustomizationOptionPreview : public Component {
 public:
  /// In place of the last, and drawn among the layers of that prop.
  void Show(Ref<PropComponent> prop, Ref<CharacterOption> option, int colorIndex);
  /// The set colours the sprites; a mesh has that of its skin part. All parts take the first one's.
  void SetThumbnailData(Shared<GameplaySession> session, const ThumbnailData& data, int colorIndex,
                        Ref<ColorVariationSet> spriteColorVariationSet = nullptr);
  /// One for each part that it shows.
  const ReadOnlyList<Ref<RelativeRendererSortOrderComponent>>& GetRelativeRendererSortOrders() const {
    return _relativeRendererSortOrders;
  }

 protected:
  void Destroyed() override { UnloadMaterial(); }

 private:
  /// None for a part that isn't shown.
  Ref<Renderer> CreateRenderer(Shared<GameplaySession> session, const ThumbnailPart& part);
  Ref<Material> GetMaterial(const ThumbnailPart& part, Ref<ColorVariationSet> spriteSet, int colorIndex);
  void UnloadMaterial();

  Ref<Material> _recolorableMaterialTemplate;
  Ref<Material> _unlitMaterial;
  List<Ref<Mesh>> _meshesToSkip;

  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrders;  // each on its part's object
  Ref<Material> _recolorableMaterial;

  FIELDS(Component, _recolorableMaterialTemplate, _unlitMaterial, _meshesToSkip)
};

}  // namespace Corvane::World
