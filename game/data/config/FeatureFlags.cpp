/*
 * Sets the flags that depend on the command line or the store group.
 */
#include "game/data/config/FeatureFlags.h"

#include "engine/core/Frame.h"
#include "engine/run/CommandLine.h"
#include "game/platform/plugins/Publishing.h"

namespace Corvane::World {
namespace {

// Kept outside the flags object, so a reset that drops the instance doesn't lose the option.
bool isDeveloperMenuWanted = false;

const CommandLineOption developerOption("--developer", "", "adds the developer menu: Tab, or its button",
                                        [](const std::string&) { isDeveloperMenuWanted = true; });

}  // namespace

FeatureFlags::FeatureFlags() : _isParentalGateEnabled(!Publishing::IsChina()) {}

bool FeatureFlags::IsDeveloperMenuEnabled() const { return isDeveloperMenuWanted; }

ON_RESET(Game, [] { FeatureFlags::SetInstance(nullptr); })

}  // namespace Corvane::World
