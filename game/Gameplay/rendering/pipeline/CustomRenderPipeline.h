#pragma once

#include <optional>
#include <string_view>

#include "engine/graphics/Camera.h"
#include "game/util/Namespaces.h"

namespace Corvane::CustomRenderPipeline {

class CustomRenderPass;

/// What the game adds to the engine's cameras, which cull, sort and batch by themselves: the custom passes, and
/// fewer pixels on very dense screens.
class CustomRenderPipeline {
 public:
  static constexpr float TargetDpi = 250;

  /// The pixels to fill a display with, the longer side as width once it is scaled. A density of 0 is an unknown one.
  static Vector2Int ChooseResolution(Vector2Int displaySize, float dpi);
  /// Once a frame. Chooses anew when the game has come to fill another display; a window keeps its size.
  static void DetectAndDisplayScreenChange();

  static void Reset();

 private:
  friend class CustomRenderPass;

  using Hook = void (CustomRenderPass::*)(DrawList&, Ref<Camera>);

  /// Listens to the camera for as long as it lives.
  static void Attend(Ref<Camera> camera);
  static void OnRenderStage(Ref<Camera> camera, RenderStage stage, DrawList& list);
  static void ExecuteCustomPasses(Hook hook, Ref<Camera> camera, DrawList& list);

  static inline List<Ref<Camera>> s_attendedCameras;
  static inline std::optional<Vector2Int> s_currentSystemSize;  // none in a window
};

}  // namespace Corvane::CustomRenderPipeline
