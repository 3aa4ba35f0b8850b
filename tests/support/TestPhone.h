#pragma once

#include <string>
#include <string_view>

#include "native/Phone.h"
#include "native/Told.h"

namespace Testing {

/// Starts the framework and its plug-ins, and lets the phone's messages flow.
void StartPlugins();

/// Sends a message from the phone, and runs the frame in which it arrives.
void Receive(std::string receiver, std::string payload = {}, std::string objectName = Native::Phone::MessageObject);

/// The calls to the phone since the last look that hold this text, with line breaks between them. All count as read.
std::string TakeTold(std::string_view holding = {});

}  // namespace Testing
