// Reads a record from a file and writes it again, or writes a new one: shows what the game makes of a document.

#include <cstdio>
#include <string>
#include <string_view>

#include "engine/device/Files.h"
#include "game/serialization/RecordType.h"

namespace {

using Corvane::Enterprise::RecordType;

int PrintUsage() {
  std::fputs(
      "records TYPE FILE   reads the file as that record and writes it again\n"
      "records TYPE        writes a new one\n"
      "TYPE[] is an array. The namespace may be left out, unless two records share the name.\n\n",
      stderr);
  for (const RecordType& type : RecordType::GetAll()) std::fprintf(stderr, "  %s\n", type.GetFullName().c_str());
  return 2;
}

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
  if (count < 2 || count > 3 || arguments[1][0] == '-') return PrintUsage();

  try {
    const std::string json = MakeJson(arguments[1], count == 3 ? arguments[2] : nullptr);
    return std::puts(json.c_str()) < 0 || std::fflush(stdout) != 0 ? 1 : 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
