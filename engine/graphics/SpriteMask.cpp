#include "engine/graphics/SpriteMask.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Roster.h"

namespace Engine {
namespace {

Roster<SpriteMask> allSpriteMasks;

}  // namespace

SpriteMask::SpriteMask() { allSpriteMasks.Join(this); }

List<Ref<SpriteMask>> SpriteMask::GetAll() { return allSpriteMasks.GetActive(); }

void SpriteMask::Stamp(DrawList& list, StencilChange change) {
  GetMaterial()->SetBlendMode(BlendMode::Invisible);
  GetMaterial()->SetStencilChange(change);
  SpriteRenderer::Draw(list);
}

REGISTER(SpriteMask)

}  // namespace Engine
