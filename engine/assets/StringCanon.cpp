#include "engine/assets/StringCanon.h"

#include <string>
#include <unordered_set>

namespace Engine {

std::string_view StringCanon::Canon(std::string_view text) {
  if (text.empty()) return {};

  // Never destroyed: statics may hold references.
  static auto* texts = new std::unordered_set<std::string>;
  return *texts->emplace(text).first;
}

}  // namespace Engine
