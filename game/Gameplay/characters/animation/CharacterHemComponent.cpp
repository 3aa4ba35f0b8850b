#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/characters/animation/BentMeshes.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// On the trunk: drapes what hangs below the hips, a skirt or a coat, over legs that both point to one side.
class CharacterHemComponent : public Component {
  /// How far both legs point to one side: from -1, straight to the left, to 1.
  struct Sweep {
    float Thighs = 0;
    float Shins = 0;
  };

  void LateUpdate() override {
    constexpr float noticeable = 0.02f;
    const Sweep sweep = GetSweep();
    if (sweep.Thighs == 0 && _sweep.Thighs == 0) return;
    const float change = std::max(std::abs(sweep.Thighs - _sweep.Thighs), std::abs(sweep.Shins - _sweep.Shins));
    if (sweep.Thighs == 0 || _sweep.Thighs == 0 || change > noticeable) Drape(sweep);

    // A part that is put on comes with its flat mesh.
    _meshes.Apply(_parts, _sweep.Thighs != 0);
  }

  Sweep GetSweep() const {
    constexpr float hanging = 0.2f, sitting = 0.9f;  // as sines
    const auto judge = [](const Quaternion& near, const Quaternion& far) {
      const Vector3 down(0, -1, 0);
      const float middle = ((near * down).x + (far * down).x) / 2;
      return std::copysign(InverseLerp(hanging, sitting, std::abs(middle)), middle);
    };
    const Quaternion near = _nearLeg->GetLocalRotation(), far = _farLeg->GetLocalRotation();
    Sweep sweep{judge(near, far)};
    if (sweep.Thighs != 0) {
      sweep.Shins = judge(near * _nearKnee->GetLocalRotation(), far * _farKnee->GetLocalRotation());
    }
    return sweep;
  }

  // The side that the legs leave hardly moves: it is sat on.
  void Drape(Sweep sweep) {
    _sweep = sweep;
    const Bounds& bounds = _canvas->GetBounds();
    const Vector2 min(bounds.Center - bounds.Extents), max(bounds.Center + bounds.Extents);
    const std::vector<float> columns = {min.x, -_halfWidth, -_halfWidth / 3, _halfWidth / 3, _halfWidth, max.x};
    const float thigh = _hipHeight * 0.36f;
    const std::vector<float> rows = {min.y,
                                     _hipHeight * 0.5f,
                                     _hipHeight - thigh,
                                     _hipHeight - thigh * 0.75f,
                                     _hipHeight - thigh * 0.5f,
                                     _hipHeight - thigh * 0.25f,
                                     _hipHeight,
                                     max.y};

    std::vector<Vector2> places;
    for (float y : rows) {
      for (float x : columns) {
        const float drop = std::max(0.0f, _hipHeight - y);
        const float lead = InverseLerp(-_halfWidth, _halfWidth, sweep.Thighs > 0 ? x : -x);
        // From the knees on it hangs straight down, or lies on stretched legs.
        const float reach = std::sin(std::min(drop / thigh, 1.0f) * Pi / 2) * thigh;
        const float beyond = std::max(0.0f, drop - thigh);
        const float lift = Lerp(Lerp(0.45f, 0.25f, lead), 0.65f, std::abs(sweep.Shins));
        places.emplace_back(x + reach * sweep.Thighs * Lerp(0.15f, 0.85f, lead) + beyond * sweep.Shins,
                            y + drop * std::abs(sweep.Thighs) * lift + beyond * std::abs(sweep.Shins) * (1 - lift));
      }
    }
    _meshes.SetShape({columns, rows, std::move(places)});
  }

  Ref<Transform> _nearLeg;
  Ref<Transform> _farLeg;
  Ref<Transform> _nearKnee;
  Ref<Transform> _farKnee;
  List<Ref<MeshRenderer>> _parts;
  Ref<Mesh> _canvas;     // the flat one of the whole doll
  float _hipHeight = 0;  // units, on the canvas
  float _halfWidth = 0;

  Sweep _sweep;  // that the parts are draped for; they hang flat while that of the thighs is 0
  BentMeshes _meshes;

  FIELDS(Component, _nearLeg, _farLeg, _nearKnee, _farKnee, _parts, _canvas, _hipHeight, _halfWidth)
};

REGISTER(CharacterHemComponent)

}  // namespace Corvane::World
