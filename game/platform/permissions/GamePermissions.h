#pragma once

#include "game/platform/permissions/PermissionManager.h"

namespace Corvane::World {

/// A permission as the game asks for it: as crucial, without explanation dialogs, with the fix-it dialog, which a phone
/// that has blocked it shows ten times at most. It must live as long as the manager.
class GamePermission {
 public:
  GamePermission(const GamePermission&) = delete;

 protected:
  GamePermission(Shared<PermissionManager> permissionManager, const std::string& id,
                 std::function<void(NativePermission::State)> onChanged);

  void CheckOrRequest() const;
  void ForceCheck() const;
  bool IsGranted() const;

 private:
  Shared<PermissionManager> _permissionManager;
  Shared<NativePermission> _permission;
};

/// For saving recorded videos.
class GalleryPermissionManager : GamePermission {
 public:
  Event<NativePermission::State> GalleryPermissionChanged;

  explicit GalleryPermissionManager(Shared<PermissionManager> permissionManager);

  void CheckOrRequestGalleryPermission() { CheckOrRequest(); }
  void ForceCheckGalleryPermission() { ForceCheck(); }
  bool IsGalleryPermissionGranted() { return IsGranted(); }
};

/// For talk-back.
class MicrophonePermissionManager : GamePermission {
 public:
  Event<> MicrophonePermissionChanged;

  explicit MicrophonePermissionManager(Shared<PermissionManager> permissionManager);

  void CheckOrRequestMicrophonePermission() { CheckOrRequest(); }
  bool IsMicrophonePermissionGranted() { return IsGranted(); }
};

}  // namespace Corvane::World
