#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/characters/animation/BentMeshes.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// On a hip: bends the pictures of leg and trouser leg, each drawn straight, where clips put the knee.
class CharacterLegComponent : public Component {
  void Created() override { _straight = _bentFor = {_knee->GetLocalPosition(), _foot->GetLocalPosition()}; }

  void LateUpdate() override {
    const Bones bones{_knee->GetLocalPosition(), _knee->GetLocalRotation() * _foot->GetLocalPosition()};
    if (bones != _bentFor) Bend(bones);

    // A part that is put on comes with its flat mesh.
    const bool isStraight = bones == _straight;
    if (isStraight && !_isBent) return;
    _isBent = !isStraight;
    _meshes.Apply(_parts, _isBent);
  }

  struct Bones {
    Vector3 Thigh;  // from the hip to the knee
    Vector3 Shin;   // from there to the ankle
    bool operator==(const Bones&) const = default;
  };

  // The leg becomes a band along its bones, which are rounded off at the knee.
  void Bend(const Bones& bones) {
    _bentFor = bones;
    constexpr float halfWidth = 0.3f;  // units, as far as any trousers reach
    constexpr int steps = 8;
    const Bounds& bounds = _canvas->GetBounds();
    const float bottom = bounds.GetMin().y, top = bounds.GetMax().y;
    const Vector2 hip(-_pictures->GetLocalPosition());  // on the canvas
    const float thigh = -_straight.Thigh.y, round = thigh * 0.75f;

    BentMeshes::Shape shape{.Columns = {hip.x - halfWidth, hip.x + halfWidth}};
    const auto addRow = [&](float depth, Vector2 middle, Vector2 direction) {
      const Vector2 across = Vector2(-direction.y, direction.x) / glm::length(direction) * halfWidth;
      shape.Rows.push_back(hip.y - depth);
      for (float side : {-1.0f, 1.0f}) shape.Places.push_back(hip + middle + across * side);
    };

    const Vector2 knee(bones.Thigh), upper = knee / thigh, lower = Vector2(bones.Shin) / -_straight.Shin.y;
    addRow(hip.y - top, upper * (hip.y - top), upper);
    addRow(0, {}, upper);
    for (int step = 0; step <= steps; ++step) {
      const float part = float(step) / steps;
      const Vector2 begin = upper * (thigh - round), end = knee + lower * round;
      const Vector2 first = Lerp(begin, knee, part), second = Lerp(knee, end, part);
      addRow(thigh + round * (part * 2 - 1), Lerp(first, second, part), second - first);
    }
    addRow(hip.y - bottom, knee + lower * (hip.y - bottom - thigh), lower);

    _meshes.SetShape(std::move(shape));
  }

  Ref<Transform> _knee;
  Ref<Transform> _foot;      // below it
  Ref<Transform> _pictures;  // leads from the hip to the canvas's origin
  List<Ref<MeshRenderer>> _parts;
  Ref<Mesh> _canvas;  // the flat one of the whole doll

  Bones _straight;
  Bones _bentFor;
  bool _isBent = false;
  BentMeshes _meshes;

  FIELDS(Component, _knee, _foot, _pictures, _parts, _canvas)
};

REGISTER(CharacterLegComponent)

}  // namespace Corvane::World
