/*
 * Asks for the same video twice at once and checks that both requests share one download and one
 * outcome. Three rounds follow each other on one manager: the server lacks the file, the file
 * vanishes on arrival, and the download succeeds. The asset manager is set before the video
 * manager is made.
 */
#include "engine/core/Frame.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/VideoDlcManager.h"
#include "tests/game/platform/assets/AssetStage.h"
#include "tests/support/LocalServer.h"
#include "tests/support/PostedEvents.h"

namespace Testing::VideoDlcTest {

using namespace Corvane::World;

/// In each frame it looks before those that began to wait after it.
Task<> RemoveOnArrival(Shared<VideoDlcManager> videos, Text name) {
  while (!videos->IsReady(name)) co_await NextFrame();
  std::filesystem::remove(videos->GetVideoPath(name));
}

TEST("all who ask for a video share one download; after a failure the next one asks again") {
  LocalServer server;
  AssetStage stage({{"tour.webm", "film"}, {"downloads.json", R"({"storageKey": "v1", "files": ["tour.webm"]})"}},
                   MakeShared<DlcUrlProviderCdnDefault>(server.GetUrl("/cdn"), ""));
  ManagerSystem::SetAssetManager(stage.Manager);
  const auto videos = MakeShared<VideoDlcManager>();
  PostedEvents posted;
  // Waits for the first request but returns the second, so the checks on the result also show that
  // the outcome is shared. One line break means one posted event for both, and the limit on frames
  // keeps a stuck download from hanging the test.
  const auto askTwice = [&](const char* lastEvent) {
    const Task<> first = videos->EnsureReadyAsync("tour.webm");
    const Task<> second = videos->EnsureReadyAsync("tour.webm");
    for (int frames = 0; !first.IsDone() && frames < 1000; ++frames) {
      Step();
      stage.Manager->Update();
    }
    const std::string events = posted.Take();
    CHECK(std::ranges::count(events, '\n') == 1);
    CHECK(events.find(lastEvent) != std::string::npos);
    return second;
  };

  CHECK(askTwice("download-failed").GetError());
  server.Serve("/cdn/v1/" + stage.Manager->GetAssetCatalog()->GetAssetBundleHash("tour.webm"), {"film"});

  // Started before the two requests, so it sees the arrival first and they find the file gone.
  RemoveOnArrival(videos, "tour.webm");
  CHECK(Describe(askTwice("download-failed").GetError()).Message == "The download ended without its file: tour.webm");

  CHECK(askTwice("download-finish").IsSucceeded());
  CHECK(ReadFile(videos->GetVideoPath("tour.webm")) == "film");

  // Already finished on return, without a frame in between and, as checked below, without an
  // event.
  CHECK(videos->EnsureReadyAsync("tour.webm").IsSucceeded());
  // Not listed in downloads.json, so it counts as part of the installed game.
  CHECK(videos->EnsureReadyAsync("shipped.webm").IsSucceeded());
  CHECK(videos->GetVideoPath("shipped.webm") == Paths::GetShipped() / "VideoClips/shipped.webm");
  CHECK(posted.Take() == "");
  // Thrown by the call itself, not stored in the task.
  CHECK_THROWS_AS(videos->EnsureReadyAsync(""), ArgumentError);
}

}  // namespace Testing::VideoDlcTest
