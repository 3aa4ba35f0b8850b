#pragma once

#include <initializer_list>

#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "tests/support/Test.h"

namespace Testing {

/// Makes the screen 100 by 100 pixels, and a camera that shows the world from (-5, -5) to (5, 5) on black.
Engine::Ref<Engine::Camera> AddSmallCamera();

/// Takes pictures of the 17 by 9.6 units round the world's middle, clear where nothing is.
class StillCamera {
 public:
  explicit StillCamera(int pixelsPerUnit);

  Engine::Pixels Take() const;
  /// The middle of a pixel.
  Engine::Vector2 ToWorld(int x, int y) const;

 private:
  Engine::Ref<Engine::RenderTexture> _film;
  Engine::Ref<Engine::Camera> _camera;
};

/// A texture with hard edges. The rows are written as they are seen, the top one first.
Engine::Ref<Engine::Texture> MakeTexture(std::initializer_list<std::initializer_list<Engine::Color>> rows);
/// All of the texture, one unit a pixel, with the pivot in the middle.
Engine::Ref<Engine::Sprite> MakeSprite(Engine::Ref<Engine::Texture> texture, Engine::Vector4 border = {});

Engine::Ref<Engine::SpriteRenderer> AddSprite(Engine::Ref<Engine::Sprite> sprite, Engine::Vector3 position = {});
/// A white sprite of 2 by 2 units, tinted.
Engine::Ref<Engine::SpriteRenderer> AddSquare(Engine::Color color, Engine::Vector3 position = {});

/// From left to right, a letter a pixel: '#' where there is paint.
std::string ReadRow(Engine::Ref<Engine::RenderTexture> texture, int y);

/// A colour that equals those which differ from it by rounding.
struct Shade {
  Engine::Color Value;

  bool operator==(const Engine::Color& other) const { return Engine::AreAlike(Value, other); }
};

/// Captures the screen, and tells what the main camera shows of a point of the world.
Shade ShadeAt(float x, float y);

}  // namespace Testing

template <>
struct doctest::StringMaker<Engine::Color> {
  static String convert(const Engine::Color& color) { return color.ToString().c_str(); }
};

template <>
struct doctest::StringMaker<Testing::Shade> {
  static String convert(const Testing::Shade& shade) { return shade.Value.ToString().c_str(); }
};
