/*
 * Cuts a stack trace into one text for each frame and hands the list, with the message, to the
 * phone's crash reporter. The cutter goes through the trace from front to back by its parentheses.
 * After each frame it steps over the file and line, so that these don't get into the next text.
 * Both ways of reporting share the cutting and differ only in the activity's method they call.
 */
#include "game/platform/plugins/ExceptionHandlingPlugin.h"

#include <algorithm>

#include "game/platform/bridge/AndroidPluginManager.h"

namespace Corvane::Enterprise {
namespace {

/// Whether a line begins with the place of a frame: "(at FILE" or "[ADDRESS] in FILE".
bool BeginsWithFramePlace(std::string_view line) {
  if (line.starts_with("(at")) return true;
  if (!line.starts_with('[')) return false;

  // A "]" without "in" behind it is passed over: in "[0x1] [a] in F.cs" the second one decides.
  for (size_t bracket = line.find(']'); bracket != line.npos; bracket = line.find(']', bracket + 1)) {
    const std::string_view rest = line.substr(std::min(line.find_first_not_of(" \t", bracket + 1), line.size()));
    if (rest.starts_with("in ") || rest.starts_with("in\t")) return true;
  }
  return false;
}

/// Takes one blank, a frame's place and its ":LINE" off the front, when all are there.
std::string_view SkipFramePlace(std::string_view trace) {
  if (trace.find_first_of(" \t\r\n") != 0) return trace;

  const std::string_view line = trace.substr(1, trace.find('\n', 1) - 1);
  // Goes leftwards from the last colon to one with digits behind it. " (at C:/A.cs:12)" is thus
  // cut down to ")", and the drive's colon is not reached.
  for (size_t colon = line.rfind(':'); colon != line.npos && colon > 0; colon = line.rfind(':', colon - 1)) {
    const size_t end = std::min(line.find_first_not_of("0123456789", colon + 1), line.size());
    if (end > colon + 1) return BeginsWithFramePlace(line.substr(0, colon)) ? trace.substr(1 + end) : trace;
  }
  return trace;
}

}  // namespace

List<Text> ExceptionHandlingPlugin::GetMatchSeparateStacktrace(std::string_view stackTrace) {
  List<Text> frames;
  for (size_t open; (open = stackTrace.find_first_of("()")) != stackTrace.npos;) {
    const size_t close = stackTrace.find_first_of("()", open + 1);
    // An argument list needs text before it and no parenthesis inside. The ")" left over from "(at
    // A.cs:12)" also drops out here.
    if (open == 0 || stackTrace[open] != '(' || close == stackTrace.npos || stackTrace[close] != ')') {
      stackTrace.remove_prefix(open + 1);
      continue;
    }
    // "A.B (int)" becomes "A.B ;(int)".
    frames.Add(std::string(stackTrace.substr(0, close + 1)).insert(open, ";"));
    stackTrace = SkipFramePlace(stackTrace.substr(close + 1));
  }
  return frames;
}

void ExceptionHandlingPlugin::DispatchException(const Text& message, std::string_view stackTrace) {
  AndroidPluginManager::Instance().ActivityCall("reportNonFatalError", message, GetMatchSeparateStacktrace(stackTrace));
}

void ExceptionHandlingPlugin::DispatchFatalException(const Text& message, std::string_view stackTrace) {
  AndroidPluginManager::Instance().ActivityCall("dispatchException", message, GetMatchSeparateStacktrace(stackTrace));
}

}  // namespace Corvane::Enterprise
