#include "game/places/beauty-studio/clothes/DrawableItemGroup.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/painting/FillTarget.h"

namespace Corvane::World {

void DrawableItemGroup::Initialize() {
  for (Ref<DrawableItem> item : _drawableItems) item->Initialize();
  CreateCompositingMask();
  _foldedItem->SampleFromDrawableItem(_foldedSampleItem);  // so that the finished garment needn't wait for the shader
}

void DrawableItemGroup::Deinitialize() {
  for (Ref<DrawableItem> item : _drawableItems) {
    if (item) item->Deinitialize();
  }
  if (_compositingMask) _compositingMask->Unload();
}

void DrawableItemGroup::ClearAll() {
  for (Ref<DrawableItem> item : _drawableItems) item->Clear();
}

Pixels DrawableItemGroup::ReadPaint() const {
  std::vector<Pixels> pieces;
  Vector2Int size(0);
  for (Ref<DrawableItem> item : _drawableItems) {
    if (!item->GetPaint()) continue;
    pieces.push_back(item->GetPaint()->ReadPixels());
    size = {std::max(size.x, pieces.back().Width), size.y + pieces.back().Height};
  }

  Pixels all = Pixels::Filled(size.x, size.y, Color::White);
  auto row = all.Bytes.begin();
  for (const Pixels& piece : pieces) {
    for (int y = 0; y < piece.Height; ++y, row += 4 * all.Width) {
      std::copy_n(piece.Bytes.begin() + 4 * piece.Width * y, 4 * piece.Width, row);
    }
  }
  return all;
}

void DrawableItemGroup::ShowPaint(const Pixels& paint) {
  int top = 0;
  for (Ref<DrawableItem> item : _drawableItems) {
    Pixels piece(item->GetPaint()->GetWidth(), item->GetPaint()->GetHeight());
    if (piece.Width > paint.Width || top + piece.Height > paint.Height) return;  // that of another garment
    for (int y = 0; y < piece.Height; ++y, ++top) {
      std::copy_n(paint.Bytes.begin() + 4 * paint.Width * top, 4 * piece.Width,
                  piece.Bytes.begin() + 4 * piece.Width * y);
    }
    const Ref<Texture> picture = Texture::Create(std::move(piece));
    FillTarget(item->GetPaint(), {.Picture = picture});
    picture->Unload();
  }
}

List<Ref<DrawableItem>> DrawableItemGroup::GetPriorityDrawItemsFromPosition(Vector3 worldPoint) const {
  Ref<DrawableItem> front;
  const auto depth = [](Ref<DrawableItem> item) { return item->GetTransform()->GetSiblingIndex(); };
  for (Ref<DrawableItem> item : _drawableItems) {
    if (item->GetPartType() == DrawableItem::ItemPart::Folded || !item->IsPointInsideCollider(worldPoint)) continue;
    if (!front || depth(item) > depth(front)) front = item;
  }
  if (!front) return {};

  for (const DrawGroup& group : _drawGroups) {
    if (group._drawableItems.Contains(front)) return group._drawableItems;
  }
  return _drawableItems;
}

Task<std::vector<DrawnSkinPart>> DrawableItemGroup::GeneratePngDataForAllItemsAsync() {
  _foldedItem->SampleFromDrawableItem(_foldedSampleItem);
  const List<Ref<DrawableItem>> items = _drawableItems;
  std::vector<Task<std::string>> drawings;
  for (Ref<DrawableItem> item : items) drawings.push_back(item->GeneratePngDataAsync());

  std::vector<DrawnSkinPart> finished;
  for (int i = 0; i < items.Count(); ++i) {
    const Task<std::string> drawing = drawings[i];
    const std::string png = co_await drawing;
    if (!png.empty() && items[i]) finished.push_back({items[i], png});
  }
  co_return finished;
}

void DrawableItemGroup::CreateCompositingMask() {
  const Matrix4 toGroup = GetTransform()->GetWorldToLocal();
  DrawList list;
  const Ref<Material> plain = Material::Create();
  plain->SetIsLit(false);
  std::optional<Bounds> covered;
  for (Ref<DrawableItem> item : _drawableItems) {
    if (item->GetPartType() == DrawableItem::ItemPart::Folded) continue;
    Geometry quad;
    quad.AddQuad(item->GetRect(), {0, 0, 1, 1});
    const Matrix4 itemToGroup = toGroup * item->GetTransform()->GetLocalToWorld();
    const Bounds bounds = quad.GetBounds().Transformed(itemToGroup);
    if (!covered) covered = bounds;
    covered->Encapsulate(bounds);
    list.Add(quad, {.ToWorld = itemToGroup, .Picture = item->GetMask()->GetTexture(), .Look = plain});
  }
  if (!covered) return plain->Unload();

  _compositeTexturesRect = Rect::FromMinMax(covered->GetMin(), covered->GetMax());
  const Vector2 size = _compositeTexturesRect.GetSize(), middle = _compositeTexturesRect.GetCenter();
  const Vector2 pixels = glm::ceil(size * DrawableItem::PixelsPerUnit);
  _compositingMask = RenderTexture::Create(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
  _compositingMask->Repaint(
      list, glm::translate(glm::scale(Matrix4(1), {2.0f / size.x, 2.0f / size.y, 1}), {-middle.x, -middle.y, 0}));
  plain->Unload();
}

REGISTER(DrawableItemGroup::DrawGroup)
REGISTER(DrawableItemGroup)

}  // namespace Corvane::World
