#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"
#include "game/Gameplay/rendering/pipeline/CustomRenderPass.h"
#include "game/Gameplay/rendering/pipeline/CustomRenderPipeline.h"
#include "tests/support/Pictures.h"

namespace PipelineTest {

using namespace Engine;
using namespace Testing;
using Corvane::CustomRenderPipeline::CustomRenderPass;
using Corvane::CustomRenderPipeline::CustomRenderPipeline;

class Diary : public CustomRenderPass {
 public:
  std::string Hooks;

  void OnPreCull(DrawList&, Ref<Camera>) override { Hooks += "cull "; }
  void OnPreRender(DrawList&, Ref<Camera>) override { Hooks += "render "; }
  void OnPreOpaquePass(DrawList&, Ref<Camera>) override { Hooks += "opaque "; }
  void OnPreTransparentPass(DrawList&, Ref<Camera>) override { Hooks += "blended "; }
  void OnPostForwardPass(DrawList&, Ref<Camera>) override { Hooks += "after "; }
  void OnPostRender(DrawList&, Ref<Camera>) override { Hooks += "end "; }
  void Dispose() override {}
};

TEST("a pass hears each of its cameras in order, until it is removed") {
  const Ref<Camera> first = AddSmallCamera(), second = AddSmallCamera();
  const auto pass = MakeShared<Diary>();
  CustomRenderPass::AddCustomRenderPass(first, pass);
  CustomRenderPass::AddCustomRenderPass(second, pass);
  CHECK_THROWS_WITH_AS(CustomRenderPass::AddCustomRenderPass(first, pass),
                       "Cannot add custom pass Diary because it is already added", ArgumentError);
  CHECK_THROWS_AS(CustomRenderPass::AddCustomRenderPass(nullptr, pass), ArgumentNullError);

  first->Render();
  CHECK(std::exchange(pass->Hooks, "") == "cull render opaque blended after end ");
  second->Render();
  CHECK(std::exchange(pass->Hooks, "") == "cull render opaque blended after end ");

  CustomRenderPass::RemoveCustomRenderPass(pass);
  Screen::DrawNow();
  CHECK(pass->Hooks == "");
  CHECK(CustomRenderPass::GetCustomRenderPasses().IsEmpty());
}

TEST("a display that is denser than 250 dots an inch gets fewer pixels") {
  struct Row {
    Vector2Int Display;
    float Dpi;
    Vector2Int Chosen;
  };
  for (const Row& row :
       {Row{{2400, 1080}, 400, {1500, 675}}, Row{{2400, 1080}, 250.9f, {2400, 1080}},
        Row{{2400, 1080}, 0, {2400, 1080}}, Row{{1081, 1083}, 500, {542, 540}}, Row{{2400, 1}, 1000, {600, 1}}}) {
    CAPTURE(row.Dpi);
    CHECK((CustomRenderPipeline::ChooseResolution(row.Display, row.Dpi) == row.Chosen));
  }
}

}  // namespace PipelineTest
