#include "game/Gameplay/painting/LooseSticker.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/widgets/WorldButton.h"

namespace Corvane::World {

Vector2 LooseSticker::Show(Ref<Texture> picture, Vector2 size) {
  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  block.SetTexture(BaseProperties::MainTexture, picture);
  _stickerRenderer->SetPropertyBlock(std::move(block));

  const Vector2 outline = glm::max(_minSelectionOutlineSize, size + _selectionOutlinePadding);
  GetTransform()->SetLocalScale({size, 1});
  _selectionControls->SetLocalScale({1.0f / size, 1});
  _deleteButton->GetTransform()->SetLocalPosition({outline / 2.0f + _deleteButtonOffset, 0});
  _deleteClicked = _deleteButton->OnClicked.Add(this, [this] { OnDeleteButtonClicked.Raise(); });
  return outline;
}

Ref<Texture> LooseSticker::GetPicture() const {
  return _stickerRenderer->GetPropertyBlock().GetTexture(BaseProperties::MainTexture);
}

void LooseSticker::SetSelected(bool selected) { _selectionControls->GetOwner()->SetActive(selected); }

bool LooseSticker::IsPositionInsideSticker(Vector2 position) const {
  const Bounds bounds = _stickerRenderer->GetBounds();
  return bounds.Contains({position, bounds.Center.z});
}

void LooseSticker::SetMask(PropertyBlock& block, Ref<Texture> mask, const Matrix4& localToMask) {
  block.SetTexture("_MaskTex", mask);
  block.SetMatrix("_LocalToMaskUVMatrix", localToMask);
}

void LooseSticker::UpdateMask(Ref<Texture> mask, const Matrix4& localToMask) {
  PropertyBlock block = _stickerRenderer->GetPropertyBlock();
  SetMask(block, mask, localToMask);
  _stickerRenderer->SetPropertyBlock(std::move(block));
}

REGISTER(LooseSticker)

}  // namespace Corvane::World
