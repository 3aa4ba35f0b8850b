#pragma once

#include <array>

#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/graphics/PropertyId.h"
#include "engine/math/Vector.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class LightingArea;

/// The shader properties of light: the table is global, the others are written for each renderer.
struct LightingConstants {
  static inline const PropertyId LightingConfigIndex = "_lightingConfigId";
  static inline const PropertyId FadeColor = "_fadeColor";
  static inline const PropertyId FadeLerpValue = "_fadeLerpValue";
  static inline const PropertyId LightColorsArray = "_lightingColors";
};

/// Keeps a session's lighting areas, and shows their colours to all shaders as a table. A lighting colour is red,
/// green, blue and intensity.
class LightingManager : public SharedObject {
 public:
  static constexpr int MaxConfigCount = 4;
  /// The entry that is always white.
  static constexpr int LightingDisabledConfigIndex = 4;
  static constexpr int TotalConfigCount = 5;

  using ColorTable = std::array<Vector4, TotalConfigCount>;

  /// Raised at every write, also of the same value.
  Event<float> OnLightingInterpolationChanged;

  LightingManager();

  static ColorTable GetDefaultColorArray();
  /// Publishes the table, and lets every renderer that has no values of its own be unlit.
  static void InitializeShaderProperties(const ColorTable& colors);

  /// The time of day, from 0 to 1.
  float GetCurrentLightingInterpolation() const { return _currentLightingInterpolation; }
  /// Whether it has been written: a place may have no day and night.
  bool HasLightingInterpolation() const { return _hasLightingInterpolation; }
  void SetCurrentLightingInterpolation(float interpolation);

  /// Once a frame. An area that is switched off keeps its last colour.
  void UpdateLightingAreas();

  /// A fifth is ignored.
  void AddLightingArea(Ref<LightingArea> area);
  /// Those behind it move down in the table.
  void RemoveLightingArea(Ref<LightingArea> area) { _lightingAreas.Remove(area); }
  int GetLightingAreaCount() const { return _lightingAreas.Count(); }
  Ref<LightingArea> GetLightingArea(int id) const { return _lightingAreas[id]; }
  /// The first that holds the point, or none.
  Ref<LightingArea> GetLightingArea(Vector3 worldPosition) const;
  /// Its entry in the table, or -1.
  int GetLightingAreaId(Ref<LightingArea> area) const { return area ? _lightingAreas.IndexOf(area) : -1; }

 private:
  List<Ref<LightingArea>> _lightingAreas;
  ColorTable _lightingColors = GetDefaultColorArray();
  float _currentLightingInterpolation = 0;
  bool _hasLightingInterpolation = false;
};

}  // namespace Corvane::World
