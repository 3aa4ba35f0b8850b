/*
 * Builds small canvases from JSON, feeds them input through script lines, InputFeed or SDL's event
 * queue, and then checks the pixels of a captured picture, the state of the objects or what a
 * script can see. Texts that are looked for in a picture have a pure colour, so that FindInk can
 * tell them from the rest. Where a layout is read directly, a Step has to come first.
 */
#include <SDL2/SDL.h>

#include "engine/assets/Assets.h"
#include "engine/device/Clipboard.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Input.h"
#include "engine/input/SystemEvents.h"
#include "engine/run/Script.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/RightToLeft.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/InputField.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

namespace {

/// Around all pixels of just this colour in a part of the picture; empty when there are none.
Rect FindInk(const Pixels& picture, Color color, const Rect& part = {0, 0, 1000, 600}) {
  // The corners begin swapped, so the first pixel found sets both, and a part without ink stays
  // inside out. The max is the last inked pixel, not one beyond: ink at (3, 4) and (7, 5) gives X
  // 3, GetXMax 7 and a width of 4.
  Vector2 min = part.GetMax();
  Vector2 max = part.GetMin();
  for (int y = part.Y; y < part.GetYMax(); ++y) {
    for (int x = part.X; x < part.GetXMax(); ++x) {
      if (picture.Get(x, y) != color) continue;
      min = glm::min(min, Vector2(x, y));
      max = glm::max(max, Vector2(x, y));
    }
  }
  return Rect::FromMinMax(min, max);
}

void PlayLines(std::string_view lines) { Script("lines", lines).Play(); }

Ref<InputField> BuildInputFields() {
  // "Field" is centred at (500, 300), so it spans x 350 to 650 and its inset labels 360 to 640;
  // the tests below count on these numbers. "Other" has no labels of its own and still has to take
  // text.
  BuildCanvas(R"(
    { "name": "Field", "size": [300, 80],
      "components": [{ "is": "Image" }, { "is": "InputField", "label": "#Line", "placeholder": "#Hint" }],
      "children": [
        { "name": "Hint", "inset": 10, "components": [{ "is": "Label", "text": "Your code" }] },
        { "name": "Line", "inset": 10, "components": [{ "is": "Label", "alignment": "Left", "color": "#0000FF" }] }] },
    { "name": "Other", "at": [0, 200], "size": [300, 80], "components": [{ "is": "Image" }, { "is": "InputField" }] })");
  Step();
  return Named<InputField>("Field");
}

}  // namespace

TEST("a glyph that comes after the first picture is drawn as well as one that was there") {
  BuildCanvas(R"({ "name": "Word", "size": 300, "components": [{ "is": "Label", "size": 200, "color": "#0000FF" }] })");
  const auto show = [](const char* text) {
    Named<Label>("Word")->SetText(text);
    return Screen::Capture().Bytes;
  };
  // No capital W is among these letters, so its glyph is first asked for after a picture has been
  // drawn with the atlas.
  show("abcdefghijklmnopqrstuvwxyz");
  const std::vector<uint8_t> addedLater = show("W");
  GlyphAtlas::GetTexture()->ChangePixels();
  CHECK((addedLater == show("W")));
}

TEST("an Arabic text with a number and a tag is drawn from the right over two lines, its number from the left") {
  BuildCanvas(R"({ "name": "Gifts", "anchor": "TopRight", "at": [-100, -100], "size": [700, 400], "components": [
      { "is": "Label", "size": 60, "alignment": "TopRight", "color": "#0000FF", "isRightToLeft": true }] })");
  const Ref<Label> label = Named<Label>("Gifts");
  // Tags cut the number 125 into a red 12 and a green 5, so that the order of its parts can be
  // checked.
  label->SetText(ShapeRightToLeft(
      "لديك <color=#FF0000>12</color><color=#00FF00>5</color> هدية جديدة في بيتك <color=#FF00FF>الجميل</color>"));
  Step();
  const Pixels picture = Screen::Capture();

  const Rect twelve = FindInk(picture, Color::Red);
  const Rect five = FindInk(picture, Color::Green);
  const Rect lastWord = FindInk(picture, Color::Magenta);
  REQUIRE_FALSE((twelve.IsEmpty() || five.IsEmpty() || lastWord.IsEmpty()));
  CHECK(label->GetLayout().GetLineCount() == 2);
  CHECK(twelve.GetXMax() < five.X);
  CHECK(twelve.Y == doctest::Approx(five.Y).epsilon(0.01));
  CHECK(lastWord.GetYMax() < twelve.Y);

  // The first word lies between the number and the right edge. Its four letters join in two pairs, so the stroke
  // along its baseline has one gap.
  const Rect firstWord = FindInk(picture, Color::Blue, Rect::FromMinMax({five.GetXMax(), five.Y}, {1000, 600}));
  CHECK(firstWord.GetXMax() == doctest::Approx(900).epsilon(0.01));
  int gaps = 0;
  const int y = five.Y + 3;
  for (int x = firstWord.X + 15; x < firstWord.GetXMax() - 15; ++x) {
    // A gap is counted where blue ends. Stroke, gap, stroke counts as one, since the loop stops 15
    // pixels short of where the last stroke ends.
    gaps += picture.Get(x, y) == Color::Blue && picture.Get(x + 1, y) != Color::Blue;
  }
  CHECK(gaps == 1);

  // The label was given shaped letters and tags, yet the script is to see the text as it was
  // written, its number in one piece.
  PlayLines("expect text \"لديك 125 هدية جديدة في بيتك الجميل\"");
}

