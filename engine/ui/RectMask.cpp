/*
 * Gives renderers below active masks their clip in world units, and remembers them so that the
 * next pass can take it back.
 */
#include "engine/ui/RectMask.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Roster.h"
#include "engine/ui/CanvasContents.h"

namespace Engine {
namespace {

Roster<RectMask> maskRoster;
std::vector<Ref<Renderer>> maskedRenderers;

}  // namespace

RectMask::RectMask() { maskRoster.Join(this); }

ClipRect RectMask::GetClip() const {
  const RectTransform& rect = *GetRectTransform();
  // The scale may be negative in a mirrored object, but a fade width may not.
  const Vector2 softness = _softness * glm::abs(Vector2(rect.GetWorldScale()));
  return {rect.ToWorld(Inset(rect.GetRect(), _padding)), {softness, softness}};
}

void RectMask::ClipRenderers() {
  for (const Ref<Renderer>& renderer : std::exchange(maskedRenderers, {})) {
    if (renderer) renderer->SetClip(std::nullopt);
  }
  for (const Ref<RectMask>& mask : maskRoster.GetActive()) {
    for (const Ref<Renderer>& renderer : mask->GetComponentsInChildren<Renderer>()) {
      // Asked of the renderer's own surroundings, since it may lie below several masks.
      renderer->SetClip(Surroundings::Of(*renderer->GetOwner()).Clip);
      maskedRenderers.push_back(renderer);
    }
  }
}

REGISTER(RectMask)

}  // namespace Engine
