#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Corvane::World {

using namespace DeveloperMenu;

/// Where the developer menu begins.
class HomePage : public DeveloperMenuPage {
 public:
  HomePage() : DeveloperMenuPage("Home") {}

 protected:
  void Build() override;
};

}  // namespace Corvane::World
