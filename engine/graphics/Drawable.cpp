#include "engine/graphics/Drawable.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/Roster.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

Roster<Drawable> drawableRoster;

}  // namespace

Drawable::Drawable() { drawableRoster.Join(this); }

bool Drawable::IsSeenBy(const Camera& camera) const {
  if (!camera.SeesLayer(GetOwner()->GetLayer())) return false;

  const std::optional<Bounds> bounds = FindBounds();
  return !bounds || camera.Sees(*bounds);
}

List<Ref<Drawable>> Drawable::GetAll() { return drawableRoster.GetActive(); }

REGISTER(Drawable, &Drawable::SetSortingOrder)

}  // namespace Engine
