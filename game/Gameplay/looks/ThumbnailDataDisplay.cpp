/*
 * Builds a thumbnail out of sprite objects below a pivot and enters each with the prop's sort
 * orders and lighting. Show clears the old parts, prepares the recolourable material if a part
 * needs it, adds the new parts and then asks for a new sorting. The recoloured parts share one
 * material, so SetColorData can change them later without building them again. The component and
 * the tag at the end wrap the same display and differ in how they come by it.
 */
#include "game/Gameplay/looks/ThumbnailDataDisplay.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/props/PropMetadataTag.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

ThumbnailData GetThumbnailData(Ref<PropCatalogEntry> entry) {
  Shared<ThumbnailDataTag> thumbnail;
  return entry->TryGetMetadataTag(thumbnail) ? thumbnail->GetThumbnailData() : ThumbnailData();
}

ThumbnailDataDisplay::~ThumbnailDataDisplay() {
  // The display made this material itself; the unlit one comes from the config and is left alone.
  if (_recolorableMaterial) _recolorableMaterial->Unload();
}

void ThumbnailDataDisplay::Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet,
                                int colorVariationIndex) {
  constexpr int OrderOfFirstPart = 2;

  _config._pivot->SetLocalScale({data.GetScale(), data.GetScale(), 1});
  // Comes before the loop, as AddPart appends to the same list that this empties.
  RemoveParts();

  const ReadOnlyList<ThumbnailPart> parts = data.GetParts();
  for (int i = 0; i < parts.Count(); ++i) {
    // A part without a valid sprite is skipped, but the others keep their places: if the second of
    // three is missing, the orders are 2 and 4.
    if (!parts[i].GetSpriteReference().RuntimeKeyIsValid()) continue;

    const bool isRecolored = colorVariationSet && !parts[i].GetDisableRecoloring();
    // Has to come before AddPart, since the first call creates the material that is passed there.
    if (isRecolored) SetColorData(colorVariationSet, colorVariationIndex);
    AddPart(parts[i], OrderOfFirstPart + i, isRecolored ? _recolorableMaterial : _config._unlitMaterial);
  }
  _gameplaySession->RequestSortingOrderUpdate();
}

void ThumbnailDataDisplay::SetColorData(Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex) {
  // The set is used without a check, so callers must pass one; Show does so only when it has a
  // set.
  const float v = ColorVariationUtils::ComputeVariationV(colorVariationIndex, colorVariationSet->GetLookupTexture());
  // The material is kept from one Show to the next and only gets new properties.
  if (!_recolorableMaterial) {
    _recolorableMaterial = RecolorableMaterialUtils::CreateRecolorableMaterialInstance(
        _config._recolorableMaterialTemplate, colorVariationSet, v);
  }
  // The set may be another than last time.
  RecolorableMaterialUtils::SetProperties(*_recolorableMaterial, colorVariationSet->GetLookupTexture(),
                                          colorVariationSet->GetGradientsTexture(), v);
}

void ThumbnailDataDisplay::RemoveParts() {
  // The exchange empties _parts first, so no entry is left that points to a destroyed object.
  for (const PartData& part : std::exchange(_parts, {})) {
    // Sort order and lighting let go of the part before its object is destroyed, undoing what
    // AddPart entered.
    _prop->GetTags().RemoveRelativeRendererSortOrder(part.SortOrder);
    if (const auto lighting = _prop->GetLightingBehaviour()) {
      lighting->GetLightingApplicator().RemoveRenderer(part.Renderer);
    }
    Destroy(part.Object);
  }
}

void ThumbnailDataDisplay::AddPart(const ThumbnailPart& part, int relativeOrder, Ref<Material> material) {
  // The sprite is needed at once, as its name becomes the object's name.
  const Ref<Sprite> sprite = _gameplaySession->GetAssetLoader()->Load<Sprite>(part.GetSpriteReference());
  const Ref<SceneObject> object = SceneObject::Create(sprite->GetName(), _config._pivot);
  object->GetTransform()->SetLocalPosition(Vector3(part.GetPosition(), 0));
  object->GetTransform()->SetLocalEulerAngles({0, 0, part.GetZRotation()});

  const auto renderer = object->AddComponent<SpriteRenderer>();
  renderer->SetSprite(sprite);
  // Set as shared, so that the recoloured parts stay tied to the one material that SetColorData
  // changes.
  renderer->SetSharedMaterial(material);

  const auto sortOrder = object->AddComponent<RelativeRendererSortOrderComponent>();
  sortOrder->SetTargetRenderer(renderer);
  sortOrder->SetRelativeSortOrder(relativeOrder);
  sortOrder->SetFollowTarget(_config._partFollowTarget);

  _prop->GetTags().AddRelativeRendererSortOrder(sortOrder);
  // Lighting is optional: a prop without it still gets the part and its sort order.
  if (const auto lighting = _prop->GetLightingBehaviour()) lighting->GetLightingApplicator().AddRenderer(renderer);
  _parts.push_back({object, renderer, sortOrder});
}

void ThumbnailDataDisplayComponent::Initialize(Shared<GameplaySession> session, Ref<PropComponent> prop) {
  // Has to run before Show, which uses _display without a check.
  _display = MakeShared<ThumbnailDataDisplay>(session, prop, _config);
}

void ThumbnailDataDisplayComponent::Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet,
                                         int colorVariationIndex) {
  _display->Show(data, colorVariationSet, colorVariationIndex);
}

void ThumbnailDataDisplayTag::Show(const ThumbnailData& data, Ref<ColorVariationSet> colorVariationSet,
                                   int colorVariationIndex) {
  // The tag takes session and prop from itself, so it needs no Initialize and makes its display on
  // the first Show.
  if (!_display) _display = MakeShared<ThumbnailDataDisplay>(GetGameplaySession(), GetProp(), _config);
  _display->Show(data, colorVariationSet, colorVariationIndex);
}

void ThumbnailDataDisplayTag::SetColorData(Ref<ColorVariationSet> colorVariationSet, int colorVariationIndex) {
  // Only parts shown with a set and open to recolouring change; the others have the unlit
  // material.
  if (_display) _display->SetColorData(colorVariationSet, colorVariationIndex);
}

REGISTER(ThumbnailDataDisplay::Config)
REGISTER(ThumbnailDataDisplayComponent)
REGISTER(ThumbnailDataDisplayTag)

}  // namespace Corvane::World
