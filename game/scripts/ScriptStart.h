#pragma once

namespace Corvane::World {

/// For script commands that ask the managers: runs frames until the game has loaded and chosen its first screen.
void WaitUntilStarted();

}  // namespace Corvane::World
