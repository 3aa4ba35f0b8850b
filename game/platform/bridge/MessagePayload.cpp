/*
 * Turns a text payload into an int event or, failing that, into a logged error; a null payload is
 * read as empty text.
 */
#include "game/platform/bridge/MessagePayload.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "game/platform/util/IntegerText.h"

namespace Corvane::Enterprise {

void MessagePayload::RaiseWithInteger(const Event<int>& event, const Text& payload) {
  if (!event.HasHandlers()) return;
  if (std::optional<int> number = ParseInt(payload.OrEmpty())) return event.Raise(*number);
  // The cut keeps a long payload from filling the log.
  Log::Error(Format("The phone sent \"{0}\" in place of an integer.", payload.OrEmpty().substr(0, 80)));
}

}  // namespace Corvane::Enterprise
