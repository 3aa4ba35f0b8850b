/*
 * Compares pictures that are drawn again only in part with the same scene drawn whole. DrawChanges
 * updates what the screen already shows, DrawNow draws everything, and CountWrongPixels runs both
 * in that order and counts the differences. The tests change a scene step by step and demand a
 * count of zero. Several also look at the number of draw calls, since drawing everything each time
 * would give a right picture too. Others set a sprite's known opaque or empty parts by hand, so
 * that the same scene is drawn with and without the shortcuts these allow.
 */
#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/math/Random.h"
#include "engine/scene/Transform.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Pictures.h"

namespace Testing::KeptPictures {

using namespace Engine;

/// Screen::Capture would draw all anew.
Pixels ReadScreen() {
  // Works on whatever the screen's target holds at the moment, so the caller decides by which way
  // it was drawn.
  GpuPass::BeginReading(Screen::GetTarget());
  return GpuPass::Read();
}

/// How many of its pixels differ from those of a picture that is drawn whole.
int CountWrongPixels() {
  // The changes have to be drawn and read first: DrawNow paints over the whole picture and would
  // hide what they got wrong.
  Screen::DrawChanges();
  const Pixels shown = ReadScreen();
  Screen::DrawNow();
  const Pixels whole = ReadScreen();
  int count = 0;
  for (int pixel = 0; pixel < shown.Width * shown.Height; ++pixel) {
    // Takes the running number apart into column and row: at a width of 200, pixel 405 is column 5
    // of row 2.
    const int x = pixel % shown.Width, y = pixel / shown.Width;
    count += !AreAlike(shown.Get(x, y), whole.Get(x, y));
  }
  return count;
}

TEST("Whatever changes, only there the picture is drawn again, and comes out as if all were") {
  const Ref<Camera> camera = AddSmallCamera();
  Window::SetSize(200, 200);
  const Ref<RenderTexture> paper = RenderTexture::Create(8, 8);
  const Ref<SpriteRenderer> red = AddSquare(Color::Red, {-2, 2, 0});
  const Ref<SpriteRenderer> blue = AddSquare(Color::Blue.WithAlpha(0.5f), {-1.5f, 1.5f, 0});
  const Ref<SpriteRenderer> drawing = AddSprite(MakeSprite(paper), {3, -3, 0});
  drawing->GetTransform()->SetLocalScale(Vector3(0.25f));
  const Ref<Texture> palette = Texture::Create(Pixels::Filled(4, 1, Color::Yellow));
  const Ref<SpriteMask> mask = SceneObject::Create("Mask")->AddComponent<SpriteMask>();
  mask->SetSprite(red->GetSprite());
  mask->SetSortingOrder(5);
  const Ref<SpriteRenderer> masked = AddSquare(Color::Green, {0.5f, 0, 0});
  masked->SetSortingOrder(6);
  // Lets the square show only where the stencil holds 1, which is inside the mask. The mask has
  // order 5 and the square 6, so the mask comes first.
  masked->GetMaterial()->SetInt("_StencilComparison", static_cast<int>(StencilComparison::Equal));
  masked->GetMaterial()->SetInt("_StencilRef", 1);
  // Filled by one of the changes below and used again after the loop, so it has to outlive both.
  Ref<Camera> front;

  // The changes add up, and their order matters: the colours of the palette can only show once the
  // palette is in use, and the new view is seen through both cameras.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"a place",
       [&] {
         red->GetTransform()->SetPosition({-2.2f, 2, 0});
       }},
      {"a colour", [&] { blue->SetColor(Color::Yellow.WithAlpha(0.5f)); }},
      {"the order", [&] { red->SetSortingOrder(1); }},
      {"a material", [&] { red->GetMaterial()->SetColor("_Color", Color::Gray); }},
      {"a value for all", [&] { Shader::GetGlobals().SetColor("_Color", Color::Gray); }},
      {"the paint on a texture",
       [&] {
         Geometry stroke;
         stroke.AddQuad({2, 2, 3, 3}, {}, Color::Cyan);
         DrawList list;
         list.Add(stroke, {.ToWorld = Matrix4(1)});
         paper->Paint(list);
       }},
      {"a palette", [&] { drawing->GetMaterial()->SetTexture("_LookupTex", palette); }},
      {"the colours of a palette", [&] { palette->ChangePixels() = Pixels::Filled(4, 1, Color::Magenta); }},
      {"a mask",
       [&] {
         mask->GetTransform()->SetPosition({0.7f, 0.3f, 0});
       }},
      {"one less", [&] { blue->SetEnabled(false); }},
      {"one more, between others",
       [&] {
         AddSquare(Color::White, {-2, 2.5f, 0})->SetSortingOrder(-1);
       }},
      {"a clip",
       [&] {
         // Leaves the part of red from -3 to -2 in x and from 1 to 2 in y.
         red->SetClip(ClipRect{.Area = {-3, 1, 1, 1}});
       }},
      {"a camera on top",
       [&] {
         front = AddSmallCamera();
         Window::SetSize(200, 200);
         front->SetClearMode(ClearMode::Stencil);
         front->SetDepth(1);
         // The upper camera draws the same scene over the lower one, and the wider view makes it
         // smaller, so the picture is sure to differ.
         front->SetOrthographicSize(7);
       }},
      {"what is behind everything", [&] { camera->SetBackgroundColor(Color::Blue); }},
      {"the view",
       [&] {
         camera->GetTransform()->SetPosition({0.3f, 0, 0});
       }},
      {"the size", [&] { Window::SetSize(170, 130); }},
  };
  Pixels before = Screen::Capture();
  for (const auto& [what, change] : changes) {
    CAPTURE(what);
    Screen::DrawChanges();
    // With nothing changed there must be nothing to draw. This also makes sure that what is drawn
    // next comes from the change alone.
    CHECK(Screen::GetDrawCallCount() == 0);
    change();
    CHECK(CountWrongPixels() == 0);
    Pixels after = Screen::Capture();
    // A change that can't be seen would pass the check above without testing anything.
    CHECK(after.Bytes != before.Bytes);
    before = std::move(after);
  }

  // Brings back a scene of one camera and counts the calls for all of it. A new tint on one small
  // picture must then take fewer.
  Window::SetSize(200, 200);
  front->SetEnabled(false);
  Screen::DrawNow();
  const int wholeCalls = Screen::GetDrawCallCount();
  drawing->SetColor(Color::Green);
  Screen::DrawChanges();
  CHECK(Screen::GetDrawCallCount() < wholeCalls);
}

