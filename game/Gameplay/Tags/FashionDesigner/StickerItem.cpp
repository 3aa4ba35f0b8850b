/*
 * Keeps a sticker that can be moved about, selected, and stamped into a drawable item. Initialize
 * takes size and picture from the material of the draw tool, so what is seen and what is stamped
 * come from one source. The group's mask reaches both the same way: through SetMask, into the
 * renderer for UpdateMask and into the stamp for ApplyToDrawableItem. Despawn takes back the sort
 * order that Initialize gave to the prop, so both need the same prop.
 */
#include "game/Gameplay/Tags/FashionDesigner/StickerItem.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/widgets/WorldButton.h"

namespace Corvane::World {

namespace {
const PropertyId StickerPicture = "_MainTex", StickerMask = "_MaskTex", StickerToMask = "_LocalToMaskUVMatrix";
}

Vector2 StickerItem::GetPictureSize() const {
  return _stickerDrawTool->GetDrawMaterial()->GetTexture(StickerPicture)->GetSize();
}

void StickerItem::Initialize(Ref<PropComponent> prop, float pixelsPerUnit) {
  _firstPlace = GetTransform()->GetLocalPosition();
  // A picture of 200 by 100 pixels at 100 per unit is scaled to 2 by 1.
  const Vector2 size = GetPictureSize() / pixelsPerUnit;
  GetTransform()->SetLocalScale({size, 1});
  PlaceControls(size);
  _deleteClicked = _deleteButton->OnClicked.Add(this, [this] { OnDeleteButtonClicked.Raise(this); });
  prop->GetTags().AddRelativeRendererSortOrder(_deleteButtonRelativeRendererSortOrderComponent);

  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  block.SetTexture(StickerPicture, _stickerDrawTool->GetDrawMaterial()->GetTexture(StickerPicture));
  _stickerRenderer->SetPropertyBlock(std::move(block));
}

/// They are drawn unscaled.
void StickerItem::PlaceControls(Vector2 size) {
  // The minimum holds for each axis alone: a size of 2 by 0.5 with padding 0.2 and minimum 1 gives
  // 2.2 by 1.
  const Vector2 outline = glm::max(_minSelectionOutlineSize, size + _selectionOutlinePadding);
  // Cancels the sticker's scale, 2 by 1 becoming 0.5 by 1, so that outline and button keep their
  // measures at any picture size.
  _selectionControls->GetTransform()->SetLocalScale({1.0f / size, 1});
  _selectionOutlineRenderer->SetSize(outline);
  _deleteButton->GetTransform()->SetLocalPosition({outline / 2.0f + Vector2(0, _deleteButtonYOffset), 0});
}

void StickerItem::ReturnToFirstPlace() { GetTransform()->SetLocalPosition(_firstPlace); }

void StickerItem::SetSelected(bool selected) { _selectionControls->SetActive(selected); }

void StickerItem::Despawn(Ref<PropComponent> prop) {
  prop->GetTags().RemoveRelativeRendererSortOrder(_deleteButtonRelativeRendererSortOrderComponent);
  Destroy(GetOwner());
}

// Where it lies

bool StickerItem::IsPositionInsideSticker(Vector3 position) const {
  const Bounds bounds = _stickerRenderer->GetBounds();
  // The point takes the sticker's own depth, so x and y alone decide.
  return bounds.Contains({position.x, position.y, bounds.Center.z});
}

bool StickerItem::OverlapsAnyDrawableItem(const ReadOnlyList<Ref<DrawableItem>>& items) const {
  const Bounds bounds = _stickerRenderer->GetBounds();
  // The centre and the four corners of the bounds are tried; one of them on an item that isn't
  // folded is enough.
  for (const Vector2& side : {Vector2(0, 0), Vector2(-1, -1), Vector2(1, -1), Vector2(1, 1), Vector2(-1, 1)}) {
    const Vector3 point = bounds.Center + bounds.Extents * Vector3(side, 0);
    for (Ref<DrawableItem> item : items) {
      if (item->GetPartType() != DrawableItem::ItemPart::Folded && item->IsPointInsideCollider(point)) return true;
    }
  }
  return false;
}

void StickerItem::UpdateMask(Ref<DrawableItemGroup> group) {
  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  SetMask(block, group);
  _stickerRenderer->SetPropertyBlock(std::move(block));
}

void StickerItem::SetMask(PropertyBlock& block, Ref<DrawableItemGroup> group) const {
  if (!group || !group->GetCompositingMask()) return;
  const Rect covered = group->GetCompositeTexturesRect();
  // The shift acts on a point before the scale does. For a rectangle at X 2 with a width of 4, x =
  // 4 becomes (4 - 2) / 4 = 0.5.
  const Matrix4 toMask =
      glm::translate(glm::scale(Matrix4(1), {1 / covered.Width, 1 / covered.Height, 1}), {-covered.X, -covered.Y, 0});
  block.SetTexture(StickerMask, group->GetCompositingMask());
  // Read from the right: from the sticker to the world, into the group, then onto the mask.
  block.SetMatrix(StickerToMask, toMask * group->GetTransform()->GetWorldToLocal() * GetTransform()->GetLocalToWorld());
}

void StickerItem::ApplyToDrawableItem(Ref<DrawableItem> item, Ref<DrawableItemGroup> group) {
  const Ref<Material> stamp = _stickerDrawTool->GetDrawMaterial();
  SetMask(*stamp, group);
  const Ref<Transform> piece = item->GetTransform();
  // The item's scale will stretch the stamp, so the size is divided by it first: 100 pixels at a
  // scale of 2 are stamped as 50.
  const Vector2 stretch = group->GetTransform()->GetLocalScale() * piece->GetLocalScale();
  _stickerDrawTool->SetConfiguration(stamp, GetPictureSize() / stretch, _stickerDrawTool->GetSpacing());
  const Vector3 place = GetTransform()->GetPosition();
  // Start and end are the same place, a stroke of no length. The piece's turn is taken out of the
  // sticker's: 30 degrees on a piece turned by 10 leaves 20.
  item->ApplyTool(_stickerDrawTool, place, place, GetTransform()->GetRotation() * glm::inverse(piece->GetRotation()),
                  Vector2(piece->GetWorldScale()) * _drawingMultiplier);
}

REGISTER(StickerItem)

}  // namespace Corvane::World
