/*
 * Checks where a text's characters land, how large they are and what is drawn for them. The
 * helpers lay a text into an area and then read back its boxes, its lines or its quads. Widths are
 * measured from sample words instead of being written as numbers, so the cases hold for whatever
 * the font's letters measure. The last two tests look at the steps around the layout: the shaping
 * of right-to-left text before it and the shared glyph atlas behind it.
 */
#include "engine/text/TextLayout.h"

#include "engine/core/Utf8.h"
#include "engine/device/Files.h"
#include "engine/graphics/Texture.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Markup.h"
#include "engine/text/RightToLeft.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;
using doctest::Approx;

namespace {

TextLayout SetInto(const Rect& area, std::string_view text, const TextStyle& style = {}) {
  // Read from disk at the first call and shared by all later ones.
  static const Typefaces typefaces = {std::make_shared<Typeface>(ReadFile("content/fonts/Comfortaa.ttf")),
                                      std::make_shared<Typeface>(ReadFile("content/fonts/NotoSansArabic.ttf"))};
  TextLayout layout(text, typefaces, style);
  layout.Arrange(area);
  return layout;
}

float WidthOfText(std::string_view text, const TextStyle& style = {}) {
  return SetInto({}, text, style).Measure(INFINITY).x;
}

/// The text with a "|" wherever a new line begins.
std::string ShowLines(std::string_view text, float width, const TextStyle& style = {}) {
  const TextLayout layout = SetInto({0, 0, width, 500}, text, style);
  // Tags have to go first, because the layout counts only the characters that remain; otherwise
  // index i would name different characters in the two.
  const std::u32string characters = FromUtf8(WithoutMarkup(text));
  std::u32string shown;
  for (int i = 0; i < layout.GetCharacterCount(); ++i) {
    // Y grows upwards, so a box that lies lower than the one before it starts a new line.
    if (i > 0 && layout.GetCharacterBox(i).Y < layout.GetCharacterBox(i - 1).Y) shown += '|';
    shown += characters.at(i);
  }
  return ToUtf8(shown);
}

Geometry QuadsOf(const TextLayout& layout, Color color = Color::Black) {
  Geometry geometry;
  layout.AddQuads(geometry, color);
  return geometry;
}

}  // namespace

TEST("lines end at spaces, after hyphens and at breaks, and inside a word only when it is wider than a line") {
  // Spaces at a line's end may stick out: "one two " stays whole in a width that was measured
  // without its last space. The no-break space takes "10" along to the next line although "at 10"
  // would fit. Tags that are unknown or lack a value stay as visible text.
  const struct {
    const char* Written;
    const char* AsWideAs;
    const char* Lines;
  } cases[] = {
      {"one two one two", "one two", "one two |one two"},
      {"one    two", "one t", "one    |two"},
      {"ice-cream", "ice-cre", "ice-|cream"},
      {"at 10\u00A0km", "at 10 k", "at |10\u00A0km"},
      {"a<br><br>b\nc", "wide enough", "a\n|\n|b\n|c"},
      {"ooooo", "oo", "oo|oo|o"},
      {"ab", "", "a|b"},
      {"1 < 2 <b> <size>", "wide enough for all of it", "1 < 2 <b> <size>"},
  };
  for (const auto& [written, asWideAs, lines] : cases) CHECK(ShowLines(written, WidthOfText(asWideAs)) == lines);
}

TEST("centred lines are about equally long, and no more than they must be") {
  // The width holds five words. By default the first line is filled, which leaves 5 + 1; centred
  // at the top, six words become 3 + 3. Five words fit in one line and are not split for balance.
  const float width = WidthOfText("one two one two one");
  CHECK(ShowLines("one two one two one two", width) == "one two one two one |two");
  CHECK(ShowLines("one two one two one two", width, {.AlignedTo = Alignment::Top}) == "one two one |two one two");
  CHECK(ShowLines("one two one two one", width, {.AlignedTo = Alignment::Top}) == "one two one two one");
}

TEST("a text is aligned without its last spaces, and shrinks no further than it must and may") {
  const Rect area{100, 200, 400, 300};
  const auto boxOf = [&](Alignment alignment) {
    return SetInto(area, "o  ", {.AlignedTo = alignment}).GetCharacterBox(0);
  };
  CHECK(boxOf(Alignment::TopLeft).X == 100);
  CHECK(boxOf(Alignment::TopLeft).GetYMax() == Approx(500));
  CHECK(glm::distance(boxOf(Alignment::Center).GetCenter(), area.GetCenter()) < 0.01f);
  CHECK(boxOf(Alignment::BottomRight).GetXMax() == Approx(500));
  CHECK(boxOf(Alignment::BottomRight).Y == Approx(200));

  // The default size is 36. Half the width asks for 18, which a minimum of 10 allows and a minimum
  // of 30 stops at 30. In the last case it is the height of 20 that limits the size.
  const float width = WidthOfText("Playground");
  CHECK(SetInto({0, 0, width, 300}, "Playground", {.MinSize = 10}).GetSize() == 36);
  CHECK(SetInto({0, 0, width / 2, 300}, "Playground", {.MinSize = 10}).GetSize() == Approx(18).epsilon(0.01));
  CHECK(SetInto({0, 0, width / 2, 300}, "Playground", {.MinSize = 30}).GetSize() == 30);
  CHECK(SetInto({0, 0, width, 20}, "Playground", {.MinSize = 10}).GetSize() < 20);

  CHECK(WidthOfText("AVATAR") < WidthOfText("AVATAR", {.HasKerning = false}));
  CHECK(SetInto(area, "a\nb", {.LineSpacing = 2}).Measure(400).y > SetInto(area, "a\nb").Measure(400).y + 36);
}