TEST("Large new textures come one a frame, and the screen keeps its picture until all are there") {
  AddSmallCamera();
  Window::SetSize(64, 64);
  // Each call draws once, so it stands for one frame in the checks below.
  const auto getShown = [] {
    Screen::DrawChanges();
    return ReadScreen().Bytes;
  };
  AddSquare(Color::Red, {});
  const auto before = getShown();
  // Each picture is far larger than the view, so a single one that came too early would change the
  // screen.
  for (const Color color : {Color::Green, Color::White, Color::Blue}) {
    AddSprite(MakeSprite(Texture::Create(Pixels::Filled(2048, 2048, color))), {});
  }
  // Three textures at one a frame are there with the third call. The first two must show the old
  // picture, not a mixture. The three lines are thus three frames and can't be joined.
  CHECK(getShown() == before);
  CHECK(getShown() == before);
  CHECK(getShown() != before);
  CHECK(CountWrongPixels() == 0);
}

TEST("A hundred pictures that move, fade and change places at random look as if all were drawn") {
  const Ref<Camera> camera = AddSmallCamera();
  Window::SetSize(320, 240);
  List<Ref<SpriteRenderer>> pictures;
  // The view is about 13 units wide and 10 high, so pictures overlap each other and some stick out
  // at the top and bottom.
  const auto somewhere = [] { return Vector3(Random::Range(-6, 6), Random::Range(-5, 5), 0); };
  for (int number = 0; number < 100; ++number) {
    const Ref<Texture> texture = MakeTexture({{Color::Red, Color::Green.WithAlpha(0.5f)}, {Color::Blue, Color::White}});
    texture->SetIsSmooth(number % 2 == 0);
    // Every fourth picture has a texture, which makes 25 of them among 75 plain squares. They are
    // mixed so that neighbours in the order differ in what they need.
    pictures.Add(number % 4 ? AddSquare(Color::White, somewhere()) : AddSprite(MakeSprite(texture), somewhere()));
  }
  for (int frame = 0; frame < 60; ++frame) {
    // Changes the view itself in the middle of the run, after which the single changes go on.
    if (frame == 40) camera->SetShear(0.3f);
    for (int change = 0; change < 3; ++change) {
      const Ref<SpriteRenderer> picture = pictures[Random::Below(100)];
      switch (Random::Below(5)) {
        case 0:
          picture->GetTransform()->SetPosition(somewhere());
          break;
        case 1:
          picture->GetTransform()->SetEulerAngles({0, 0, Random::Range(0, 360)});
          break;
        case 2:
          picture->SetColor(Color::White.WithAlpha(Random::Range(0, 1)));
          break;
        case 3:
          picture->SetSortingOrder(Random::Below(5));
          break;
        case 4:
          picture->SetEnabled(!picture->IsEnabled());
      }
    }
    // Stops at the first wrong frame, as the next ones build on it.
    REQUIRE(CountWrongPixels() == 0);
  }
}

