/*
 * Sets props down at the map's snap point nearest to a place. The handler belongs to the map's
 * prop and is reached through OfMap. The loading component uses it once: it waits for the first
 * surface that its prop gets, turns the saved local position into a world place, and sends the
 * children that pass its condition to the points near there.
 */
#include "game/Gameplay/Tags/Children/DropOffHandler.h"

#include "engine/math/Math.h"
#include "game/Gameplay/Tags/Conditions/InteractionCondition.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/data/saved/SavedProp.h"
#include "game/shell/util/CollectionExtensions.h"

namespace Corvane::World {

Ref<DropOffHandler> DropOffHandler::OfMap(const GameplaySession& session) {
  const Ref<DropOffHandler> handler = session.GetMap()->GetProp()->GetTag<DropOffHandler>();
  if (!handler) throw MissingComponentError("There is no DropOffHandler component attached to the map prop!");
  return handler;
}

Ref<SnapPoint> DropOffHandler::GetNearestSnapPoint(Vector2 position, bool respectMaxChildCount) const {
  if (_dropOffSnapPoints.IsNullOrEmpty()) return nullptr;

  Ref<SnapPoint> nearest;
  float shortest = Infinity;
  for (Ref<SnapPoint> point : _dropOffSnapPoints) {
    if (respectMaxChildCount && !point->HasRoom()) continue;
    const float way = distance(position, Vector2(point->GetTransform()->GetPosition()));
    // An equal distance is not skipped, so of two points 2 units away the later in the list wins.
    if (way > shortest) continue;
    nearest = point;
    shortest = way;
  }
  // If every point is full, a random one is taken in spite of that, so a list with points in it
  // still gives a result.
  return nearest ? nearest : CollectionExtensions::RandomElement(_dropOffSnapPoints);
}

void DropOffHandler::DropOffOnNearestSnapPoint(Ref<PropComponent> prop, Vector2 nearPosition, bool respectMaxChildCount,
                                               bool animate) {
  const Ref<SnapPoint> point = GetNearestSnapPoint(nearPosition, respectMaxChildCount);
  if (!point) throw Error("There is no snap point linked to DropOffHandler");
  point->ForceAddChild(prop, point->GetTransform()->GetPosition(), animate);
}

void DropOffChildrenOnLoadComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  _dropOffHandler = DropOffHandler::OfMap(*GetGameplaySession());
  if (!savedProp) return;

  // The prop gets its saved place only after its surface.
  const auto arrive = [this, localPosition = savedProp->LocalPosition](Ref<PropParent> surface) {
    const Vector2 place = surface->GetTransform()->TransformPoint(localPosition);
    // Only the first surface counts; later moves of the prop must not drop its children off again.
    _firstParentChange = {};
    DropOffChildren(GetProp(), place);
  };
  _firstParentChange = GetProp()->OnParentChanged.Add(this, arrive);
}

void DropOffChildrenOnLoadComponent::DropOffChildren(Ref<PropComponent> holder, Vector2 nearPosition) {
  // Children leave the list during the walk, and going backwards keeps the rest in their places.
  for (Ref<PropComponent> child : holder->GetChildren().Backwards()) {
    if (Passes(_dropOffCondition, GetProp(), child)) {
      _dropOffHandler->DropOffOnNearestSnapPoint(child, nearPosition, _respectMaxChildCount, /*animate=*/true);
    } else if (_recursive) {
      // A child that fails the condition stays, but its own children are tried. One that passes is
      // not searched further and takes its load along.
      DropOffChildren(child, nearPosition);
    }
  }
}

REGISTER(DropOffHandler)
REGISTER(DropOffChildrenOnLoadComponent)

}  // namespace Corvane::World
