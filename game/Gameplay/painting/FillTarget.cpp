#include "game/Gameplay/painting/FillTarget.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"

namespace Corvane::World {

void FillTarget(Ref<RenderTexture> target, Drawing drawing) {
  const Ref<Material> unlit = drawing.Look ? drawing.Look->Clone() : Material::Create();
  unlit->SetIsLit(false);
  drawing.Look = unlit;
  drawing.ToWorld = Matrix4(1);

  Geometry whole;
  whole.AddQuad({-1, -1, 2, 2}, {0, 0, 1, 1});
  DrawList list;
  list.Add(whole, drawing);
  target->Repaint(list, Matrix4(1));
  unlit->Unload();
}

}  // namespace Corvane::World
