#include "engine/graphics/Camera.h"

#include <algorithm>
#include <climits>
#include <tuple>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

/// The outermost sorting group of each drawable that has one.
std::unordered_map<Ref<Drawable>, Ref<SortingGroup>> FindSortingGroups() {
  std::unordered_map<Ref<Drawable>, Ref<SortingGroup>> groups;
  for (const Ref<SortingGroup>& group : SortingGroup::GetAll()) {
    for (const Ref<Drawable>& member : group->GetComponentsInChildren<Drawable>()) {
      Ref<SortingGroup>& known = groups[member];
      if (!known || known->GetTransform()->IsChildOf(group->GetTransform())) known = group;
    }
  }
  return groups;
}

}  // namespace

/// A drawable with its place in the order of painting.
struct Camera::Seen {
  Ref<Drawable> What;
  bool IsBlended;
  std::tuple<int, int, int, int, float> Rank;  // sorting layer, sorting order, order in its group, queue, nearness
  bool EndsMask = false;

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
      if (one.IsBlended != isBlended || !one.What) continue;
      Barrier([&] { one.EndsMask ? one.What.As<SpriteMask>()->Undraw(list) : one.What->Draw(list); });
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
  const auto groups = FindSortingGroups();
  const List<Ref<SpriteMask>> masks = SpriteMask::GetAll();
  std::vector<Seen> seen;
  const auto consider = [&](const Ref<Drawable>& drawable) {
    if (!drawable->IsSeenBy(*this)) return;

    const int queue = drawable->GetRenderQueue();
    const float distance = TransformPoint(worldToView, drawable->GetTransform()->GetPosition()).z;
    const float nearness = std::isnan(distance) ? 0 : -distance;
    int layer = drawable->GetSortingLayer(), order = drawable->GetSortingOrder(), orderInGroup = 0;
    if (const auto group = groups.find(drawable); group != groups.end()) {
      layer = group->second->GetSortingLayer();
      orderInGroup = std::exchange(order, group->second->GetSortingOrder());
    }
    seen.push_back({drawable, queue >= RenderQueue::FirstBlended, {layer, order, orderInGroup, queue, nearness}});

    for (const Ref<SpriteMask>& mask : masks) {
      if (mask != drawable) continue;
      seen.push_back({mask, true, {layer, std::max(order, mask->GetFrontSortingOrder()), INT_MAX, 0, 0}, true});
    }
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
