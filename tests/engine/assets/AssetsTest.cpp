/*
 * Tests loading from bundles, both through Assets by path and through an AssetBundle by key. Each
 * test bakes a small set of files, one bundle for each top folder, and some then damage the baked
 * bundles on disk. The tests follow an asset from loading through closing or releasing to being
 * asked for again, and check what takes the place of one that can't be read. Each holds its
 * content in a local variable, so none sees the changes of another.
 */
#include "engine/assets/Assets.h"

#include "engine/assets/AssetBundle.h"
#include "engine/audio/AudioClip.h"
#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/text/Font.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Testing;

namespace {

// Ann and Bob answer each other across two bundles, while Cat's answer is written in place and
// points back to Cat. Both Bob and Cat have their answer before their greeting, so the links are
// met before the card is complete.
const BakedContent::Files postcardFiles = {
    {"art/sun.svg", BakedContent::PlainPicture(10, 10, "red")},
    {"cards/ann.json", R"({"is": "Postcard", "greeting": "Ann", "answer": "replies/bob", "picture": "art/sun"})"},
    {"cards/cat.json",
     R"({"is": "Postcard", "answer": {"greeting": "Mew", "answer": "cards/cat"}, "greeting": "Cat"})"},
    {"cards/stand.json", R"({"children": [{"name": "Leg"}]})"},
    {"replies/bob.json", R"({"is": "Postcard", "answer": "cards/ann", "greeting": "Bob"})"},
};

std::string_view GuidOfPath(std::string_view path) { return AssetReference::To(path).GetRuntimeKey(); }

// One pixel is enough, as the pictures are of one plain colour.
Color ColorOfSprite(Ref<Sprite> sprite) { return sprite->GetTexture()->GetPixels().Get(0, 0); }

void FlipByteOfFile(const std::filesystem::path& path, int offset) {
  std::string bytes = ReadFile(path);
  // A negative offset counts from the end, so -1 is the last byte. Flipping one bit surely changes
  // the byte and keeps the length, so only the contents are wrong. The offset must lie within the
  // file.
  bytes[offset < 0 ? bytes.size() + offset : offset] ^= 1;
  WriteFile(path, bytes);
}

}  // namespace

TEST("assets refer to one another in circles, across bundles and in place, and hear once that they are loaded") {
  const BakedContent content(postcardFiles);
  const Ref<Postcard> ann = Assets::Load<Postcard>("cards/ann");
  const Ref<Postcard> bob = Assets::Load<Postcard>("replies/bob");
  const Ref<Postcard> cat = Assets::Load<Postcard>("cards/cat");

  CHECK(ann->Answer == bob);
  CHECK(bob->Answer == ann);
  CHECK(ann->GreetingOfAnswerWhenLoaded == "Bob");
  CHECK(bob->GreetingOfAnswerWhenLoaded == "Ann");
  CHECK(cat->Answer->Answer == cat);
  // Cat's greeting is the last thing in its file, so the answer in place can know it only if it
  // hears of the loading after the whole card has been read.
  CHECK(cat->Answer->GreetingOfAnswerWhenLoaded == "Cat");
  CHECK_THROWS_AS(Assets::Load<Template>("cards/ann"), ArgumentError);
}

TEST("closing a bundle ends what came from it, unless it is also held as built in") {
  const BakedContent content(postcardFiles);
  Shared<AssetBundle> bundle = AssetBundle::Open(content.GetBundlePath("cards"));
  const Ref<Postcard> cat = bundle->LoadAsset(GuidOfPath("cards/cat")).As<Postcard>();
  const Ref<Postcard> inPlace = cat->Answer;
  const Ref<Template> stand = bundle->LoadAsset(GuidOfPath("cards/stand")).As<Template>();
  const Ref<SceneObject> root = stand->GetRoot();
  const Ref<SceneObject> copy = Instantiate(stand);
  // A bundle gives only what is its own: Bob lies in "replies".
  CHECK(!bundle->LoadAsset(GuidOfPath("replies/bob")));

  bundle->Close();
  CHECK(!cat);
  // The answer in place and the root of the template end along with the assets that contain them.
  // The copy is a scene object of its own and stays.
  CHECK(!inPlace);
  CHECK(!root);
  CHECK(copy);
  CHECK(!bundle->LoadAsset(GuidOfPath("cards/cat")));

  bundle = AssetBundle::Open(content.GetBundlePath("cards"));
  const Ref<Asset> again = bundle->LoadAsset(GuidOfPath("cards/cat"));
  // Loading through Assets finds the very object that the bundle has given, and from now on it is
  // held as built in. Without this line, closing would end it as it did above.
  CHECK(Assets::Load<Postcard>("cards/cat") == again);
  bundle->Close();
  bundle->Close();
  CHECK(again);
}

