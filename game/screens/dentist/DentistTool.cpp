/*
 * Lets a finger pick a tool out of the scrolling tray, and brings the tool back when it is let go.
 * Touches first decide between scrolling, dragging and a tap on the video button; then the drag
 * events of the movable component switch the state and raise the tool's own events. What the tool
 * does to teeth is decided by whoever listens to these events and reports back through
 * SetToolUsedState, and that answer settles how the tool returns. The water floss also shortens
 * its jet to the nearest hit reported to it.
 */
#include "game/screens/dentist/DentistTool.h"

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/SortingGroup.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "engine/ui/Canvas.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/media/timeline/ITimelineDirector.h"
#include "game/places/doctor/DentistToolVideos.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/ads/WatchAdButtonUi.h"

namespace Corvane::World {

void DentistTool::OnInit(Shared<SavedProp>) {
  // The place within the tray must be final by now, since GetTrayPosition sends the tool back to
  // it after every use.
  _localPositionOnSpawn = GetProp()->GetTransform()->GetLocalPosition();
  _parentChanged = GetProp()->OnParentChanged.Add(this, [this](Ref<PropParent> tray) {
    _originalParent = tray;
    // Only the first parent counts as the tray. Later ones, such as the tooth that a sticker is
    // put on, must not replace it.
    _parentChanged = {};
  });
  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  UntilDespawn(movable->OnDragBegan.Add(this, &DentistTool::HandleToolDragBegun));
  UntilDespawn(movable->OnPropMoveEnded.Add(this, &DentistTool::HandleToolDragEnded));
  UntilDespawn(ManagerSystem::Instance()->OnNetworkReachabilityChange.Add(this, [this](bool) { UpdateAdLockState(); }));
}

void DentistTool::OnDespawn() {
  if (_watchAdButtonUi) _watchAdButtonUi->Unregister();
}

Vector2 DentistTool::GetToolCenterPosition() const { return _sensor->GetBounds().Center; }
Ref<Sprite> DentistTool::GetRendererSprite() const { return _renderer->GetSprite(); }
// Covers one step only because ToolHandler calls RememberPosition after the teeth have been worked
// on, and the start of a drag does so too; otherwise the first step would include the whole way
// since the last use.
float DentistTool::GetWay() const { return glm::distance(GetProp()->GetTransform()->GetPosition(), _lastPosition); }

Rect DentistTool::GetArea() const {
  const Ref<BoxCollider> area = _renderer->RequireComponent<BoxCollider>();
  return Rect::FromCenter(area->GetOffset(), area->GetSize());
}

void DentistTool::SetToolUsedState(bool isBeingUsed) {
  // This is called in every frame of a drag, so the events are raised only when the state changes.
  if (std::exchange(_isUsed, isBeingUsed) == isBeingUsed) return;
  isBeingUsed ? _onToolActive.Raise() : _onToolIdle.Raise();
}

void DentistTool::UpdateOrdering(int orderInHand) const {
  const int order = _isDragging ? orderInHand : GetProp()->GetOrderableComponent()->GetBaseSortingOrder();
  _sortingGroup->SetSortingOrder(order);
  if (_adButtonCanvas) _adButtonCanvas->SetSortingOrder(order + 1);
}

// Its lock

void DentistTool::SetLockedState(bool isUnlocked, bool allowUnlockWithAd, int adCooldownSeconds) {
  const auto watched = DentistToolVideos::EndTimes.find(GetOwner()->GetName());
  // With a cooldown of 20 seconds, a video that ended at 100 still opens the tool at 115, but no
  // longer at 120. A sticker is open in any case, so that it can be moved to another tooth.
  const bool isStillOpen =
      watched != DentistToolVideos::EndTimes.end() && Clock::GetRealTime() - watched->second < adCooldownSeconds;
  _unlocked = isUnlocked || isStillOpen || _isUsedAsDecoration;
  if (IsLocked() && allowUnlockWithAd) {
    _watchAdButtonUi->Init(ManagerSystem::Instance()->GetGameVideoAdManager(),
                           BaseState::GetSceneStateMachineManager());
    _watchAdButtonUi->Register(VideoAdPlacementId::Scene, WhileAlive(this, &DentistTool::HandleAdRewardAwarded),
                               nullptr, "", "");
  }
  UpdateAdLockState();
}

void DentistTool::HandleAdRewardAwarded(bool shouldReceiveReward) {
  DentistToolVideos::EndTimes[GetOwner()->GetName()] = Clock::GetRealTime();
  if (!shouldReceiveReward) return;
  // Must be set before UpdateAdLockState, which derives the button, the lock and the freedom to
  // move from it.
  _unlocked = true;
  _watchAdButtonUi->Unregister();
  UpdateAdLockState();
  _toolAdUnlockedTimeline->PlayFromStart();
}

void DentistTool::UpdateAdLockState() const {
  if (!_requiresAdToUse) return;
  // A locked tool shows either the button or, while no video can be offered, the lock. As that may
  // change with the network, this runs again whenever reachability does.
  const bool canOffer = _watchAdButtonUi->CanOffer();
  GetProp()->GetMovableComponent()->SetEnabled(!IsLocked());
  _adButtonCanvas->SetEnabled(IsLocked() && canOffer);
  _lockedSprite->SetActive(IsLocked() && !canOffer);
}

void DentistTool::SetAdButtonYPos(float y) const {
  if (!_adLockRoot) return;
  Vector3 position = _adLockRoot->GetPosition();
  position.y = y;
  _adLockRoot->SetPosition(position);
}

void DentistTool::OnPointerDown(Shared<TouchEventData>) {
  _pointerDownTime = Clock::GetUnscaledTime();
  // Recorded at the press for the whole touch: OnDrag then leaves the finger alone, so a falling
  // tool can be caught in any direction.
  _isCaughtInTheAir = GetProp()->GetGravityComponent()->IsFallingDown();
}

void DentistTool::OnPointerUp(Shared<TouchEventData>) {
  constexpr float LongestTap = 0.5f;  // seconds
  const bool isTap =
      Clock::GetUnscaledTime() - _pointerDownTime < LongestTap && !(_isTrayScrolling && _isTrayScrolling());
  if (isTap && _adButtonCanvas && _adButtonCanvas->IsEnabled()) {
    _watchAdButtonUi->TryToManuallyTriggerButtonOrFallback();
  }
}

// In the hand

// It hears the finger before MovableComponent does, which takes only what may be dragged.
void DentistTool::OnDrag(Shared<TouchEventData> touch) {
  constexpr float Steepest = 0.4f;  // of the way to the side
  constexpr float Highest = 0.9f;   // units

  if (_isDragging || _isUsedAsDecoration || _isCaughtInTheAir) return;
  const Vector2 way = glm::abs(Vector2(touch->GetCurrentWorldPosition() - touch->GetInitialWorldPosition()));
  GetGameplaySession()->RemovePotentialDragId(touch->GetPointerId());
  // A finger 1 unit to the side must be 0.4 up or down to take the tool; at 3 units the limit
  // would be 1.2 but is held at 0.9. The id is withdrawn and judged anew on every move, so a
  // finger that turns back to the side loses it again.
  if (way.y >= std::min(Steepest * way.x, Highest)) GetGameplaySession()->AddPotentialDragId(touch->GetPointerId());
}

void DentistTool::HandleToolDragBegun() {
  if (_isDragging) return;
  if (_tiltOnPickup) _tiltTimeline->PlayFromStart();
  _isDragging = true;
  RememberPosition();
  // Raised directly, as SetToolUsedState would see no change in a tool that is idle already.
  _onToolIdle.Raise();
  OnToolPickedUp.Raise();
}

void DentistTool::HandleToolDragEnded() {
  if (!_isDragging) return;
  // Has to come before OnToolReleased, whose listeners may put a sticker on a tooth; done later,
  // it would pull the sticker off again.
  _originalParent->ForceAddChild(GetProp(), GetProp()->GetTransform()->GetPosition(), /*animate=*/false);
  // Cleared before the listeners run, because ToolHandler and Tooth ask IsDragging to tell a
  // release from a held tool.
  _isDragging = false;
  if (_tiltOnPickup) _unTiltTimeline->PlayFromStart();
  OnToolReleased.Raise();
  _onToolDisabled.Raise();
  if (!_isUsedAsDecoration) ReturnToTray();
  // Reset last: the listeners of OnToolReleased have set it, and ReturnToTray still reads it.
  _isUsed = false;
}

Vector3 DentistTool::GetTrayPosition() const {
  return _originalParent->GetTransform()->GetPosition() + _localPositionOnSpawn;
}

/// What was used up on a tooth comes back as a new one; all else falls back.
void DentistTool::ReturnToTray() {
  // A tool that applies on release and hit nothing has not been used up, so it falls back even if
  // it has the hide and show animation.
  if (!_playHideShowAnimationOnRelease || (!_isUsed && _applyOnRelease)) {
    return GetProp()->GetGravityComponent()->FallToFixedPosition(GetTrayPosition(), /*fallAnimationEnabled=*/true,
                                                                 /*bounceAnimationEnabled=*/true);
  }
  // No finger may take the tool while it vanishes. It moves only when the hiding has ended, and
  // its place is worked out then, so scrolling in the meantime is allowed for.
  GetProp()->GetMovableComponent()->SetEnabled(false);
  _hideTimeline->PlayFromStart();
  _animationEnded = _hideTimeline->RegisterPlayerCompletedHandler([this](const Shared<ITimelineDirector>&) {
    _showTimeline->PlayFromStart();
    GetProp()->GetMovableComponent()->SetEnabled(true);
    GetProp()->GetTransform()->SetPosition(GetTrayPosition());
  });
}

void DentistTool::PlaySpawnAnimation() { _spawnTimeline->PlayFromStart(); }

void DentistTool::Destroy(bool animated) {
  if (!animated) return GetPropLifeTimeUtils()->Despawn(GetProp());
  GetProp()->GetMovableComponent()->SetEnabled(false);
  _destroyTimeline->PlayFromStart();
  _animationEnded = _destroyTimeline->RegisterPlayerCompletedHandler(
      [this](const Shared<ITimelineDirector>&) { GetPropLifeTimeUtils()->Despawn(GetProp()); });
}

// The jet

Vector2 WaterFlossTool::GetWaterStreamBeginPosition() const { return _waterStream->GetPosition(); }

void WaterFlossTool::SetWaterHitPosition(Vector2 point) const {
  _closestHitDistance = std::min(_closestHitDistance, glm::distance(point, GetWaterStreamBeginPosition()));
}

void WaterFlossTool::LateUpdate() {
  constexpr float Shortest = 0.35f;  // or nobody would see it
  // Reads the nearest hit and resets it for the next frame, so without a hit the jet has its full
  // length. With a maximum of 4, a hit at 2 gives a scale of 0.5, and one at 1 gives 0.25, which
  // is raised to 0.35.
  const float length = std::exchange(_closestHitDistance, _maxDistance) / _maxDistance;
  _waterStream->SetLocalScale({1, std::max(length, Shortest), 1});
}

REGISTER(DentistTool)
REGISTER(WaterFlossTool)

}  // namespace Corvane::World
