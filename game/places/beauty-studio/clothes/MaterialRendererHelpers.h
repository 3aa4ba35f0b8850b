#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

// They hand textures to the material of one renderer, which others share.

namespace Engine {
class Renderer;
class Texture;
}  // namespace Engine

namespace Corvane::World {

/// Shows a garment small: its shape, and the folds above it.
class DrawableItemMaterialThumbnailRendererHelper : public Component {
 public:
  void CommitDataToRenderer();

 protected:
  void Created() override { CommitDataToRenderer(); }

 private:
  Ref<Renderer> _renderer;
  Ref<Texture> _maskTexture;
  Ref<Texture> _overlayTexture;

  FIELDS(Component, _renderer, _maskTexture, _overlayTexture)
};

/// Shows a picture with a pattern in its colours, as a roller with what it paints.
class TintedSpriteLitMaterialRendererHelper : public Component {
 public:
  void SetTintTexture(Ref<Texture> texture);
  void CommitDataToRenderer();

 protected:
  void Created() override { CommitDataToRenderer(); }

 private:
  Ref<Renderer> _renderer;
  Ref<Texture> _mainTexture;          // left out, both are plain white
  float _mainTextureAspectRatio = 1;  // how often the pattern repeats across; it fits once from top to bottom
  Ref<Texture> _tintTexture;

  FIELDS(Component, _renderer, _mainTexture, _mainTextureAspectRatio, _tintTexture)
};

}  // namespace Corvane::World
