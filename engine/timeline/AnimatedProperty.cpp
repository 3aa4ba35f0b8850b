/*
 * Binds a path such as "Door:at.x" to a live value in a scene and writes masked parts of a Vector4
 * into it. Parse splits the path; the constructor finds the object and field and keeps the
 * original value. Each Write then sets the masked parts, and gives the original back to parts that
 * the previous mask held and this one doesn't. Every kind of value passes through as floats,
 * rotations as three angles.
 */
#include "engine/timeline/AnimatedProperty.h"

#include <cstring>

#include "engine/core/Format.h"
#include "engine/math/Math.h"
#include "engine/timeline/RestPose.h"

namespace Engine {
namespace {

/// Takes the text up to the next dot.
std::string_view TakeStep(std::string_view& text) {
  const std::string_view step = text.substr(0, text.find('.'));
  // Drops the dot as well; the minimum covers the last step, which has none. "at.x" gives "at" and
  // leaves "x".
  text.remove_prefix(std::min(text.size(), step.size() + 1));
  return step;
}

int ParseAxis(std::string_view text) {
  // -1 stands for all axes.
  if (text.empty()) return -1;
  const size_t found = std::string_view("xyzwrgba").find(text);
  // The length is checked because find would also accept a run such as "xy". Colours share the
  // numbers of the axes: "g" is found at 5 and becomes 1.
  if (text.size() > 1 || found == text.npos) throw ContentError(Format("\"{0}\" is no axis.", text));
  return static_cast<int>(found % 4);
}

/// 0 for a field that isn't made of floats.
int CountFloats(const std::type_info& type) {
  if (type == typeid(float)) return 1;
  if (type == typeid(Vector2)) return 2;
  if (type == typeid(Vector3)) return 3;
  return type == typeid(Vector4) || type == typeid(Color) ? 4 : 0;
}

}  // namespace

PropertyPath PropertyPath::Parse(std::string_view text) {
  PropertyPath path;
  if (const size_t colon = text.find(':'); colon != text.npos) {
    path.Object = text.substr(0, colon);
    text.remove_prefix(colon + 1);
  }

  const std::string_view first = TakeStep(text);
  // The short names need no field of their own, so an axis may follow at once. With "active",
  // Class stays null, and the constructor then looks for no field.
  if (first == "at" || first == "turn" || first == "scale") {
    path.Class = &TypeOf<Transform>();
    path.Field = first == "at" ? "localPosition" : first == "turn" ? "localRotation" : "localScale";
  } else if (first != "active") {
    path.Class = Type::Find(first);
    if (!path.Class || !path.Class->GetCallbacks().IsComponent) {
      throw ContentError(Format("\"{0}\" is neither a class of components nor at, turn, scale or active.", first));
    }
    path.Field = TakeStep(text);
  }
  path.Axis = ParseAxis(text);
  return path;
}

AnimatedProperty::AnimatedProperty(const SceneObject& root, const PropertyPath& path) {
  const Ref<Transform> below = root.GetTransform()->Find(path.Object);
  if (!below) throw ContentError(Format("There is no \"{0}\" below {1}.", path.Object, root.GetName()));

  _element = below->GetOwner();
  if (path.Class) FindField(*below->GetOwner(), path);
  // FindField has to run first, as it sets _count for the field's type. An axis of -1 passes.
  if (path.Axis >= _count) throw ContentError("The field has no such axis.");

  const RestPose::Visit visit(below);
  _original = Read();
  // The quaternion is kept as well, since a way through angles and back may not return it exactly.
  if (_kind == Kind::Rotation) _originalRotation = *static_cast<Quaternion*>(_field);
}

void AnimatedProperty::FindField(const SceneObject& object, const PropertyPath& path) {
  Component* component = path.Class == &TypeOf<Transform>() ? &object.PeekTransform() : nullptr;
  for (Component* candidate : object.PeekComponents()) {
    // Only the exact class matches, not one derived from it, and the first such component wins.
    if (!component && &candidate->GetType() == path.Class) component = candidate;
  }
  if (!component) throw ContentError(Format("{0} has no {1}.", object.GetName(), path.Class->GetName()));

  // As in templates, "at" of a rectangle is its anchored position.
  const Type& type = component->GetType();
  const Field* field = path.Field == "localPosition" ? type.FindField(*component, "anchoredPosition") : nullptr;
  if (!field) field = type.FindField(*component, path.Field);
  if (!field) throw ContentError(Format("{0} has no field \"{1}\".", type.GetName(), path.Field));

  // Replaces the object set by the constructor, so that Store can notify the component.
  _element = component;
  _field = field->In(*component);
  const std::type_info& id = field->Type->Id;
  if (id == typeid(bool) || id == typeid(int)) {
    _kind = id == typeid(bool) ? Kind::Flag : Kind::Integer;
  } else {
    _kind = id == typeid(Quaternion) ? Kind::Rotation : Kind::Floats;
    // A rotation counts its three angles, not the four numbers that it is stored in.
    _count = _kind == Kind::Rotation ? 3 : CountFloats(id);
  }
  if (_count == 0) throw ContentError(Format("\"{0}\" can't follow a curve.", path.Field));
}

Vector4 AnimatedProperty::GetMask(int axis) const {
  // A turn without an axis is about z, so its mask is 0, 0, 1.
  if (axis < 0 && _kind == Kind::Rotation) axis = 2;
  Vector4 mask;
  for (int i = 0; i < _count; ++i) mask[i] = axis < 0 || axis == i;
  return mask;
}

Vector4 AnimatedProperty::Read() const {
  Vector4 value;
  switch (_kind) {
    case Kind::Active:
      value.x = _element->GetOwner()->IsActive();
      break;
    case Kind::Flag:
      value.x = *static_cast<bool*>(_field);
      break;
    case Kind::Integer:
      value.x = static_cast<float>(*static_cast<int*>(_field));
      break;
    case Kind::Floats:
      // Copies just the floats that the field has; a Vector2 must not be read as four.
      std::memcpy(&value.x, _field, _count * sizeof(float));
      break;
    case Kind::Rotation: {
      // From -180 to 180, so that a curve blends in by the shorter way.
      const Vector3 angles = ToEuler(*static_cast<Quaternion*>(_field));
      for (int i = 0; i < 3; ++i) value[i] = DeltaAngle(0, angles[i]);
    }
  }
  return value;
}

void AnimatedProperty::Write(Vector4 value, Vector4 mask) {
  // The new mask is recorded before anything else, because Store consults it and the next call
  // compares with it.
  const Vector4 released = std::exchange(_writtenMask, mask);
  if (!_element || (mask == Vector4() && released == Vector4())) return;

  // The other angles are the original's: reading them back would let them flip.
  const Vector4 present = _kind == Kind::Rotation ? _original : Read();
  for (int i = 0; i < _count; ++i) {
    // After a mask of 1, 1, 0, a mask of 1, 0, 0 writes the new x, returns y to its original and
    // leaves z as it is now.
    if (mask[i] == 0) value[i] = released[i] > 0 ? _original[i] : present[i];
  }
  // A rotation is stored even when equal, since present holds its original angles and not its
  // current ones.
  if (_kind == Kind::Rotation || value != present) Store(value);
}

void AnimatedProperty::Store(Vector4 value) {
  switch (_kind) {
    case Kind::Active:
      // Returns early: here _element is the object itself, and the cast to Component below would
      // be wrong.
      return _element->GetOwner()->SetActive(value.x > 0.5f);
    case Kind::Flag:
      *static_cast<bool*>(_field) = value.x > 0.5f;
      break;
    case Kind::Integer:
      *static_cast<int*>(_field) = RoundToInt(value.x);
      break;
    case Kind::Floats:
      std::memcpy(_field, &value.x, _count * sizeof(float));
      break;
    // Once no angle is held any more, the exact original comes back.
    case Kind::Rotation:
      *static_cast<Quaternion*>(_field) = _writtenMask == Vector4() ? _originalRotation : FromEuler(Vector3(value));
  }
  static_cast<Component&>(*_element).NotifyFieldsChanged();
}

}  // namespace Engine