TEST("a label asks a layout for the room that its text needs, and finds its links on the screen") {
  BuildCanvas(R"({ "name": "Note", "anchor": "TopLeft", "size": [300, 0], "components": [
      { "is": "Label", "text": "<link=terms>Terms</link>" }, { "is": "ContentFitter", "fitsHeight": true }] })");
  Step();
  const Ref<Label> label = Named<Label>("Note");
  const float oneLine = label->GetRect().Height;
  CHECK(oneLine > 36);
  CHECK(label->FindLinkAt({50, 580}, Camera::GetMain()) == "terms");
  CHECK(label->FindLinkAt({250, 580}, Camera::GetMain()).IsNull());

  label->SetCharacters("More words than one line holds");
  Step();
  CHECK(label->GetRect().Height > 2 * oneLine);
}

TEST("a missing font is reported once, and its texts show boxes") {
  BuildCanvas(R"({ "name": "Note", "inset": 0, "components": [
      { "is": "Label", "text": "o o", "size": 200, "color": "#0000FF" }] })");
  // The font is loaded and set twice, so that a second report would show up beside the one
  // expected below.
  for (int i = 0; i < 2; ++i) Named<Label>("Note")->SetFont(Assets::Load<Font>("fonts/Gone"));
  Step();
  ExpectError("fonts/Gone");

  const Pixels picture = Screen::Capture();
  const Rect ink = FindInk(picture, Color::Blue);
  REQUIRE_FALSE(ink.IsEmpty());
  // An "o" has no ink in the corner of its bounds, but a box has. The look further in makes sure
  // that the box is hollow.
  CHECK(picture.Get(ink.X + 2, ink.Y + 2) == Color::Blue);
  CHECK(picture.Get(ink.X + 40, ink.GetCenter().y) != Color::Blue);
}

TEST("a script sees the texts that a child sees") {
  BuildCanvas(R"(
    { "name": "Plain", "components": [{ "is": "Label", "text": "<size=150%>Hi</size><br>you" }] },
    { "name": "Off", "active": false, "components": [{ "is": "Label", "text": "Off" }] },
    { "name": "Faded", "components": [{ "is": "Label", "text": "Faded" }, { "is": "CanvasGroup", "alpha": 0 }] },
    { "name": "Mask", "size": 100, "components": [{ "is": "RectMask" }], "children": [
        { "name": "Cut", "at": [300, 0], "size": 100, "components": [{ "is": "Label", "text": "Cut" }] }] })");
  PlayLines("expect text \"Hi\\nyou\"\nexpect no text Off\nexpect no text Faded\nexpect no text Cut");
  // "Hi" is a part of a visible text but not the whole, so the line fails, and its message lists
  // what was seen.
  CHECK_THROWS_WITH(PlayLines("expect text Hi"), doctest::Contains("the texts \"Hi\nyou\""));
}

TEST("an input field is edited at its caret from a tap until Enter or a finger elsewhere") {
  const Ref<InputField> field = BuildInputFields();
  std::string heard;
  field->OnValueChanged.Add([&](Text text) { heard += *text + " "; }).Keep();
  field->OnSubmit.Add([&](Text) { heard += "submit "; }).Keep();
  field->OnEndEdit.Add([&](Text) { heard += "end "; }).Keep();

  // Left steps over the ß, so Backspace takes the whole ü, two bytes in UTF-8, and the tag goes in
  // between r and ß as plain characters. Nobody takes "lost", typed before the first tap and again
  // after Enter.
  PlayLines(R"(type lost
               expect text "Your code"
               tap Field
               type "Grüß"
               key Left
               key Backspace
               type <br>
               expect text "Gr<br>ß"
               expect no text "Your code"
               key Home
               key Delete
               key Enter
               type lost)");
  // A typed word is heard as one change, a move of the caret as none, and Enter ends the edit
  // before it submits.
  CHECK(std::exchange(heard, "") == "Grüß Grß Gr<br>ß r<br>ß end submit ");

  field->SetTextWithoutNotice("oooo");
  Step();
  // The line begins at x 360, and half the width of its text lies between the second and the third
  // "o", where the x has to land.
  Tap({360 + Named<Label>("Line")->Measure(Axis::Horizontal).Preferred / 2, 300});
  PlayLines("type x\ntap Other\ntype other\ntap 10,10\ntype lost");
  CHECK(heard == "ooxoo end ");
  CHECK(Named<InputField>("Other")->GetText() == "other");
  CHECK(Scene::FindAll("Caret").IsEmpty());
}

