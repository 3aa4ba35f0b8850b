#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace Engine {

/// The program was started with something that it doesn't understand.
class CommandLineError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// A static one adds an option to the program and to its `--help`. Options are applied in the order given, before
/// anything else starts: `apply` only takes note, or throws when it can't use the value.
///   const CommandLineOption phoneOption("--phone", "FILE", "the phone's settings", [](const std::string& file) {...});
struct CommandLineOption {
  using Action = void (*)(const std::string& value);

  /// An option whose `valueName` is empty takes no value.
  CommandLineOption(const char* name, const char* valueName, const char* help, Action apply);
};

class CommandLine {
 public:
  /// The arguments after the program's name. Throws CommandLineError.
  static void Apply(const std::vector<std::string>& arguments);
  /// A line for each option.
  static std::string DescribeOptions();
};

}  // namespace Engine
