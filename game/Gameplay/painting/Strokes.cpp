/*
 * Keeps one line per pointer and, within a line, one brush per surface, made at the first touch
 * and found again by linear search.
 */
#include "game/Gameplay/painting/Strokes.h"

#include "game/Gameplay/painting/TextureDrawTool.h"

namespace Corvane::World {

Stroke::Stroke(Shared<TextureDrawTool> tool, Vector3 worldPosition, Vector2 screenPosition)
    : WorldPosition(worldPosition), ScreenPosition(screenPosition), _tool(std::move(tool)) {}

Shared<TextureDrawTool> Stroke::GetBrushFor(Ref<Object> surface) {
  for (const Brush& brush : _brushes) {
    if (brush.Surface == surface) return brush.Tool;
  }
  // The tool's material goes in as the override, so the brush shares it and no copy is made.
  return _brushes.emplace_back(surface, _tool->Clone(_tool->GetDrawMaterial())).Tool;
}

Shared<Stroke> Strokes::Begin(int pointerId, Shared<TextureDrawTool> tool, Vector3 worldPosition,
                              Vector2 screenPosition) {
  // Removing the old entry first keeps ids unique, which Find relies on when it returns the first
  // match.
  End(pointerId);
  return _strokes.emplace_back(pointerId, MakeShared<Stroke>(std::move(tool), worldPosition, screenPosition)).Line;
}

Shared<Stroke> Strokes::Find(int pointerId) const {
  for (const Entry& entry : _strokes) {
    if (entry.PointerId == pointerId) return entry.Line;
  }
  return nullptr;
}

void Strokes::End(int pointerId) {
  std::erase_if(_strokes, [=](const Entry& entry) { return entry.PointerId == pointerId; });
}

}  // namespace Corvane::World