TEST("However many pictures are drawn at once, each comes out to the shade as where few are") {
  AddSmallCamera();
  Window::SetSize(640, 480);
  const Ref<Texture> texture = MakeTexture({{Color::Red, Color::White}, {Color::Blue, Color::Black}});
  texture->SetIsSmooth(true);
  List<Ref<SpriteRenderer>> pictures;
  for (int number = 0; number < 400; ++number) {
    // Lays out 20 rows of 20. Number 45 is column 5 of row 2, at 5 * 0.6 - 6 = -3 and 2 * 0.4 - 4
    // = -3.2. The division by 20 is one of whole numbers and has to come before the factor.
    pictures.Add(AddSprite(MakeSprite(texture), {number % 20 * 0.6f - 6, number / 20 * 0.4f - 4, 0}));
  }
  for (int time = 0; time < 2; ++time) Screen::DrawNow();  // a process's first picture comes out a shade otherwise
  // The test means something only if the 400 really go out together, to be compared with the few
  // around one changed picture.
  REQUIRE(Screen::GetDrawCallCount() == 1);
  pictures[0]->SetColor(Color::Green);
  Screen::DrawChanges();
  const Pixels shown = ReadScreen();
  Screen::DrawNow();
  // Compares the bytes themselves, where CountWrongPixels asks AreAlike: here even a single shade
  // counts.
  CHECK(ReadScreen().Bytes == shown.Bytes);
}

TEST("Where things move all the time, the rest needn't be drawn again, and comes out as if all were") {
  AddSmallCamera();
  Window::SetSize(320, 240);
  const auto add = [](Vector3 place, float size) {
    // Each picture gets a texture of its own, unlike the 400 above that share one and go out in a
    // single call. All are half transparent, so none can be left out because another hides it.
    const Ref<SpriteRenderer> picture = AddSprite(MakeSprite(MakeTexture({{Color::Red, Color::White}})), place);
    picture->SetColor(Color::White.WithAlpha(0.5f));
    picture->GetTransform()->SetLocalScale(Vector3(size));
    return picture;
  };
  List<Ref<SpriteRenderer>> resting;
  for (int number = 0; number < 40; ++number) resting.Add(add({number * 0.05f - 1, 0, 0}, 3));
  const Ref<SpriteRenderer> moving = add({}, 3);
  // Lies above the moving picture, which is thus drawn between things that rest.
  add({1, 1, 0}, 2);
  const auto play = [&](int frames) {
    for (int frame = 0; frame < frames; ++frame) {
      moving->GetTransform()->SetPosition({frame % 3 * 0.5f, 0, 0});
      REQUIRE(CountWrongPixels() == 0);
    }
    // None of the frames has used this place, so there is surely something to draw. The count then
    // belongs to this DrawChanges and not to the whole drawing at the end of CountWrongPixels.
    moving->GetTransform()->SetPosition({0.3f, 0, 0});
    Screen::DrawChanges();
    return Screen::GetDrawCallCount();
  };
  // Forty resting pictures lie behind the moving one, so fewer than 20 calls mean that they were
  // not drawn one by one.
  CHECK(play(80) < 20);
  resting[3]->SetColor(Color::Green);
  resting[5]->GetTransform()->SetPosition({0, 1, 0});
  resting[2]->SetEnabled(false);
  // After changes among the resting ones, 20 frames are too few to get back to the cheap way. The
  // 300 that follow are enough.
  CHECK(play(20) > 20);
  CHECK(play(300) < 20);
}

