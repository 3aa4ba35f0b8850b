/*
 * Encodes short films with known colours and sounds, plays them through a VideoPlayer and compares
 * pixels, loudness and errors at chosen moments. Picture times are in microseconds, while Wait
 * takes seconds. NewFile gives the same path at each call, so a new film replaces the one before.
 */
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/graphics/Texture.h"
#include "engine/video/VideoEncoder.h"
#include "engine/video/VideoPlayer.h"
#include "tests/support/Ears.h"
#include "tests/support/FullDisk.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace VideoTest {

using namespace Engine;
using namespace Testing;

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

std::filesystem::path NewFile() {
  std::filesystem::create_directories(Paths::GetPersistent());
  return Paths::GetPersistent() / "film.mp4";
}

/// A second of a red sky and then a green one, over a blue ground. A hum begins with the green.
std::filesystem::path MakeFilm() {
  VideoEncoder encoder(NewFile(), {.Width = 72, .Height = 48, .SampleRate = 44100});
  for (const auto& [sky, time] : {std::pair(Red, 0), {Green, 500'000}, {Green, 1'000'000}}) {
    // Twice the film's size in both directions, so the encoder also has to scale. The lower 48 of
    // 96 rows are blue, which tells an upright picture from one on its head.
    Pixels picture = Pixels::Filled(144, 96, sky);
    for (int i = 0; i < 144 * 48; ++i) picture.Set(i % 144, i / 144, Blue);
    encoder.AddPicture(picture, time);
  }
  std::vector<float> hum;
  // Half a second at 44100 samples a second, with two equal values for each moment, one for either
  // ear.
  for (int i = 0; i < 22050; ++i) hum.insert(hum.end(), 2, 0.5f * std::sin(i * 0.05f));
  encoder.AddSound(hum, 500'000);
  encoder.Finish();
  return NewFile();
}

// Encoding changes colours a little, so the three differences together may come to almost 0.15.
bool IsAbout(Color a, Color b) { return std::abs(a.R - b.R) + std::abs(a.G - b.G) + std::abs(a.B - b.B) < 0.15f; }

TEST("a film plays upright, with picture and sound in step, and begins again") {
  const Ears ears;
  const auto player = Build(R"({"components": [{"is": "AudioSource"},
      {"is": "VideoPlayer", "isLooping": true, "audioSource": "#"}]})")
                          ->GetComponent<VideoPlayer>();
  player->SetUrl(MakeFilm());
  player->Play();
  Wait(0.4);
  const auto sky = [&] { return player->GetTexture()->GetPixels().Get(70, 40); };
  const auto loudest = [&](double from, double to) { return std::ranges::max(ears.Between(from, to)); };
  CHECK(player->GetTexture()->GetSize() == Vector2Int(72, 48));
  CHECK(IsAbout(player->GetTexture()->GetPixels().Get(5, 5), Blue));
  CHECK(IsAbout(sky(), Red));
  Wait(0.3);
  CHECK(IsAbout(sky(), Green));
  CHECK(loudest(0, 0.45) < 0.01);
  CHECK(loudest(0.55, 0.65) > 0.3);
  // 0.4, 0.3 and 0.6 seconds make 1.3, which is 0.3 into the second round, where the sky is red
  // again.
  Wait(0.6);
  CHECK(IsAbout(sky(), Red));

  const Ref<Texture> texture = player->GetTexture();
  player->GetOwner()->SetActive(false);
  Step();
  CHECK(!texture);
}

TEST("a picture of another shape than the first is cut to its middle, not squeezed") {
  const auto player = Build(R"({"components": [{"is": "VideoPlayer"}]})")->GetComponent<VideoPlayer>();
  for (const Vector2Int& size : {Vector2Int(145, 48), Vector2Int(48, 145)}) {
    Pixels picture = Pixels::Filled(size.x, size.y, Red);
    // The green square is as large as the film and sits in the middle: for a width of 145 it
    // begins at column 48. Squeezing the whole picture would bring red to the corners that are
    // looked at below.
    for (int i = 0; i < 48 * 48; ++i) picture.Set((size.x - 48) / 2 + i % 48, (size.y - 48) / 2 + i / 48, Green);
    const std::filesystem::path file = NewFile().replace_filename(std::to_string(size.x) + ".mp4");
    VideoEncoder encoder(file, {.Width = 48, .Height = 48});
    encoder.AddPicture(Pixels::Filled(48, 48, Blue), 0);
    for (const int time : {50'000, 500'000}) encoder.AddPicture(picture, time);
    encoder.Finish();

    player->SetUrl(file);
    player->Play();
    Wait(0.2);
    for (const int corner : {2, 45}) CHECK(IsAbout(player->GetTexture()->GetPixels().Get(corner, corner), Green));
  }
}

TEST("a file that is missing, cut short or a playlist is an error of the player") {
  const std::string film = ReadFile(MakeFilm());
  const std::filesystem::path other = Paths::GetPersistent() / "other.mp4";
  const auto player = Build(R"({"components": [{"is": "VideoPlayer"}]})")->GetComponent<VideoPlayer>();
  int errors = 0;
  const Connection failed = player->OnError.Add([&](const auto&) { ++errors; });
  // The empty string has to come first: it writes nothing, so the file is still missing then. The
  // playlist names a film that does exist, and must be refused all the same.
  for (const std::string& bytes :
       {std::string(), film.substr(0, film.size() / 2), std::string("ffconcat version 1.0\nfile film.mp4\n")}) {
    if (!bytes.empty()) WriteFile(other, bytes);
    player->SetUrl(other);
    player->Play();
    Step(2);
    CHECK(std::exchange(errors, 0) == 1);
    CHECK(!player->IsPlaying());
  }
}

TEST("a film that finds no room, or is given up, leaves no file") {
  std::filesystem::path file = NewFile();
  {
    const FullDisk full(200);
    CHECK_THROWS_AS(MakeFilm(), VideoDiskFullError);
  }
  CHECK(!exists(file));

  // The encoder is a temporary that is destroyed at the end of this line without Finish, which
  // gives the film up.
  VideoEncoder(file, {.Width = 16, .Height = 16}).AddPicture(Pixels::Filled(16, 16, Red), 0);
  CHECK(!exists(file));
}

}  // namespace VideoTest
