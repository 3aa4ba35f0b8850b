#include "game/Gameplay/touch/PlayerTouchManager.h"

#include <limits>

#include "engine/core/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Input.h"
#include "engine/queries/Queries.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchArea.h"
#include "game/presentation/InputManager.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/StateTransitionObserver.h"

namespace Corvane::World {

namespace {

bool IsVanishing(Ref<PropComponent> prop) {
  return prop && prop->GetGameplaySession() && prop->GetGameplaySession()->GetPropLifeTimeUtils()->IsVanishing(prop);
}

bool IsTouchHandlerEnabled(Ref<ITouchHandler> handler) {
  return handler && handler->GetHandlerComponent()->IsEnabled();
}

/// The last first.
template <class Call>
void CallTouchHandlers(Shared<TouchEventData> touch, Call call) {
  for (Ref<ITouchHandler> handler : touch->GetEventHandlers().Backwards()) {
    if (IsTouchHandlerEnabled(handler)) Barrier([&] { call(handler); });
  }
}

}  // namespace

// Following the fingers

void PlayerTouchManager::Update() {
  if (_waitingRide && CanRideBegin()) std::exchange(_waitingRide, {})();
  if (_isRideOn) return;

  for (const Touch& touch : Input::GetTouches()) {
    if (touch.Phase != TouchPhase::Began) continue;
    _fingers.Add(MakeShared<Finger>(MakeShared<PointerData>(touch.FingerId, touch.Position, touch.Position)));
  }
  if (_fingers.IsEmpty()) return;

  for (Shared<Finger> finger : _fingers.Clone().Backwards()) {
    if (finger->IsLifted) continue;
    if (std::exchange(finger->IsNew, false)) {
      if (_allowTouchOverUi || !IsTouchOverUi(finger->Pointer->PointerId)) Barrier([&] { HandlePointerDown(finger); });
    } else if (!FollowFinger(*finger->Pointer)) {
      HandlePointerUp(finger);
    } else if (finger->Pointer->Dragging && finger->Pointer->Delta != Vector2()) {
      HandlePointerMove(finger);
    }
  }
}

bool PlayerTouchManager::FollowFinger(PointerData& pointer) {
  const std::optional<Touch> touch = Input::FindTouch(pointer.PointerId);
  const Vector2 position = touch ? touch->Position : pointer.Position;
  pointer.Delta = position - pointer.Position;
  pointer.Position = position;
  pointer.Phase = touch ? touch->Phase : TouchPhase::Canceled;
  if (distance(position, pointer.StartPosition) > PointerEvents::GetDragThreshold()) pointer.Dragging = true;
  return touch && !touch->IsLifted();
}

bool PlayerTouchManager::IsTouchOverUi(int fingerId) const { return PointerEvents::IsFingerOverUi(fingerId); }

Vector3 PlayerTouchManager::ToWorld(Vector2 screenPosition) const {
  if (!_camera) throw ArgumentError("Camera is null!");
  return {_camera->ScreenToWorldPoint(screenPosition), 0};
}

void PlayerTouchManager::HandlePointerDown(Shared<Finger> finger) {
  const Vector3 position = ToWorld(finger->Pointer->Position);
  const std::vector<Hit> hits = FindHits(position);
  for (auto hit = hits.rbegin(); hit != hits.rend(); ++hit) {
    const Ref<SceneObject> object = hit->Handler->GetHandlerComponent()->GetOwner();
    finger->Touches.Add(MakeShared<TouchEventData>(finger->Pointer, position, object, hit->Collider,
                                                   GetTouchHandlers(object), finger->Touches.Count()));
  }

  // Whoever hears of the finger may lift it.
  for (Shared<TouchEventData> touch : finger->Touches) {
    CallTouchHandlers(touch, [&](Ref<ITouchHandler> handler) {
      if (!finger->IsLifted) handler->OnPointerDown(touch);
    });
    if (!finger->IsLifted) OnPointerDown.RaiseThrough(Barrier, this, touch);
  }
}

void PlayerTouchManager::HandlePointerMove(Shared<Finger> finger) {
  if (finger->Touches.IsEmpty()) return;

  const Vector3 position = ToWorld(finger->Pointer->Position);
  for (Shared<TouchEventData> touch : finger->Touches) {
    touch->SetCurrentWorldPosition(position);
    if (!finger->IsLifted) OnPointerMove.RaiseThrough(Barrier, this, touch);
    CallTouchHandlers(touch, [&](Ref<ITouchHandler> handler) {
      if (!finger->IsLifted) handler->OnDrag(touch);
    });
  }
}

void PlayerTouchManager::HandlePointerUp(Shared<Finger> finger) {
  finger->IsLifted = true;
  for (Shared<TouchEventData> touch : finger->Touches) {
    if (_camera) touch->SetCurrentWorldPosition(ToWorld(finger->Pointer->Position));
    const Ref<Collider> collider = touch->GetInitialCollider2D();
    // Whoever switches the fingers off lifts them, too.
    const bool isClick = IsEnabled() && !_isRideOn && collider && collider->Contains(touch->GetCurrentWorldPosition());

    CallTouchHandlers(touch, [&](Ref<ITouchHandler> handler) {
      if (isClick) Barrier([&] { handler->OnPointerClick(touch); });
      if (handler) handler->OnPointerUp(touch);
    });
    if (isClick) OnPointerClick.RaiseThrough(Barrier, this, touch);
    OnPointerUp.RaiseThrough(Barrier, this, touch);
  }
  _fingers.Remove(finger);
}

void PlayerTouchManager::EndAllTouches() {
  for (Shared<Finger> finger : _fingers.Clone().Backwards()) {
    if (finger->IsLifted) continue;
    finger->Pointer->Phase = TouchPhase::Canceled;
    HandlePointerUp(finger);
  }
}

void PlayerTouchManager::BeginRide(const GameplaySession& session, std::function<void()> ride) {
  const Ref<PlayerTouchManager> touches = session.GetTouchManager();
  if (!touches || !session.IsCharacterTrayActive()) return ride();

  touches->_waitingRide = std::move(ride);
  session.GetGameEventBus()->OnCloseCharacterTray.Raise();
}

// A tray that shuts is no longer active, but its screen stays in front until it has sunk.
bool PlayerTouchManager::CanRideBegin() const {
  return !_mapComponent->GetGameplaySession()->IsCharacterTrayActive() &&
         PresentationSystem::Instance()->GetInputManager()->GetInputEnabled();
}

void PlayerTouchManager::SetIsRideOn(const GameplaySession& session, bool isOn) {
  const Ref<PlayerTouchManager> touches = session.GetTouchManager();
  if (!touches) return;

  touches->_isRideOn = isOn;
  touches->EndAllTouches();
  PresentationSystem::Instance()->GetStateTransitionObserver()->TryEnableOrDisableInputSystem();
  // One that still coasts would run away from the ride.
  if (touches->_mapComponent) touches->_mapComponent->GetCameraDragComponent()->SetEnabled(!isOn);
  (isOn ? touches->_onRideBegan : touches->_onRideEnded).Raise();
}

void PlayerTouchManager::ApplicationPaused(bool isPaused) {
  if (isPaused) EndAllTouches();
}

// What lies under a finger

Ref<SceneObject> PlayerTouchManager::FindTouchedObject(Vector2 screenPosition) const {
  Ref<ITouchHandler> touched;
  for (const Hit& hit : FindHits(ToWorld(screenPosition))) {
    if (!touched || !hit.Handler.As<CameraDragComponent>()) touched = hit.Handler;
  }
  return touched ? touched->GetHandlerComponent()->GetOwner() : nullptr;
}

std::vector<PlayerTouchManager::Hit> PlayerTouchManager::FindHits(Vector2 worldPosition) const {
  std::vector<Hit> hits;
  Hit front;
  int frontLayer = std::numeric_limits<int>::min();
  int frontOrder = std::numeric_limits<int>::min();

  for (Ref<Collider> collider : Queries::OverlapPoint(worldPosition, {_touchLayerMask & _camera->GetLayers()})) {
    const Hit hit = {FindHandler(collider, worldPosition.x), collider};
    if (!hit.Handler) continue;

    if (hit.Handler->GetIgnoreSortingOrder()) {
      if (std::ranges::find(hits, hit.Handler, &Hit::Handler) == hits.end()) hits.push_back(hit);
      continue;
    }
    const Ref<Renderer> renderer = GetSortingRenderer(hit.Handler, hit.Collider);
    if (renderer->GetSortingOrder() > frontOrder && renderer->GetSortingLayer() >= frontLayer) {
      front = hit;
      frontLayer = renderer->GetSortingLayer();
      frontOrder = renderer->GetSortingOrder();
    }
  }
  if (front.Handler) hits.push_back({PassOverSilent(front.Handler), front.Collider});
  return hits;
}

Ref<ITouchHandler> PlayerTouchManager::FindHandler(Ref<Collider> collider, float worldX) const {
  Ref<ITouchHandler> handler = collider->GetComponentInParent<ITouchHandler>();
  if (handler && handler->GetSeekParentHandlerIfDisabled() && !IsTouchHandlerEnabled(handler)) {
    handler = FindEnabledHandler(collider->GetTransform());
  }
  if (!handler || !handler->CatchesTouches()) return nullptr;
  if (IsVanishing(collider->GetComponentInParent<PropComponent>())) return nullptr;

  const bool isLocked = _mapComponent && _mapComponent->IsPositionXInLockedPart(worldX);
  return isLocked && !handler.As<CameraDragComponent>() ? nullptr : handler;
}

Ref<ITouchHandler> PlayerTouchManager::FindEnabledHandler(Ref<Transform> from) {
  for (; from; from = from->GetParent()) {
    const List<Ref<ITouchHandler>> handlers = from->GetComponents<ITouchHandler>();
    if (!handlers.IsEmpty() && IsTouchHandlerEnabled(handlers.First())) return handlers.First();
    for (Ref<ITouchHandler> handler : handlers.Backwards()) {
      if (IsTouchHandlerEnabled(handler)) return handler;
    }
  }
  return nullptr;
}

/// Whoever furnishes takes hold of a drum kit by its drums, and of a cupboard by its drawers.
Ref<ITouchHandler> PlayerTouchManager::PassOverSilent(Ref<ITouchHandler> handler) {
  const Ref<SceneObject> object = handler->GetHandlerComponent()->GetOwner();
  const Ref<PropComponent> prop = object->GetComponentInParent<PropComponent>();
  if (!prop || !prop->GetGameplaySession() || !prop->GetGameplaySession()->IsBuilderModeActive()) return handler;

  const Ref<MovableComponent> mover = prop->GetMovableComponent();
  if (!mover || !mover->IsEnabled()) return handler;
  for (Ref<ITouchHandler> each : object->GetComponents<ITouchHandler>()) {
    if (!each->IsSilentInBuilder()) return handler;
  }
  return mover;
}

List<Ref<ITouchHandler>> PlayerTouchManager::GetTouchHandlers(Ref<SceneObject> object) {
  List<Ref<ITouchHandler>> handlers = object->GetComponents<ITouchHandler>();
  const Ref<Transform> parent = object->GetTransform()->GetParent();
  if (parent && object->GetComponent<PropagateTouchEvent>()) {
    const Ref<ITouchHandler> above = parent->GetComponentInParent<ITouchHandler>();
    if (above) handlers.AddRange(GetTouchHandlers(above->GetHandlerComponent()->GetOwner()));
  }
  return handlers;
}

REGISTER(PlayerTouchManager, &PlayerTouchManager::EndAllTouches)

}  // namespace Corvane::World
