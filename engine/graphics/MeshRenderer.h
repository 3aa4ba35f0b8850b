#pragma once

#include "engine/graphics/Renderer.h"

namespace Engine {

class Mesh;

/// Draws a mesh. Its picture and colour are properties: "_MainTex" and "_Color".
class MeshRenderer : public Renderer {
 public:
  Ref<Mesh> GetMesh() const { return _mesh; }
  void SetMesh(Ref<Mesh> mesh) { _mesh = mesh; }

  Bounds GetBounds() const override;
  void Draw(DrawList& list) override;

 private:
  Ref<Mesh> _mesh;

  FIELDS(Renderer, _mesh)
};

}  // namespace Engine
