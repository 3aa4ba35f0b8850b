#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/characters/animation/BentMeshes.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// On the trunk: drapes what hangs below the hips, a skirt or a coat, over legs that both point to one side.
class CharacterHemComponent : public Component {
  void LateUpdate() override {
    constexpr float hanging = 0.2f, sitting = 0.9f, noticeable = 0.02f;  // as sines
    const float sweep = (GetSweep(_nearLeg) + GetSweep(_farLeg)) / 2;
    const float beyond = std::copysign(InverseLerp(hanging, sitting, std::abs(sweep)), sweep);
    if (beyond == 0 && _sweep == 0) return;
    if (beyond == 0 || _sweep == 0 || std::abs(beyond - _sweep) > noticeable) Drape(beyond);

    // A part that is put on comes with its flat mesh.
    _meshes.Apply(_parts, _sweep != 0);
  }

  /// From -1, straight to the left, to 1.
  static float GetSweep(Ref<Transform> leg) { return (leg->GetLocalRotation() * Vector3(0, -1, 0)).x; }

  // The side that the legs leave hardly moves: it is sat on.
  void Drape(float sweep) {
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
        const float lead = InverseLerp(-_halfWidth, _halfWidth, sweep > 0 ? x : -x);
        // From the knees on it hangs straight down.
        const float reach = std::sin(std::min(drop / thigh, 1.0f) * Pi / 2) * thigh;
        places.emplace_back(x + reach * sweep * Lerp(0.15f, 0.85f, lead),
                            y + drop * std::abs(sweep) * Lerp(0.45f, 0.25f, lead));
      }
    }
    _meshes.SetShape({columns, rows, std::move(places)});
  }

  Ref<Transform> _nearLeg;
  Ref<Transform> _farLeg;
  List<Ref<MeshRenderer>> _parts;
  Ref<Mesh> _canvas;     // the flat one of the whole doll
  float _hipHeight = 0;  // units, on the canvas
  float _halfWidth = 0;

  float _sweep = 0;  // that the parts are draped for; 0 while they hang flat
  BentMeshes _meshes;

  FIELDS(Component, _nearLeg, _farLeg, _parts, _canvas, _hipHeight, _halfWidth)
};

REGISTER(CharacterHemComponent)

}  // namespace Corvane::World