TEST("What others hide and what is empty isn't drawn, and the picture is the same") {
  AddSmallCamera();
  Window::SetSize(330, 250);
  const Ref<Sprite> wall = MakeSprite(MakeTexture({{Color::Clear, Color::Red}, {Color::Gray, Color::White}}));
  // These refer to the sprite's own fields, so assigning to them below changes what the drawing
  // knows about the wall.
  Rect &opaquePart = FieldOf<Rect>(*wall, "opaquePart"), &emptyPart = FieldOf<Rect>(*wall, "emptyPart");
  const Ref<Sprite> land = MakeSprite(MakeTexture({{Color::Green, Color::Blue}, {Color::Cyan, Color::Yellow}}));
  for (const Ref<Sprite>& sprite : {wall, land}) sprite->GetTexture()->SetIsSmooth(true);
  List<Ref<SpriteRenderer>> pictures;
  // Opaque land and the partly clear wall take turns in the stack, so each can hide the other or
  // show through it.
  for (int number = 0; number < 12; ++number) pictures.Add(AddSprite(number % 2 ? wall : land, {}));

  for (int round = 0; round < 30; ++round) {
    for (const Ref<SpriteRenderer> picture : pictures) {
      picture->GetTransform()->SetPosition({Random::Range(-5, 5), Random::Range(-5, 5), 0});
      picture->GetTransform()->SetLocalScale({Random::Range(1, 4), Random::Range(1, 4), 1});
      picture->GetTransform()->SetEulerAngles({0, 0, Random::Below(4) == 0 ? 90.0f : 0.0f});
      picture->SetFlipX(Random::Below(2) == 0);
    }
    // Without known parts the wall counts as neither opaque nor empty anywhere, which gives the
    // picture to compare with.
    opaquePart = emptyPart = {};
    const Pixels painted = Screen::Capture();
    // Smoothing blends neighbouring texels between their middles. The lower row is therefore
    // surely opaque only up to its middle at 0.5, and the clear texel in the upper left is surely
    // empty only beyond its middle, from 0 to 0.5 in x and from 1.5 to 2 in y.
    opaquePart = {0, 0, 2, 0.5f};
    emptyPart = {0, 1.5f, 0.5f, 0.5f};
    const Pixels shown = Screen::Capture();
    int wrong = 0;
    for (int x = 0; x < shown.Width; ++x) {
      for (int y = 0; y < shown.Height; ++y) wrong += !AreAlike(shown.Get(x, y), painted.Get(x, y));
    }
    REQUIRE(wrong == 0);
  }
}

/// While two things move at the sides of a view, so that what lies behind them is drawn in two areas.
int CountWrongPixelsBehindTwo(Vector3 middle) {
  // Both squares stay in the scene after the return, so a second call draws them along with its
  // own.
  const Ref<SpriteRenderer> one = AddSquare(Color::Red, middle), other = AddSquare(Color::Green, middle);
  for (int frame = 0; frame < 20; ++frame) Screen::DrawChanges();  // until the view counts as standing still
  int count = 0;
  for (int round = 0; round < 20; ++round) {
    // One keeps to the upper left and the other to the lower right, at least 8 units apart in x,
    // so their areas can't grow into one.
    one->GetTransform()->SetPosition(middle + Vector3(Random::Range(-6, -4), Random::Range(2, 4), 0));
    other->GetTransform()->SetPosition(middle + Vector3(Random::Range(4, 6), Random::Range(-4, -2), 0));
    count += CountWrongPixels();
  }
  return count;
}

TEST("A sharp edge that is made of a soft picture stays in its place, wherever something changes") {
  AddSmallCamera();
  Window::SetSize(700, 500);
  for (const PixelFormat format : {PixelFormat::Distance, PixelFormat::Rgba}) {
    CAPTURE(format);
    Pixels hills(2000, 200, format);
    // Random heights put edges all over the view, so a shift by a fraction of a pixel would show
    // somewhere.
    for (uint8_t& height : hills.Bytes) height = Random::Below(256);
    const Ref<SpriteRenderer> shape = AddSprite(MakeSprite(Texture::Create(hills)), {-50, 0, 0});
    shape->GetSprite()->GetTexture()->SetIsSmooth(true);
    // At 50 pixels a unit a texel becomes 3.085 pixels wide, so texels and pixels don't fall
    // together. The shape is still larger than the view, about 123 by 12 units against 14 by 10.
    shape->GetTransform()->SetLocalScale(Vector3(0.0617f));
    if (format == PixelFormat::Rgba) {
      // Here the edge comes from a shader that calls Coverage, while the distance format keeps the
      // material it has.
      shape->SetSharedMaterial(Material::Create(Shader::Create("vec4 Shade() { return tint * Coverage(0.0); }")));
    }
    CHECK(CountWrongPixelsBehindTwo({}) == 0);
  }
}

