#pragma once

#include <string>

#include "game/platform/backend/BackendConfigurationManager.h"

namespace Testing {

/// Starts the plug-ins, and a manager on a phone that has cached this document.
Engine::Shared<Corvane::Enterprise::BackendConfigurationManager> MakeRemoteConfiguration(
    const Engine::Text& cachedJson = nullptr);

/// Sends a fresh document from the phone, and runs frames until the listeners have had it.
void ReceiveConfiguration(std::string json);

}  // namespace Testing
