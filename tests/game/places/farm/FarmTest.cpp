/*
 * Tests how plants replace one another, how packets sow, how fruit is counted, and how drawings on
 * an egg are kept. Most props are described here in JSON, with short and known durations, so a
 * test can leave the place at a chosen moment of a change. Reopening the room then shows what was
 * saved: one plant and never two, the same fruit, the same painted pixels. Events are caught in a
 * Diary, while a few fields are set directly.
 */
#include "engine/device/Files.h"
#include "engine/graphics/Png.h"
#include "game/Gameplay/painting/MaskedDrawableItem.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/places/farm/SpawnReplacerComponent.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Diary.h"
#include "tests/support/Pictures.h"

namespace Testing::FarmTest {

/// The follower appears after 0.5 seconds, the old plant goes after 1.
constexpr const char* Wilting = R"({ "name": "Wilting", "components": [
  { "is": "TimelineDirector", "timelineBinder": { "timelineAsset": { "is": "TimelineAsset", "duration": 1,
    "markers": [{ "is": "TimelineBookmark", "name": "Spawn", "at": 0.5, "onReach": "Continue" }] } } }] },)";

// The replacer text is pasted in right behind the component's type, so it has to begin with a
// comma to add fields. It may also close that component and open another one, whose closing brace
// is then added here.
std::string MakePlant(const std::string& name, const std::string& replacer, const std::string& children = "") {
  return NotedProp{name, R"({ "is": "SpawnReplacerComponent")" + replacer + " }", children, {}, "test/furniture"}
      .ToJson();
}

TEST("a plant gives way to its next stage: one of them is there after a restart at any moment") {
  // The three moments lie before the follower appears at 0.5, between that and the end of the old
  // plant at 1, and after both.
  for (const double leaving : {0.2, 0.7, 1.5}) {
    SUBCASE(std::to_string(leaving).c_str()) {
      PlayRoom room;
      const Prop sprout = room.Define(MakePlant("Sprout", ""));
      const Prop seed = room.Put(MakePlant("Seed", R"(, "timelineDirector": "#Wilting")", Wilting), {2, 0});
      const auto replacer = PartOf<SpawnReplacerComponent>(seed);
      replacer->SetPropToSpawn(sprout);
      replacer->Spawn();
      Wait(leaving / 2);
      // A second call on the way must not start the change over. When leaving at 0.7 it comes at
      // 0.35; a fresh start would delay the sprout to 0.85, and the checks below would miss it.
      replacer->Spawn();
      Wait(leaving / 2);

      room.Reopen();
      // At 0.7 both plants were standing there, yet the old one must not come back. At 0.2 the
      // change had not got far enough to count, and the seed returns.
      CHECK(room.Count("Seed") == (leaving < 0.5 ? 1 : 0));
      CHECK(room.Count("Sprout") == (leaving < 0.5 ? 0 : 1));
      Wait(2);
      // Time goes on after the visit, and it must neither add a plant nor take the remaining one
      // away.
      CHECK(room.Count("Seed") + room.Count("Sprout") == 1);
      if (leaving > 0.5) CHECK(IsNear(PlaceOf(room.Find("Sprout")), {2, -3}));
    }
  }
}

TEST("nothing grows in a place that is being left") {
  PlayRoom room;
  const Prop sprout = room.Define(MakePlant("Sprout", ""));
  const auto replacer = PartOf<SpawnReplacerComponent>(room.Put(MakePlant("Seed", ""), {2, 0}));
  replacer->SetPropToSpawn(sprout);
  replacer->Spawn();
  int grown = 0;
  // Listens from after the call to Spawn, so it counts just what would still grow while the place
  // is being taken down.
  const Connection growing = room.GetBus()->OnPropSpawned.Add([&](const auto&...) { ++grown; });
  room.Session->GetPropLifeTimeUtils()->Despawn(room.Map, false);
  Step();
  CHECK(grown == 0);
}

TEST("a packet that is held over a bed sows it once, and stays in the hand") {
  PlayRoom room;
  // The replacer text closes the first component and opens a second one that points back to it.
  // The soil calls TrySpawn after a packet has been over it for half a second.
  const std::string bed = MakePlant("Bed", R"( }, { "is": "FarmRaycastTargetSpawnerComponent", "spawnReplacer": "#")",
                                    R"({ "name": "Soil", "from": "test/target", "at": [0, 1], "components": [
      { "add": true, "is": "TimedPotentialDropHandler", "timedEvents": [
        { "Time": 0.5, "Event": { "target": "#/", "call": "TrySpawn" } }] }] })");
  const Prop packet = room.Put(
      R"({ "name": "Packet", "components": [{ "add": true, "is": "FarmRaycastSourceSpawnerComponent" }] })", {-3, 0});
  // The sprout is a copy of the bed under another name, so it could be sown as well. That is what
  // makes a second sowing possible, and the checks below meaningful. The first "Bed" in the text
  // has to be the name.
  const Prop sprout = room.Define(std::string(bed).replace(bed.find("Bed"), 3, "Sprout"));
  // Sets the field directly on the last tag, which is the component that the packet's description
  // adds.
  FieldOf<Prop>(*packet->GetTags().GetAll().Last(), "_propToSpawn") = sprout;
  room.Put(bed, {2, 0});

  const int finger = room.Carry(packet, {2, 0});
  Wait(1);
  REQUIRE(room.Count("Sprout") == 1);
  CHECK(room.Count("Bed") == 0);
  const Prop sown = room.Find("Sprout");
  room.CarryOn(finger, packet, {-3, 0});
  // Away and back again, then a full second over the sprout, twice what the soil asks for. The
  // packet must have lost its power to sow.
  room.CarryOn(finger, packet, {2, 0});
  Wait(1);
  // Compares the prop itself and not its id, since a second sowing would put another sprout in its
  // place.
  CHECK(room.Find("Sprout") == sown);
  CHECK(packet->GetMovableComponent()->IsDragActive());
}

