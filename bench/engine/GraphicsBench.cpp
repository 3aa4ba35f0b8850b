/*
 * Times Screen::DrawNow on a scene that stays unchanged between draws. BuildLocation sets up a
 * camera, large background sprites and a grid of small rotated props, the props cut from a few
 * shared textures and the backgrounds each from their own. The benchmark draws once ahead of the
 * loop, so that work done only at the first draw stays out of the timing, then reports the draw
 * calls and resets the frame state.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Frame.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace GraphicsBench {

using namespace Engine;

constexpr int Layers = 4;
constexpr int Props = 300;
constexpr int PropPages = 4;
constexpr int NeighboursOfOnePage = 4;

/// Half transparent, so that every pixel is blended.
Ref<Texture> MakePage(int width, int height) {
  return Texture::Create(Pixels::Filled(width, height, {0.3f, 0.6f, 0.9f, 0.5f}));
}

void AddPicture(Ref<Sprite> sprite, Vector2 position, float degrees, int order) {
  const Ref<SpriteRenderer> renderer = SceneObject::Create("Picture")->AddComponent<SpriteRenderer>();
  renderer->SetSprite(sprite);
  renderer->SetSortingOrder(order);
  renderer->GetTransform()->SetPosition({position, 0});
  renderer->GetTransform()->SetEulerAngles({0, 0, degrees});
}

/// Props of one unit square, all in view, over layers that each fill the screen.
void BuildLocation() {
  SceneObject::Create("Camera")->AddComponent<Camera>();
  for (int layer = 0; layer < Layers; ++layer) {
    // The orders run from -4 to -1, so the backgrounds sort below prop 0.
    AddPicture(Sprite::Create(MakePage(1708, 960), {0, 0, 1708, 960}), {}, 0, layer - Layers);
  }

  List<Ref<Texture>> pages;
  for (int page = 0; page < PropPages; ++page) pages.Add(MakePage(2048, 2048));
  for (int prop = 0; prop < Props; ++prop) {
    const Vector2 cell(prop % 20, prop / 20);
    // Runs of four neighbours share a page: props 0 to 3 take page 0, 12 to 15 page 3, and 16
    // begins again with page 0. As the sorting order is the prop number, the texture changes after
    // every fourth prop.
    const Ref<Texture> page = pages[prop / NeighboursOfOnePage % PropPages];
    AddPicture(Sprite::Create(page, {cell.x * 100, cell.y * 100, 100, 100}),
               (cell - Vector2(9.5f, 7)) * Vector2(0.8f, 0.6f), prop % 5 * 3.0f, prop);
  }
}

void DrawThreeHundredSpritesOverFourLayers(benchmark::State& state) {
  BuildLocation();
  Screen::DrawNow();
  for (auto _ : state) Screen::DrawNow();
  state.counters["DrawCalls"] = Screen::GetDrawCallCount();
  Frame::Reset();
}
BENCHMARK(DrawThreeHundredSpritesOverFourLayers)->Unit(benchmark::kMillisecond)->UseRealTime()->MeasureProcessCPUTime();

}  // namespace GraphicsBench
