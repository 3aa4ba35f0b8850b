/*
 * Completes a clip as it is read, and refuses events that lie outside it or that no registered
 * component could answer.
 */
#include "engine/animation/AnimatorClip.h"

#include <algorithm>

#include "engine/core/Format.h"

namespace Engine {
namespace {

bool AnyComponentAnswers(std::string_view call) {
  return std::ranges::any_of(Type::GetAll(), [&](const Type* type) {
    return type->GetCallbacks().IsComponent && std::ranges::count(type->GetOperations(), call, &Operation::Name) > 0;
  });
}

}  // namespace

void AnimatorClip::Read(const JsonValue& json, ContentReader& reader) {
  Base::Read(json, reader);
  // Written as a negation so that NaN is replaced too. It must come before the events, which are
  // checked against the length.
  if (!(_length > 0)) _length = static_cast<float>(GetNaturalDuration());

  for (const AnimationEvent& event : _events) {
    // The end itself is outside: in a clip of 2 s an event at 2 is refused.
    if (event.At < 0 || event.At >= _length)
      throw ContentError(Format("{0} lies outside the clip.", event.Call), "events");
    if (!AnyComponentAnswers(event.Call))
      throw ContentError(Format("No REGISTER has an operation {0}.", event.Call), "events");
  }
}

REGISTER(AnimationEvent)
REGISTER(AnimatorClip)

}  // namespace Engine
