#include "game/screens/facepaint/FacePaintStickerItem.h"

#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/widgets/WorldButton.h"

namespace Corvane::World {

void FacePaintStickerItem::Initialize(Ref<Texture> texture, Vector2 worldSize, int sortingOrder) {
  constexpr float smallestSize = 0.001f;
  const Vector2 size = glm::max(worldSize, Vector2(smallestSize));

  _stickerTexture = texture;
  GetTransform()->SetLocalScale({size, 1});
  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, texture);
  _stickerRenderer->SetPropertyBlock(std::move(block));
  _stickerRenderer->SetSortingOrder(sortingOrder);
  PlaceControls(size);
  _deleteClicked = _deleteButton->OnClicked.Add(this, [this] { OnDeleteButtonClicked.Raise(this); });
}

void FacePaintStickerItem::PlaceControls(Vector2 size) {
  const Vector2 outline = size + _selectionOutlinePadding;
  _selectionControls->SetLocalScale({1.0f / size, 1});
  _moveAxisXSpriteRenderer->SetSize({outline.x, _selectionOutlineSize});
  _moveAxisYSpriteRenderer->SetSize({_selectionOutlineSize, outline.y});
  _deleteButton->GetTransform()->SetLocalPosition({outline / 2.0f + _deleteButtonOffset, 0});
}

bool FacePaintStickerItem::IsPositionInsideSticker(Vector2 position) const {
  const Bounds bounds = _stickerRenderer->GetBounds();
  return bounds.Contains({position, bounds.Center.z});
}

void FacePaintStickerItem::UpdateMask(Ref<Texture> maskTexture, const Matrix4& localToMaskUvMatrix) {
  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  block.SetTexture("_MaskTex", maskTexture);
  block.SetMatrix("_LocalToMaskUVMatrix", localToMaskUvMatrix);
  _stickerRenderer->SetPropertyBlock(std::move(block));
}

REGISTER(FacePaintStickerItem)

}  // namespace Corvane::World
