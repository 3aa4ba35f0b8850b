/*
 * Keeps an object's local position, rotation and scale at rest in a component, and lets a Visit
 * trade them for the present ones for as long as it lives.
 */
#include "engine/timeline/RestPose.h"

namespace Engine {

void RestPose::Keep(SceneObject& object) {
  // Keeping again could take the middle of a movement for the rest.
  if (object.GetComponent<RestPose>()) return;
  const Ref<RestPose> rest = object.AddComponent<RestPose>();
  const Ref<Transform> transform = object.GetTransform();
  rest->_position = transform->GetLocalPosition();
  rest->_rotation = transform->GetLocalRotation();
  rest->_scale = transform->GetLocalScale();
}

void RestPose::SetLocalScale(SceneObject& object, Vector3 scale) {
  object.GetTransform()->SetLocalScale(scale);
  if (const Ref<RestPose> rest = object.GetComponent<RestPose>()) rest->_scale = scale;
}

RestPose::Visit::Visit(Ref<Transform> of) : _rest(of ? of->GetComponent<RestPose>() : nullptr) { Swap(); }

void RestPose::Visit::Swap() {
  if (!_rest) return;
  Transform& transform = *_rest->GetTransform();
  // The present values wait in the RestPose meanwhile, so the same swap in the destructor brings
  // them back. A second Visit of the object inside the first would therefore undo it.
  const Vector3 position = std::exchange(_rest->_position, transform.GetLocalPosition());
  const Quaternion rotation = std::exchange(_rest->_rotation, transform.GetLocalRotation());
  const Vector3 scale = std::exchange(_rest->_scale, transform.GetLocalScale());
  transform.SetLocalPosition(position);
  transform.SetLocalRotation(rotation);
  transform.SetLocalScale(scale);
}

REGISTER(RestPose)

}  // namespace Engine