TEST("a fruit plant tells when the last fruit is picked, and again when it was saved before its follower came") {
  PlayRoom room;
  // The spawner puts one apple on the twig, so the tree starts with exactly one fruit to lose.
  const std::string twig = R"({ "name": "Twig", "from": "test/surface", "at": [0, 1], "components": [
    { "add": true, "is": "SpawnerComponent", "mode": "SpawnSpecificProp", "propToSpawn": "templates/props/apple",
      "targetSurface": "#", "animated": false }] })";
  room.Put(NotedProp{"Tree",
                     R"({ "is": "FarmPlantComponent",
    "onAllChildrenRemoved": { "call": "Note", "with": "bare" } })",
                     twig,
                     {},
                     "test/furniture"}
               .ToJson(),
           {2, 0});
  REQUIRE(room.Count("Apple") == 1);
  room.Reopen();
  // The saved apple is still there, and the spawner must not add another to it.
  REQUIRE(room.Count("Apple") == 1);
  Wait(0.1);
  // The fruit is put back while the room loads, which must not be taken for a tree that has been
  // picked bare.
  CHECK(Diary::Take(room.Find("Tree")) == "");

  room.Drag(room.Find("Apple"), {-3, 0});
  CHECK(Diary::Take(room.Find("Tree")) == "bare");
  room.Reopen();
  Wait(0.1);
  // The room was saved with a bare tree and nothing to follow it. It has to tell again, or such a
  // tree would stay bare for good.
  CHECK(Diary::Take(room.Find("Tree")) == "bare");
  // The one apple is the picked one: the twig must not bear again after loading.
  CHECK(room.Count("Apple") == 1);
}

