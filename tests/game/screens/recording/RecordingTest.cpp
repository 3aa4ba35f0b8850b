#include "engine/core/Clock.h"
#include "engine/device/Paths.h"
#include "engine/device/Window.h"
#include "engine/graphics/Screen.h"
#include "engine/video/VideoFile.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/recording/ScreenRecorder.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/screens/recording/SaveShareState.h"
#include "game/screens/recording/VideoRecorderManager.h"
#include "tests/support/FullDisk.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/TestPhone.h"
#include "tests/support/Town.h"

namespace RecordingTest {

using namespace Testing;

/// In the home, with a small screen: a film draws every frame.
class Studio : public Town {
 public:
  Studio() {
    Window::SetSize(320, 180);
    Enter(Home);
  }

  static std::filesystem::path GetFolder() { return Paths::GetPersistent() / "VideoRecordingTempFolder"; }
  static Ref<VideoRecorderManager> GetRecorder() { return VideoRecorderManager::Instance(); }

  void CountDown() {
    REQUIRE(GetRecorder()->TrySetupTempRecordingFolder());
    GetRecorder()->StartCountdown();
  }
  void Record() {
    CountDown();
    for (int frames = 0; frames < 200 && !GetRecorder()->IsRecording(); ++frames) Step();
  }
  std::filesystem::path Stop() {
    GetRecorder()->HandleStopButtonClicked();
    Settle();
    REQUIRE(GetFrontName() == "SaveShareState");
    return GetFront()->GetStateData<SaveShareStateData>()->Path;
  }
};

TEST("a film's sides are multiples of 16, and it is no wider than 1024") {
  const std::pair<Vector2Int, Vector2Int> cases[] = {{{1080, 2400}, {1024, 2288}},
                                                     {{2400, 1080}, {1024, 464}},
                                                     {{1009, 700}, {1024, 704}},
                                                     {{1025, 700}, {1024, 704}},
                                                     {{1000, 600}, {1008, 608}}};
  for (const auto& [camera, film] : cases) CHECK(ScreenRecorder::ChooseFrameSize(camera) == film);
}

TEST("three seconds across a place and the map are three seconds of picture and sound") {
  Studio game;
  game.Record();
  const double start = Clock::GetRealTime();
  Wait(1);
  game.Leave();
  Wait(3 - (Clock::GetRealTime() - start));
  const std::filesystem::path path = game.Stop();
  CHECK(path.filename().string().starts_with("2026_01_01_12_00_"));

  VideoFile film(path);
  CHECK(film.GetLength() == doctest::Approx(3).epsilon(0.02));
  Pixels home, map;
  film.ReadPictureAt(0.5, home);
  film.ReadPictureAt(2.9, map);
  CHECK(Vector2Int(home.Width, home.Height) == Vector2Int(320, 192));
  CHECK(home.Get(200, 20).R > home.Get(200, 20).B);  // floor
  CHECK(map.Get(200, 187).B > map.Get(200, 187).R);  // sky

  const VideoSound sound = VideoFile::ReadSound(path);
  const auto loudestIn = [&](double from, double to) {
    return *std::max_element(&sound.Samples[int(from * sound.SampleRate) * 2],
                             &sound.Samples[int(to * sound.SampleRate) * 2]);
  };
  REQUIRE(sound.Samples.size() / 2.0 / sound.SampleRate == doctest::Approx(3).epsilon(0.02));
  CHECK(loudestIn(0.2, 0.9) > 0.01);
  CHECK(loudestIn(2.6, 2.95) > 0.01);

  game.PressBack();
  CHECK(!exists(path));
}

/// The share of a grid of points at which two pictures of any sizes have about the same colour.
float MeasureLikeness(const Pixels& a, const Pixels& b) {
  constexpr int side = 20;
  const auto at = [](const Pixels& picture, int point) {
    return picture.Get((point % side + 0.5) / side * picture.Width, (point / side + 0.5) / side * picture.Height);
  };
  int alike = 0;
  for (int point = 0; point < side * side; ++point) {
    const Color x = at(a, point), y = at(b, point);
    alike += std::abs(x.R - y.R) + std::abs(x.G - y.G) + std::abs(x.B - y.B) < 0.3f;
  }
  return static_cast<float>(alike) / (side * side);
}

TEST("a film follows the child through tray, creator and selector, and goes on in a window of another size") {
  Studio game;
  game->GetFtueManager()->FinishCharacterCreatorTutorial();
  game.Record();
  const double start = Clock::GetRealTime();
  const auto back = [&] { game.PressBack(); };
  const std::pair<std::function<void()>, std::string> acts[] = {
      {[&] { game.GetLocation()->OpenCharacterTray(); }, "CharacterTrayState"},
      {[&] { game.Lift(game.Press(Vector2(Scene::Find("AddCharacter/Picture")->GetTransform()->GetPosition()))); },
       "CharacterCustomizationState"},
      {back, "CharacterSelectorState"},
      {back, "CharacterTrayState"},
      {back, "GameplayState"},
      {[] { Window::SetSize(267, 150); }, "GameplayState"}};
  std::vector<std::pair<double, Pixels>> seen;
  for (const auto& [act, screen] : acts) {
    act();
    game.Settle();
    Wait(0.5);
    game.Settle();
    REQUIRE(game.GetFrontName() == screen);
    seen.emplace_back(Clock::GetRealTime() - start, Screen::Capture());
  }

  VideoFile film(game.Stop());
  Pixels filmed;
  for (const auto& [time, picture] : seen) {
    film.ReadPictureAt(time, filmed);
    CHECK_MESSAGE(MeasureLikeness(filmed, picture) > 0.8f, time);
  }
}

TEST("a pause, the gate and the time limit each end a film, and say why") {
  Studio game;
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"FocusLost", [&] { game.Pause(); }},
      {"MaxTimeReached", [] { Clock::Sleep(60); }},
      {"InvalidStateEntered", [&] { game.GetFront()->QueueParentalGateStateChange([](auto...) {}); }}};
  for (const auto& [reason, act] : cases) {
    game.Record();
    Step(3);
    PostedEvents posted;
    act();
    Step();
    game.Settle();
    CHECK_MESSAGE(game.GetFrontName() == "SaveShareState", reason);
    CHECK(posted.Take().find(reason) != std::string::npos);
    game.PressBack();
    game.Settle();
  }
  CHECK(Current::UserData()->RecordingStartedCount == 3);
}

