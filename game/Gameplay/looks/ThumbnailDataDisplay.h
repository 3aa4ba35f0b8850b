#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/rendering/RenderFollowTarget.h"
#include "game/data/props/ThumbnailData.h"

namespace Engine {
class Material;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class ColorVariationSet;
class ThumbnailPart;

/// Of the entry's metadata; an empty one when it has none.
ThumbnailData GetThumbnailData(Ref<PropCatalogEntry> entry);

/// Lays the pictures of a thumbnail on a prop, which sorts and lights them as its own.
class ThumbnailDataDisplay : public SharedObject {
 public:
  class Config : public Record {
    friend class ThumbnailDataDisplay;

    Ref<Material> _recolorableMaterialTemplate;
    Ref<Material> _unlitMaterial;
    Ref<Transform> _pivot;  // the parts hang below it
    RenderFollowTarget _partFollowTarget = RenderFollowTarget::FrontFace;

    FIELDS(Record, _recolorableMaterialTemplate, _unlitMaterial, _pivot, _partFollowTarget)
  };

  ThumbnailDataDisplay(Shared<GameplaySession> session, Ref<PropComponent> prop, Config config)
      : _gameplaySession(std::move(session)), _prop(prop), _config(std::move(config)) {}
  ~ThumbnailDataDisplay();

  /// In place of what it shows now. Without a set the parts keep their own colours.
  void Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);
  /// Recolours all parts at once.
  void SetColorData(Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);

 private:
  struct PartData {
    Ref<SceneObject> Object;
    Ref<SpriteRenderer> Renderer;
    Ref<RelativeRendererSortOrderComponent> SortOrder;
  };

  void RemoveParts();
  void AddPart(const ThumbnailPart& part, int relativeOrder, Ref<Material> material);

  Shared<GameplaySession> _gameplaySession;
  Ref<PropComponent> _prop;
  Config _config;
  std::vector<PartData> _parts;
  Ref<Material> _recolorableMaterial;  // its own, made on first need
};

/// A display on an object that is no part of the prop's template, such as an effect.
class ThumbnailDataDisplayComponent : public Component {
 public:
  void Initialize(Shared<GameplaySession> session, Ref<PropComponent> prop);
  void Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);

 private:
  ThumbnailDataDisplay::Config _config;

  Shared<ThumbnailDataDisplay> _display;

  FIELDS(Component, _config)
};

/// A prop's own display.
class ThumbnailDataDisplayTag : public PropTag {
 public:
  void Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);
  /// Nothing before the first Show.
  void SetColorData(Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex);

 private:
  ThumbnailDataDisplay::Config _config;

  Shared<ThumbnailDataDisplay> _display;

  FIELDS(PropTag, _config)
};

}  // namespace Corvane::World