/// How much of the egg shows the colour, in pixels.
int CountPainted(const Prop& egg, Color color) {
  // Decodes the picture that the egg would save, so the count covers what is kept and not just
  // what is seen.
  const Pixels paint = DecodePng(ToFile(PartOf<TextureDrawer::MaskedDrawableItem>(egg, "Shell")->GetTextureBytes()));
  int count = 0;
  for (int y = 0; y < paint.Height; ++y) {
    for (int x = 0; x < paint.Width; ++x) count += Shade{paint.Get(x, y)} == color;
  }
  return count;
}

TEST("pens that are carried over an egg draw on it, and the drawing is there after a restart") {
  PlayRoom room;
  const Prop egg = room.Put(NotedProp{"Egg",
                                      R"({ "is": "EggDrawingController", "potentialDropComponent": "#Shell",
    "maskedDrawableItem": "#Shell", "brushSize": 3, "defaultDrawMaterial": { "is": "Material" } })",
                                      R"({ "name": "Shell", "at": [0, 2], "components": [
    { "is": "SpriteRenderer", "sprite": "art/common/mask", "drawMode": "Stretched", "size": [2, 2] },
    { "is": "MaskedDrawableItem", "textureResolution": 20, "paintableMaterial": { "is": "Material" } },
    { "is": "BoxCollider", "offset": [0, -1], "size": [2, 2] }, { "is": "RaycastTarget" }, { "is": "PotentialDropActionComponent" }] })",
                                      {},
                                      "test/furniture"}
                                .ToJson(),
                            {2, 0});
  const auto makePen = [&](const std::string& name, const std::string& color, float x) {
    return room.Put(R"({ "name": ")" + name + R"(", "components": [{ "add": true, "is": "WhiteboardBrushComponent",
      "brush": { "texture": "art/play/stamp-pen", "color": ")" +
                        color + R"(" } }] })",
                    {x, 0});
  };
  const Prop red = makePen("Red", "#FF0000", -2), blue = makePen("Blue", "#0000FF", -4);

  // The shell sits two units above the egg's place and its collider one unit lower, which puts the
  // middle one unit up.
  const Vector2 middle = PlaceOf(egg) + Vector2(0, 1);
  const int finger = room.Carry(red, middle - Vector2(0.6f, 0));
  room.CarryOn(finger, red, middle + Vector2(0.6f, 0));
  Wait(0.2);
  CHECK(CountPainted(egg, Color::Red) > 20);
  // The red pen is still held by the first finger, so two pens are at work at once. The blue line
  // runs half a unit higher to keep clear of the red one.
  const int other = room.Carry(blue, middle + Vector2(-0.6f, 0.5f));
  room.CarryOn(other, blue, middle + Vector2(4, 0.5f));  // in one frame far beyond the egg
  Wait(0.2);
  const int painted = CountPainted(egg, Color::Blue);
  CHECK(painted > 20);

  room.Reopen();
  // The number must be exactly the same, as saving and loading may not change a pixel.
  CHECK(CountPainted(room.Find("Egg"), Color::Blue) == painted);

  // While its picture can't be read, the egg is plain.
  const Text name = UserCreatedTexturesManager::GetAllFileNames()[0];
  // Keeps the bytes before the file is spoilt; they are needed to put it right again below.
  const std::string png = *UserCreatedTexturesManager::Load(name);
  const std::filesystem::path file = UserCreatedTexturesManager::GetBasePath() / *name;
  // One byte above the limit is enough to have the picture refused on loading.
  std::filesystem::resize_file(file, UserCreatedTexturesManager::MaxFileSize + 1);
  room.Reopen();
  CHECK(CountPainted(room.Find("Egg"), Color::Blue) == 0);
  ExpectError("is too large for a picture");
  WriteFile(file, png);
  // With the file restored the drawing is back, so the visit without it has neither dropped nor
  // overwritten the egg's link to its picture.
  room.Reopen();
  CHECK(CountPainted(room.Find("Egg"), Color::Blue) == painted);
}

}  // namespace Testing::FarmTest
