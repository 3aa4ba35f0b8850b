/*
 * Ties one native permission to the game's fixed way of asking for it and reports its changes. The
 * base class creates the permission and listens to the manager, and each derived class turns that
 * notice into its own event.
 */
#include "game/platform/permissions/GamePermissions.h"

namespace Corvane::World {

GamePermission::GamePermission(Shared<PermissionManager> permissionManager, const std::string& id,
                               std::function<void(NativePermission::State)> onChanged)
    : _permissionManager(std::move(permissionManager)) {
  constexpr int MaxRequests = 10;
  _permission = _permissionManager->CreatePermission(id, MaxRequests);
  // The notice carries no state, so it is read afresh from the manager. The lambda holds this, so
  // the object must stay at its address.
  _permissionManager->RegisterOnPermissionChanged(
      _permission, [this, onChanged] { onChanged(_permissionManager->CheckPermission(_permission)->GetState()); });
}

void GamePermission::CheckOrRequest() const {
  _permissionManager->CheckOrRequestPermission(_permission, /*isPermissionCrucial=*/true,
                                               /*showExplanationDialogs=*/false, /*showFixItDialog=*/true);
}

void GamePermission::ForceCheck() const { _permissionManager->ForceCheckPermission(_permission, true); }

bool GamePermission::IsGranted() const { return _permissionManager->CheckPermissionGranted(_permission); }

// The event is constructed after the base, so this lambda must not be called before the
// constructor has ended.
GalleryPermissionManager::GalleryPermissionManager(Shared<PermissionManager> permissionManager)
    : GamePermission(std::move(permissionManager), "Gallery",
                     [this](NativePermission::State state) { GalleryPermissionChanged.Raise(state); }) {}

// The state is dropped here; listeners ask IsMicrophonePermissionGranted instead.
MicrophonePermissionManager::MicrophonePermissionManager(Shared<PermissionManager> permissionManager)
    : GamePermission(std::move(permissionManager), "Microphone",
                     [this](NativePermission::State) { MicrophonePermissionChanged.Raise(); }) {}

}  // namespace Corvane::World
