/*
 * Turns posted events, one JSON object a line, into short lines that a test can compare, and drops
 * those of other groups.
 */
#include "tests/support/TestOffers.h"

#include <regex>
#include <sstream>

namespace Testing {

std::string TestOffers::Summarize(const std::string& lines, std::string_view group) {
  // Where the listing sits in JSON inside a string, its quotes have backslashes, so any number of
  // them may stand before a quote: storeListingType\":\"MainStore adds "in MainStore".
  const std::regex listing(R"(storeListingType\\*":\\*"(\w+))");
  std::string summary;
  std::istringstream stream(lines);
  for (std::string line; std::getline(stream, line);) {
    const JsonValue event = JsonValue::Parse(line);
    if (event.At("gid").AsString() != group) continue;

    summary += event.At("eid").AsString();
    for (const char* key : {"p1", "p2", "p5"}) {
      const JsonValue* value = event.Find(key);
      if (value && !value->AsString().empty()) summary += " " + value->AsString();
    }
    if (std::smatch found; std::regex_search(line, found, listing)) summary += " in " + found.str(1);
    summary += "\n";
  }
  return summary;
}

}  // namespace Testing
