#pragma once

#include "engine/core/Event.h"
#include "engine/core/Text.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// The screen with which the phone covers the game's start.
class ILoadingScreenPlugin {
 public:
  Event<> OnPostLoadingDialogClosed;

  virtual ~ILoadingScreenPlugin() = default;

  /// 0 to 1.
  virtual void SetLoadingScreenProgress(float progress) = 0;
  virtual void ShowPostLoadingDialog() = 0;
  virtual void HideLoadingScreen() = 0;
};

/// ILoadingScreenPlugin on the phone.
class LoadingScreenPlugin : public Component, public ILoadingScreenPlugin {
 public:
  void SetLoadingScreenProgress(float progress) override;
  void ShowPostLoadingDialog() override;
  void HideLoadingScreen() override;

  /// Colours are 0xAARRGGBB.
  void SetLoadingScreenProgressText(const Text& text, int color, int outlineColor);

 private:
  static constexpr const char* Getter = "getLoadingScreen";

  // The phone's messages.
  void _OnPostLoadingDialogClosed();

  FIELDS(Component)
};

}  // namespace Corvane::Enterprise