TEST("with Control held a key is a command by its place where it gives no Latin letter, and writes nothing") {
  const Ref<InputField> field = BuildInputFields();
  PlayLines("tap Field\ntype old");
  // SDL's queue takes no events before its event subsystem is up.
  SDL_InitSubSystem(SDL_INIT_EVENTS);
  const auto strike = [](SDL_Scancode place, SDL_Keycode code, const char* typed) {
    for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event event{.key = {.type = type, .keysym = {.scancode = place, .sym = code}}};
      event.key.state = type == SDL_KEYDOWN ? SDL_PRESSED : SDL_RELEASED;
      SDL_PushEvent(&event);
    }
    SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
    SDL_strlcpy(event.text.text, typed, sizeof event.text.text);
    SDL_PushEvent(&event);
    ReadSystemEvents();
    Step();
  };
  Clipboard::SetText("CODE");
  InputFeed::PressKey(Key::Control);
  strike(SDL_SCANCODE_V, 0x631, "ر");
  CHECK(field->GetText() == "oldCODE");
  strike(SDL_SCANCODE_A, 0x634, "ش");
  strike(SDL_SCANCODE_V, 0x631, "ر");
  CHECK(field->GetText() == "CODE");
  // This place gives a Latin q here, so the letter counts and not the place. Nothing gets
  // selected, and the letter struck next is added behind CODE instead of replacing it.
  strike(SDL_SCANCODE_A, SDLK_q, "");  // on a French keyboard
  InputFeed::ReleaseKey(Key::Control);
  strike(SDL_SCANCODE_V, 0x631, "ر");
  CHECK(field->GetText() == "CODEر");
}

TEST("a copied code can be pasted, and whoever selects all replaces it") {
  const Ref<InputField> field = BuildInputFields();
  PlayLines("tap Field\ntype old");
  const auto pressWithControl = [](Key key) {
    InputFeed::PressKey(Key::Control);
    InputFeed::PressKey(key);
    Step();
    InputFeed::ReleaseKey(key);
    InputFeed::ReleaseKey(Key::Control);
    Step();
  };
  Clipboard::SetText("CODE\n");
  pressWithControl(Key::V);
  CHECK(field->GetText() == "oldCODE");
  pressWithControl(Key::A);
  pressWithControl(Key::V);
  CHECK(field->GetText() == "CODE");
  pressWithControl(Key::A);
  PlayLines("key Right\ntype S");
  CHECK(field->GetText() == "CODES");
  pressWithControl(Key::A);
  PlayLines("type new");
  CHECK(field->GetText() == "new");
  pressWithControl(Key::A);
  PlayLines("key Backspace");
  CHECK(field->GetText() == "");
}

TEST("an input field takes only what its type and limit allow") {
  const Ref<InputField> field = BuildInputFields();
  field->SetCharacterLimit(5);
  // The limit counts characters, not bytes, so é takes one of the five. Integer drops é, the dots
  // and the second minus and is full at -1234; Decimal keeps the first dot and is full at -1.23.
  const std::pair<InputContentType, const char*> cases[] = {{InputContentType::Standard, "-1é.2"},
                                                            {InputContentType::Integer, "-1234"},
                                                            {InputContentType::Decimal, "-1.23"}};
  for (const auto& [type, taken] : cases) {
    field->SetText("");
    field->SetContentType(type);
    PlayLines("tap Field\ntype -1é.2-.345");
    CHECK(field->GetText() == taken);
  }
}

TEST("a long text stays inside its field and follows the caret, and a field may close its screen when submitted") {
  const Ref<InputField> field = BuildInputFields();
  const Ref<Label> line = Named<Label>("Line");
  PlayLines("tap Field\ntype \"First a long way, then the end\"");
  CHECK(line->GetText().ends_with("the end"));
  const Rect ink = FindInk(Screen::Capture(), Color::Blue);
  // The inside of the field ends at x 640, with two pixels of slack. Ink beyond 600 shows that the
  // end of the text has been brought into view.
  CHECK((ink.X >= 360 && ink.GetXMax() > 600 && ink.GetXMax() <= 642));
  PlayLines("type \"      \"");
  CHECK(FindInk(Screen::Capture(), Color::Blue).GetXMax() <= 642);
  PlayLines("key Home");
  CHECK(line->GetText().starts_with("First a"));

  // The field goes while its own event is being raised, so nothing may touch it after the
  // listeners; its Ref then tests as false.
  field->OnSubmit.Add([](Text) { DestroyNow(Scene::FindAll("Canvas").First()); }).Keep();
  PlayLines("key Enter\ntype lost");
  CHECK_FALSE(field);
}