TEST("Thousands of units away, where canvases are, pictures and clips keep their pixels, wherever something changes") {
  // Between 4096 and 8192 neighbouring floats are about 0.0005 apart. A pixel is 0.02 units here,
  // so a position has only some 40 steps within it and roundings begin to show.
  const Vector3 away(4500, 0, 0);
  AddSmallCamera()->GetTransform()->SetPosition(away);
  Window::SetSize(1400, 500);
  Pixels noise(960, 480);
  // Nothing but the extremes 0 and 255, so that picking a neighbouring texel makes the greatest
  // difference.
  for (uint8_t& byte : noise.Bytes) byte = Random::Below(2) * 255;
  const Ref<SpriteRenderer> picture = AddSprite(MakeSprite(Texture::Create(noise)), away);
  picture->GetSprite()->GetTexture()->SetIsSmooth(true);
  picture->GetTransform()->SetLocalScale(Vector3(0.0117f));
  CHECK(CountWrongPixelsBehindTwo(away) == 0);

  for (int number = 0; number < 12; ++number) {
    const Ref<SpriteRenderer> clipped = AddSquare(Color::White, away);
    clipped->GetTransform()->SetLocalScale({4 + number * 0.1f, 4, 1});
    // A pixel is 0.02 units, so the left edge at -3.99 is 199.5 pixels from the middle of the
    // view, right on the middle of a pixel, where the least rounding decides. The steps of 0.02
    // and 0.1 are whole pixels, as are width and height, so the other edges lie there too.
    const Rect throughMiddlesOfPixels(away.x - 3.99f + number * 0.02f, -4.01f + number * 0.1f, 7.66f, 7.5f);
    clipped->SetClip(ClipRect{.Area = throughMiddlesOfPixels});
  }
  CHECK(CountWrongPixelsBehindTwo(away) == 0);
}

TEST("A mask is painted only where its edge cuts somebody, and everybody shows as if it were painted whole") {
  AddSmallCamera();
  const Ref<Sprite> shape = MakeSprite(Texture::Create(Pixels::Filled(4, 4, Color::White)));
  // Set by hand below to switch between a mask whose inside is known to be opaque and one of which
  // nothing is known.
  Rect& opaquePart = FieldOf<Rect>(*shape, "opaquePart");
  const Ref<SpriteMask> mask = SceneObject::Create("Mask")->AddComponent<SpriteMask>();
  mask->SetSprite(shape);
  const Ref<SpriteRenderer> masked = AddSquare(Color::Red);
  masked->GetMaterial()->SetInt("_StencilRef", 1);

  // Wholly inside, cut by one edge, by a corner, and wholly outside.
  for (const Vector3& place : {Vector3(0.5f, 0, 0), {2, 0, 0}, {-2, 2.2f, 0}, {3.5f, 0, 0}}) {
    // The reference value 1 is compared with the stencil: LessOrEqual shows the square inside the
    // mask, Greater outside it.
    for (const StencilComparison comparison : {StencilComparison::LessOrEqual, StencilComparison::Greater}) {
      for (const float turn : {0.0f, 30.0f}) {
        CAPTURE(place.x);
        CAPTURE(turn);
        masked->GetTransform()->SetPosition(place);
        masked->GetMaterial()->SetInt("_StencilComparison", static_cast<int>(comparison));
        mask->GetTransform()->SetEulerAngles({0, 0, turn});
        // With no known opaque part the mask has to be painted. With the full one of 4 by 4 the
        // painting may be saved, and the bytes must be the same.
        opaquePart = {};
        const Pixels painted = Screen::Capture();
        opaquePart = {0, 0, 4, 4};
        CHECK(Screen::Capture().Bytes == painted.Bytes);
        CHECK(CountWrongPixels() == 0);
      }
    }
  }
  // The loop leaves the comparison at Greater and the mask turned by 30 degrees. In its middle the
  // square is wholly covered and shows nowhere, so neither of them needs a draw call.
  masked->GetTransform()->SetPosition({});
  Screen::DrawNow();
  CHECK(Screen::GetDrawCallCount() == 0);

  // A mask without size covers nothing, so the square must come back rather than stay hidden.
  mask->GetTransform()->SetLocalScale({});
  CHECK(ShadeAt(0, 0) == Color::Red);
}

