#pragma once

#include <string>
#include <string_view>

namespace Engine {

/// Makes text safe as one value inside a web or mail address: every byte but letters, digits and `-._~@` becomes %XX.
std::string EscapeForAddress(std::string_view text);

}  // namespace Engine
