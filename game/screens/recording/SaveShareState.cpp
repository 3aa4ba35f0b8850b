/*
 * Shows a finished film and hands its file over for saving or sharing. OnEnter takes the path from
 * the state data, and the later steps work on that path. Save goes straight to SaveVideo when the
 * gallery may be used, and otherwise waits for the permission event to lead there. Saving and
 * sharing both pass through TryHandOver, which turns a thrown Error into a visible message. Close
 * and quitting delete the file.
 */
#include "game/screens/recording/SaveShareState.h"

#include "engine/device/Application.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/log/CvLog.h"
#include "game/managers/ManagerSystem.h"
#include "game/media/recording/FileManagerPlugin.h"
#include "game/platform/permissions/GamePermissions.h"
#include "game/presentation/widgets/UiVideoPlayer.h"

namespace Corvane::World {

void SaveShareState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(true);
  _path = GetStateData<SaveShareStateData>()->Path;
  // Close may not run when the application quits, so the file gets a second way out.
  _quitting = Application::OnQuitting.Add(this, &SaveShareState::DeleteFile);
  _previewVideoPlayer->InitializeFromFilePath(_path.string());
  _previewVideoPlayer->Play(true);
}

void SaveShareState::OnExit() {
  _galleryPermissionChanged.Disconnect();
  _previewVideoPlayer->Stop();
  BaseState::OnExit();
}

void SaveShareState::Save() {
  const Shared<GalleryPermissionManager> gallery = ManagerSystem::Instance()->GetGalleryPermissionManager();
  if (gallery->IsGalleryPermissionGranted()) return SaveVideo();

  _galleryPermissionChanged =
      gallery->GalleryPermissionChanged.Add(this, [this](auto) { OnGalleryPermissionChanged(); });
  gallery->CheckOrRequestGalleryPermission();
}

/// A pause tells that the question is open, and the answer comes after that.
void SaveShareState::OnGalleryPermissionChanged() {
  const Shared<GalleryPermissionManager> gallery = ManagerSystem::Instance()->GetGalleryPermissionManager();
  if (!gallery->IsGalleryPermissionGranted()) gallery->ForceCheckGalleryPermission();
  if (gallery->IsGalleryPermissionGranted()) SaveVideo();
}

void SaveShareState::SaveVideo() {
  // From here on, a further change of permission must not save the film a second time.
  _galleryPermissionChanged.Disconnect();
  RecordingSave::Create().Post();
  if (!TryHandOver(&FileManagerPlugin::SaveVideo)) return;
  _saveButton->SetActive(false);
  _savedText->SetActive(true);
}

void SaveShareState::Share() {
  RecordingShare::Create().Post();
  TryHandOver(&FileManagerPlugin::ShareVideo);
}

bool SaveShareState::TryHandOver(void (*receiver)(const std::filesystem::path&)) {
  try {
    receiver(_path);
    _failedText->SetActive(false);
    return true;
  } catch (const Error& error) {
    CvLog::Report.LeaveBreadcrumb(error.what());
    _failedText->SetActive(true);
    return false;
  }
}

void SaveShareState::Close() {
  RecordingExit::Create().Post();
  DeleteFile();
  CloseDialog4();
}

// Close and quitting may both come here. A file that is already gone is no error for remove, and
// other failures end in the error code instead of being thrown.
void SaveShareState::DeleteFile() {
  std::error_code ignored;
  std::filesystem::remove(_path, ignored);
}

REGISTER(SaveShareState, &SaveShareState::Save, &SaveShareState::Share, &SaveShareState::Close)

}  // namespace Corvane::World