TEST("What a turned mask cuts has no seam, wherever it stands by a fraction of a pixel") {
  AddSmallCamera();
  const Ref<Sprite> shape = MakeSprite(Texture::Create(Pixels::Filled(4, 4, Color::White)));
  FieldOf<Rect>(*shape, "opaquePart") = {0, 0, 4, 4};
  const Ref<SpriteMask> mask = SceneObject::Create("Mask")->AddComponent<SpriteMask>();
  mask->SetSprite(shape);
  mask->GetTransform()->SetPosition({2.4f, 2.4f, 0});
  mask->GetTransform()->SetEulerAngles({0, 0, 30});
  const Ref<SpriteRenderer> cut = AddSquare(Color::Red);
  cut->GetMaterial()->SetInt("_StencilRef", 1);
  cut->GetMaterial()->SetInt("_StencilComparison", static_cast<int>(StencilComparison::Greater));

  // A pixel is 0.1 units, so this is half of one, and a step is a 2000th of a pixel. The 17 places
  // thus lie closely around the point where rounding decides to which side a pixel falls.
  constexpr float middleOfPixel = 0.05f, step = 0.00005f;
  for (int number = -8; number <= 8; ++number) {
    CAPTURE(number);
    cut->GetTransform()->SetPosition({middleOfPixel + number * step, -0.3f, 0});
    const Pixels picture = Screen::Capture();
    // Row 40 lies at -0.95, below the lowest corner of the turned mask at about -0.33. The square
    // must therefore be red there without a gap.
    for (int x = 42; x < 59; ++x) CHECK(picture.Get(x, 40) == Color::Red);
  }
}

TEST("A mask counts for nobody who comes after its end, though another mask lies in the same place") {
  AddSmallCamera();
  const Ref<Sprite> shape = MakeSprite(Texture::Create(Pixels::Filled(2, 2, Color::White)));
  const auto addMask = [&](Vector3 place, float size, int order) {
    const Ref<SpriteMask> mask = SceneObject::Create("Mask")->AddComponent<SpriteMask>();
    mask->SetSprite(shape);
    mask->GetTransform()->SetPosition(place);
    mask->GetTransform()->SetLocalScale(Vector3(size));
    mask->SetSortingOrder(order);
    // The mask counts up to this order. The first one serves order 1 and has ended before the
    // second begins at 3.
    mask->SetFrontSortingOrder(order + 1);
  };
  const auto addMasked = [](Color color, Vector3 place, int order, StencilComparison comparison) {
    const Ref<SpriteRenderer> masked = AddSquare(color, place);
    masked->SetSortingOrder(order);
    masked->GetMaterial()->SetInt("_StencilComparison", static_cast<int>(comparison));
    masked->GetMaterial()->SetInt("_StencilRef", 1);
    return masked;
  };
  addMask({}, 3, 0);
  const Ref<SpriteRenderer> first = addMasked(Color::Red, {-3, 0, 0}, 1, StencilComparison::LessOrEqual);
  addMask({2, 0, 0}, 1, 3);
  // The square reaches from 0 to 2 and its mask from 1 to 3, so the left half shows. That half
  // also lies inside the first mask, which covers -3 to 3, and would vanish if that one still
  // counted.
  addMasked(Color::Green, {1, 0, 0}, 4, StencilComparison::Greater);
  CHECK(ShadeAt(-2.5f, 0) == Color::Red);
  CHECK(ShadeAt(-3.5f, 0) == Color::Black);
  CHECK(ShadeAt(0.5f, 0) == Color::Green);
  CHECK(ShadeAt(1.5f, 0) == Color::Black);

  // Turns the first square's half round, while the second must stay as it was.
  first->GetMaterial()->SetInt("_StencilComparison", static_cast<int>(StencilComparison::Greater));
  CHECK(ShadeAt(-3.5f, 0) == Color::Red);
  CHECK(ShadeAt(0.5f, 0) == Color::Green);
}

