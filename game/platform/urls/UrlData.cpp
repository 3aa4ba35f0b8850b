/*
 * Tells traditional from simplified Chinese by the script or region in the code: "zh-hant" and
 * "zh-tw" count, plain "zh" does not.
 */
#include "game/platform/urls/UrlData.h"

#include "engine/core/Names.h"

namespace Corvane::Enterprise {

bool UrlData::IsTraditionalChinese(std::string_view rawLangCode) {
  if (!Engine::ToLowerAscii(rawLangCode).starts_with("zh")) return false;
  for (std::string_view part : {"hant", "tw", "hk", "mo"}) {
    if (rawLangCode.find(part) != rawLangCode.npos) return true;
  }
  return false;
}

}  // namespace Corvane::Enterprise
