#pragma once

#include <string>
#include <vector>

namespace Engine {

/// The whole life of a program on this engine: options, window, first scene, frames or a script, and the end.
class Program {
 public:
  enum ExitCode { Success, Failure, BadOptions, NoDisplay };

  /// `arguments` begin with the program's name. What RunOptions holds by now are the defaults.
  static ExitCode Run(const std::vector<std::string>& arguments);
};

}  // namespace Engine
