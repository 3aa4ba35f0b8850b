#pragma once

#include "engine/core/Task.h"
#include "engine/math/Curve.h"
#include "game/screens/actions/previews/IPropUiPreview.h"
#include "game/screens/options/CellAssets.h"

namespace Engine {
class Image;
class Material;
class RawImage;
}  // namespace Engine

namespace Corvane::World {

class GameplaySession;
class PropCatalogEntry;
class PropUIPreviewData;
class TransformTweenerComponent;
struct SpriteWithTransform;

/// A prop as a flat picture: its outline, and its layers from the entry's preview data. It loads these in the
/// background whenever it is enabled; the last load wins, and one that fails leaves the loading look.
class PropUiPreview : public IPropUiPreview {
 public:
  /// The size is in units of the interface. The throttler may be none.
  void Initialize(Shared<GameplaySession> gameplaySession, Ref<PropCatalogEntry> propCatalogEntry, float previewSize,
                  Shared<AssetLoadThrottler> throttler);
  void SetOutlineEnabled(bool outlineEnabled);
  /// Pops up from nothing to the scale that it has now.
  void PlaySpawnAnimation();

 protected:
  void Enabled() override { LoadAsset(); }
  void Disabled() override { _assets->GiveUp(); }
  void Destroyed() override { _assets->Dispose(); }

 private:
  Task<> LoadAsset();
  void ShowLoading();
  void Show(const PropUIPreviewData& data);
  void ShowLayer(Ref<Image> slot, const SpriteWithTransform& layer) const;

  Ref<RawImage> _outlineImage;
  List<Ref<Image>> _svgImages;  // each with an ImageHelper; further layers aren't shown
  Ref<Material> _defaultUIMaterial;
  Ref<Material> _vectorUIMaterial;
  float _spawnVfxDuration = 0.38f;  // seconds
  Curve _spawnCurveX;
  Curve _spawnCurveY;
  Curve _spawnCurveZ;
  Ref<TransformTweenerComponent> _tweenerComponent;
  Ref<SceneObject> _loadingIndicator;

  const Shared<CellAssets> _assets = MakeShared<CellAssets>();
  Ref<PropCatalogEntry> _propCatalogEntry;
  float _previewSize = 0;

  FIELDS(IPropUiPreview, _outlineImage, _svgImages, _defaultUIMaterial, _vectorUIMaterial, _spawnVfxDuration,
         _spawnCurveX, _spawnCurveY, _spawnCurveZ, _tweenerComponent, _loadingIndicator)
};

}  // namespace Corvane::World