TEST("work in the background ends with the next frame, or on the spot when its result is asked for") {
  const BakedContent content(postcardFiles);
  const auto opening = AssetBundle::OpenAsync(content.GetBundlePath("art"));
  const auto missing = AssetBundle::OpenAsync(content.GetBundlePath("nothing"));
  CHECK(!opening.GetTask().IsDone());
  // Asking the operation for its result finishes the work at once, while its task, used below, is
  // done only after a step.
  const Shared<AssetBundle> bundle = opening.GetResult();
  const auto loading = bundle->LoadAssetAsync(GuidOfPath("art/sun"));
  CHECK(!loading.GetTask().IsDone());

  Step();
  CHECK(opening.GetTask().GetResult() == bundle);
  // A bundle that isn't there gives an empty result, not an exception.
  CHECK(!missing.GetTask().GetResult());
  const Ref<Sprite> sun = loading.GetTask().GetResult().As<Sprite>();
  CHECK(ColorOfSprite(sun) == Color(1, 0, 0));

  // The bundle closes before this work has ended, so its task still ends, but with nothing.
  const auto tooLate = bundle->LoadAssetAsync(GuidOfPath("art/sun"));
  bundle->Close();
  Step();
  CHECK(!sun);
  CHECK(!tooLate.GetTask().GetResult());
}

TEST("a missing or damaged picture, sound or font is reported once by name, and has a stand-in") {
  BakedContent content(postcardFiles);
  content.Change({{"sounds/noise.ogg", ReadFile("content/sounds/clips/back.ogg")},
                  {"fonts/blot.ttf", ReadFile("content/fonts/Comfortaa.ttf")}});
  content.ReplaceBytes("sounds", "sounds/noise", "no sound");
  content.ReplaceBytes("fonts", "fonts/blot", "no font");
  // The last byte belongs to the page of pixels, so the bundle itself still opens, and the error
  // names the page, not the sun.
  FlipByteOfFile(content.GetBundlePath("art"), -1);

  // Everything is loaded twice, though each error is expected once.
  for (int time = 0; time < 2; ++time) {
    CHECK(ColorOfSprite(Assets::Load<Sprite>("art/sun")).A == 1);
    CHECK(ColorOfSprite(Assets::Load<Sprite>("art/moon")).A == 1);
    CHECK(Assets::Load<AudioClip>("sounds/noise"));
    CHECK(Assets::Load<AudioClip>("sounds/hush"));
    CHECK(Assets::Load<Font>("fonts/blot"));
    CHECK(Assets::Load<Font>("fonts/blank"));
    CHECK(!Assets::Load<Postcard>("cards/nobody"));
  }
  for (const char* name : {"art/page.1", "sounds/noise", "fonts/blot"}) ExpectError(name + std::string("' is damaged"));
  for (const char* name : {"art/moon", "sounds/hush", "fonts/blank", "cards/nobody"}) {
    ExpectError(name + std::string("' is missing"));
  }
}

TEST("a damaged bundle says so, and the rest loads") {
  const BakedContent content(postcardFiles);
  // This byte lies near the start, and here the damage is laid to the bundle itself, so nothing in
  // it can be found. Cutting the other file short gives a different message.
  FlipByteOfFile(content.GetBundlePath("art"), 30);
  std::filesystem::resize_file(content.GetBundlePath("replies"), 20);

  const Ref<Postcard> ann = Assets::Load<Postcard>("cards/ann");
  CHECK(ann->Greeting == "Ann");
  CHECK(ann->Picture->GetTexture());
  CHECK(!ann->Answer);
  CHECK(Assets::Load<Sprite>("art/sun") == ann->Picture);
  ExpectError("art' is damaged: a checksum is wrong");
  ExpectError("replies' is damaged: it is cut short");
  ExpectError("'art/sun' is missing");
  ExpectError("'replies/bob' is missing");
}

TEST("releasing gives up the pixels of pictures that lie unused, and they come back when they are needed") {
  BakedContent content(postcardFiles);
  // Each picture is in a folder of its own, so that its bundle can be cut below without touching
  // the others.
  content.Change({{"sky/cloud.svg", BakedContent::PlainPicture(10, 10, "blue")},
                  {"sea/wave.svg", BakedContent::PlainPicture(10, 10, "blue")},
                  {"paper/sheet.svg", BakedContent::PlainPicture(10, 10, "white")}});
  const Ref<Sprite> sun = Assets::Load<Sprite>("art/sun");
  const Ref<Sprite> cloud = Assets::Load<Sprite>("sky/cloud");
  const Ref<Sprite> wave = Assets::Load<Sprite>("sea/wave");
  const Ref<Sprite> sheet = Assets::Load<Sprite>("paper/sheet");
  // Pixels changed by code are in no file, so releasing has to keep them, even unused.
  sheet->GetTexture()->ChangePixels().Set(0, 0, Color(0, 1, 0));
  Step(3);
  // Reading a pixel counts as use. The cloud is now in use again after the three steps, while the
  // sun and the wave lie idle.
  ColorOfSprite(cloud);

  const Task<> release = Application::ReleaseUnreferencedAssets();
  Step();
  CHECK(release.IsSucceeded());
  // The sun was idle and is read from its file again, while the sheet still has the green that was
  // painted on it.
  CHECK(ColorOfSprite(sun) == Color(1, 0, 0));
  CHECK(ColorOfSprite(sheet) == Color(0, 1, 0));

  // Only a picture that was given up has to go back to its file.
  for (const char* bundle : {"sky", "sea"}) std::filesystem::resize_file(content.GetBundlePath(bundle), 20);
  CHECK(ColorOfSprite(cloud) == Color(0, 0, 1));
  CHECK(ColorOfSprite(wave) != Color(0, 0, 1));
  ExpectError("'sea/page.1' is damaged");
}
