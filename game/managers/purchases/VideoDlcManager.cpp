/*
 * Tells where a video lies and downloads the missing ones, with one shared task for each file
 * name. EnsureReadyAsync returns a finished task, joins a running one or starts Download, which
 * takes its own entry out of _inFlight when it succeeds or fails.
 */
#include "game/managers/purchases/VideoDlcManager.h"

#include "engine/device/Paths.h"
#include "game/analytics/events/AppEvents.h"
#include "game/managers/ManagerSystem.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/assets/DownloadTracker.h"

namespace Corvane::World {

bool VideoDlcManager::IsReady(const Text& dlcFile) const {
  return ManagerSystem::GetAssetManager()->IsCustomDlcFileReady(*dlcFile);
}

std::filesystem::path VideoDlcManager::GetVideoPath(const Text& dlcFile) const {
  const Shared<AssetManager> assets = ManagerSystem::GetAssetManager();
  if (assets->IsDlcFileOrBundle(*dlcFile)) return assets->GetDlcFilePath(*dlcFile);
  return Paths::GetShipped() / BakedFolders::Videos / *dlcFile;
}

Task<> VideoDlcManager::EnsureReadyAsync(const Text& dlcFile) {
  if (dlcFile.IsNullOrEmpty()) throw ArgumentError("DLC file name is null or empty. (Parameter 'dlcFile')");
  if (IsReady(dlcFile)) return CompletedTask();
  if (_inFlight.ContainsKey(*dlcFile)) return _inFlight[*dlcFile];

  const Task<> download = Download(*dlcFile);
  // A download can be over before it first waits, and has then no entry left to remove. Adding it
  // now would hand out that old task for as long as the manager lives.
  if (!download.IsDone()) _inFlight.Add(*dlcFile, download);
  return download;
}

// Takes the name by value, because the coroutine still needs it after the caller's text may be
// gone.
Task<> VideoDlcManager::Download(std::string dlcFile) {
  // The entry goes before the task ends, so that a view that hears of a failure can try again at once.
  try {
    Shared<DownloadTracker> tracker;
    if (!ManagerSystem::GetAssetManager()->DownloadCustomDlcFile(dlcFile, tracker) || !tracker) co_return;

    DownloadActivityDownloadStarted::Create(dlcFile).Post();
    while (!tracker->_done) co_await NextFrame();
    if (tracker->_errored) throw InvalidOperationError(tracker->_errorString.ToString());
    if (!IsReady(dlcFile)) throw InvalidOperationError("The download ended without its file: " + dlcFile);
  } catch (const OperationCancelled&) {
    // A cancelled download is forgotten like a failed one, but no failure is posted.
    _inFlight.Remove(dlcFile);
    throw;
  } catch (...) {
    _inFlight.Remove(dlcFile);
    DownloadActivityDownloadFailed::Create(dlcFile).Post();
    throw;
  }
  _inFlight.Remove(dlcFile);
  DownloadActivityDownloadFinish::Create(dlcFile).Post();
}

}  // namespace Corvane::World
