#pragma once

#include <filesystem>

#include "game/presentation/BaseState.h"

namespace Corvane::World {

class UiVideoPlayer;

struct SaveShareStateData : StateData {
  explicit SaveShareStateData(std::filesystem::path path) : Path(std::move(path)) {}

  std::filesystem::path Path;
};

/// Plays the film that was just made, and offers to save or share it. The file goes with the screen.
class SaveShareState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnBackButtonPressed() override { Close(); }

 private:
  void Save();
  void Share();
  void Close();
  void OnGalleryPermissionChanged();
  void SaveVideo();
  bool TryHandOver(void (*receiver)(const std::filesystem::path&));
  void DeleteFile();

  Ref<UiVideoPlayer> _previewVideoPlayer;
  Ref<SceneObject> _saveButton;
  Ref<SceneObject> _savedText;
  Ref<SceneObject> _failedText;

  std::filesystem::path _path;
  Connection _galleryPermissionChanged;
  Connection _quitting;

  FIELDS(BaseState, _previewVideoPlayer, _saveButton, _savedText, _failedText)
};

}  // namespace Corvane::World
