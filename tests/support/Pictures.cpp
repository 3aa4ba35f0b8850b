/*
 * Sets up cameras, textures and sprites for drawing tests and reads the results back as pixels. A
 * StillCamera draws into a texture of its own when asked, while ShadeAt captures the screen
 * through the main camera, so it needs one to exist, such as that of AddSmallCamera.
 */
#include "tests/support/Pictures.h"

#include "engine/device/Window.h"
#include "engine/graphics/Screen.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Testing {

using namespace Engine;

Ref<Camera> AddSmallCamera() {
  Window::SetSize(100, 100);
  Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  // The size is half the height: 10 units over 100 pixels make 10 pixels a unit.
  camera->SetOrthographicSize(5);
  return camera;
}

// The height is cut to whole pixels: 10 pixels a unit give 170 by 96, but 4 give 68 by 38 from
// 38.4.
StillCamera::StillCamera(int pixelsPerUnit)
    : _film(RenderTexture::Create(17 * pixelsPerUnit, static_cast<int>(9.6f * pixelsPerUnit))),
      _camera(SceneObject::Create("StillCamera")->AddComponent<Camera>()) {
  _camera->SetBackgroundColor(Color(0, 0, 0, 0));
  _camera->SetTargetTexture(_film);
  // Take renders by hand, so the camera needs no turn in the ordinary frames.
  _camera->SetEnabled(false);
}

Pixels StillCamera::Take() const {
  _camera->Render();
  return _film->ReadPixels();
}

// Pixel 0 reaches from 0 to 1, so its middle is at 0.5.
Vector2 StillCamera::ToWorld(int x, int y) const { return _camera->ScreenToWorldPoint(Vector2(x + 0.5f, y + 0.5f)); }

Ref<Texture> MakeTexture(std::initializer_list<std::initializer_list<Color>> rows) {
  // The first row sets the width, so there must be one, and the others must be at least as long.
  Pixels pixels(static_cast<int>(rows.begin()->size()), static_cast<int>(rows.size()));
  for (int y = 0; y < pixels.Height; ++y) {
    // Pixel rows count from the bottom: of two written rows, the first goes to y = 1.
    for (int x = 0; x < pixels.Width; ++x) pixels.Set(x, pixels.Height - 1 - y, rows.begin()[y].begin()[x]);
  }

  Ref<Texture> texture = Texture::Create(std::move(pixels));
  texture->SetIsSmooth(false);
  return texture;
}

Ref<Sprite> MakeSprite(Ref<Texture> texture, Vector4 border) {
  return Sprite::Create(texture, Rect::FromMinMax({}, texture->GetSize()), {0.5f, 0.5f}, 1, border);
}

Ref<SpriteRenderer> AddSprite(Ref<Sprite> sprite, Vector3 position) {
  Ref<SpriteRenderer> renderer = SceneObject::Create("Sprite")->AddComponent<SpriteRenderer>();
  renderer->SetSprite(sprite);
  renderer->GetTransform()->SetPosition(position);
  return renderer;
}

Ref<SpriteRenderer> AddSquare(Color color, Vector3 position) {
  // Shared by all squares, and made anew if the reference has become empty in the meantime.
  static Ref<Sprite> white;
  if (!white) white = MakeSprite(Texture::Create(Pixels::Filled(2, 2, Color::White)));

  Ref<SpriteRenderer> renderer = AddSprite(white, position);
  renderer->SetColor(color);
  return renderer;
}

std::string ReadRow(Ref<RenderTexture> texture, int y) {
  const Pixels pixels = texture->ReadPixels();
  std::string row;
  for (int x = 0; x < pixels.Width; ++x) row += pixels.Get(x, y).A > 0.5f ? '#' : '.';
  return row;
}

// Rounds down to the pixel that holds the point: with the small camera, (1, 0) is pixel (60, 50).
// Each call captures the screen again, and the point must be in view.
Shade ShadeAt(float x, float y) {
  const Vector2 pixel = Camera::GetMain()->WorldToScreenPoint(Vector2(x, y));
  return {Screen::Capture().Get(FloorToInt(pixel.x), FloorToInt(pixel.y))};
}

}  // namespace Testing
