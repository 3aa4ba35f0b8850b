#pragma once

// The framework uses the engine's names unqualified, and the game those of both. Where a name exists twice, the
// nearer one wins: inside World, `ConfigQ` is the game's and `Enterprise::ConfigQ` the framework's.

namespace Engine {}

namespace Corvane {

using namespace Engine;

namespace Enterprise {}
namespace LocalizationV2 {}

namespace World {
using namespace Enterprise;
using namespace LocalizationV2;
}  // namespace World

}  // namespace Corvane
