/*
 * Checks what the shaders make of their inputs by drawing a sprite or square and comparing colours
 * at a few points. Values reach a shader from the globals, the material and the renderer's
 * property block, and most tests change one of these between two looks at the same scene. The
 * tests that count on time advance the clock frame by frame with Step.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/ShaderCollection.h"
#include "engine/scene/Transform.h"
#include "tests/support/Pictures.h"

using namespace Engine;
using namespace Testing;

TEST("Each blend mode meets the background in its way") {
  // Half-transparent red meets a grey of 0.4. Over mixes halves, 0.5 + 0.2 = 0.7; Add keeps the
  // whole background, 0.4 + 0.5 = 0.9; Multiply leaves red alone and halves the rest; Erase halves
  // the background; Replace leaves only red times its alpha.
  const std::pair<BlendMode, Color> cases[] = {
      {BlendMode::Over, {0.7f, 0.2f, 0.2f}},     {BlendMode::Add, {0.9f, 0.4f, 0.4f}},
      {BlendMode::Multiply, {0.4f, 0.2f, 0.2f}}, {BlendMode::Erase, {0.2f, 0.2f, 0.2f}},
      {BlendMode::Replace, {0.5f, 0, 0}},        {BlendMode::Invisible, {0.4f, 0.4f, 0.4f}}};
  AddSmallCamera()->SetBackgroundColor({0.4f, 0.4f, 0.4f});
  const Ref<Material> material = AddSquare(Color::Red.WithAlpha(0.5f))->GetMaterial();
  for (const auto& [mode, expected] : cases) {
    material->SetBlendMode(mode);
    CHECK(ShadeAt(0, 0) == expected);
  }
}

TEST("A palette row recolours the four greys and keeps transparency") {
  AddSmallCamera();
  const auto grey = [](int byte, int alpha = 255) { return Color::FromBytes(byte, byte, byte, alpha); };
  // Each grey lies in the middle of a quarter of the 256 values, as 0x60 = 96 does between 64 and
  // 128, and the quarter picks the palette column. The third is half transparent, so its white
  // looks grey over black.
  const Ref<Material> material =
      AddSprite(MakeSprite(MakeTexture({{grey(0x20), grey(0x60), grey(0xA0, 128), grey(0xE0)}})))->GetMaterial();
  material->SetTexture(BaseProperties::Palette, MakeTexture({{Color::Cyan, Color::Cyan, Color::Cyan, Color::Yellow},
                                                             {Color::Red, Color::Green, Color::White, Color::Blue}}));
  // Rows count from the bottom: 0.25 is the middle of the lower of two rows, 0.75 of the upper.
  material->SetFloat(BaseProperties::PaletteRow, 0.25f);
  CHECK(ShadeAt(-1.5f, 0) == Color::Red);
  CHECK(ShadeAt(-0.5f, 0) == Color::Green);
  CHECK(ShadeAt(0.5f, 0) == Color::Gray);
  CHECK(ShadeAt(1.5f, 0) == Color::Blue);

  material->SetFloat(BaseProperties::PaletteRow, 0.75f);
  CHECK(ShadeAt(1.5f, 0) == Color::Yellow);
}

TEST("A second picture fades in over the first, and a block's picture replaces it, wherever they lie on their pages") {
  AddSmallCamera();
  const Ref<Texture> page = MakeTexture({{Color::Red, Color::Green, Color::Blue, Color::White}});
  const Ref<SpriteRenderer> renderer = AddSprite(Sprite::Create(page, {2, 0, 2, 1}, {0.5f, 0.5f}, 1));

  PropertyBlock block;
  // Each picture is read by its own rectangle on the page: a quarter of red over blue gives {0.25,
  // 0, 0.75}.
  block.SetSprite(BaseProperties::SecondTexture, Sprite::Create(page, {0, 0, 2, 1}));
  block.SetFloat(BaseProperties::SecondShare, 0.25f);
  renderer->SetPropertyBlock(block);
  CHECK(ShadeAt(-0.5f, 0) == Color{0.25f, 0, 0.75f});
  CHECK(ShadeAt(0.5f, 0) == Color{0.75f, 1, 0.75f});

  block.Clear();
  // This texture is no part of a page, so the sprite's old rectangle must not be applied to it.
  block.SetTexture(BaseProperties::MainTexture, MakeTexture({{Color::Cyan, Color::Yellow}}));
  renderer->SetPropertyBlock(block);
  CHECK(ShadeAt(-0.5f, 0) == Color::Cyan);
  CHECK(ShadeAt(0.5f, 0) == Color::Yellow);
}

TEST("A picture that repeats scrolls by itself, with its night picture, and changes its speed without a jump") {
  AddSmallCamera();
  const Ref<Texture> day = MakeTexture({{Color::Red, Color::Green, Color::Blue, Color::White}});
  const Ref<Texture> night = MakeTexture({{Color::Black, Color::Black, Color::Cyan, Color::Black}});
  const Ref<SpriteRenderer> land = AddSprite(MakeSprite(day));
  const auto scroll = [&](float velocity, float offset) {
    PropertyBlock block = land->GetPropertyBlock();
    block.SetVector("_scrollVelocity", {velocity, 0, 0, 0});
    block.SetVector("_initialOffset", {offset, 0, 0, 0});
    land->SetPropertyBlock(block);
  };
  const auto wait = [](double seconds) {
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) Step();
  };

  scroll(0.25f, 0);
  wait(1);
  CHECK(ShadeAt(-1.5f, 0) == Color::Red);  // only where it repeats
  day->SetRepeats(true);
  night->SetRepeats(true);
  const float start = Clock::GetTimeSinceLevelLoad();
  // The shift is the offset plus velocity times the time since the level loaded, in widths of the
  // picture. Taking off 0.25 * start makes it 0.05 now and 0.3 after a second: the left probe
  // reads 0.125 + 0.3 = 0.425, green, and the right one wraps from 1.175 to 0.175, red.
  scroll(0.25f, 0.05f - 0.25f * start);
  wait(1);
  CHECK(ShadeAt(-1.5f, 0) == Color::Green);
  CHECK(ShadeAt(1.5f, 0) == Color::Red);

  const float now = Clock::GetTimeSinceLevelLoad();
  const float reached = 0.05f + 0.25f * (now - start);
  // The offset makes up for the new velocity times the time so far, so the shift stays at 0.3. A
  // second later it is -0.2, and the left probe wraps to 0.925, white.
  scroll(-0.5f, reached + 0.5f * now);
  CHECK(ShadeAt(-1.5f, 0) == Color::Green);
  wait(1);
  CHECK(ShadeAt(-1.5f, 0) == Color::White);

  PropertyBlock block = land->GetPropertyBlock();
  block.SetTexture(BaseProperties::SecondTexture, night);
  block.SetFloat(BaseProperties::SecondShare, 1);
  land->SetPropertyBlock(block);
  // The night picture shares the shift of -0.2: this probe reads 0.175, the next 0.675.
  CHECK(ShadeAt(-0.5f, 0) == Color::Black);
  CHECK(ShadeAt(1.5f, 0) == Color::Cyan);
}

TEST("A picture with smaller levels keeps its mean colour at a fraction of its size, also when it is painted anew") {
  AddSmallCamera();
  const auto paint = [](int green) {
    Pixels stripes(64, 64);
    for (int y = 0; y < 64; ++y) {
      for (int x = 0; x < 64; ++x) stripes.Set(x, y, x % 8 == 0 ? Color::White : Color::FromBytes(0, green, 0));
    }
    return stripes;
  };
  const Ref<Texture> texture = Texture::Create(paint(0));
  const Ref<SpriteRenderer> renderer = AddSprite(MakeSprite(texture));
  renderer->GetTransform()->SetLocalScale(Vector3(0.0125f));  // 8 pixels of the screen
  // Each screen pixel now spans 8 columns, one of them white. A single sample would give white or
  // black, the mean gives 1 / 8.
  texture->SetHasSmallerLevels(true);
  CHECK(ShadeAt(0.05f, 0.05f) == Color{0.125f, 0.125f, 0.125f});
  // The smaller levels must be made again from the new pixels, or the old mean would remain.
  texture->ChangePixels() = paint(255);
  CHECK(ShadeAt(0.05f, 0.05f) == Color{0.125f, 1, 0.125f});
}

TEST("The light table colours lit materials only, from the fade colour on") {
  AddSmallCamera();
  const Vector4 lights[] = {{1, 0, 0, 1}, {0, 1, 1, 0.5f}};
  Shader::GetGlobals().SetVectors(BaseProperties::LightTable, lights);
  Shader::GetGlobals().SetInt(BaseProperties::LightIndex, 1);
  const Ref<Material> material = AddSquare(Color::White)->GetMaterial();
  material->SetIsLit(false);
  CHECK(ShadeAt(0, 0) == Color::White);

  material->SetIsLit(true);
  // The global index picks the second light, whose fourth number scales its colour by 0.5.
  CHECK(ShadeAt(0, 0) == Color{0, 0.5f, 0.5f});

  material->SetInt(BaseProperties::LightIndex, 0);
  material->SetColor(BaseProperties::LightFadeColor, Color::Blue);
  // The material's index goes before the global one. Three quarters of the way from blue to the
  // red light is {0.75, 0, 0.25}.
  material->SetFloat(BaseProperties::LightFadeProgress, 0.75f);
  CHECK(ShadeAt(0, 0) == Color{0.75f, 0, 0.25f});

  material->SetFloat(BaseProperties::LightFadeProgress, 1);
  // The table has entries 0 and 1, so this index finds no light and the square keeps its colour.
  material->SetInt(BaseProperties::LightIndex, 2);
  CHECK(ShadeAt(0, 0) == Color::White);
}

TEST("A stencil mask has the shape of its picture, and shows what is inside or outside it") {
  AddSmallCamera();
  const Ref<Material> mask = AddSprite(MakeSprite(MakeTexture({{Color::Green, Color::Clear}})))->GetMaterial();
  mask->SetBlendMode(BlendMode::Invisible);
  mask->SetStencilChange(StencilChange::Raise);
  // The mask is older and so painted first, which the square's comparison needs. Where the mask's
  // picture is clear, nothing is raised.
  const Ref<Material> masked = AddSquare(Color::Red)->GetMaterial();
  masked->SetInt(BaseProperties::StencilReference, 1);

  // As the expected colours tell, 4 shows the square where the mask has raised the stencil to 1, 5
  // where it hasn't, and 8 everywhere.
  const std::tuple<int, Color, Color> cases[] = {
      {4, Color::Red, Color::Black}, {5, Color::Black, Color::Red}, {8, Color::Red, Color::Red}};
  for (const auto& [comparison, inside, outside] : cases) {
    masked->SetInt(BaseProperties::StencilComparison, comparison);
    CHECK(ShadeAt(-0.5f, 0) == inside);
    CHECK(ShadeAt(0.5f, 0) == outside);
  }
}

TEST("Distances give an edge of one pixel, however much they are enlarged") {
  AddSmallCamera();
  Pixels distances(2, 1, PixelFormat::Distance);
  // Halfway between 138 and 117 is 127.5, half of 255, which puts the outline at x = 0. Enlarged,
  // the values change slowly there, yet a quarter unit to either side must be full colour or none.
  distances.Bytes = {138, 117};  // the outline runs between the two
  const Ref<SpriteRenderer> renderer = AddSprite(MakeSprite(Texture::Create(distances)));
  renderer->GetTransform()->SetLocalScale(Vector3(4));
  renderer->SetColor(Color::Green);
  CHECK(ShadeAt(-0.25f, 0) == Color::Green);
  CHECK(ShadeAt(0.25f, 0) == Color::Black);
}

TEST("A shader's own uniforms and textures come from block, material and globals") {
  AddSmallCamera();
  const Ref<Material> material = Material::Create(Shader::Create(R"(
    uniform float _Red;
    uniform vec4 _Greens[2];
    uniform sampler2D _Blue;
    vec4 Shade() { return vec4(_Red, _Greens[1].y, texture(_Blue, uv).b, 1.0); })"));
  const Vector4 greens[] = {{}, {0, 0.5f, 0, 0}};
  // _Greens is set in the globals alone. _Red is set in all three places: the block goes before
  // the material, the material before the globals.
  Shader::GetGlobals().SetVectors("_Greens", greens);
  Shader::GetGlobals().SetFloat("_Red", 0.25f);
  material->SetFloat("_Red", 0.5f);
  material->SetTexture("_Blue", MakeTexture({{Color::Blue}}));

  AddSquare(Color::White)->SetSharedMaterial(material);
  const Ref<SpriteRenderer> redder = AddSquare(Color::White, {3, 0, 0});
  redder->SetSharedMaterial(material);
  PropertyBlock block;
  block.SetFloat("_Red", 1);
  redder->SetPropertyBlock(block);

  CHECK(ShadeAt(0, 0) == Color{0.5f, 0.5f, 1});
  CHECK(ShadeAt(3, 0) == Color{1, 0.5f, 1});
}

TEST("A shader that doesn't compile is reported once by name, and draws plainly") {
  AddSmallCamera();
  const Ref<Shader> shader = Shader::Create("vec4 Shade() { return nonsense; }");
  shader->SetIdentity({}, "shaders/broken");
  const Ref<SpriteRenderer> square = AddSquare(Color::Red);
  square->SetSharedMaterial(Material::Create(shader));
  CHECK(ShadeAt(0, 0) == Color::Red);

  // Drawing again with a clip must not bring a second report.
  square->SetClip(ClipRect{.Area = {-1, -1, 2, 2}});
  CHECK(ShadeAt(0, 0) == Color::Red);
  ExpectError("shaders/broken");
}

TEST("Warming up ends, whatever the step and the shaders") {
  CHECK(ShaderCollection::Create({})->WarmUp(10));

  for (int step : {0, 2}) {
    // The null entry must not keep warming up from ending, nor must a step of 0, which works like
    // 1.
    const Ref<ShaderCollection> collection = ShaderCollection::Create({Shader::GetPlain(), nullptr});
    CHECK_FALSE(collection->WarmUp(step));
    CHECK(collection->GetWarmedUpVariantCount() == std::max(step, 1));
    for (int call = 0; call < 100; ++call) collection->WarmUp(step);
    CHECK(collection->WarmUp(step));
    CHECK(collection->GetWarmedUpVariantCount() == collection->GetVariantCount());
  }
}
