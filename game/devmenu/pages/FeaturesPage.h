#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Corvane::World {

using namespace DeveloperMenu;

/// Switches parts of the game off and on, and leads to the pages of single features.
class FeaturesPage : public DeveloperMenuPage {
 public:
  FeaturesPage() : DeveloperMenuPage("Features") {}

 protected:
  void Build() override;
};

/// Puts the player into other test groups. The game asks for the group when it starts.
class AbTestPage : public DeveloperMenuPage {
 public:
  AbTestPage() : DeveloperMenuPage("AB Tests") {}

 protected:
  void Build() override;
};

}  // namespace Corvane::World
