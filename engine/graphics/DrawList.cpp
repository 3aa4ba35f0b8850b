#include "engine/graphics/DrawList.h"

#include <algorithm>
#include <ranges>

#include "engine/graphics/Texture.h"

namespace Engine {

void DrawList::Add(const Geometry& geometry, const Drawing& drawing) {
  const auto add = [&](const Drawing& one) {
    const DrawItem& item = _known.Make(geometry, one);
    if (!item.IsEmpty()) _items.push_back(item);
  };
  add(drawing);
  for (const Ref<Material>& look : drawing.FurtherLooks) {
    Drawing again = drawing;
    again.Look = look;
    add(again);
  }
}

void DrawList::Clear() {
  _items.clear();
  _known.EndPicture();
}

void DrawList::DropHidden() {
  std::vector<WorldRect> hiding;
  for (DrawItem& item : _items | std::views::reverse) {
    const bool isHidden = std::ranges::any_of(hiding, [&](const WorldRect& by) { return by.Contains(item.Place); });
    if (isHidden && !item.Mask) {
      item.Shape = nullptr;
    } else if (!item.Hides.IsEmpty()) {
      hiding.push_back(item.Hides);
    }
  }
  std::erase_if(_items, &DrawItem::IsEmpty);
}

bool DrawList::BringTextures(size_t mostBytes) const {
  const size_t sizeBefore = GpuTexture::GetTotalSize();
  for (const DrawItem& item : _items) {
    for (const Ref<Texture>& texture : item.State->Textures) {
      if (!texture) continue;
      if (GpuTexture::GetTotalSize() > sizeBefore + mostBytes) return false;
      texture->GetOnDevice();
    }
  }
  return true;
}

bool DrawList::UsesStencil() const {
  return std::ranges::any_of(_items, [](const DrawItem& item) { return !item.State->Stencil.IsIdle(); });
}

}  // namespace Engine
