#pragma once

#include <vector>

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

class LightingManager;

/// Tells some renderers which entry of the light table shines on them. They are lit while there is a vote, and all
/// votes are for it. It writes to them only when that changes: the table itself carries the time of day.
class LightingApplicator : public Record {
 public:
  /// Seconds of the fade from one area's light to the next.
  static constexpr float PreviousColorFadeTime = 0.25f;

  void Initialize(const Shared<LightingManager>& manager);

  /// A requester has one vote, which holds until it is replaced or removed.
  void RequestLightingState(Ref<Object> requester, bool enabled);
  void RemoveRequester(Ref<Object> requester);
  bool HasRequester(Ref<Object> requester) const;
  bool IsLit() const { return _isLit; }

  /// -1 until it has been in an area, and never again: both setters ignore an index below 0.
  int GetCurrentLightingAreaIndex() const { return _currentLightingAreaIndex; }
  void SetLightingConfigIndex(int index, bool force);
  /// Into the first area there is no fade.
  void SetLightingConfigIndexWithFade(int index, bool force);
  bool IsFading() const { return _isFading; }
  /// Once a frame. A fade rests while the renderers are unlit.
  void NotifyUpdate();

  const ReadOnlyList<Ref<Renderer>>& GetRenderers() const { return _renderers; }
  /// Without the excluded ones. Nothing is written to them yet.
  void SetRenderers(const List<Ref<Renderer>>& renderers);
  /// It shows the present light at once.
  void AddRenderer(Ref<Renderer> renderer);
  /// It keeps the last light that it was given.
  void RemoveRenderer(Ref<Renderer> renderer);
  void UpdateLightingShaderValues() const;

 private:
  struct Vote {
    Ref<Object> Requester;
    bool WantsLighting;
  };

  bool IsNewIndex(int index, bool force) const { return index >= 0 && (force || index != _currentLightingAreaIndex); }
  Vector4 GetCurrentAreaColor() const;
  void UpdateLitState();
  void ApplyLightingShaderValuesToRenderer(Ref<Renderer> renderer) const;
  static void ApplyLightingShaderValuesToExcludedRenderer(Ref<Renderer> renderer);

  List<Ref<Renderer>> _renderers;
  List<Ref<Renderer>> _excludeRenderers;

  Weak<LightingManager> _lightingManager;
  std::vector<Vote> _lightingRequesters;
  int _currentLightingAreaIndex = -1;
  bool _isLit = false;
  bool _isFading = false;
  float _currentFade = 1;
  float _elapsedFadeTime = 0;
  Vector4 _fadeColorOrigin{1, 1, 1, 1};
  Vector4 _currentFadeColor{1, 1, 1, 1};  // where a fade that interrupts this one starts

  FIELDS(Record, _renderers, _excludeRenderers)
};

}  // namespace Corvane::World
