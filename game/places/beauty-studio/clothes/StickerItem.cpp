/*
 * Places a loose sticker, masks it to the garment and stamps it into the garment's pieces.
 * Initialize must come first, as it notes the place to return to and registers the delete button's
 * sort order, which Despawn takes back. The mask for the loose picture and the one for the stamp
 * use the same matrix, so both are cut alike.
 */
#include "game/places/beauty-studio/clothes/StickerItem.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"

namespace Corvane::World {

void StickerItem::Initialize(Ref<PropComponent> prop, float pixelsPerUnit) {
  _firstPlace = GetTransform()->GetLocalPosition();
  const Ref<Texture> picture = _stickerDrawTool->GetDrawMaterial()->GetTexture(BaseProperties::MainTexture);
  // A picture 256 pixels wide at 128 pixels per unit is handed on as 2 units wide.
  _selectionOutlineRenderer->SetSize(Show(picture, Vector2(picture->GetSize()) / pixelsPerUnit));
  prop->GetTags().AddRelativeRendererSortOrder(_deleteButtonRelativeRendererSortOrderComponent);
}

void StickerItem::ReturnToFirstPlace() { GetTransform()->SetLocalPosition(_firstPlace); }

void StickerItem::Despawn(Ref<PropComponent> prop) {
  prop->GetTags().RemoveRelativeRendererSortOrder(_deleteButtonRelativeRendererSortOrderComponent);
  Destroy(GetOwner());
}

// Where it lies

bool StickerItem::OverlapsAnyDrawableItem(const ReadOnlyList<Ref<DrawableItem>>& items) const {
  const Bounds bounds = GetStickerRenderer()->GetBounds();
  // Tests the middle and the four corners of the bounds. With the middle at (2, 3) and extents of
  // (1, 0.5), the first corner is (1, 2.5).
  for (const Vector2& side : {Vector2(0, 0), Vector2(-1, -1), Vector2(1, -1), Vector2(1, 1), Vector2(-1, 1)}) {
    const Vector3 point = bounds.Center + bounds.Extents * Vector3(side, 0);
    for (Ref<DrawableItem> item : items) {
      if (item->GetPartType() != DrawableItem::ItemPart::Folded && item->IsPointInsideCollider(point)) return true;
    }
  }
  return false;
}

Matrix4 StickerItem::GetLocalToMask(Ref<DrawableItemGroup> group) const {
  const Rect covered = group->GetCompositeTexturesRect();
  // The shift acts before the scale: if the covered area starts at x = -2 and is 4 wide, x = 0
  // becomes (0 + 2) / 4 = 0.5.
  const Matrix4 toMask =
      glm::translate(glm::scale(Matrix4(1), {1 / covered.Width, 1 / covered.Height, 1}), {-covered.X, -covered.Y, 0});
  return toMask * group->GetTransform()->GetWorldToLocal() * GetTransform()->GetLocalToWorld();
}

void StickerItem::UpdateMask(Ref<DrawableItemGroup> group) {
  if (group && group->GetCompositingMask())
    LooseSticker::UpdateMask(group->GetCompositingMask(), GetLocalToMask(group));
}

void StickerItem::ApplyToDrawableItem(Ref<DrawableItem> item, Ref<DrawableItemGroup> group) {
  const Ref<Material> stamp = _stickerDrawTool->GetDrawMaterial();
  if (group->GetCompositingMask()) SetMask(*stamp, group->GetCompositingMask(), GetLocalToMask(group));
  const Ref<Transform> piece = item->GetTransform();
  const Vector2 stretch = group->GetTransform()->GetLocalScale() * piece->GetLocalScale();
  // Dividing makes up for the scale of group and piece: 100 pixels at a stretch of 2 are set as
  // 50.
  _stickerDrawTool->SetConfiguration(stamp, Vector2(GetPicture()->GetSize()) / stretch, _stickerDrawTool->GetSpacing());
  const Vector3 place = GetTransform()->GetPosition();
  // Start and end are the same place, so this is a stroke without length. The rotation is relative
  // to the piece.
  item->ApplyTool(_stickerDrawTool, place, place, GetTransform()->GetRotation() * glm::inverse(piece->GetRotation()),
                  Vector2(piece->GetWorldScale()) * _drawingMultiplier);
}

REGISTER(StickerItem)

}  // namespace Corvane::World
