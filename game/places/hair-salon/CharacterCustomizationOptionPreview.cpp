#include "game/places/hair-salon/CharacterCustomizationOptionPreview.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/customization/CharacterOption.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

void CharacterCustomizationOptionPreview::Show(Ref<PropComponent> prop, Ref<CharacterOption> option, int colorIndex) {
  const PropTags& tags = prop->GetTags();
  for (const auto& order : _relativeRendererSortOrders) tags.RemoveRelativeRendererSortOrder(order);
  SetThumbnailData(prop->GetGameplaySession(), option->GetThumbnailData(), colorIndex, option->GetColorVariationSet());
  for (const auto& order : _relativeRendererSortOrders) tags.AddRelativeRendererSortOrder(order);
  prop->GetGameplaySession()->RequestSortingOrderUpdate();
}

void CharacterCustomizationOptionPreview::SetThumbnailData(Shared<GameplaySession> session, const ThumbnailData& data,
                                                           int colorIndex,
                                                           Ref<ColorVariationSet> spriteColorVariationSet) {
  constexpr int OrderOfFirstPart = 2;
  constexpr float PointsPerUnit = 100;

  for (const auto& order : _relativeRendererSortOrders) Destroy(order->GetOwner());
  _relativeRendererSortOrders.Clear();
  UnloadMaterial();

  const ReadOnlyList<ThumbnailPart> parts = data.GetParts();
  for (int i = 0; i < parts.Count(); ++i) {
    const Ref<Renderer> renderer = CreateRenderer(session, parts[i]);
    if (!renderer) continue;

    renderer->GetTransform()->SetLocalPosition(Vector3(parts[i].GetPosition() / PointsPerUnit, 0));
    renderer->GetTransform()->SetLocalEulerAngles({0, 0, parts[i].GetZRotation()});
    renderer->SetSharedMaterial(GetMaterial(parts[i], spriteColorVariationSet, colorIndex));

    const auto order = renderer->GetOwner()->AddComponent<RelativeRendererSortOrderComponent>();
    order->SetTargetRenderer(renderer);
    order->SetRelativeSortOrder(OrderOfFirstPart + i);
    order->SetFollowTarget(RenderFollowTarget::FrontFace);
    _relativeRendererSortOrders.Add(order);
  }
}

Ref<Renderer> CharacterCustomizationOptionPreview::CreateRenderer(Shared<GameplaySession> session,
                                                                  const ThumbnailPart& part) {
  if (part.GetSpriteReference().RuntimeKeyIsValid()) {
    const Ref<Sprite> sprite = session->GetAssetLoader()->Load<Sprite>(part.GetSpriteReference());
    const auto renderer = SceneObject::Create(sprite->GetName(), GetTransform())->AddComponent<SpriteRenderer>();
    renderer->SetSprite(sprite);
    return renderer;
  }
  if (!part.GetMeshReference().RuntimeKeyIsValid()) return nullptr;

  const Ref<Mesh> mesh = session->GetAssetLoader()->Load<Mesh>(part.GetMeshReference());
  if (_meshesToSkip.Contains(mesh)) return nullptr;
  const auto renderer = SceneObject::Create(mesh->GetName(), GetTransform())->AddComponent<MeshRenderer>();
  renderer->SetMesh(mesh);
  return renderer;
}

Ref<Material> CharacterCustomizationOptionPreview::GetMaterial(const ThumbnailPart& part,
                                                               Ref<ColorVariationSet> spriteSet, int colorIndex) {
  const Ref<CharacterSkinPart> skinPart = part.GetSkinPart();
  const bool isSprite = part.GetSpriteReference().RuntimeKeyIsValid();
  const Ref<ColorVariationSet> set = skinPart ? skinPart->GetColorVariationSet() : isSprite ? spriteSet : nullptr;
  if (!set || part.GetDisableRecoloring()) {
    return skinPart && skinPart->GetMaterial() ? skinPart->GetMaterial() : _unlitMaterial;
  }

  if (!_recolorableMaterial) {
    _recolorableMaterial = RecolorableMaterialUtils::CreateRecolorableMaterialInstance(
        _recolorableMaterialTemplate, set, ColorVariationUtils::ComputeVariationV(colorIndex, set->GetLookupTexture()));
  }
  return _recolorableMaterial;
}

void CharacterCustomizationOptionPreview::UnloadMaterial() {
  if (const auto material = std::exchange(_recolorableMaterial, nullptr)) material->Unload();
}

REGISTER(CharacterCustomizationOptionPreview)

}  // namespace Corvane::World
