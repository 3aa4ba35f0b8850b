/*
 * Keeps a table of options by name and applies a program's arguments to it from left to right.
 * Static CommandLineOption objects fill the table, so it must be complete before Apply runs. An
 * option's action may call Apply again with arguments of its own.
 */
#include "engine/run/CommandLine.h"

#include <fmt/core.h>

#include <map>

namespace Engine {
namespace {

struct KnownOption {
  std::string_view ValueName;
  std::string_view Help;
  CommandLineOption::Action Apply;
};

// Built on first use, so options in other files can register whichever file's statics come first.
std::map<std::string_view, KnownOption>& KnownOptions() {
  static std::map<std::string_view, KnownOption> byName;
  return byName;
}

}  // namespace

CommandLineOption::CommandLineOption(const char* name, const char* valueName, const char* help, Action apply) {
  // The table keeps views of these strings, so they must live as long as it does, as literals do.
  // A second option of the same name replaces the first.
  KnownOptions()[name] = {valueName, help, apply};
}

void CommandLine::Apply(const std::vector<std::string>& arguments) {
  for (size_t index = 0; index < arguments.size(); ++index) {
    const auto found = KnownOptions().find(arguments[index]);
    if (found == KnownOptions().end()) throw CommandLineError(fmt::format("unknown option {}", arguments[index]));

    const auto& [name, option] = *found;
    const bool takesValue = !option.ValueName.empty();
    // The increment steps onto the value, and the loop then goes on behind it. When "--seed" comes
    // last, the index reaches the size and this throws.
    if (takesValue && ++index == arguments.size()) {
      throw CommandLineError(fmt::format("{} needs its {}", name, option.ValueName));
    }

    try {
      option.Apply(takesValue ? arguments[index] : "");
    } catch (const std::exception& error) {
      throw CommandLineError(fmt::format("{}: {}", name, error.what()));
    }
  }
}

std::string CommandLine::DescribeOptions() {
  std::string text;
  for (const auto& [name, option] : KnownOptions()) {
    text += fmt::format("  {:<24} {}\n", fmt::format("{} {}", name, option.ValueName), option.Help);
  }
  return text;
}

}  // namespace Engine
