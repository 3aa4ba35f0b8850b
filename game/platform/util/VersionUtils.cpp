/*
 * Splits a dotted version into numbers and fills up to four parts. The number of parts is checked
 * before their text, so "1.x.2.3.4" fails for its count and not for the letter.
 */
#include "game/platform/util/VersionUtils.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/platform/util/IntegerText.h"

namespace Corvane::Enterprise {
namespace {

int ParseVersionPart(std::string_view part) {
  // With the form checked first, a failure of ParseInt can only mean a number outside the range of
  // int.
  if (!IsIntegerText(part)) throw FormatError(Format("\"{0}\" in a version is not a number.", part));
  const std::optional<int> number = ParseInt(part);
  if (!number) throw OverflowError(Format("{0} in a version is too large.", part));
  if (*number < 0) throw OutOfRangeError(Format("{0} in a version is negative.", part));
  return *number;
}

}  // namespace

std::string Version::ToString() const { return Format("{0}.{1}.{2}.{3}", Major, Minor, Build, Revision); }

Version VersionUtils::ParseMissingToZero(const Text& version) {
  if (!version) ThrowArgumentNull("version");
  const auto partCount = std::ranges::count(*version, '.') + 1;
  if (partCount < 2 || partCount > 4)
    throw ArgumentError(Format("The version \"{0}\" has not two to four parts.", version));

  // Parts that the text leaves out stay 0: "1.2" becomes 1.2.0.0.
  int parts[4] = {};
  std::string_view rest = *version;
  for (int i = 0; i < partCount; ++i) {
    size_t dot = rest.find('.');
    // After the last dot, find gives npos and substr takes all that is left.
    parts[i] = ParseVersionPart(rest.substr(0, dot));
    if (dot != rest.npos) rest.remove_prefix(dot + 1);
  }
  return {parts[0], parts[1], parts[2], parts[3]};
}

std::string VersionUtils::GetAppMajorAndMinor() {
  const Version version = ParseMissingToZero(AppPlugin::GetAppVersion());
  return Format("{0}.{1}", version.Major, version.Minor);
}

}  // namespace Corvane::Enterprise
