#pragma once

#include "engine/graphics/PropertyId.h"
#include "game/Gameplay/lighting/TimeOfDayBehaviour.h"

namespace Engine {
class Sprite;
class Texture;
}  // namespace Engine

namespace Corvane::World {

struct SwapShaderConstants {
  static inline const PropertyId MainTextureId = "_MainTex";
  static inline const PropertyId SecondaryTextureId = "_SecondaryTex";
  static inline const PropertyId FadeSwapId = "_FadeSwap";
};

/// Cross-fades a renderer from its day picture, A, to its night picture, B.
class TextureSwapHandlerBase : public TimeOfDayBehaviour {
 public:
  virtual Ref<Texture> GetTextureA() const = 0;
  Ref<Texture> GetTextureB() const;
  void SetSwapValue(float value);

 protected:
  void Created() override { SetupTextures(); }
  void HandleLightInterpolationChanged(float lightTime) override { SetSwapValue(lightTime); }
  void SetupTextures();

  Ref<Renderer> _renderer;
  Ref<Texture> _textureB;
  Ref<Sprite> _spriteB;   // goes before the texture: for a picture that shares a page
  bool _inverted = true;  // without it B shows at 1

  FIELDS(TimeOfDayBehaviour, _renderer, _textureB, _spriteB, _inverted)
};

class MainTextureSwapHandler : public TextureSwapHandlerBase {
 public:
  Ref<Texture> GetTextureA() const override { return _textureA; }

 private:
  Ref<Texture> _textureA;

  FIELDS(TextureSwapHandlerBase, _textureA)
};

/// Its day picture is the renderer's sprite.
class SpriteSwapHandler : public TextureSwapHandlerBase {
 public:
  Ref<SpriteRenderer> GetSpriteRenderer() const;
  Ref<Texture> GetTextureA() const override;
  /// None leaves that picture as it is.
  void SetSprites(Ref<Sprite> spriteA, Ref<Sprite> spriteB);

  FIELDS(TextureSwapHandlerBase)
};

}  // namespace Corvane::World
