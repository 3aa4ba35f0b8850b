#pragma once

#include <deque>
#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/timeline/AnimatedProperty.h"

namespace Engine {

class AnimationClip;
class Curve;

/// The fields below one object that clips have driven so far, and the values that they are about to get. A number that
/// no clip drives any more goes back to what it was when a clip first met it.
class Pose {
  struct Field {
    AnimatedProperty Property;
    Vector4 Value;
    Vector4 Mask;    // the numbers that this pose drives
    Vector4 Change;  // by the layer in progress
  };

  struct BoundCurve {
    const Curve* Values;
    Field* Driven;
    Vector4 Mask;
  };

 public:
  using BoundClip = std::vector<BoundCurve>;

  /// The clip's curves on the fields that they drive, which are looked up the first time.
  const BoundClip& Bind(const SceneObject& root, const AnimationClip& clip);

  /// Starts a new pose from the original values.
  void Begin();
  /// Adds a clip to the layer in progress. The weights of a layer add up to 1 at most.
  void Blend(const BoundClip& clip, float seconds, float weight, bool isAdditive = false);
  void EndLayer();
  /// Switching an object runs its callbacks, which may lead back here or end what plays: isWanted is asked before each
  /// field, if given.
  void Write(const std::function<bool()>& isWanted = {});

 private:
  std::deque<Field> _fields;
  std::unordered_map<Ref<const AnimationClip>, BoundClip> _clips;
};

}  // namespace Engine
