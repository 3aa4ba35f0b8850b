#pragma once

#include "engine/core/Task.h"
#include "game/devmenu/framework/DeveloperMenuPage.h"

// What the player sees, and how the game is entered.
namespace Corvane::World {

using namespace DeveloperMenu;

class LanguagePage : public DeveloperMenuPage {
 public:
  LanguagePage();

 protected:
  void Build() override;

 private:
  Task<> OnDropdownLanguageSelect(Text languageCode);

  List<Text> _supportedLanguageCodes;
};

/// Keeps the screens within another shape.
class UIAspectRatioPage : public DeveloperMenuPage {
 public:
  UIAspectRatioPage() : DeveloperMenuPage("UI Aspect Ratio") {}

 protected:
  void Build() override;
};

/// Moves the edges of all screens, in pixels.
class UIOffsetPage : public DeveloperMenuPage {
 public:
  UIOffsetPage() : DeveloperMenuPage("UI Offset") {}

 protected:
  void Build() override;
};

class UxTweaksPage : public DeveloperMenuPage {
 public:
  UxTweaksPage() : DeveloperMenuPage("UX Tweaks") {}

 protected:
  void Build() override;
};

/// Chooses what the next return to the game opens, as if the store had sent the player there.
class DeepLinkPage : public DeveloperMenuFreshPage {
 public:
  DeepLinkPage() : DeveloperMenuFreshPage("Deep Links") {}

 protected:
  void Build() override;

 private:
  static void SetSelectedEventIndex(int selectedIndex);
};

class CoverPagePage : public DeveloperMenuPage {
 public:
  CoverPagePage() : DeveloperMenuPage("CoverPage") {}

 protected:
  void Build() override;

 private:
  static void ShowCoverPage();
};

}  // namespace Corvane::World
