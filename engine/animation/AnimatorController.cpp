/*
 * Turns the names in a controller's JSON into indices, so that an animator can walk the graph
 * without looking up text. Read hashes the parameters first and then links the motions and
 * transitions of each layer, and a name that can't be resolved ends it with a ContentError. The
 * override controller leaves the graph alone and only exchanges clips.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>
#include <charconv>

#include "engine/animation/AnimatorClip.h"
#include "engine/core/Format.h"

namespace Engine {

int AnimatorController::FindParameter(int hash) const {
  const auto found = std::ranges::find(_hashedParameters, hash, &Parameter::Hash);
  // The index follows the order of the parameters as read, and an animator's values are laid out
  // by it.
  return found == _hashedParameters.end() ? -1 : static_cast<int>(found - _hashedParameters.begin());
}

void AnimatorController::Read(const JsonValue& json, ContentReader& reader) {
  Base::Read(json, reader);
  // Must come before any linking, which looks its parameters up in this list.
  for (const auto& [name, kind] : _parameters) _hashedParameters.push_back({AnimatorHash(name), kind});

  for (AnimatorLayer& layer : _layers) {
    reader.Within(layer.Name, [&] {
      // An animator's layer begins at state index 0, which therefore has to exist.
      if (layer.States.empty()) throw ContentError("A layer needs a state.");
      for (AnimatorTransition& transition : layer.AnyState) Link(transition, layer);
      for (AnimatorState& state : layer.States) {
        if (state.Number == 0) state.Number = AnimatorHash(state.Name);
        reader.Within(state.Name, [&] {
          // A state is itself a motion, so this links its blend, if it has one.
          Link(state);
          for (AnimatorTransition& transition : state.Transitions) Link(transition, layer);
        });
      }
    });
  }
}

int AnimatorController::RequireParameter(std::string_view name) const {
  const int index = FindParameter(AnimatorHash(name));
  if (index < 0) throw ContentError(Format("There is no parameter \"{0}\".", name));
  return index;
}

void AnimatorController::Link(AnimatorMotion& motion) const {
  if (motion.Blend.IsEmpty()) return;

  motion.ParameterIndex = RequireParameter(motion.By);
  for (int i = 0; i < motion.Blend.Count(); ++i) {
    // Equal neighbours are refused too: the animator divides by the difference between them.
    if (i > 0 && motion.Blend[i]->At <= motion.Blend[i - 1]->At) throw ContentError("\"at\" must rise.", "blend");
    Link(*motion.Blend[i]);
  }
}

void AnimatorController::Link(AnimatorTransition& transition, const AnimatorLayer& layer) const {
  // Only states of the same layer can be reached.
  const auto target = std::ranges::find(layer.States, transition.To, &AnimatorState::Name);
  if (target == layer.States.end()) throw ContentError(Format("There is no state \"{0}\".", transition.To));
  transition.StateIndex = static_cast<int>(target - layer.States.begin());

  for (std::string_view rest = transition.When; !rest.empty();) {
    const std::string_view condition = rest.substr(0, rest.find(','));
    transition.Conditions.push_back(ParseCondition(Trim(condition)));
    // For "Sit, Speed > 0.5" the first round takes "Sit" and removes 4 characters, the comma
    // included. The last condition has no comma after it, so the minimum keeps the removal within
    // the text.
    rest.remove_prefix(std::min(rest.size(), condition.size() + 1));
  }
  // With neither, the transition would be due at every evaluation.
  if (transition.Conditions.empty() && !transition.After) {
    throw ContentError(Format("The transition to {0} needs \"when\" or \"after\".", transition.To));
  }
}

AnimatorTransition::Condition AnimatorController::ParseCondition(std::string_view text) const {
  using enum AnimatorTransition::Test;
  // "!Listening" holds while the parameter is 0.
  if (text.starts_with('!')) return {RequireParameter(text.substr(1)), Equal, 0};

  constexpr std::pair<std::string_view, AnimatorTransition::Test> signs[] = {
      {"==", Equal}, {"!=", NotEqual}, {">", Greater}, {"<", Less}, {"&", HasBits}};
  for (const auto& [sign, test] : signs) {
    const size_t place = text.find(sign);
    if (place == text.npos) continue;

    const std::string_view number = Trim(text.substr(place + sign.size()));
    float value = 0;
    const auto [end, error] = std::from_chars(number.begin(), number.end(), value);
    // The whole text must be a number: "3x" is refused, and so is nothing at all.
    if (error != std::errc() || end != number.end()) throw ContentError(Format("\"{0}\" is no number.", number));
    return {RequireParameter(Trim(text.substr(0, place))), test, value};
  }
  // A bare name holds for any value but 0, such as a bool that is set or a trigger that is
  // pending.
  return {RequireParameter(text), NotEqual, 0};
}

Ref<AnimatorClip> AnimatorOverrideController::Exchange(Ref<AnimatorClip> clip) const {
  const auto found = std::ranges::find(_clips, clip, &AnimatorClipOverride::Original);
  // A clip that isn't listed plays as it is. One listed without an override becomes null, which
  // the animator leaves out when it weighs clips.
  return found == _clips.end() ? clip : found->Override;
}

REGISTER(StateBehaviour)
REGISTER(AnimatorMotion)
REGISTER(AnimatorTransition)
REGISTER(AnimatorState)
REGISTER(AnimatorLayer)
REGISTER(RuntimeAnimatorController)
REGISTER(AnimatorController)
REGISTER(AnimatorClipOverride)
REGISTER(AnimatorOverrideController)

}  // namespace Engine
