/*
 * Draws the parts of a character's skin, one mesh renderer to each part component. Equipping a
 * part loads its mesh and texture, gives them to the renderer with the part's material, records
 * what is worn and raises OnMaterialChanged. Colours are a separate step that must follow the
 * equip, since they go to the part worn at that time. The owning skin component collects the part
 * components and hides certain meshes according to the scale of their parent.
 */
#include "game/Gameplay/characters/customization/CharacterSkinComponent.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"
#include "game/Gameplay/colors/RendererColorManipulationComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/customization/ICharacterOption.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

Ref<MeshRenderer> CharacterSkinPartComponent::GetMeshRenderer() const {
  return _meshRenderer ? _meshRenderer : RequireComponent<MeshRenderer>();
}

Bounds CharacterSkinPartComponent::GetDrawnBounds() const {
  const Ref<MeshRenderer> renderer = GetMeshRenderer();
  // An empty component has no canvas to measure, so the renderer's own bounds are used.
  if (!renderer->GetMesh()) return renderer->GetBounds();
  return GetDrawnPart(renderer->GetMesh(), _texture).Transformed(renderer->GetTransform()->GetLocalToWorld());
}

Bounds CharacterSkinPartComponent::GetDrawnPart(Ref<Mesh> mesh, Ref<Texture> texture) {
  const Bounds& canvas = mesh->GetBounds();
  // Without a page the texture isn't treated as packed, and the whole mesh counts as drawn.
  if (!texture || !texture->GetPage()) return canvas;

  // Scales pixels to mesh units, taking the mesh to span the full texture. A 2 by 4 mesh with a
  // 200 by 400 texture has 0.01 units per pixel; if its minimum is (-1, -1), a packed part from
  // (50, 100) to (150, 300) gives (-0.5, 0) to (0.5, 2). The zero for z leaves the box flat at the
  // canvas's minimum z.
  const Vector3 unitsPerPixel(Vector2(canvas.GetSize()) / Vector2(texture->GetSize()), 0);
  const Rect& drawn = texture->GetPackedPart();
  return Bounds::FromMinMax(canvas.GetMin() + Vector3(drawn.GetMin(), 0) * unitsPerPixel,
                            canvas.GetMin() + Vector3(drawn.GetMax(), 0) * unitsPerPixel);
}

void CharacterSkinPartComponent::EquipSkinPart(Shared<GameplaySession> gameplaySession,
                                               Ref<ICharacterSkinPart> skinPart,
                                               Ref<ICharacterSkinPartOption> skinPartOption) {
  Ref<Mesh> mesh;
  Ref<Texture> texture;
  // With no part, mesh and texture stay none, and the call below empties the component.
  if (skinPart) skinPart->GetSkinPartRendererData(gameplaySession->GetAssetLoader(), mesh, texture, _showsCloseUp);
  EquipSkinPart(skinPart, mesh, texture, skinPartOption);
}

void CharacterSkinPartComponent::EquipSkinPart(Ref<ICharacterSkinPart> skinPart, Ref<Mesh> mesh, Ref<Texture> texture,
                                               Ref<ICharacterSkinPartOption> skinPartOption) {
  const Ref<MeshRenderer> renderer = GetMeshRenderer();
  const Ref<Material> material = skinPart ? skinPart->GetMaterial() : nullptr;
  renderer->SetMesh(mesh);
  renderer->SetSharedMaterial(material);
  // The renderer owns this copy, and gives it up at the next equip.
  if (material && texture) renderer->GetMaterial()->SetTexture(BaseProperties::MainTexture, texture);

  // A part with colours of its own must not be seen through the palette of the last one.
  if (_rendererColorManipulationComponent && skinPart && !skinPart->GetRecolorable()) {
    // The block is read, changed and written back, so its other properties are kept.
    PropertyBlock block = renderer->GetPropertyBlock();
    block.SetTexture(ColorLookupConstants::ShaderProperties::LookupTextureId, nullptr);
    renderer->SetPropertyBlock(std::move(block));
  }

  _skinPart = skinPart;
  _texture = texture;
  _skinPartOption = skinPartOption;
  // Raised after the fields are set, so that listeners find the new part and option on the
  // component.
  OnMaterialChanged.Raise(this);
}

void CharacterSkinPartComponent::SetColorVariationData(Ref<ColorVariationSet> colorVariationSet,
                                                       int colorVariationIndex) {
  if (!_skinPart) throw ArgumentError("No skin part is equipped on " + GetName());
  // A part with fixed colours, or a missing set, is passed over silently, whereas an empty
  // component is an error.
  if (!_skinPart->GetRecolorable() || !colorVariationSet) return;

  // Added on the first recolouring and then reused for later parts; parts that are never
  // recoloured do without it.
  if (!_rendererColorManipulationComponent) {
    _rendererColorManipulationComponent = GetOwner()->AddComponent<RendererColorManipulationComponent>();
    _rendererColorManipulationComponent->SetRenderer(GetMeshRenderer());
  }
  // The set goes in before the index, which picks a variation from it.
  _rendererColorManipulationComponent->SetColorVariationSet(colorVariationSet);
  _rendererColorManipulationComponent->ApplyColorVariationIndex(colorVariationIndex);
}

void CharacterSkinComponent::Created() {
  // A list that is already filled is kept. Otherwise inactive children are searched too, so parts
  // that start hidden are found.
  if (_skinPartComponents.IsEmpty())
    _skinPartComponents = GetComponentsInChildren<CharacterSkinPartComponent>(Inactive::Include);
  if (!_showsCloseUps) return;
  for (Ref<CharacterSkinPartComponent> component : _skinPartComponents) component->SetShowsCloseUp(true);
}

void CharacterSkinComponent::LateUpdate() {
  constexpr float nearlyNothing = 0.01f;
  for (Ref<MeshRenderer> renderer : _meshesToHideWithNegativeScaleBones) {
    const Vector3 scale = renderer->GetTransform()->GetParent()->GetLocalScale();
    // All three axes must exceed the limit: (1, 0.005, 1) hides the mesh, and so does a mirrored
    // (-1, 1, 1). Only the direct parent's local scale counts, not that of bones further up.
    const bool isShown = scale.x > nearlyNothing && scale.y > nearlyNothing && scale.z > nearlyNothing;
    if (isShown != renderer->IsEnabled()) renderer->SetEnabled(isShown);
  }
}

REGISTER(CharacterSkinPartComponent)
REGISTER(CharacterSkinComponent)

}  // namespace Corvane::World
