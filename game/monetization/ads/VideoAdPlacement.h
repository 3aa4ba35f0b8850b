#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"
#include "game/monetization/ads/VideoAdTypes.h"

namespace Corvane::Enterprise {

class IAdPlugin;
class IPreferences;

/// Counts the videos of one placement against its daily cap, and holds its cooldown. Both outlast the run. A user who
/// sees ads has the standard limits, any other the paid user's.
class VideoAdPlacement : public SharedObject {
 public:
  VideoAdPlacement(Shared<IPreferences> preferences, Ref<IAdPlugin> adPlugin,
                   const VideoAdPlacementPosition<int>& position);

  const Text& GetPlacementName() const { return _position.Name; }
  /// None goes back to the default.
  void SetVideoPlacementConfig(Shared<BaseVideoPlacementConfig> config) { _videoPlacementConfig = std::move(config); }
  Shared<BaseVideoPlacementConfig> GetVideoPlacementConfig() const;

  int GetCap() const;
  int GetShownCount() const { return _shownCount; }
  /// Whether it has a cap above 0: without one it is switched off.
  bool IsCapped() const { return GetCap() > 0; }
  bool HasReachedDailyCap() const { return _shownCount >= GetCap(); }
  bool IsOnCooldown() const;
  bool CanShow() const { return IsCapped() && !HasReachedDailyCap() && !IsOnCooldown(); }

  void IncrementShowCounter();
  void ResetShowCounter() { SetShownCount(0); }
  void SetVideoShown();

 private:
  static constexpr const char* NextShownTimeKey = "VideoAdPlacementType-next-show-time";
  static constexpr const char* ShownCountKey = "VideoAdPlacementType-shown-count";

  std::string GetPrefsTag(const char* subtag) const;
  void SetShownCount(int count);
  TimeSpan GetCooldown() const;
  void RestartCooldown();
  void OnAdsEnabledChanged(bool adsEnabled);

  Shared<IPreferences> _preferences;
  Ref<IAdPlugin> _adPlugin;
  VideoAdPlacementPosition<int> _position;
  Shared<BaseVideoPlacementConfig> _videoPlacementConfig;
  int _shownCount = 0;
  DateTime _nextShowTime;  // UTC
};

}  // namespace Corvane::Enterprise