TEST("a film that is stopped as it begins shows that moment") {
  Studio game;
  const Connection hasty =
      game.GetRecorder()->OnRecordingStarted.Add([&] { game.GetRecorder()->HandleStopButtonClicked(); });
  game.CountDown();
  Wait(3.2);

  Pixels home;
  VideoFile(game.Stop()).ReadPictureAt(0, home);
  CHECK(home.Get(200, 20).R > home.Get(200, 20).B);  // floor
}

TEST("a film that can't be written ends in the error pop-up, and the next one works") {
  Studio game;
  game.CountDown();
  std::filesystem::remove(game.GetFolder());
  Wait(3.2);
  game.GetRecorder()->HandleStopButtonClicked();
  game.Settle();
  CHECK(game.GetFrontName() == "VideoErrorPopupState");
  CHECK(game->IsVideoRecorderManagerIdle());
  game.Tap("VideoErrorOk");
  game.Settle();

  game.Record();
  Step(3);
  CHECK(exists(game.Stop()));
}

TEST("a disk that fills up during a film ends it in the error pop-up, and leaves no half file") {
  Studio game;
  game.Record();
  {
    const FullDisk full(2000);
    Wait(0.3);
    game.GetRecorder()->HandleStopButtonClicked();
  }
  game.Settle();
  CHECK(game.GetFrontName() == "VideoErrorPopupState");
  CHECK(is_empty(game.GetFolder()));
}

TEST("a film is called saved only when the gallery has taken it") {
  Studio game;
  game.Record();
  Step(3);
  game.Stop();
  Native::Phone::Get().Provide("getPermissions").Define("getPermissionState", [](Text) { return 1; });
  game->GetGalleryPermissionManager()->ForceCheckGalleryPermission();
  Native::Service& files = Native::Phone::Get().Provide("getFileManager");

  files.Define("saveFileToGallery", [](Text, Text) { throw Native::NativeError("No space left on device"); });
  game.Tap("SaveFilm");
  CHECK((Scene::Find("Failed") && !Scene::Find("Saved")));

  files.Accept<Text, Text>("saveFileToGallery");
  Step();
  game.Tap("SaveFilm");
  CHECK((Scene::Find("Saved") && !Scene::Find("Failed") && !Scene::Find("SaveFilm")));
}

}  // namespace RecordingTest
