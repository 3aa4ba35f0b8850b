#include <algorithm>
#include <tuple>

#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {

/// A drawable with its place in the order of painting.
struct Camera::Seen {
  Ref<Drawable> What;
  bool IsBlended;
  std::tuple<int, int, int, float> Rank;  // sorting layer, sorting order, render queue, nearness

  bool operator<(const Seen& other) const { return Rank < other.Rank; }
};

void Camera::Render() {
  if (_isRendering) throw InvalidOperationError("The camera is already drawing");

  _isRendering = true;
  Barrier([this] { RenderStages(); });
  _isRendering = false;
}

// Nothing reaches the device before all is collected, so handlers are free to draw into other targets.
void Camera::RenderStages() {
  DrawList list;
  const auto reach = [&](RenderStage stage) {
    OnRenderStage.RaiseThrough(Barrier, stage, list);
    return IsAlive();
  };
  if (!reach(RenderStage::BeforeCulling)) return;

  const std::vector<Seen> seen = FindSeenInOrder();
  const auto paint = [&](bool isBlended) {
    for (const Seen& one : seen) {
      if (one.IsBlended == isBlended && one.What) Barrier([&] { one.What->Draw(list); });
    }
  };

  if (!reach(RenderStage::BeforeOpaque)) return;
  paint(false);
  if (!reach(RenderStage::AfterOpaque) || !reach(RenderStage::BeforeBlended)) return;
  paint(true);
  if (!reach(RenderStage::AfterBlended)) return;
  Submit(list, _clearMode);

  if (reach(RenderStage::End) && !list.IsEmpty()) Submit(list, ClearMode::Nothing);
}

std::vector<Camera::Seen> Camera::FindSeenInOrder() const {
  const Matrix4 worldToView = GetWorldToView();
  std::vector<Seen> seen;
  const auto consider = [&](const Ref<Drawable>& drawable) {
    if (!drawable->IsSeenBy(*this)) return;

    const int queue = drawable->GetRenderQueue();
    const float distance = TransformPoint(worldToView, drawable->GetTransform()->GetPosition()).z;
    const float nearness = std::isnan(distance) ? 0 : -distance;
    seen.push_back({drawable,
                    queue >= RenderQueue::FirstBlended,
                    {drawable->GetSortingLayer(), drawable->GetSortingOrder(), queue, nearness}});
  };
  for (const Ref<Drawable>& drawable : Drawable::GetAll()) {
    if (drawable && IsAlive()) Barrier([&] { consider(drawable); });
  }
  std::stable_sort(seen.begin(), seen.end());
  return seen;
}

void Camera::Submit(DrawList& list, ClearMode clearMode) {
  if (!DrawsToScreen() && !_targetTexture) return;

  GpuPass::Begin(_targetTexture ? &_targetTexture->GetOnDevice() : Screen::GetTarget());
  if (clearMode == ClearMode::Color) GpuPass::ClearColor(_backgroundColor);
  if (clearMode != ClearMode::Nothing) GpuPass::ClearStencil();
  list.Submit(GetWorldToTarget());
}

}  // namespace Engine
