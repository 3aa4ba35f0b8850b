#include "game/Gameplay/rendering/pipeline/CustomRenderPass.h"

#include "engine/core/Format.h"
#include "engine/core/Frame.h"
#include "engine/core/Names.h"
#include "game/Gameplay/rendering/pipeline/CustomRenderPipeline.h"

namespace Corvane::CustomRenderPipeline {

void CustomRenderPass::AddCustomRenderPass(Ref<Camera> camera, const Shared<CustomRenderPass>& passToAdd) {
  if (!camera) ThrowArgumentNull("camera");
  if (!passToAdd) ThrowArgumentNull("passToAdd");

  List<Shared<CustomRenderPass>> passes = s_customRenderPasses.GetOrAdd(camera);
  if (passes.Contains(passToAdd)) {
    const CustomRenderPass& pass = *passToAdd;
    throw ArgumentError(Format("Cannot add custom pass {0} because it is already added", ShortNameOf(typeid(pass))));
  }
  passes.Add(passToAdd);
  CustomRenderPipeline::Attend(camera);
}

void CustomRenderPass::RemoveCustomRenderPass(const Shared<CustomRenderPass>& customRenderPass) {
  if (!customRenderPass) ThrowArgumentNull("customRenderPass");

  for (const auto& [camera, passes] : s_customRenderPasses.Clone()) {
    passes.Remove(customRenderPass);
    if (passes.IsEmpty()) s_customRenderPasses.Remove(camera);
  }
}

ON_RESET(Game, &CustomRenderPass::Reset)

}  // namespace Corvane::CustomRenderPipeline
