/*
 * Checks the video widget and the detector for a picture that stands still, using a small film
 * that MakeFilm encodes into the persistent folder. The first test sums up picture, music and wake
 * lock in one string and compares it while videos play, stop and fail. The second connects a plain
 * player to the detector by hand and collects the two kinds of report as words. Its waits are
 * fitted to the film's colours and to the sampling interval, so a change to one of them affects
 * the others.
 */
#include "engine/core/Format.h"
#include "engine/device/Paths.h"
#include "engine/device/WakeLock.h"
#include "engine/ui/RawImage.h"
#include "engine/video/VideoEncoder.h"
#include "engine/video/VideoPlayer.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/presentation/widgets/UiVideoPlayer.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace Testing::UiVideoTest {

/// Red for two seconds, then green for one.
std::string MakeFilm() {
  std::filesystem::create_directories(Paths::GetPersistent());
  const std::filesystem::path file = Paths::GetPersistent() / "film.mp4";
  VideoEncoder encoder(file, {.Width = 64, .Height = 32});
  // Times are in microseconds. The picture at 2 seconds turns the film green, and the one at 3
  // repeats green so that this colour gets its full second.
  for (const int second : {0, 2, 3}) {
    encoder.AddPicture(Pixels::Filled(64, 32, second < 2 ? Color::Red : Color::Green), second * 1'000'000);
  }
  encoder.Finish();
  return file.string();
}

TEST("a video silences the music and keeps the display on until its owner stops it, also after an error") {
  TestGame game;
  const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
  const auto video = Build(R"({ "from": "templates/widgets/video" })")->GetComponent<UiVideoPlayer>();
  const auto picture = video->GetComponentInChildren<RawImage>();
  const auto look = [&] {
    return Format("{0}{1}{2}", picture->IsEnabled() ? "picture " : "", audio->GetMusicEnabled() ? "music " : "",
                  WakeLock::IsAnyOn() ? "awake" : "");
  };
  CHECK_THROWS_AS(video->InitializeFromFilePath(Text()), ArgumentNullError);
  CHECK_THROWS_WITH(video->InitializeFromFilePath(""), "path cannot be empty");

  video->InitializeFromFilePath(MakeFilm());
  for (const bool likesMusic : {false, true}) {
    Current::UserData()->IsMusicEnabled = likesMusic;
    video->Play(false);
    // Directly after Play there is nothing to show yet, so the picture stays hidden until the wait
    // below.
    CHECK(!picture->IsEnabled());
    Wait(0.2);
    CHECK(look() == "picture awake");
    CHECK(video->GetComponent<VideoPlayer>()->GetVolume() == (likesMusic ? 1 : 0));
    // The film is 64 by 32, and the picture keeps that ratio of two to one.
    CHECK(picture->GetRect().GetSize() == Vector2(640, 320));
    video->Stop();
    CHECK(look() == (likesMusic ? "music " : ""));
  }

  std::string error;
  const Connection failed = video->OnVideoError.Add([&](const std::string& text) { error = text; });
  video->InitializeFromFilePath("nowhere.mp4");
  video->Play(false);
  Wait(0.2);
  CHECK(error.starts_with("PlayerError: "));
  CHECK(error.ends_with(" \nVideo: nowhere.mp4 - Time: 0.0 s - Frame: -1"));
  // The error hides the picture and gives the music back, but the display stays on until Stop.
  CHECK(look() == "music awake");

  video->Stop();
  video->GetOwner()->SetActive(false);
  // Under an inactive owner Play must neither silence the music nor keep the display on.
  video->Play(true);
  CHECK(look() == "music ");
}

TEST("six equal samples of a video are one warning; a change takes it back, and ends the check until the next video") {
  const auto check = Build(R"({ "components": [{ "is": "VideoPlayer" },
      { "is": "SimpleVideoPlaybackCheck", "player": "#", "checkInterval": 0.19 }] })")
                         ->GetComponent<SimpleVideoPlaybackCheck>();
  const auto player = check->GetComponent<VideoPlayer>();
  std::string heard;
  const Connection connections[] = {player->OnPrepareCompleted.Add([&] { check->HandlePrepareCompleted(player); }),
                                    check->OnPotentialPlaybackError.Add([&] { heard += "frozen "; }),
                                    check->OnFalsePositiveDetected.Add([&] { heard += "moving "; })};
  const auto playAnew = [&](double seconds) {
    player->Stop();
    player->Play();
    Wait(seconds);
  };
  player->SetUrl(MakeFilm());
  playAnew(1.5);
  CHECK(heard == "");  // nobody has switched it on

  check->SetEnabled(true);
  // Six samples at 0.19 seconds take 1.14 seconds, so 1.1 is just too short. The next wait ends at
  // 1.9, while the film is still red.
  playAnew(1.1);
  CHECK(heard == "");
  Wait(0.8);
  CHECK(heard == "frozen ");
  CHECK(check->IsErrorState());

  // Now 2.4 seconds in, the film has turned green, which takes the warning back.
  Wait(0.5);
  CHECK(heard == "frozen moving ");
  CHECK(!check->IsErrorState());
  CHECK(check->GetCorrectPlaybackDetected());

  playAnew(0.5);
  CHECK(!check->GetCorrectPlaybackDetected());
  player->Pause();
  // This would be enough for six samples, but a paused player isn't judged. The half second before
  // the pause and the second after it lie in the red part and together outlast 1.14 seconds.
  Wait(1.5);
  CHECK(heard == "frozen moving ");
  player->Play();
  Wait(1);
  CHECK(heard == "frozen moving frozen ");
}

}  // namespace Testing::UiVideoTest
