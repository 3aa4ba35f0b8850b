#pragma once

#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Switches that begin the same in every run. Only the developer menu changes them.
class FeatureFlags {
 public:
  /// Asks the phone for the store group.
  FeatureFlags();

  /// None until start-up has published it.
  static Shared<FeatureFlags> Instance() { return _instance; }
  static void SetInstance(Shared<FeatureFlags> instance) { _instance = std::move(instance); }

  bool IsParentalGateEnabled() const { return _isParentalGateEnabled; }
  void SetIsParentalGateEnabled(bool isEnabled) { _isParentalGateEnabled = isEnabled; }
  bool IsVideoPlaybackEnabled() const { return _isVideoPlaybackEnabled; }
  void SetIsVideoPlaybackEnabled(bool isEnabled) { _isVideoPlaybackEnabled = isEnabled; }
  bool AreActionsAndEmojisEnabled() const { return _areActionsAndEmojisEnabled; }
  void SetAreActionsAndEmojisEnabled(bool areEnabled) { _areActionsAndEmojisEnabled = areEnabled; }
  bool IsDailyGiftsEnabled() const { return _isDailyGiftsEnabled; }
  void SetIsDailyGiftsEnabled(bool isEnabled) { _isDailyGiftsEnabled = isEnabled; }
  bool IsGradualReleaseEnabled() const { return _isGradualReleaseEnabled; }
  void SetIsGradualReleaseEnabled(bool isEnabled) { _isGradualReleaseEnabled = isEnabled; }
  /// Whether the program was called with --developer.
  bool IsDeveloperMenuEnabled() const;

  /// Whether a fresh remote configuration leaves the one in force as it is.
  bool GetIgnoreGrid() const { return _ignoreGrid; }
  void SetIgnoreGrid(bool ignore) { _ignoreGrid = ignore; }

  bool GetOverridePartiallyLockedSceneCameraAnimationSpeed() const { return _overridesCameraSpeed; }
  void SetOverridePartiallyLockedSceneCameraAnimationSpeed(bool overrides) { _overridesCameraSpeed = overrides; }
  float GetPartiallyLockedSceneCameraAnimationSpeed() const { return _cameraSpeed; }
  void SetPartiallyLockedSceneCameraAnimationSpeed(float speed) { _cameraSpeed = speed; }

 private:
  static inline Shared<FeatureFlags> _instance;

  bool _isParentalGateEnabled;
  bool _isVideoPlaybackEnabled = true;
  bool _areActionsAndEmojisEnabled = true;
  bool _isDailyGiftsEnabled = true;
  bool _isGradualReleaseEnabled = true;
  bool _ignoreGrid = false;
  bool _overridesCameraSpeed = false;
  float _cameraSpeed = 20;
};

}  // namespace Corvane::World
