#pragma once

#include "engine/scene/Transform.h"

namespace Engine {

/// Remembers the place, turn and size of its object while nothing moves it. Timelines that overlap on such an object
/// all start from there, so that none takes the middle of another's movement for the object's own place.
class RestPose : public Component {
 public:
  /// From now on the present values are those at rest. A copy of an object that has a RestPose keeps the original's.
  static void Keep(SceneObject& object);
  /// For good, whether or not it has a RestPose.
  static void SetLocalScale(SceneObject& object, Vector3 scale);

  /// While it lives, an object that has a RestPose is at rest.
  class Visit {
   public:
    explicit Visit(Ref<Transform> of);
    ~Visit() { Swap(); }
    Visit(const Visit&) = delete;
    Visit& operator=(const Visit&) = delete;

   private:
    void Swap();

    Ref<RestPose> _rest;
  };

 private:
  // Of its transform, in the parent's space.
  Vector3 _position;
  Quaternion _rotation;
  Vector3 _scale;

  FIELDS(Component, _position, _rotation, _scale)
};

}  // namespace Engine
