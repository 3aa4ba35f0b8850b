/*
 * Gives a test its own baked content, settings and asset manager, from which it draws as many
 * loaders as it needs. Restart replaces the manager alone, so the content on disk and the settings
 * carry over as between two runs of the game.
 */
#pragma once

#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/preferences/Preferences.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Test.h"

namespace Testing {

using namespace Corvane;
using namespace Corvane::Enterprise;

/// An asset manager on content of a test's own.
struct AssetStage {
  using Names = std::vector<std::string>;

  explicit AssetStage(const BakedContent::Files& files, Shared<DlcUrlProviderBase> urls = nullptr)
      : Content(files), Urls(urls) {
    Restart();
  }

  /// As the next start of the game would find things.
  void Restart() {
    // The old manager is let go before the new one is built; a plain assignment would build the
    // new one first.
    Manager = nullptr;
    Manager = MakeShared<AssetManager>(AssetManager::Parameters{._dlcUrlProvider = Urls, ._preferences = Settings});
  }

  Shared<AssetLoader> NewLoader() const { return MakeShared<AssetLoader>(Manager); }
  Names GetOpen() const { return Manager->GetLoadedBundles().Items(); }

  BakedContent Content;
  Shared<DlcUrlProviderBase> Urls;
  Shared<Preferences> Settings = MakeShared<Preferences>("com.corvane.world.crateforge");
  Shared<AssetManager> Manager;
};

template <class T>
std::string ErrorOf(const Task<T>& task) {
  // Text in both cases, so a comparison that fails shows what happened.
  return task.IsFailed() ? Describe(task.GetError()).Message : "(it has not failed)";
}

}  // namespace Testing