TEST("While the view scrolls, only what comes into it and what changes is drawn, and comes out as if all were") {
  const Ref<Camera> camera = AddSmallCamera();
  const Ref<Camera> front = AddSmallCamera();
  Window::SetSize(600, 200);
  front->SetClearMode(ClearMode::Stencil);
  front->SetDepth(1);
  // Layers are bits: 2 is layer 1, where the button is, and 1 is layer 0 with the rest.
  front->SetLayers(2);
  camera->SetLayers(1);
  // Stands still before the scrolling view and lets it shine through, so shifting the old picture
  // along would take the button's colour with it.
  const Ref<SpriteRenderer> button = AddSquare(Color::Yellow.WithAlpha(0.5f), {-12, 3, 0});
  button->GetOwner()->SetLayer(1);

  const Ref<Texture> texture = MakeTexture({{Color::Red, Color::Green}, {Color::Blue, Color::White}});
  texture->SetIsSmooth(true);
  List<Ref<SpriteRenderer>> pictures;
  for (int number = 0; number < 200; ++number) {
    // Spreads the pictures over 74 units and mixes their heights: number 5 gives 185 % 90 = 5 and
    // so 0.5 - 4.5 = -4.
    pictures.Add(AddSprite(MakeSprite(texture), {number * 0.37f - 37, number * 37 % 90 / 10.0f - 4.5f, 0}));
    pictures[number]->GetTransform()->SetEulerAngles({0, 0, number * 10.0f});
  }
  float x = 0;
  for (int frame = 0; frame < 80; ++frame) {
    // Swings to and fro with growing steps, mostly by fractions of a pixel. Frame 40 jumps by 30
    // units, the full width of the view, so that nothing of the old picture can be used.
    x += frame == 40 ? -30 : std::sin(frame * 0.2f) * frame * 0.02f;
    camera->GetTransform()->SetPosition({x, 0, 0});
    // The view moves and two pictures change in the same frame, so both ways of drawing again have
    // to work together.
    pictures[frame * 7 % 200]->SetColor(Color::White.WithAlpha(0.5f));
    pictures[frame * 11 % 200]->GetTransform()->SetLocalScale(Vector3(0.5f));
    REQUIRE(CountWrongPixels() == 0);
  }
}

TEST("The view scrolls also on a screen that is almost as wide as a texture may be") {
  const Ref<Camera> camera = AddSmallCamera();
  camera->SetOrthographicSize(1);
  // Leaves 100 pixels up to the limit, so a kept picture can't have much of a margin around the
  // screen.
  const int width = GraphicsDevice::GetMaximumTextureSize() - 100;
  Window::SetSize(width, 16);
  AddSquare(Color::Red, {});
  for (int frame = 0; frame < 4; ++frame) {
    camera->GetTransform()->SetPosition({2 * frame, 0, 0});
    Screen::DrawChanges();
    // Two units in height on 16 pixels make 8 pixels a unit. The camera goes 2 units to the right
    // each frame, so the square goes 16 pixels to the left.
    CHECK(ReadScreen().Get(width / 2 - 16 * frame, 8) == Color::Red);
  }
}

TEST("A texture that is painted with the same again has not changed") {
  const Ref<RenderTexture> paper = RenderTexture::Create(8, 8);
  const auto paint = [&](Color color) {
    Geometry quad;
    quad.AddQuad({-0.5f, -0.5f, 1, 1}, {}, color);
    DrawList list;
    list.Add(quad, {.ToWorld = Matrix4(1)});
    // With this matrix the quad is measured from -1 to 1 across the texture, so it covers pixels 2
    // to 5 of the 8. Repaint also empties the list.
    paper->Repaint(list, Matrix4(1));
    CHECK(list.IsEmpty());
    return paper->GetOnDevice().GetVersion();
  };
  const uint64_t first = paint(Color::Red);
  // The version tells whether the content is new. It must stay when the same is painted, or
  // everything that shows the texture would count as changed.
  CHECK(paint(Color::Red) == first);
  CHECK(paint(Color::Green) != first);
  CHECK(paper->ReadPixels().Get(4, 4) == Color::Green);
  CHECK(paper->ReadPixels().Get(0, 0) == Color::Clear);
}

}  // namespace Testing::KeptPictures
