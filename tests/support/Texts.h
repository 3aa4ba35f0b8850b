/*
 * Builds the little that the Localizer needs, then steps the engine until the chosen language has
 * loaded.
 */
#pragma once

#include "engine/assets/Assets.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/Test.h"

namespace Testing {

/// Starts the Localizer on the shipped texts, for a test without the managers.
inline void StartLocalizer(const char* languageCode = "en") {
  using namespace Corvane;
  using namespace Corvane::World;
  const AssetManager::Parameters parameters{._preferences = MakeShared<Preferences>("texts")};
  // Has to come before a language is chosen, as the selection works on what is handed over here.
  Localizer::Initialize(MakeShared<AssetManager>(parameters), Assets::Load<LocalizationSettings>("config/languages"));
  // The load finishes over a number of steps, which the loop below supplies.
  const Task<> loading = Localizer::SetSelectedLanguageAsync(languageCode);
  while (!loading.IsDone()) Step();
  loading.GetResult();
}

}  // namespace Testing
