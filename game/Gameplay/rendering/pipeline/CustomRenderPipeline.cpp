#include "game/Gameplay/rendering/pipeline/CustomRenderPipeline.h"

#include <algorithm>

#include "engine/core/Frame.h"
#include "engine/device/Window.h"
#include "engine/math/Math.h"
#include "game/Gameplay/rendering/pipeline/CustomRenderPass.h"
#include "game/platform/hardware/ScreenExt.h"

namespace Corvane::CustomRenderPipeline {

Vector2Int CustomRenderPipeline::ChooseResolution(Vector2Int displaySize, float dpi) {
  const float wholeDpi = std::trunc(dpi);
  if (!(wholeDpi > TargetDpi)) return displaySize;

  const auto scaled = [&](int side) {
    return std::max(RoundToInt(TargetDpi / wholeDpi * static_cast<float>(side)), 1);
  };
  return {scaled(std::max(displaySize.x, displaySize.y)), scaled(std::min(displaySize.x, displaySize.y))};
}

void CustomRenderPipeline::DetectAndDisplayScreenChange() {
  const auto size = Window::IsFullScreen() ? std::optional(Window::GetDisplaySize()) : std::nullopt;
  if (std::exchange(s_currentSystemSize, size) == size || !size) return;

  Window::SetFullScreenResolution(ChooseResolution(*size, Enterprise::ScreenExt::GetScreenDPI(true).value_or(0)));
}

void CustomRenderPipeline::Attend(Ref<Camera> camera) {
  s_attendedCameras.RemoveAll([](const Ref<Camera>& attended) { return !attended; });
  if (s_attendedCameras.Contains(camera)) return;

  s_attendedCameras.Add(camera);
  camera->OnRenderStage.Add([camera](RenderStage stage, DrawList& list) { OnRenderStage(camera, stage, list); }).Keep();
}

void CustomRenderPipeline::OnRenderStage(Ref<Camera> camera, RenderStage stage, DrawList& list) {
  switch (stage) {
    case RenderStage::BeforeCulling:
      return ExecuteCustomPasses(&CustomRenderPass::OnPreCull, camera, list);
    case RenderStage::BeforeOpaque:
      ExecuteCustomPasses(&CustomRenderPass::OnPreRender, camera, list);
      return ExecuteCustomPasses(&CustomRenderPass::OnPreOpaquePass, camera, list);
    case RenderStage::AfterOpaque:
      return;
    case RenderStage::BeforeBlended:
      return ExecuteCustomPasses(&CustomRenderPass::OnPreTransparentPass, camera, list);
    case RenderStage::AfterBlended:
      return ExecuteCustomPasses(&CustomRenderPass::OnPostForwardPass, camera, list);
    case RenderStage::End:
      return ExecuteCustomPasses(&CustomRenderPass::OnPostRender, camera, list);
  }
}

void CustomRenderPipeline::ExecuteCustomPasses(Hook hook, Ref<Camera> camera, DrawList& list) {
  for (Shared<CustomRenderPass> pass : CustomRenderPass::GetCustomRenderPasses().GetOrDefault(camera).Clone()) {
    (*pass.*hook)(list, camera);
  }
}

void CustomRenderPipeline::Reset() {
  s_attendedCameras = {};
  s_currentSystemSize.reset();
}

FRAME_STEP(Layout, &CustomRenderPipeline::DetectAndDisplayScreenChange)
ON_RESET(Game, &CustomRenderPipeline::Reset)

}  // namespace Corvane::CustomRenderPipeline
