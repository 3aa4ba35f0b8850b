/*
 * Loads a prop's preview data in the background and lays it out as an outline and a row of image
 * slots. Initialize and Enabled both start LoadAsset, which cancels the load before it, shows the
 * loading look, waits for the data and hands it to Show. Show fills the slots in order through
 * ShowLayer.
 */
#include "game/screens/actions/previews/PropUiPreview.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/colors/Tinting.h"
#include "game/Gameplay/tweens/TransformTweenerComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/props/PropUIPreviewData.h"

namespace Corvane::World {

void PropUiPreview::Initialize(Shared<GameplaySession>, Ref<PropCatalogEntry> propCatalogEntry, float previewSize,
                               Shared<AssetLoadThrottler> throttler) {
  // LoadAsset reads the entry, and Show the size, so both are stored before the load starts.
  _propCatalogEntry = propCatalogEntry;
  _previewSize = previewSize;
  _assets->SetThrottler(throttler);
  LoadAsset();
}

void PropUiPreview::SetOutlineEnabled(bool outlineEnabled) { _outlineImage->GetOwner()->SetActive(outlineEnabled); }

void PropUiPreview::PlaySpawnAnimation() {
  // Read before the scale is zeroed, or the tween would have no size to grow to.
  const Vector3 scale = GetTransform()->GetLocalScale();
  GetTransform()->SetLocalScale(Vector3(0));
  _tweenerComponent->StartTween(TweenType::LocalScale, scale, 0, _spawnVfxDuration, _spawnCurveX, _spawnCurveY,
                                _spawnCurveZ);
}

Task<> PropUiPreview::LoadAsset() {
  // Also for an entry without data: the picture of the one before must not arrive later.
  _assets->Cancel();
  // There is no entry yet when the component is enabled before Initialize.
  if (!_propCatalogEntry || !_propCatalogEntry->GetUIPreviewDataReference().RuntimeKeyIsValid()) co_return;

  try {
    const std::stop_token token = _assets->Begin();
    ShowLoading();
    const Task<Ref<PropUIPreviewData>> loading =
        _assets->Load<PropUIPreviewData>(_propCatalogEntry->GetUIPreviewDataReference(), token);
    const Ref<PropUIPreviewData> data = co_await loading;
    Show(*data);
  } catch (const Error&) {
    // A missing picture is no reason to disturb a list of hundreds.
  }
}

void PropUiPreview::ShowLoading() {
  _loadingIndicator->SetActive(true);
  _outlineImage->SetEnabled(false);
  _outlineImage->SetTexture(nullptr);
  for (Ref<Image> slot : _svgImages) slot->GetOwner()->SetActive(false);
}

void PropUiPreview::Show(const PropUIPreviewData& data) {
  _outlineImage->SetTexture(data.GetSdfTexture());
  _outlineImage->SetEnabled(true);
  _outlineImage->GetRectTransform()->SetSize(Vector2(_previewSize));

  const ReadOnlyList<SpriteWithTransform> layers = data.GetSprites();
  // Runs over the slots, not the layers: with five slots and three layers, the last two lose their
  // sprites and stay switched off, as ShowLoading left them.
  for (int i = 0; i < _svgImages.Count(); ++i) {
    if (i < layers.Count()) {
      ShowLayer(_svgImages[i], layers[i]);
    } else {
      _svgImages[i]->SetSprite(nullptr);
    }
  }
  _loadingIndicator->SetActive(false);
}

void PropUiPreview::ShowLayer(Ref<Image> slot, const SpriteWithTransform& layer) const {
  const Ref<RectTransform> place = slot->GetRectTransform();
  slot->SetSprite(layer._sprite);
  // The anchored position says where the pivot lies, so the sprite's own pivot is set first.
  place->SetPivot(layer._sprite->GetPivot());
  // Offsets and sizes are fractions of the preview size: at 200, a relative size of 0.5 gives 100
  // units.
  place->SetAnchoredPosition(layer._relOffset * _previewSize);
  place->SetSize(layer._relSize * _previewSize);
  place->SetLocalRotation(FromEuler({0, 0, layer._rotation}));
  slot->SetMaterial(layer._isSvg ? _vectorUIMaterial : _defaultUIMaterial);
  // Set for layers without a colour too, so that a slot doesn't keep the tint of an earlier entry.
  slot->RequireComponent<ImageHelper>()->SetColor(layer._hasColor ? layer._color : Color::White);
  slot->GetOwner()->SetActive(true);
}

REGISTER(PropUiPreview)

}  // namespace Corvane::World
