/*
 * Draws the layers of a thumbnail, as UI images or as meshes, and colours those that may be
 * recoloured. Both kinds write the colour through ShowThumbnailColor into a cloned material, so
 * that one picture's colour does not reach another. A mesh part holds its clone itself and
 * rewrites it in UpdateMaterial; a sprite part only marks its image, and its modifier writes the
 * colour when asked for the material.
 */
#include "game/screens/creator/list/OptionThumbnailPart.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "engine/ui/Image.h"
#include "game/Gameplay/colors/RecolorableMaterialUtils.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationUiResources.h"
#include "game/screens/creator/list/OptionThumbnail.h"

namespace Corvane::World {
namespace {

// The set is used without a null test, so the thumbnail must be recolourable. The callers see to
// that through _materialInstance or IsRecolorable.
void ShowThumbnailColor(Ref<OptionThumbnail> thumbnail, Ref<Material> material) {
  Ref<ColorVariationSet> set;
  int index = 0;
  thumbnail->GetEffectiveColorVariationData(set, index);
  RecolorableMaterialUtils::SetProperties(*material, set->GetLookupTexture(), set->GetGradientsTexture(),
                                          ColorVariationUtils::ComputeVariationV(index, set->GetLookupTexture()));
}

}  // namespace

void SpriteOptionThumbnailPart::Initialize(Ref<OptionThumbnail> thumbnail, Ref<Sprite> sprite, bool recolorable,
                                           bool hasGradient, Vector2 position, Vector2 pivot, float zRotation) {
  _thumbnail = thumbnail;
  _sprite = sprite;
  _recolorable = recolorable && thumbnail->IsRecolorable();

  const Vector2 size = sprite->GetRect().GetSize();
  _rectTransform->SetPivot(pivot);
  _rectTransform->SetSizeDelta(size);
  _rectTransform->SetLocalRotation(AngleAxis(zRotation, {0, 0, 1}));
  // The anchored position is that of the pivot, so the pivot's distance from the centre is added.
  // With size 100 by 40, pivot (0, 0.5) and position (10, 0) it becomes (-40, 0), and the unturned
  // sprite is still centred on 10.
  _rectTransform->SetAnchoredPosition(position + (pivot - 0.5f) * size);

  _materialModifier->Initialize(this);
  _image->SetSprite(sprite);
  // Recolouring goes before the gradient: hasGradient counts only for a part that keeps its own
  // colours.
  if (_recolorable) {
    _image->SetMaterial(thumbnail->GetResources()->GetColorLookupUiMaterial());
  } else {
    _image->SetMaterial(hasGradient ? thumbnail->GetState()->GetCanvasUnlitGradientUiMaterial() : nullptr);
  }
}

void SpriteOptionThumbnailPart::UpdateMaterial() { _image->SetMaterialDirty(); }

void MeshOptionThumbnailPart::Initialize(Ref<OptionThumbnail> thumbnail, Ref<Mesh> mesh,
                                         Ref<CharacterSkinPart> skinPart, bool recolorable, Vector2 position,
                                         Vector2 pivot, float zRotation) {
  _thumbnail = thumbnail;

  const Vector3 centre(position + (pivot - 0.5f) * Vector2(mesh->GetBounds().GetSize()), 0);
  const Quaternion turn = AngleAxis(zRotation, {0, 0, 1});
  // Without a turn the last two terms cancel, which leaves the given position at depth 2.
  GetTransform()->SetLocalPosition(Vector3(position, 2) + centre - turn * centre);
  GetTransform()->SetLocalRotation(turn);
  _meshRenderer->SetMesh(mesh);

  const Ref<CharacterCustomizationUiResources> resources = thumbnail->GetResources();
  Ref<Material> material =
      skinPart && skinPart->GetMaterial() ? skinPart->GetMaterial() : resources->GetUnlitMaterial();
  if (recolorable && thumbnail->IsRecolorable()) {
    // Cloned because UpdateMaterial writes into it, while the material from the resources is
    // shared. Initialize is meant to run once on a freshly made part, as it clones each time.
    material = _materialInstance = resources->GetColorLookupMaterial()->Clone();
    UpdateMaterial();
  }
  _meshRenderer->SetSharedMaterial(material);
}

void MeshOptionThumbnailPart::UpdateMaterial() {
  if (_materialInstance) ShowThumbnailColor(_thumbnail, _materialInstance);
}

void MeshOptionThumbnailPart::Destroyed() {
  if (_materialInstance) _materialInstance->Unload();
}

Ref<Material> ColorLookupMaterialModifier::GetModifiedMaterial(Ref<Material> baseMaterial) {
  if (!_part || !_part->IsRecolorable()) return baseMaterial;
  // Cloned at the first request and reused afterwards; the colour is written anew at each request,
  // so marking the image dirty is enough to bring a change.
  if (!_material) _material = baseMaterial->Clone();
  ShowThumbnailColor(_part->GetThumbnail(), _material);
  return _material;
}

void ColorLookupMaterialModifier::Destroyed() {
  if (_material) _material->Unload();
}

REGISTER(OptionThumbnailPart)
REGISTER(SpriteOptionThumbnailPart)
REGISTER(MeshOptionThumbnailPart)
REGISTER(ColorLookupMaterialModifier)

}  // namespace Corvane::World
