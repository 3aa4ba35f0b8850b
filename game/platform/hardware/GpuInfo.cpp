/*
 * Answers questions about the graphics chip: the core count comes from the native library at each
 * call, the OpenGL extensions from the phone's Java side, kept until Reset.
 */
#include "game/platform/hardware/GpuInfo.h"

#include "engine/core/Frame.h"
#include "game/log/CvLog.h"
#include "game/platform/plugins/Publishing.h"
#include "native/Phone.h"
#include "native/chips/Exports.h"

namespace Corvane::Enterprise {
namespace {

Text openGlExtensions;

std::string AskForOpenGlExtensions() try {
  const Text answer = Native::Phone::Get().GetClass(Native::Phone::OpenGlInfoClass)->Call<Text>("GetExtensions");
  // Thrown to the handler below, so an empty answer is reported like a failed call, and the caller
  // gets empty text instead of an exception.
  if (answer.IsNullOrEmpty()) throw Error("Failed to get OpenGL extensions.");
  return *answer;
} catch (...) {
  CvLog::Report.NotifyException(std::current_exception());
  return "";
}

}  // namespace

int MaliGpuInfo::GetCoresNumber() { return bindings_maligpuinfo_get_cores_number(); }

int MaliInfoAccess::GetCoresNumber() {
  // The native library isn't called on Google Play PC; -1 stands for unknown.
  return Publishing::GetGroup() == StoreGroup::GooglePlayPc ? -1 : MaliGpuInfo::GetCoresNumber();
}

// The reference is into the kept text, so copy it if it must outlast a Reset.
const std::string& OpenGlInfo::GetExtensions() {
  if (!openGlExtensions) openGlExtensions = AskForOpenGlExtensions();
  return *openGlExtensions;
}

void OpenGlInfo::Reset() { openGlExtensions = nullptr; }

ON_RESET(Game, &OpenGlInfo::Reset)

}  // namespace Corvane::Enterprise
