#pragma once

#include <string>
#include <string_view>

#include "native/Phone.h"
#include "native/Told.h"

namespace Testing {

/// The calls to the phone since the last look that hold this text, with line breaks between them. All count as read.
std::string TakeTold(std::string_view holding = {});

}  // namespace Testing
