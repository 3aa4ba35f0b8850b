#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/StateBehaviour.h"
#include "engine/assets/Asset.h"

namespace Engine {

class AnimatorClip;
class AnimatorController;

/// What parameters and states are known by: the CRC-32 of the name, as a signed number.
constexpr int AnimatorHash(std::string_view name) {
  uint32_t crc = ~0u;
  for (char letter : name) {
    crc ^= static_cast<uint8_t>(letter);
    for (int bit = 0; bit < 8; ++bit) crc = (crc >> 1) ^ (crc & 1 ? 0xEDB88320u : 0);
  }
  return static_cast<int>(~crc);
}

ENUM(AnimatorParameterType, Float = 1, Int = 3, Bool = 4, Trigger = 9);

/// Nothing, a clip, or a blend: of its children the two whose `At` lie around the parameter's value.
struct AnimatorMotion : Record {
  Ref<AnimatorClip> Clip;
  std::string By;
  List<Shared<AnimatorMotion>> Blend;  // by rising At
  float At = 0;

  int ParameterIndex = -1;

  FIELDS(Record, Clip, By, Blend, At)
};

struct AnimatorTransition : Record {
  enum class Test { Equal, NotEqual, Greater, Less, HasBits };
  struct Condition {
    int ParameterIndex;
    Test Comparison;
    float Value;
  };

  std::string To;
  std::string When;            // all of "Sit, !Listening, ActionIndex == 3, Speed > 0.5, BodyTypeFlags & 8"
  std::optional<float> After;  // not before the state has played so many times
  float Seconds = 0.15f;
  bool ToItself = false;  // from any state: also from the one that it leads to

  int StateIndex = 0;
  std::vector<Condition> Conditions;

  FIELDS(Record, To, When, After, Seconds, ToItself)
};

struct AnimatorState : AnimatorMotion {
  std::string Name;
  int Number = 0;  // left out: the hash of the name
  float Speed = 1;
  List<Shared<StateBehaviour>> Behaviours;
  std::vector<AnimatorTransition> Transitions;

  FIELDS(AnimatorMotion, Name, Number, Speed, Behaviours, Transitions)
};

struct AnimatorLayer : Record {
  std::string Name;
  float Weight = 1;
  bool IsAdditive = false;                   // its curves are offsets, which are added to what the layers before give
  std::vector<AnimatorState> States;         // it begins in the first
  std::vector<AnimatorTransition> AnyState;  // tried before a state's own

  FIELDS(Record, Name, Weight, IsAdditive, States, AnyState)
};

/// What an animator can be given: a graph, with its own clips or with others.
class RuntimeAnimatorController : public Asset {
 public:
  virtual Ref<const AnimatorController> GetGraph() const = 0;
  /// What plays where the graph names this clip.
  virtual Ref<AnimatorClip> Exchange(Ref<AnimatorClip> clip) const { return clip; }

  FIELDS(Asset)
};

/// Parameters, and layers of states between which they lead.
class AnimatorController : public RuntimeAnimatorController {
 public:
  struct Parameter {
    int Hash;
    AnimatorParameterType Kind;
  };

  Ref<const AnimatorController> GetGraph() const override { return this; }
  const std::vector<Parameter>& GetParameters() const { return _hashedParameters; }
  const std::vector<AnimatorLayer>& GetLayers() const { return _layers; }
  /// Its place among the parameters, or -1.
  int FindParameter(int hash) const;

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  int RequireParameter(std::string_view name) const;
  void Link(AnimatorMotion& motion) const;
  void Link(AnimatorTransition& transition, const AnimatorLayer& layer) const;
  AnimatorTransition::Condition ParseCondition(std::string_view text) const;

  OrderedMap<std::string, AnimatorParameterType> _parameters;
  std::vector<AnimatorLayer> _layers;

  std::vector<Parameter> _hashedParameters;

  FIELDS(RuntimeAnimatorController, _parameters, _layers)
};

struct AnimatorClipOverride : Record {
  Ref<AnimatorClip> Original;
  Ref<AnimatorClip> Override;

  FIELDS(Record, Original, Override)
};

/// A graph in which some clips are exchanged.
class AnimatorOverrideController : public RuntimeAnimatorController {
 public:
  Ref<const AnimatorController> GetGraph() const override { return _controller; }
  Ref<AnimatorClip> Exchange(Ref<AnimatorClip> clip) const override;

 private:
  Ref<AnimatorController> _controller;
  std::vector<AnimatorClipOverride> _clips;

  FIELDS(RuntimeAnimatorController, _controller, _clips)
};

}  // namespace Engine