TEST("tags nest, faulty ones change nothing, and a link is found under its letters on every line") {
  const float plain = WidthOfText("o");
  // In units of one plain letter: 1.5 + 18 / 36 + 1.5 + 1 = 4.5.
  CHECK(WidthOfText("<size=150%>o<size=18>o</size>o</size></size>o") == Approx(plain * 4.5f));
  // A faulty tag still claims its own closing tag, so all three letters keep 200%: 2 + 2 + 2. If
  // it did not, the first closing tag would end the 200% and the sum would be 4.
  CHECK(WidthOfText("<size=200%><size=nan>o</size><size=-1>o</size>o") == Approx(plain * 6));
  CHECK(SetInto({}, "<br>", {.HasMarkup = false}).GetCharacterCount() == 4);

  // A tag's colour is multiplied by the alpha of the whole text, so opaque red comes out at 0.5.
  // The faulty colour leaves "c" in the red around it.
  const Geometry quads = QuadsOf(SetInto({}, "a<color=#FF0000>b<color=?>c</color></color>d"), {0, 0, 1, 0.5f});
  const Color expected[] = {{0, 0, 1, 0.5f}, {1, 0, 0, 0.5f}, {1, 0, 0, 0.5f}, {0, 0, 1, 0.5f}};
  for (int i = 0; i < 4; ++i) CHECK(quads.Vertices.at(i * 4).Tint == expected[i]);

  const TextLayout layout = SetInto({0, 0, 400, 300}, "a<link=\"terms\">b<br>c</link>d<link=faq>e</link>");
  const Text ids[] = {nullptr, "terms", nullptr, "terms", nullptr, "faq"};
  // Character 2 is the line break, which has no letter to point at.
  for (const int i : {0, 1, 3, 4, 5}) CHECK(layout.FindLinkAt(layout.GetCharacterBox(i).GetCenter()) == ids[i]);
  CHECK(layout.FindLinkAt({399, 1}).IsNull());
}

TEST("right-to-left text gets its joined forms, and its numbers, brackets and tags are turned as they must be") {
  // Letters keep the order in which they are typed, while runs that read from left to right are
  // stored backwards, 12.5 as 5.21, to read correctly once the line is set from the right. A tag
  // moves along with the characters it encloses.
  const std::pair<const char*, const char*> cases[] = {
      {"\u0628\u064A\u062A", "\uFE91\uFEF4\uFE96"},  // first, middle and last form
      {"\u0644\u0627", "\uFEFB"},                    // two letters become one
      {"\u067E\u06CC", "\uFB58\uFBFD"},              // Farsi
      {"\u0648 12.5 \u0648 Mia", "\uFEED 5.21 \uFEED aiM"},
      {"(\u0648)\n12", ")\uFEED(\n21"},
      {"\u0628<color=#FF0000>\u064A</color>\u062A", "\uFE91<color=#FF0000>\uFEF4</color>\uFE96"},
      {"\u0648 <size=150%>1</size>23<br>", "\uFEED 32<size=150%>1</size><br>"},
  };
  for (const auto& [typed, shaped] : cases) CHECK(ShapeRightToLeft(typed) == shaped);
}

TEST("a glyph's field is inside where its ink is, also after the atlas has run full") {
  const auto distanceInMiddleOf = [](const char* character) {
    const Geometry quad = QuadsOf(SetInto({}, character));
    const Pixels& pixels = GlyphAtlas::GetTexture()->GetPixels();
    // Corners 0 and 2 of a quad are opposite, so their mean is the glyph's middle. Both axes are
    // scaled by the width, which takes the atlas to be square.
    const Vector2Int middle = (quad.Vertices.at(0).Uv + quad.Vertices.at(2).Uv) / 2.0f * float(pixels.Width);
    return pixels.Bytes.at(middle.y * pixels.Width + middle.x);
  };
  CHECK(distanceInMiddleOf("+") > 160);  // no seam where two strokes cross
  CHECK(distanceInMiddleOf("O") == 0);

  const Ref<Texture> first = GlyphAtlas::GetTexture();
  std::u32string many;
  // These 192 characters are more than the rest of the first atlas can take, yet each must still
  // get its quad.
  for (char32_t character = 0xC0; character < 0x180; ++character) many += character;
  CHECK(QuadsOf(SetInto({}, ToUtf8(many))).Vertices.size() == many.size() * 4);
  CHECK(GlyphAtlas::GetTexture() != first);
  CHECK(distanceInMiddleOf("+") > 160);
  CHECK(distanceInMiddleOf("O") == 0);

  // The old texture outlives the change until the step ends, so quads made earlier in the same
  // step still have it. The Ref does not keep it alive and turns empty afterwards.
  CHECK(first);
  Step();
  CHECK_FALSE(first);
}
