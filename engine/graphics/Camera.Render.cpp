#include "engine/graphics/Camera.h"

#include <algorithm>
#include <climits>
#include <tuple>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

/// The part of the world that a camera sees.
struct SeenSpace {
  bool Stays = false;  // while all drawables are asked
  const Camera* Of = nullptr;
  Matrix4 FromWorld;
  bool IsTurned = true;
  Bounds Box;
} seenSpace;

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
  Shot shot;
  if (!Collect(shot)) return;

  Draw(shot);
  Finish(shot);
  if (!shot.List.IsEmpty()) Draw(shot);
}

bool Camera::Collect(Shot& shot) {
  if (_isRendering) throw InvalidOperationError("The camera is already drawing");

  bool isComplete = false;
  _isRendering = true;
  shot.List.Clear();
  Barrier([&] { isComplete = CollectStages(shot); });
  _isRendering = false;
  return isComplete;
}

bool Camera::Reach(RenderStage stage, DrawList& list) {
  OnRenderStage.RaiseThrough(Barrier, stage, list);
  return IsAlive();
}

// Nothing reaches the device before all is collected, so handlers are free to draw into other targets.
bool Camera::CollectStages(Shot& shot) {
  DrawList& list = shot.List;
  if (!Reach(RenderStage::BeforeCulling, list)) return false;

  const std::vector<Seen> seen = FindSeenInOrder();
  const auto paint = [&](bool isBlended) {
    for (const Seen& one : seen) {
      if (one.IsBlended != isBlended || !one.What) continue;
      Barrier([&] { one.EndsMask ? one.What.As<SpriteMask>()->Undraw(list) : one.What->Draw(list); });
    }
  };

  if (!Reach(RenderStage::BeforeOpaque, list)) return false;
  paint(false);
  if (!Reach(RenderStage::AfterOpaque, list) || !Reach(RenderStage::BeforeBlended, list)) return false;
  paint(true);
  if (!Reach(RenderStage::AfterBlended, list)) return false;
  if (_clearMode != ClearMode::Nothing) list.SettleMasks();

  shot.WorldToTarget = GetWorldToTarget();
  shot.Clear = _clearMode;
  shot.Background = _backgroundColor;
  return true;
}

void Camera::Finish(Shot& shot) {
  shot.List.Clear();
  shot.Clear = ClearMode::Nothing;
  _isRendering = true;
  Reach(RenderStage::End, shot.List);
  _isRendering = false;
}

void Camera::Draw(Shot& shot) const {
  if (_targetTexture) {
    _targetTexture->Draw(shot);
  } else if (DrawsToScreen()) {
    shot.DrawOver(Screen::GetTarget());
  }
}

bool Camera::Sees(const Bounds& bounds) const {
  if (!seenSpace.Stays || seenSpace.Of != this) {
    Vector2 half = GetViewSize() / 2.0f;
    half.y *= 1 + std::abs(_shear) * half.x;
    seenSpace.Of = this;
    seenSpace.FromWorld = GetWorldToView();
    seenSpace.IsTurned = glm::mat3(seenSpace.FromWorld) != glm::mat3(1);
    seenSpace.Box = Bounds::FromMinMax({-half, _nearPlane}, {half, _farPlane});
  }
  if (seenSpace.IsTurned) return seenSpace.Box.Intersects(bounds.Transformed(seenSpace.FromWorld));

  Bounds moved = bounds;
  moved.Center += Vector3(seenSpace.FromWorld[3]);
  return seenSpace.Box.Intersects(moved);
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
    if (const auto group = groups.empty() ? groups.end() : groups.find(drawable); group != groups.end()) {
      layer = group->second->GetSortingLayer();
      orderInGroup = std::exchange(order, group->second->GetSortingOrder());
    }
    seen.push_back({drawable, queue >= RenderQueue::FirstBlended, {layer, order, orderInGroup, queue, nearness}});

    for (const Ref<SpriteMask>& mask : masks) {
      if (mask != drawable) continue;
      seen.push_back({mask, true, {layer, std::max(order, mask->GetFrontSortingOrder()), INT_MAX, 0, 0}, true});
    }
  };
  seenSpace = {.Stays = true};
  for (const Ref<Drawable>& drawable : Drawable::GetAll()) {
    if (drawable && IsAlive()) Barrier([&] { consider(drawable); });
  }
  seenSpace.Stays = false;
  std::stable_sort(seen.begin(), seen.end());
  return seen;
}

}  // namespace Engine
