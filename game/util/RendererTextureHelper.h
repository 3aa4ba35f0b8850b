#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Texture;
}

namespace Corvane::World {

/// Gives the renderer beside it a picture of its own, and leaves the shared material alone.
class RendererTextureHelper : public Component {
 public:
  /// None leaves the last picture showing.
  void SetMainTexture(Ref<Texture> texture);

 protected:
  void Created() override { PassMainTextureToRenderer(); }

 private:
  void PassMainTextureToRenderer();

  Ref<Texture> _mainTexture;

  FIELDS(Component, _mainTexture)
};

}  // namespace Corvane::World
