/*
 * Links snowballs that rest on one another into a chain, and turns a chain of at least LeastParts
 * into a snowman. Each change of surface cuts the old link, makes the new one and counts from the
 * lowest ball up. CreateSnowman then shows the parts and leaves moving and tapping to the lowest
 * ball. Breaking goes up the same links, cutting each before the ball above is thrown aside.
 */
#include "game/places/snow-valley/SnowmanPropComponent.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/TransformExtensions.h"

namespace Corvane::World {

void SnowmanPropComponent::OnInit(Shared<SavedProp>) {
  // Brings a single ball to its hidden state by the initial bookmark; with no part on top yet,
  // nothing falls.
  BreakSnowman(true);
  GetProp()->SetSaveEnabled(false);
  UntilDespawn(GetProp()->OnParentChanged.Add(this, &SnowmanPropComponent::OnParentChanged));
}

// Stacking

void SnowmanPropComponent::OnParentChanged(Ref<PropParent> surface) {
  // Must come before _snowmanPropParent is overwritten, or the ball left behind would still count
  // this one as its part on top.
  LeavePartBelow();
  _snowmanPropParent = surface->GetProp()->GetTag<SnowmanPropComponent>();
  if (!_snowmanPropParent || !_snowmanPropParent->GetProp()->GetParentSurface()) return;

  _snowmanPropParent->SetPartOnTop(this);
  const Ref<SnowmanPropComponent> bottom = FindMostBottomPartRecursively();
  // Counting from the bottom also covers a ball that arrives with others on it: one carrying a
  // second, put on a third, makes 3. A fourth ball runs CreateSnowman again for the whole chain.
  if (bottom->GetNumberOfStackedSnowmanComponentsRecursively() >= LeastParts) CreateSnowman(bottom);
}

void SnowmanPropComponent::LeavePartBelow() {
  if (_snowmanPropParent) _snowmanPropParent->SetPartOnTop(nullptr);
}

Ref<SnowmanPropComponent> SnowmanPropComponent::FindMostBottomPartRecursively() {
  return _snowmanPropParent ? _snowmanPropParent->FindMostBottomPartRecursively() : Ref<SnowmanPropComponent>(this);
}

int SnowmanPropComponent::GetNumberOfStackedSnowmanComponentsRecursively() const {
  return 1 + (_partOnTop ? _partOnTop->GetNumberOfStackedSnowmanComponentsRecursively() : 0);
}

// The snowman

void SnowmanPropComponent::CreateSnowman(Ref<SnowmanPropComponent> mostBottomPart) {
  mostBottomPart->EnableSnowmanParts(true, false);
  mostBottomPart->SetTapsEnabled(true, true);
  if (mostBottomPart->_partOnTop) mostBottomPart->_partOnTop->EnableSnowmanPartsRecursively();
}

void SnowmanPropComponent::EnableSnowmanPartsRecursively() {
  EnableSnowmanParts(true, false);
  // Upper balls can't be dragged out of the snowman; BreakSnowmanRecursively makes them movable
  // again.
  GetProp()->GetMovableComponent()->SetEnabled(false);
  SetTapsEnabled(false, false);
  if (_partOnTop) _partOnTop->EnableSnowmanPartsRecursively();
}

void SnowmanPropComponent::BreakSnowman(bool isInitializing) {
  EnableSnowmanParts(false, isInitializing);
  SetTapsEnabled(true, false);
  if (const Ref<SnowmanPropComponent> above = std::exchange(_partOnTop, nullptr))
    above->BreakSnowmanRecursively(GetProp()->GetTransform()->GetPosition(), 1);
}

void SnowmanPropComponent::BreakWholeSnowman() {
  const Ref<SnowmanPropComponent> bottom = FindMostBottomPartRecursively();
  // A stack of one or two balls is left as it is.
  if (bottom->GetNumberOfStackedSnowmanComponentsRecursively() >= LeastParts) bottom->BreakSnowman(false);
}

void SnowmanPropComponent::BreakSnowmanRecursively(Vector2 basePosition, int iteration) {
  const Ref<Transform> transform = GetProp()->GetTransform();
  EnableSnowmanParts(false, false);
  SetTapsEnabled(true, false);
  GetProp()->GetMovableComponent()->SetEnabled(true);

  // The leaps are (-1, 1), (2, 2), (-3, 3) and so on, from the place of the ball where the break
  // began, so higher balls land farther out.
  const Vector2 leap(iteration % 2 == 1 ? -iteration : iteration, iteration);
  transform->SetPosition({basePosition + leap, transform->GetPosition().z});
  // Other snowballs are refused as a landing place, so the falling balls don't stack into a new
  // snowman.
  GetProp()->GetGravityComponent()->FallToSurfaceFromPoint(
      true, [](Ref<PropComponent> below) { return !below->HasTag<SnowmanPropComponent>(); });
  TransformExtensions::ResetLocalScale(transform);

  if (const Ref<SnowmanPropComponent> above = std::exchange(_partOnTop, nullptr))
    above->BreakSnowmanRecursively(basePosition, iteration + 1);
}

void SnowmanPropComponent::EnableSnowmanParts(bool showSnowman, bool init) {
  if (!_timelineDirector) {
    for (Ref<SceneObject> part : _snowmanParts) part->SetActive(showSnowman);
  } else if (init) {
    _timelineDirector->GetPlayer()->PlayBookmark(showSnowman ? InitiallyShownMarker : InitiallyHiddenMarker);
  } else {
    _timelineDirector->GetPlayer()->PlayBookmark(showSnowman ? ShowMarker : HideMarker);
  }
  // Raised for each ball of the chain, and again for those already shown when another joins.
  if (showSnowman) _onSnowmanPartsEnabled.Raise();
}

void SnowmanPropComponent::SetTapsEnabled(bool single, bool severalInARow) {
  if (const auto tap = GetProp()->GetTag<TappableActionComponent>()) tap->SetEnabled(single);
  if (const auto taps = GetProp()->GetTag<SpamTappableEventComponent>()) taps->SetEnabled(severalInARow);
}

REGISTER(SnowmanPropComponent, &SnowmanPropComponent::BreakSnowman, &SnowmanPropComponent::BreakWholeSnowman)

}  // namespace Corvane::World
