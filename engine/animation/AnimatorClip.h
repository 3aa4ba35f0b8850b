#pragma once

#include "engine/timeline/AnimationTrack.h"

namespace Engine {

/// At its time the operation is called on every component of the animator's object that has it.
struct AnimationEvent : Record {
  float At = 0;  // seconds
  std::string Call;
  Ref<Object> With;  // an asset, for an operation that takes a Ref<Object>

  FIELDS(Record, At, Call, With)
};

/// A movement that a state of an animator plays.
class AnimatorClip : public AnimationClip {
 public:
  /// In seconds, above 0.
  float GetLength() const { return _length; }
  bool Loops() const { return _loops; }
  const std::vector<AnimationEvent>& GetEvents() const { return _events; }

  void Read(const JsonValue& json, ContentReader& reader) override;

 private:
  float _length = 0;  // left out: up to the last key
  bool _loops = false;
  std::vector<AnimationEvent> _events;

  FIELDS(AnimationClip, _length, _loops, _events)
};

}  // namespace Engine
