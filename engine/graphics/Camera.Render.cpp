/*
 * Turns what a camera sees into a list of drawings and sends it to the camera's target. Render
 * collects the list, draws it, then raises the last stage and draws once more if handlers added
 * something. Collecting culls the scenery, sorts it by rank, and paints the opaque and then the
 * blended drawables between the stages that handlers listen to. Collect and Finish are also there
 * for a caller that does the drawing between them itself.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "engine/core/Log.h"
#include "engine/graphics/Drawable.h"
#include "engine/graphics/KeptPicture.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Scenery.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/SpriteMask.h"
#include "engine/math/Math.h"
#include "engine/scene/Transform.h"

namespace Engine {

/// A drawable with its place in the order of painting.
struct Camera::Seen {
  Ref<Drawable> What;
  bool IsBlended;
  std::tuple<int, int, int, int, float> Rank;  // sorting layer, sorting order, order in its group, queue, nearness
  bool EndsMask = false;

  // The lowest rank is painted first. Nearness is the negated distance, so of two things 5 and 2
  // away, -5 comes before -2 and the nearer one ends on top.
  bool operator<(const Seen& other) const { return Rank < other.Rank; }
};

/// The part of the world that a camera sees.
struct Camera::SeenSpace {
  Matrix4 FromWorld;
  bool IsTurned;
  Bounds Box;

  bool Meets(const Bounds& bounds) const {
    if (IsTurned) return Box.Intersects(bounds.Transformed(FromWorld));

    // An unturned view only shifts the world, so moving the centre is enough and the box keeps its
    // extents.
    Bounds moved = bounds;
    moved.Center += Vector3(FromWorld[3]);
    return Box.Intersects(moved);
  }
};

void Camera::Render() {
  Shot shot;
  Scenery scenery;
  if (!Collect(shot, scenery)) return;

  Draw(shot);
  Finish(shot);
  if (!shot.List.IsEmpty()) Draw(shot);
}

bool Camera::Collect(Shot& shot, Scenery& scenery) {
  // A handler that makes this same camera draw again ends here, before it can clear the list being
  // filled.
  if (_isRendering) throw InvalidOperationError("The camera is already drawing");

  bool isComplete = false;
  _isRendering = true;
  shot.List.Clear();
  Barrier([&] { isComplete = CollectStages(shot, scenery); });
  _isRendering = false;
  return isComplete;
}

bool Camera::Reach(RenderStage stage, DrawList& list) {
  OnRenderStage.RaiseThrough(Barrier, stage, list);
  // A handler may destroy the camera, and the callers must then give up.
  return IsAlive();
}

// Nothing reaches the device before all is collected, so handlers are free to draw into other targets.
bool Camera::CollectStages(Shot& shot, Scenery& scenery) {
  DrawList& list = shot.List;
  if (!Reach(RenderStage::BeforeCulling, list)) return false;

  // Sought after BeforeCulling, so what its handlers change in the scene or the camera still
  // counts.
  const std::vector<Seen> seen = FindSeenInOrder(scenery);
  const auto paint = [&](bool isBlended) {
    for (const Seen& one : seen) {
      // A handler or an earlier drawable may have destroyed this one since it was sought.
      if (one.IsBlended != isBlended || !one.What) continue;
      Barrier([&] { one.EndsMask ? one.What.As<SpriteMask>()->Undraw(list) : one.What->Draw(list); });
    }
  };

  if (!Reach(RenderStage::BeforeOpaque, list)) return false;
  paint(false);
  if (!Reach(RenderStage::AfterOpaque, list) || !Reach(RenderStage::BeforeBlended, list)) return false;
  paint(true);
  if (!Reach(RenderStage::AfterBlended, list)) return false;
  // The other two modes wipe the stencil buffer first; with Nothing it may still hold what was
  // drawn before.
  if (_clearMode != ClearMode::Nothing) list.SettleMasks();
  list.DropHidden();

  // Read last, so that what handlers set up to AfterBlended counts, though culling used the view
  // from before.
  shot.WorldToTarget = GetWorldToTarget();
  shot.Clear = _clearMode;
  shot.Background = _backgroundColor;
  return true;
}

void Camera::Finish(Shot& shot) {
  shot.List.Clear();
  // The second drawing goes over the finished picture and so must wipe nothing.
  shot.Clear = ClearMode::Nothing;
  _isRendering = true;
  Reach(RenderStage::End, shot.List);
  _isRendering = false;
}

void Camera::Draw(Shot& shot) const {
  if (_targetTexture) {
    _targetTexture->Draw(shot);
  } else if (DrawsToScreen()) {
    // A texture that was set but is gone passes both tests by, and nothing is drawn.
    shot.DrawOver(Screen::GetTarget());
  }
}

bool Camera::Sees(const Bounds& bounds) const { return GetSeenSpace().Meets(bounds); }

Camera::SeenSpace Camera::GetSeenSpace() const {
  Vector2 half = GetViewSize() / 2.0f;
  // At the side edges shear shifts the picture by shear * half.x half heights, so more of the
  // world comes into view. Half sizes of 8 and 4.5 with a shear of 0.05 give 4.5 * 1.4 = 6.3.
  half.y *= 1 + std::abs(_shear) * half.x;
  const Matrix4 worldToView = GetWorldToView();
  return {worldToView, glm::mat3(worldToView) != glm::mat3(1),
          Bounds::FromMinMax({-half, _nearPlane}, {half, _farPlane})};
}

/// Pictures are flat: what is turned half round about its upright is mirrored, and its front parts stay in front.
static Vector3 GetSortingPlace(const Transform& transform) {
  const Vector3 place = transform.GetPosition();
  const bool showsItsBack = transform.GetLocalToWorld()[2].z < 0;
  return showsItsBack ? Vector3(Vector2(place), -place.z) : place;
}

std::vector<Camera::Seen> Camera::FindSeenInOrder(Scenery& scenery) const {
  const SeenSpace space = GetSeenSpace();
  const List<Ref<SpriteMask>> masks = SpriteMask::GetAll();
  std::vector<Seen> seen;
  const auto add = [&](const Scenery::Part& part) {
    const Ref<Drawable>& drawable = part.What;
    const int queue = drawable->GetRenderQueue();
    const float distance = TransformPoint(space.FromWorld, GetSortingPlace(drawable->GetOwner()->PeekTransform())).z;
    // A NaN would break the strict order that sorting relies on.
    const float nearness = std::isnan(distance) ? 0 : -distance;
    int layer = drawable->GetSortingLayer(), order = drawable->GetSortingOrder(), orderInGroup = 0;
    if (const Ref<SortingGroup> group = scenery.FindGroup(part)) {
      layer = group->GetSortingLayer();
      // The group's order takes the place of the drawable's own, which then sorts within the
      // group: 3 in a group of order 7 ranks as 7, 3.
      orderInGroup = std::exchange(order, group->GetSortingOrder());
    }
    seen.push_back({drawable, queue >= RenderQueue::FirstBlended, {layer, order, orderInGroup, queue, nearness}});

    for (const Ref<SpriteMask>& mask : masks) {
      if (mask != drawable) continue;
      // A mask gets a second entry that undraws it. INT_MAX puts it behind the members of the
      // order where it ends: with order 2 and front order 5, behind those of order 5.
      seen.push_back({mask, true, {layer, std::max(order, mask->GetFrontSortingOrder()), INT_MAX, 0, 0}, true});
    }
  };
  for (const Scenery::Part& part : scenery.GetParts()) {
    // Parts with a known box are culled by layer and box alone; those without one are asked
    // through IsSeenBy below.
    if (part.Place && !(SeesLayer(part.Layer) && space.Meets(*part.Place))) continue;
    if (!part.What || !IsAlive()) continue;
    Barrier([&] {
      if (part.Place || part.What->IsSeenBy(*this)) add(part);
    });
  }
  // Equal ranks keep the order of the scenery.
  std::stable_sort(seen.begin(), seen.end());
  return seen;
}

}  // namespace Engine
