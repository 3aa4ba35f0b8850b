/*
 * Bakes small made-up content folders and checks what comes out: the assets as they load, the
 * catalog, the report of the work done, and the words of the error where content is wrong.
 * Constructing a BakedContent bakes its files, after which Assets loads from the result; Change
 * puts further files beside them and bakes again. Files stay in the folder even when that bake
 * throws, so a test that goes on has to remove or overwrite the one at fault.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/device/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/queries/Shape.h"
#include "engine/scene/Template.h"
#include "engine/scene/Transform.h"
#include "engine/types/AuthoredEvent.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Test.h"
#include "tools/bake/BakeError.h"

namespace Testing::Baking {

using namespace Engine;

// Holds the kinds of field that content can fill: plain numbers, a reference to an object, and an
// event with an argument. Ring leaves its argument in Volume, so a test can see which value
// arrived.
class Doorbell : public Component {
 public:
  int Volume = 1;
  int Pitch = 1;
  // Content writes a path here: "#/Door" is the child Door of the object that the path starts
  // from.
  Ref<SceneObject> Door;
  // Filled from {"call": "Ring", "with": 5}. Without "with", the value given to Raise is passed
  // on.
  AuthoredEvent<int> OnPressed;

  void Ring(int volume) { Volume = volume; }

  // Content spells these with a small first letter, so OnPressed is "onPressed". A name that isn't
  // in the list is refused as no such field.
  FIELDS(Component, Volume, Pitch, Door, OnPressed)
};

// Naming Ring here lets content call it. "Sing" in the cases below has no such entry and stops the
// bake.
REGISTER(Doorbell, &Doorbell::Ring)

TEST("what is wrong in content stops the bake, which names file and field and leaves its output alone") {
  // The fields are spliced in as raw JSON, so a case can misspell a name as well as a value.
  const auto card = [](const std::string& fields) { return R"({"is": "Postcard", )" + fields + "}"; };
  // The bell hangs on a child, so that an error has to give the path to it: "Porch.Doorbell.door".
  const auto bell = [](const std::string& fields) {
    return R"({"children": [{"name": "Porch", "components": [{"is": "Doorbell", )" + fields + "}]}]}";
  };
  // Real files are needed here: cutting or scratching them leaves a proper beginning, so the fault
  // shows only when the content is read further in.
  const std::string sound = ReadFile("content/sounds/clips/wind.ogg");
  const std::string font = ReadFile("content/fonts/Comfortaa.ttf");
  // Overwrites seven bytes in the middle with seven others. The length stays the same, so this
  // tests damage apart from a file that is cut short.
  const auto scratched = [](std::string bytes) { return bytes.replace(bytes.size() / 2, 7, "scratch"); };
  // The message has to begin with File and Place, and to hold Culprit anywhere. An empty Culprit
  // is found in any text, so such a case checks the beginning alone.
  const struct {
    std::string File, Text, Place, Culprit;
  } cases[] = {
      {"a/bad.json", R"({"is": "Postcart"})", "is", "Postcart"},
      {"a/bad.json", R"({"is": "Doorbell"})", "is", "no asset"},
      {"a/bad.json", R"({"components": [{"is": "Dorbell"}]})", "components[0].is", "Dorbell"},
      {"a/bad.json", card(R"("greting": "Hi")"), "greting", "no such field"},
      {"a/bad.json", card(R"("when": "Spring")"), "when", "Spring"},
      {"a/bad.json", card(R"("picture": "art/nothing")"), "picture", "art/nothing"},
      {"a/bad.json", card(R"("picture": "cards/good")"), "picture", "no Sprite"},
      {"a/bad.json", card(R"("picture": "cards/god")"), "picture", "(it has: cards/good)"},
      {"a/bad.json", card(R"("later": "cards/nothing")"), "later", "cards/nothing"},
      {"a/bad.json", card(R"("download": "packs/nothing")"), "download", "packs/nothing"},
      {"a/bad.json", card(R"("answer": {"when": "Spring"})"), "answer.when", "Spring"},
      {"a/bad.json", card(R"("guid": "12")"), "guid", "digits"},
      {"a/bad.json", bell(R"("door": "#Gate")"), "Porch.Doorbell.door", "#Gate"},
      {"a/bad.json", bell(R"("onPressed": {"call": "Sing"})"), "Porch.Doorbell.onPressed", "Sing"},
      {"a/bad.json", bell(R"("onPressed": {"call": "Ring", "with": "loud"})"), "Porch.Doorbell.onPressed", "with"},
      {"a/bad.json", R"({"components": [{"is": "PropColorComponent", "colorVariation": "things/Lead"}]})",
       "PropColorComponent.colorVariation", "things/Lead"},
      {"a/bad.json", R"({"from": "a/nothing"})", "from", "a/nothing"},
      {"a/bad.json", R"({"from": "a/bad"})", "from", "leads back"},
      {"a/bad.json", R"({"from": "box", "children": [{"name": "lid"}]})", "lid", "inherited: Lid"},
      {"a/bad.json", R"({"from": "box", "children": [{"name": "Lid", "add": true}]})", "Lid: add", "inherited"},
      {"a/bad.json", R"({"from": "box", "children": [{"name": "Lid", "components": [{"is": "Doorbell"}]}]})",
       "Lid/Doorbell", "\"add\""},
      {"a/bad.json", "{\n\"name\" 1}", "line 2", ""},
      {"a/bad.json", "{\"Ada\": 1,\n\"Ada\": 2}", "line 2", "\"Ada\" again"},
      {"a/bad.svg", R"(<svg width="10"/>)", "height", ""},
      {"a/bad.sox", "/tmp/other.ogg synth 1", "a recipe begins", ""},
      {"a/bad.ogg", "no sound", "Not an Ogg", ""},
      {"a/bad.ogg", scratched(sound), "The sound", "damaged"},
      {"a/bad.ogg", sound.substr(0, sound.size() - 100), "The sound", "cut short"},
      {"a/bad.ttf", "no font", "The file is no font", ""},
      {"a/bad.ttf", scratched(font), "The font", "damaged"},
      {"a/bad.ttf", font.substr(0, font.size() - 100), "The font", "cut short"},
      {"a/bad.json", R"({"asks": {"size": "?"}})", "size", "an answer is needed"},
      {"a/bad.json", R"({"asks": {"size": 1}, "scale": "$sise"})", "$sise", "nothing"},
      {"a/bad.json", R"({"asks": {"size": 1}, "sise": 2, "children": []})", "sise", "(it has: size, name, "},
      {"a/bad.json", R"({"asks": {"picture": "art/no"}, "scale": "$picture.size"})", "picture", "art/no"},
      {"a/bad.json", R"({"asks": {"wide": "?"}, "wide": "no", "scale": "$wide * 2"})", "wide", "\"no\" is no number"},
      {"a/bad.json",
       R"({"asks": {"look": "${art}-2", "art": "?"}, "art": "art/no", "children": [
         {"name": "Lid", "components": [{"is": "SpriteRenderer", "sprite": "$look"}]}]})",
       "art (Lid.SpriteRenderer.sprite)", "\"art/no-2\""},
      {"a/import.json", R"({"*.png": {}})", "*.png", "no file"},
      {"downloads.json", R"({"references": {"farm": ["nowhere"]}})", "references: farm", "nowhere"},
  };

  // Sound files that the cases lean on: "cards/god" is answered with the near name cards/good, and
  // what starts from "box" inherits its child Lid.
  BakedContent content(
      {{"cards/good.json", card(R"("greeting": "Hi")")}, {"box.json", R"({"children": [{"name": "Lid"}]})"}});
  // Kept to compare at the end, when more than thirty failed bakes have had their chance to write
  // over it.
  const std::string catalog = ReadFile(content.GetFolders().Output / AssetCatalog::DefaultName);
  for (const auto& wrong : cases) {
    CAPTURE(wrong.Text.substr(0, 200));
    // Stays empty if the bake goes through, and then fails the first check below, so a fault that
    // is accepted is noticed too.
    std::string message;
    try {
      content.Change({{wrong.File, wrong.Text}});
    } catch (const Bake::BakeError& error) {
      message = error.what();
    }
    CAPTURE(message);
    CHECK(message.starts_with(wrong.File + ": " + wrong.Place));
    CHECK(message.find(wrong.Culprit) != std::string::npos);
    // The next case needs a folder without this fault, or its bake could stop at the old one.
    std::filesystem::remove(content.GetFolders().Content / wrong.File);
  }
  // The same bytes as before the first case: a bake that fails leaves the earlier catalog usable.
  CHECK(ReadFile(content.GetFolders().Output / AssetCatalog::DefaultName) == catalog);

  // An asset's name leaves out the ending, so box.txt and box.json would both be "box" and a
  // reference couldn't tell them apart.
  CHECK_THROWS_WITH(content.Change({{"box.txt", ""}}), "box.json: 'box' is also the name of box.txt");
  std::filesystem::remove(content.GetFolders().Content / "box.txt");

  // The file with the fault is named, not the first that refers to it.
  CHECK_THROWS_WITH(content.Change({{"a/first.json", card(R"("answer": "z/bad")")}, {"z/bad.json", card(R"("x": 1)")}}),
                    "z/bad.json: x: Postcard has no such field in its FIELDS (it has: greeting, when, picture, answer, "
                    "later, download, guid)");
}

// The index joins a catalog of slots and one of emojis, which both add to the inventory. An id has
// to be unique over the two together, not just within its own catalog.
TEST("no two things of the inventory share an id, whichever catalogs list them") {
  BakedContent content({
      {"index.json", R"({"is": "CatalogIndex", "characterSlotsCatalog": "slots", "characterEmojiCatalog": "emojis"})"},
      {"slots.json", R"({"is": "CharacterSlotsCatalog", "entries": ["slots/room"]})"},
      {"slots/room.json", R"({"is": "CharacterSlotsCatalogEntry", "id": "Room"})"},
      {"emojis.json", R"({"is": "CharacterEmojiCatalog", "entries": ["emojis/laugh"]})"},
      {"emojis/laugh.json", R"({"is": "CharacterEmojiEntry", "id": "Laugh"})"},
  });
  // Laugh is renamed to Room, which the slot already has. The error names both files, so either
  // can be changed.
  CHECK_THROWS_WITH(content.Change({{"emojis/laugh.json", R"({"is": "CharacterEmojiEntry", "id": "Room"})"}}),
                    R"(emojis/laugh.json: id: "Room" is taken by slots/room.json)");

  // Where an entry has no file of its own, that of its catalog is named.
  CHECK_THROWS_WITH(
      content.Change({{"emojis/laugh.json", R"({"is": "CharacterEmojiEntry", "id": "Laugh"})"},
                      {"slots.json", R"({"is": "CharacterSlotsCatalog", "entries": [{"id": "Laugh"}]})"}}),
      R"(emojis/laugh.json: id: "Laugh" is taken by slots.json)");
  // Two equal ids within one catalog are refused as well. The slots are emptied along with it,
  // because their "Laugh" from the change before would still clash with the emoji.
  CHECK_THROWS_WITH(
      content.Change({{"slots.json", R"({"is": "CharacterSlotsCatalog"})"},
                      {"liquids.json", R"({"is": "LiquidCatalog", "entries": [{"id": "Milk"}, {"id": "Milk"}]})"}}),
      R"(liquids.json: entries: two are "Milk")");
}

// Both names are plain strings in JSON that stand for C++ classes, so a slip would otherwise show
// itself only when the screen opens or the button is tapped.
TEST("a state needs its screen's class, and a button's action a class that some state shows") {
  const auto state = [](std::string screen) {
    return R"({"is": "Context", "states": [{"name": "Map", "id": 1, "sceneStateControllerTypeName": ")" + screen +
           "\"}]}";
  };
  // The action is written as class and method, here "WorldMapState.CloseDialog". The class has to
  // belong to a state of some context.
  const auto button = [](std::string screen) {
    return R"({"name": "Bell", "components": [{"is": "ButtonUI", "stateAction": ")" + screen + R"(.CloseDialog"}]})";
  };
  BakedContent content({{"MapContext.json", state("WorldMapState")}, {"bell.json", button("WorldMapState")}});
  // BaseState is a class that the game has, but the one state in MapContext.json shows a
  // WorldMapState, so nothing could answer this button.
  CHECK_THROWS_WITH(content.Change({{"bell.json", button("BaseState")}}),
                    "bell.json: Bell.ButtonUI._stateAction: no state shows a BaseState");
  // bell.json still asks for BaseState at this point, yet the fault in the context is the one
  // told. Contains is used because the list of known classes goes on after the first.
  CHECK_THROWS_WITH(
      content.Change({{"MapContext.json", state("WorldMapStat")}}),
      doctest::Contains("MapContext.json: Map: REGISTER names no class WorldMapStat (it has: WorldMapState"));
}

// Home and Park have a door to each other, and both doors carry the passage "Gate". The pair is
// matched by that id and not by the name of the object, which is "Door" in both.
TEST("a door needs one with the same passage where it leads, or what goes through would be lost") {
  // The PropComponent tells which map the door stands in, the SnapLine carries the passage, and
  // the transporter says where it leads.
  const auto place = [](const std::string& map, const std::string& leadsTo, const std::string& passage) {
    return R"({"name": "Door", "components": [{"is": "PropComponent", "propCatalogEntry": "maps/)" + map +
           R"("}, {"is": "SnapLine", "id": ")" + passage +
           R"("}, {"is": "InterSceneTransporterComponent", "transporterParent": "#", "destinationMap": "maps/)" +
           leadsTo + "\"}]}";
  };
  BakedContent content({{"home.json", place("home", "park", "Gate")},
                        {"park.json", place("park", "home", "Gate")},
                        {"maps/home.json", R"({"is": "PropCatalogEntry", "id": "Home"})"},
                        {"maps/park.json", R"({"is": "PropCatalogEntry", "id": "Park"})"}});
  // Only Park's door changes, but the error is told at Home's: that is the door whose way now ends
  // nowhere.
  CHECK_THROWS_WITH(content.Change({{"park.json", place("park", "home", "Gat")}}),
                    R"(home.json: Door: no door of Park has the passage "Gate")");
}

// A saved world names a surface by text: the path of the object, a colon, and the component, as in
// "Doll/Hand:SnapPoint". The bake compares these with the templates, since a wrong one still reads
// as good JSON.
TEST("what a new player finds rests on surfaces that are there, and nobody has another's name") {
  // Builds one person, Ann, who is a Doll and holds a Ball on the given surface. The short keys
  // are those of the saved game.
  const auto saved = [](const std::string& surface) {
    return R"({"Ann": {"ID": "Doll", "pP": [{"ID": ")" + surface + R"(", "c": [{"sP": {"ID": "Ball"}}]}]}})";
  };
  // maps/import.json makes the people a TextAsset, as they are data that the game reads for itself
  // and carry no "is".
  BakedContent content(
      {{"doll.json", R"({"name": "Doll", "components": [{"is": "PropComponent", "propCatalogEntry": "entries/doll"}],
                           "children": [{"name": "Hand", "components": [{"is": "SnapPoint"}]}]})"},
       {"entries/doll.json", R"({"is": "PropCatalogEntry", "id": "Doll"})"},
       {"maps/import.json", R"({"*.json": {"is": "TextAsset"}})"},
       {"maps/people.json", saved("Doll/Hand:SnapPoint")}});
  // The letters of Hand are swapped. The error lists the surfaces that Doll does have, so the
  // right spelling is at hand.
  CHECK_THROWS_WITH(content.Change({{"maps/people.json", saved("Doll/Hnad:SnapPoint")}}),
                    R"(maps/people.json: Doll has no surface "Doll/Hnad:SnapPoint" (it has: Doll/Hand:SnapPoint))");
  // Many JSON readers keep one of two equal keys and drop the other silently, which would lose a
  // person. Byte 12 counts from 0 and is the quote before the second Ann.
  CHECK_THROWS_WITH(content.Change({{"maps/people.json", R"({"Ann": {}, "Ann": {}})"}}),
                    R"(maps/people.json: line 1: Expected another name than "Ann" again at byte 12 (line 1))");
}

// Pictures are costly to draw, so the report counts the work done. The steps build on each other:
// one picture changes, then a bundle is spoilt and a folder deleted, then the same content is
// baked to another place.
TEST("a second bake does nothing, and a change costs only what it touches") {
  BakedContent content({{"art/red/a.svg", BakedContent::PlainPicture(8, 8, "red")},
                        {"art/blue/a.svg", BakedContent::PlainPicture(8, 8, "blue")},
                        {"notes/a.txt", "one"}});
  CHECK(content.Change({}).WasUpToDate);

  // Only art/red is touched, so the page of art/blue isn't drawn again and its bundle isn't
  // written.
  Bake::Report report = content.Change({{"art/red/a.svg", BakedContent::PlainPicture(9, 9, "red")}});
  CHECK(report.PagesAndSoundsMade == 1);
  CHECK(report.FilesWritten == 2);  // the bundle and the catalog

  // Harms the output and not the content. The next bake has to notice it by itself, since no
  // source file of art/blue has changed.
  WriteFile(content.GetBundlePath("art-blue"), "spoilt");
  std::filesystem::remove_all(content.GetFolders().Content / "notes");
  report = content.Change({});
  // The spoilt bundle is put right without drawing: the page is still kept from the first bake.
  CHECK(report.PagesAndSoundsMade == 0);
  // A folder that is gone takes its bundle with it, or old content would go on being shipped.
  CHECK(!std::filesystem::exists(content.GetBundlePath("notes")));
  // Loading proves that the spoilt bundle was really replaced, which the count of pages can't
  // show.
  CHECK(Assets::Load<Sprite>("art/blue/a")->GetRect().GetSize() == Vector2(8, 8));

  Bake::Folders elsewhere = content.GetFolders();
  // Adds to the name of the folder itself, so the new output lies beside the old one and not
  // inside it.
  elsewhere.Output += "-other";
  // Nothing is drawn even for an empty output, so the kept pages don't depend on where the result
  // goes.
  CHECK(Bake::Run(elsewhere).PagesAndSoundsMade == 0);
  // Equal bytes show that the catalog holds nothing that depends on the folder it is written to.
  CHECK(ReadFile(elsewhere.Output / AssetCatalog::DefaultName) ==
        ReadFile(content.GetFolders().Output / AssetCatalog::DefaultName));
}

// The flag is red above and blue below, so a page stored upside down would be noticed. Anchors
// count from the top left in the SVG, pivots from the bottom left as a share of the size.
TEST("the pictures of a folder share a page, upright, with their anchors and their edges drawn outwards") {
  // The rule for "*.svg" reaches box.svg too, where it joins the border from the file's own rule.
  // The anchor written in flag.svg wins over the rule.
  const BakedContent content({
      {"art/flag.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="40" data-anchor="5,10">
         <rect width="20" height="20" fill="red"/><rect y="20" width="20" height="20" fill="blue"/></svg>)"},
      {"art/box.svg", BakedContent::PlainPicture(30, 16, "lime")},
      {"art/tile.svg", BakedContent::PlainPicture(12, 10, "white")},
      {"art/import.json", R"({"*.svg": {"anchor": "bottom"}, "box.svg": {"border": [1, 2, 3, 4]},
                              "tile.svg": {"texture": {"repeats": true}}})"},
  });
  const Ref<Sprite> flag = Assets::Load<Sprite>("art/flag");
  const Ref<Sprite> box = Assets::Load<Sprite>("art/box");
  // Counts from the lower left corner of the sprite on its page. Coordinates below 0 or beyond the
  // size read the margin around it.
  const auto colorAt = [](Ref<Sprite> sprite, int x, int y) {
    const Vector2 corner = sprite->GetRect().GetMin();
    return sprite->GetTexture()->GetPixels().Get(corner.x + x, corner.y + y);
  };

  CHECK(flag->GetTexture() == box->GetTexture());
  // 100 points make one unit, so 20 by 40 points are 0.2 by 0.4.
  CHECK(flag->GetSize() == Vector2(0.2f, 0.4f));
  // The anchor 5,10 lies 5/20 from the left and 10/40 from the top, which is 1 - 0.25 = 0.75 from
  // below.
  CHECK(flag->GetPivot() == Vector2(0.25f, 0.75f));
  CHECK(box->GetPivot() == Vector2(0.5f, 0.25f));
  CHECK(box->GetBorder() == Vector4(1, 2, 3, 4));
  // Two texels outside the lower left corner the blue still goes on. Without such a margin,
  // smoothing at the edge would mix in a neighbour or empty space.
  CHECK(colorAt(flag, -2, -2) == Color(0, 0, 1));
  CHECK(colorAt(flag, 21, 41) == Color(1, 0, 0));
  CHECK(colorAt(box, -2, 0) == Color(0, 1, 0));

  // A texture that repeats can't share a page, because its wrapping would run through the
  // neighbours. It therefore has exactly the size of the picture, with no margin.
  const Ref<Texture> tile = Assets::Load<Texture>("art/tile");
  CHECK(tile->GetSize() == Vector2Int(12, 10));
  CHECK(tile->Repeats());
}

// The duck is used by a card in places/farm as well as by its own park. If it lay with the tree,
// the farm would have to load a page of at least 1500 texels for a picture of 20.
TEST("what another place borrows lies apart from the pages that only the owner needs") {
  const BakedContent content({
      {"art/park/tree.svg", BakedContent::PlainPicture(1500, 1500, "green")},
      {"art/park/kiosk.svg", BakedContent::PlainPicture(40, 40, "red")},
      {"art/park/duck.svg", BakedContent::PlainPicture(20, 20, "yellow")},
      {"places/park/tree.json", R"({"is": "Postcard", "picture": "art/park/tree"})"},
      {"places/park/kiosk.json", R"({"is": "Postcard", "picture": "art/park/kiosk"})"},
      {"places/park/duck.json", R"({"is": "Postcard", "picture": "art/park/duck"})"},
      {"places/farm/duck.json", R"({"is": "Postcard", "picture": "art/park/duck"})"},
  });
  const Ref<Texture> own = Assets::Load<Sprite>("art/park/tree")->GetTexture();
  CHECK(Assets::Load<Sprite>("art/park/kiosk")->GetTexture() == own);
  // Less than 100 high means that the tree can't be on this page.
  CHECK(Assets::Load<Sprite>("art/park/duck")->GetTexture()->GetHeight() < 100);
}

// The cup is a block of 80 by 40 points with a hole in it, and a loose dot above to the right.
// "outline" in the import file asks for the points, and the card's reference to
// "art/cup.silhouette" for the distances.
TEST("a picture's outline is traced for whom asks: as points, or as distances that a shader can grow") {
  const BakedContent content({
      {"art/cup.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="120" height="80" data-anchor="20,60">
         <path d="M20 20h80v40h-80z M40 30v20h20v-20z" fill="red"/><circle cx="110" cy="10" r="5"/></svg>)"},
      {"art/import.json", R"({"cup.svg": {"outline": true}})"},
      {"card.json", R"({"is": "Postcard", "picture": "art/cup.silhouette"})"},
  });
  const Ref<Sprite> cup = Assets::Load<Sprite>("art/cup");
  const Bounds box = Shape{cup->GetOutline().Items()}.GetBounds();
  // The anchor 20,60 is the block's lower left corner, so the outline starts at 0,0 and reaches
  // 0.8,0.4. The dot would have pushed it to about 0.95,0.55 and is left out.
  CHECK(glm::distance(box.GetMin(), {}) < 0.005f);
  CHECK(glm::distance(box.GetMax(), {0.8f, 0.4f, 0}) < 0.005f);
  // A handful of points is enough for a block; one that followed the pixels would cost far more in
  // queries.
  CHECK(cup->GetOutline().Count() <= 8);

  const Ref<Sprite> silhouette = Assets::Load<Postcard>("card")->Picture;
  // Alpha holds the distance to the edge: 0.5 lies on it, more is inside, less is outside. It
  // changes by 1/48 for each point, so it reaches 0 at 24 points out.
  const auto coverAt = [&](float x, float y) {  // in the picture's points from the anchor
    // Pivot times size is the anchor's texel. The silhouette may be stored at another scale, so
    // points are converted by its own pixels per unit.
    const Vector2 texel = silhouette->GetRect().GetMin() + silhouette->GetPivot() * silhouette->GetRect().GetSize() +
                          Vector2(x, y) * silhouette->GetPixelsPerUnit() / 100.0f;
    return silhouette->GetTexture()->GetPixels().Get(texel.x, texel.y).A;
  };
  // This point is 10 points from the right edge, the nearest one: 0.5 + 10/48 is about 0.71.
  CHECK(coverAt(70, 20) > 0.7f);
  CHECK(coverAt(30, 20) < 0.4f);  // the hole
  // Two points outside the left edge: 0.5 - 2/48 is about 0.458.
  CHECK(coverAt(-2, 20) == doctest::Approx(0.5f - 0.5f / 12).epsilon(0.05));
  CHECK(coverAt(-22, 20) < 0.1f);
  // At 22 points out about 0.04 is left, so a shader can grow the shape this far before the
  // distances end.
  CHECK(coverAt(-22, 20) > 0);
}

// The stall has solid red at the lower left and upper right, half-transparent blue at the upper
// left, and nothing between them. It is moved, doubled in size and flipped, so the answer has to
// come through the renderer's transform.
TEST("a picture knows where it hides what is behind it, wherever it hangs") {
  const BakedContent content(BakedContent::Files{
      {"art/stall.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30" data-anchor="0,30">
         <path d="M0 20h20v10h-20z M30 0h10v10h-10z" fill="red"/>
         <path d="M0 0h20v20h-20z" fill="blue" fill-opacity=".5"/></svg>)"}});
  const Ref<SpriteRenderer> stall = SceneObject::Create("Stall")->AddComponent<SpriteRenderer>();
  stall->SetSprite(Assets::Load<Sprite>("art/stall"));
  stall->GetTransform()->SetPosition({3, 1, 0});
  stall->GetTransform()->SetLocalScale({2, 2, 1});
  // Points of the picture, counted from its lower left corner, where the anchor is. 45 lies beyond
  // the width of 40.
  const std::pair<Vector2, bool> rows[] = {
      {{15, 5}, true}, {{35, 25}, true}, {{25, 5}, false}, {{45, 5}, false}, {{15, 15}, false},  // that is glass
  };
  for (const bool isFlipped : {false, true}) {
    stall->SetFlipX(isFlipped);
    for (const auto& [point, isOpaque] : rows) {
      CAPTURE(point.x);
      // A point is 0.01 units, doubled by the scale. {15, 5} is asked at (3.3, 1.1), and flipped
      // at (2.7, 1.1), because the picture turns about its anchor.
      CHECK(stall->IsOpaqueAt(Vector2(3, 1) + point * Vector2(isFlipped ? -0.02f : 0.02f, 0.02f)) == isOpaque);
    }
  }
}

// The reference to "art/face.close-up" in the card asks for this texture. It behaves as the whole
// picture in size and coordinates, while the page behind it stores little more than what is
// painted.
TEST("a close-up is the whole picture, drawn seven times as large on a page that holds no air") {
  const BakedContent content({
      {"art/face.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40">
         <path d="M20 10h10v10h-10z" fill="red"/></svg>)"},
      {"card.json", R"({"is": "Postcard", "later": "art/face.close-up"})"},
  });
  const Ref<Texture> face = Assets::Load<Texture>("art/face.close-up");
  // 60 by 40 points, times seven.
  CHECK(face->GetSize() == Vector2Int(420, 280));
  // The square of 10 points becomes 70 texels, so a page below 100 has room for it but not for the
  // empty rest.
  CHECK(face->GetPage()->GetWidth() < 100);
  // The square covers 140 to 210 across and, from below, 140 to 210 upwards. This pixel is just
  // inside the upper left corner, and full red shows that it was drawn large instead of stretched.
  CHECK(face->GetPixels().Get(141, 209).R == 1);  // the square's corner, which is sharp
  // Two texels left of the edge there is nothing, so no blur spreads from it.
  CHECK(face->GetPixels().Get(138, 209).A == 0);
}

// The recipe has a comment and a second line, which both have to be understood. The import rule
// makes the result a TextAsset so that its first bytes can be read: "OggS" opens every page of an
// Ogg stream.
TEST("a sound recipe becomes an Ogg file") {
  const BakedContent content({{"sounds/ping.sox", "synth 0.1 sine 880  # a high one\nfade 0 0.1 0.05"},
                              {"sounds/import.json", R"({"*.sox": {"is": "TextAsset"}})"}});
  CHECK(Assets::Load<TextAsset>("sounds/ping")->GetText().starts_with("OggS"));
}

// The villa starts from the house, and the street holds one of each, so an inherited template is
// used inside another. The checks on First show that the villa's changes don't reach back into the
// house.
TEST("\"from\" starts with another asset, changes, adds and removes, and keeps references at home") {
  const BakedContent content({
      {"house.json", R"({"guid": "0123456789abcdef0123456789abcdef",
         "components": [{"is": "Doorbell", "volume": 3, "pitch": 4, "door": "#/Door",
                         "onPressed": {"call": "Ring", "with": 5}}],
         "children": [{"name": "Door", "at": [1, 2]}, {"name": "Chimney"}]})"},
      {"villa.json", R"({"from": "house", "components": [{"is": "Doorbell", "add": true, "pitch": 7},
                                       {"is": "Doorbell", "volume": 9, "onPressed": {"call": "Ring"}}],
         "children": [{"name": "Chimney", "remove": true}, {"name": "Door", "scale": 2},
                      {"name": "Pool", "add": true}]})"},
      {"street.json", R"({"children": [{"from": "house", "name": "First"}, {"from": "villa", "name": "Second"}]})"},
      {"card.json", R"({"is": "Postcard", "greeting": "Hi", "when": "Winter"})"},
      {"other.json", R"({"from": "card", "greeting": "Ho", "answer": {"from": "card", "greeting": "Hey"}})"},
  });

  const Ref<Transform> street = Instantiate(Assets::Load<Template>("street"))->GetTransform();
  // GetComponent gives the inherited bell. The added one comes after it, although villa.json
  // writes it first, and is found at index 1 below.
  const Ref<Doorbell> bell = street->Find("Second")->GetComponent<Doorbell>();
  CHECK(bell->Volume == 9);
  // The villa gives no pitch for this bell, so the house's 4 stays.
  CHECK(bell->Pitch == 4);
  CHECK(street->Find("Second")->GetComponents<Doorbell>()[1]->Pitch == 7);
  bell->OnPressed.Raise(2);
  // The villa's "onPressed" replaces the house's as a whole. Had the old "with": 5 been merged in,
  // Volume would be 5 and not the raised 2.
  CHECK(bell->Volume == 2);
  // "#/Door" was written in house.json but has to mean the door of this copy, not that of the
  // house it came from.
  CHECK(bell->Door->GetTransform() == street->Find("Second/Door"));
  // The place comes from the house and the scale from the villa: a child that is named again is
  // changed, not replaced.
  CHECK(street->Find("Second/Door")->GetLocalPosition() == Vector3(1, 2, 0));
  CHECK(street->Find("Second/Door")->GetLocalScale().x == 2);
  CHECK(street->Find("Second/Pool"));
  CHECK(!street->Find("Second/Chimney"));
  CHECK(street->Find("First/Chimney"));

  CHECK(Assets::Load<Postcard>("other")->Greeting == "Ho");
  // "when" is written in card.json alone, so the season proves that the fields left out were taken
  // over.
  CHECK(Assets::Load<Postcard>("other")->When == Postcard::Season::Winter);
  CHECK(Assets::Load<Postcard>("other")->Answer->Greeting == "Hey");
  CHECK(Assets::Load<Postcard>("other")->Answer->When == Postcard::Season::Winter);
  CHECK(AssetReference::To("house").GetRuntimeKey() == "0123456789abcdef0123456789abcdef");
  // A "guid" isn't inherited, or house and villa would share a key. Without one of its own, an
  // asset gets it from its name.
  CHECK(Assets::Load<Template>("villa")->GetGuid() == Guid::FromName("villa"));
}

// The farm needs the barn, and the barn needs the town. The town points back to the farm only by
// "later", an AssetReference, which makes no dependency. Farm, barn and the film are downloaded,
// the town is shipped.
TEST("the catalog tells what each bundle needs and what is downloaded") {
  BakedContent content({
      {"farm/cow.json", R"({"is": "Postcard", "answer": "barn/hay"})"},
      {"barn/hay.json", R"({"is": "Postcard", "answer": "town/shop"})"},
      {"town/shop.json", R"({"is": "Postcard", "later": "farm/cow", "download": "packs/farm"})"},
      {"films/moo.webm", "a film"},
      {"downloads.json", R"({"storageKey": "v7", "buildType": "Release", "files": ["films/moo.webm"],
                             "references": {"packs/farm": ["farm"], "packs/barn": ["barn"]}})"},
  });
  const Shared<AssetCatalog> catalog = Assets::GetCatalog();
  const Ref<Postcard> shop = Assets::Load<Postcard>("town/shop");
  using Names = std::vector<std::string>;

  // A reference to something that isn't there yet can still be traced to its bundle, which tells
  // what to download.
  CHECK(catalog->GetBundleForAsset(shop->Later.GetRuntimeKey()) == "farm");
  // The town is reached through the barn, so the list follows dependencies of dependencies.
  CHECK(catalog->GetAllDependencies("farm").Items() == Names{"barn", "town"});
  CHECK(catalog->GetAllDependencies("town").IsEmpty());
  // The town drops out, as it is shipped and needs no download.
  CHECK(catalog->GetAllDlcDependencies("farm").Items() == Names{"barn"});
  // "packs/farm" lists the farm alone. The barn comes in because the farm needs it.
  CHECK(catalog->GetDlcBundlesForDlcReference(shop->Download.GetRuntimeKey(), true).Items() == Names{"farm", "barn"});
  CHECK(catalog->GetAllDlcAssetBundles().Items() == Names{"barn", "farm", "moo.webm"});
  CHECK(catalog->_dlcBuildType == DlcBuildType::Release);
  // The catalog knows the bundle, but nothing has downloaded it.
  CHECK(!Assets::Has("farm/cow"));

  const DlcDetails film = catalog->GetDlcBundleDetails("moo.webm");
  // The six bytes of "a film".
  CHECK(film._size == 6);
  // The server's files are named by their hash, in a folder named by the storage key.
  CHECK(ReadFile(content.GetFolders().Output / "Server/v7" / film._hash) == "a film");

  // "answer" would load the cow together with the shop, from a bundle that a player may not have
  // yet.
  CHECK_THROWS_WITH(content.Change({{"town/shop.json", R"({"is": "Postcard", "answer": "farm/cow"})"}}),
                    "town/shop.json: 'farm/cow' is downloaded: shipped content names it by an AssetReference only");
}

}  // namespace Testing::Baking
