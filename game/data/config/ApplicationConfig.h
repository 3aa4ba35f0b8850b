/*
 * Gathers the authored assets under one object, so that code which has the root can reach the rest
 * through its getters. Start-up publishes the object with SetInstance, and readers fetch it with
 * Instance, so the order matters: before publishing, and again after a reset, there is none to
 * read. Apart from the text of the starting characters, the getters hand out the stored references
 * as they are.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/util/Namespaces.h"

namespace Engine {
class TextAsset;
}

namespace Corvane::LocalizationV2 {
class LocalizationSettings;
}

namespace Corvane::World {

// Declarations are enough here, because the header only holds and returns references to these
// types. Code that looks inside one of them must include that type's own header.
class AnimationCurveCatalog;
class AudioEventData;
class BackendConfigurationObject;
class CatalogIndex;
class DailyGiftsConfig;
class GameplayConfig;
class GradualReleaseLockedContentConfiguration;
class IapConfig;
class LimitedTimeGiftConfig;
class ProgressionSegmentsConfiguration;

/// The root of all that is authored: tuning, catalogs, the shop, gifts and the default remote configuration.
class ApplicationConfig : public Asset {
 public:
  /// None until start-up has initialized the prop catalog and published it.
  static Ref<ApplicationConfig> Instance() { return _instance; }
  // Replaces whatever was published before; nullptr empties it, which is what the reset does.
  static void SetInstance(Ref<ApplicationConfig> instance) { _instance = instance; }

  // This field and the next are public and have no getters, so other code can replace them as well
  // as read them.
  Ref<IapConfig> _iapConfig;
  Ref<BackendConfigurationObject> _backendConfigurationObject;

  Ref<GameplayConfig> GetGameplayConfig() const { return _gameplayConfig; }
  Ref<CatalogIndex> GetCatalogIndex() const { return _catalogIndex; }
  Ref<AudioEventData> GetBackButtonSFX() const { return _backButtonSFX; }
  AssetReference GetVideoContentCharactersTextAsset() const { return _videoContentCharactersTextAsset; }
  AssetReference GetVideoContentMapsTextAsset() const { return _videoContentMapsTextAsset; }
  Ref<AnimationCurveCatalog> GetAnimationCurveCatalog() const { return _animationCurveCatalog; }
  Ref<LocalizationSettings> GetLocalizationSettings() const { return _localizationSettings; }
  Ref<DailyGiftsConfig> GetDailyGiftsConfig() const { return _dailyGiftsConfig; }
  Ref<LimitedTimeGiftConfig> GetLimitedTimeGiftConfig() const { return _limitedTimeGiftConfig; }
  Ref<GradualReleaseLockedContentConfiguration> GetGradualReleaseLockedContentConfig() const {
    return _gradualReleaseLockedContentConfig;
  }
  Ref<ProgressionSegmentsConfiguration> GetProgressionSegmentsConfiguration() const {
    return _progressionSegmentsConfiguration;
  }
  AssetReference GetWarmupShadersReference() const { return _warmupShadersReference; }

  /// The characters that a new player starts with: an object of saved props by character id.
  std::string GetDefaultCharacterStateJson() const;

 private:
  static inline Ref<ApplicationConfig> _instance;

  Ref<GameplayConfig> _gameplayConfig;
  Ref<CatalogIndex> _catalogIndex;
  Ref<AudioEventData> _backButtonSFX;
  // It has no getter: only its text is given out, by GetDefaultCharacterStateJson.
  Ref<TextAsset> _defaultCharactersTextAsset;
  AssetReference _videoContentCharactersTextAsset;  // for the developer menu, like the next
  AssetReference _videoContentMapsTextAsset;
  Ref<AnimationCurveCatalog> _animationCurveCatalog;
  Ref<LocalizationSettings> _localizationSettings;
  Ref<DailyGiftsConfig> _dailyGiftsConfig;
  Ref<LimitedTimeGiftConfig> _limitedTimeGiftConfig;
  Ref<GradualReleaseLockedContentConfiguration> _gradualReleaseLockedContentConfig;
  Ref<ProgressionSegmentsConfiguration> _progressionSegmentsConfiguration;
  AssetReference _warmupShadersReference;

  // Names the fields in the order of their declaration, the two public ones included. The static
  // instance stays out, as it belongs to the run and not to the authored data.
  FIELDS(Asset, _iapConfig, _backendConfigurationObject, _gameplayConfig, _catalogIndex, _backButtonSFX,
         _defaultCharactersTextAsset, _videoContentCharactersTextAsset, _videoContentMapsTextAsset,
         _animationCurveCatalog, _localizationSettings, _dailyGiftsConfig, _limitedTimeGiftConfig,
         _gradualReleaseLockedContentConfig, _progressionSegmentsConfiguration, _warmupShadersReference)
};

}  // namespace Corvane::World
