// Reads a record from a file and writes it again, or writes a new one: shows what the game makes of a document.

#include <cstdio>
#include <set>
#include <string>
#include <string_view>

#include "engine/device/Files.h"
#include "game/serialization/RecordType.h"

namespace {

using Corvane::Enterprise::RecordType;

void PrintUsage(std::FILE* stream) {
  std::fputs(
      "records TYPE FILE   reads the file as that record and writes it again\n"
      "records TYPE        writes a new one\n"
      "TYPE[] is an array. The namespace may be left out, unless two records share the name.\n\n",
      stream);

  // The set sorts the names and lists each once.
  std::set<std::string> names;
  for (const RecordType& type : RecordType::GetAll()) names.insert(type.GetFullName());
  for (const std::string& name : names) std::fprintf(stream, "  %s\n", name.c_str());
}

// The brackets come off before the search, so "Name[]" looks for the record "Name". Without a
// file, an array is simply written as empty.
std::string MakeJson(std::string_view typeName, const char* file) {
  const bool isArray = typeName.ends_with("[]");
  if (isArray) typeName.remove_suffix(2);
  const RecordType& type = RecordType::Find(typeName);

  if (!file) return isArray ? "[]" : type.WriteNew();
  const std::string text = Engine::ReadFile(file);
  return isArray ? type.RewriteArray(text) : type.Rewrite(text);
}

}  // namespace

int main(int count, char** arguments) {
  // The count is tested first, because with no arguments there is no text to compare.
  if (count == 1 || std::string_view(arguments[1]) == "--help") {
    PrintUsage(stdout);
    return 0;
  }
  // Since --help was handled above, anything else that begins with a hyphen is refused as a type.
  if (count > 3 || arguments[1][0] == '-') {
    PrintUsage(stderr);
    return 2;
  }

  try {
    const std::string json = MakeJson(arguments[1], count == 3 ? arguments[2] : nullptr);
    // Flushing here brings out write errors that buffering would hide, such as a full disk, while
    // the exit code can still report them.
    return std::puts(json.c_str()) < 0 || std::fflush(stdout) != 0 ? 1 : 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
