#pragma once

#include <stdexcept>
#include <string>

namespace Bake {

/// Something is wrong with a file of the content. The message begins with its path below the content folder.
class BakeError : public std::runtime_error {
 public:
  BakeError(const std::string& file, const std::string& message) : std::runtime_error(file + ": " + message) {}
};

}  // namespace Bake
