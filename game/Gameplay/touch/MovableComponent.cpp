#include "game/Gameplay/touch/MovableComponent.h"

#include "engine/core/Clock.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/drops/RaycastSource.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropOutlineMaterialSetter.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/Gameplay/tweens/TransformTweenerComponent.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/log/CvLog.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/util/SceneObjectExtensions.h"
#include "game/util/TransformExtensions.h"

namespace Corvane::World {

namespace {

void LeaveDragBreadcrumb(const std::string& what, Ref<PropComponent> prop) {
  const std::string parent = prop->GetParentProp() ? prop->GetParentPropName() : "";
  CvLog::Report.LeaveBreadcrumb(what + prop->GetId().ToString() + ", parent: " + parent);
}

}  // namespace

const MovableConfig& MovableComponent::GetConfig() {
  return ApplicationConfig::Instance()->GetGameplayConfig()->GetMovableConfig();
}

void MovableComponent::OnInit(Shared<SavedProp>) {
  _defaultScale = GetTransform()->GetLocalScale();
  const Vector2 size = GetProp()->GetOrderableComponent()->GetSize();
  _area = size.x * size.y;
  _tweener = ComponentExtensions::GetOrAddComponent<TransformTweenerComponent>(GetProp());
  GetProp()->SetGravityRaycastEnabled(true);
  UpdateLastPositionChangeTime();

  SetEnabled(IsMovableProp());
  // What may be moved in either mode is left alone: somebody else may have switched it off, as a head does with a hat.
  if (IsMovableByUser() && HasFlag(_movableBy, UserType::GameDesigner)) return;
  UntilDespawn(GetGameEventBus()->OnBuilderModeActiveChanged.Add(this, [this](bool) { SetEnabled(IsMovableProp()); }));
}

void MovableComponent::OnDespawn() {
  _grip.reset();
  GetGameplaySession()->RemoveActiveDrag(this);
}

void MovableComponent::Disabled() {
  if (!_tweener || GetProp()->IsDespawning()) return;
  if (!IsEnabled()) TryEndDrag(true);
  _grip.reset();
  _tweener->StopTweens(true);
}

bool MovableComponent::IsMovableProp() const {
  const bool isFurnishing = LevelEditorHelper::IsActive() || GetGameplaySession()->IsBuilderModeActive();
  return HasFlag(_movableBy, isFurnishing ? UserType::GameDesigner : UserType::User);
}

bool MovableComponent::ShouldSortOnDrag() const {
  if (_dontChangeOrderingOnDrag) return false;
  return IsMovableByUser() || GetProp()->HasLabel(PropLabel::Wall) || !GetGameplaySession()->IsBuilderModeActive();
}

bool MovableComponent::CanAttachToProp(Ref<PropComponent> potentialParent) const {
  const Shared<GameplaySession> session = GetGameplaySession();
  if (_forceAllowSnappingOnSurfacesInBuilderMode || IsMovableByUser() || !session->IsBuilderModeActive()) return true;
  return potentialParent->GetPropCatalogEntry()->IsRoot() || potentialParent == session->GetGroundSurface()->GetProp();
}

// A tick apart at least, so that of the props that are restored or dropped in one frame the later stays in front.
void MovableComponent::UpdateLastPositionChangeTime() {
  static int64_t lastTicks = 0;
  lastTicks = std::max(Clock::GetUtcNow().GetTicks(), lastTicks + 1);
  _lastPositionChange = DateTime(lastTicks, DateTimeKind::Utc);
}

// Fingers

void MovableComponent::OnPointerDown(Shared<TouchEventData> touch) {
  if (GetProp()->IsDespawning()) return;
  _secondsHeld = 0;
  _grip = Vector2(GetGameplaySession()->GetWorldCamera()->ScreenToWorldPoint(touch->GetPosition())) -
          Vector2(GetTransform()->GetPosition());
  _touch = touch;
  _fingers.Claim(touch, GetGameplaySession());
}

void MovableComponent::OnDrag(Shared<TouchEventData> touch, bool animatePickup) {
  if (touch->GetPointerId() != GetPointerId() || GetProp()->IsDespawning()) return;

  const bool wasActive = _isDragActive;
  // Where the finger took hold counts: what a hasty one carries would else hang far behind it.
  if (CanBeginDrag(touch->GetCurrentWorldPosition()))
    TryBeginDrag(_grip ? GetGripOnScreen() : touch->GetPosition(), animatePickup);
  if (!_isDragActive) return;

  TrackFinger(touch);
  GetGameplaySession()->SetLastDraggedProp(GetProp());
  if (wasActive) GetGameEventBus()->OnPropMove.Raise(GetProp(), touch->GetCurrentWorldPosition());
}

// Within the tray a moving finger scrolls.
bool MovableComponent::CanBeginDrag(Vector2 touchWorldPosition) const {
  const Ref<PropComponent> parent = GetProp()->GetParentProp();
  const Ref<CharacterTrayComponent> tray = parent ? parent->GetCharacterTrayComponent() : nullptr;
  return !tray || !tray->Covers(touchWorldPosition);
}

bool MovableComponent::IsTrayBeingScrolled() const {
  const Ref<MapComponent> map = GetGameplaySession()->GetMap();
  const Ref<PropComponent> prop = map ? map->GetCharacterTray() : nullptr;
  if (!prop || !prop->GetCharacterTrayComponent()) return false;

  const Ref<DragComponent> scroller = prop->GetCharacterTrayComponent()->GetCharacterSurface()->GetDragComponent();
  return scroller->IsDragActive() && std::abs(scroller->GetScrollPositionX() - scroller->GetDragStartPositionX()) > 1;
}

Vector2 MovableComponent::GetGripOnScreen() const {
  return GetGameplaySession()->GetWorldCamera()->WorldToScreenPoint(GetTransform()->GetPosition() + Vector3(*_grip, 0));
}

void MovableComponent::TrackFinger(Shared<TouchEventData> touch) {
  const Ref<Camera> camera = GetGameplaySession()->GetWorldCamera();
  const Vector2 finger = touch->GetPosition();
  _activeDragScreenPosition = finger;

  float delta = touch->GetDelta().x;
  if (_useCameraDragXOffset) {
    const Vector2 position = GetTransform()->GetPosition();
    delta = finger.x - camera->WorldToScreenPoint(position).x;
    const Vector2 end = position + Vector2(delta > 0 ? _cameraDragXOffset : -_cameraDragXOffset, 0);
    _activeDragScreenOffset = camera->WorldToScreenPoint(end).x - finger.x;
  }
  if (std::abs(delta) > CameraSettings::DragXDeltaErrorMargin * camera->GetPixelSize().x) _activeDragXDelta = delta;
}

void MovableComponent::OnPointerUp(Shared<TouchEventData> touch) {
  if (touch->GetPointerId() == GetPointerId()) TryEndDrag(true);
}

// Lifting

void MovableComponent::TryBeginDrag(Vector2 touchPosition, bool animatePickup) {
  const Shared<GameplaySession> session = GetGameplaySession();
  const Ref<PropComponent> prop = GetProp();
  if (_isDragActive || !session->GetPotentialDragIds().Contains(GetPointerId())) return;
  if (session->GetPropLifeTimeUtils()->IsVanishing(prop)) return;

  LeaveDragBreadcrumb("BeginDrag: ", prop);
  GetGameEventBus()->OnPropMoveWillStart.Raise(prop);
  if (prop->IsDespawning()) return;

  _isDragActive = true;
  session->AddActiveDrag(this);
  _activeDragScreenPosition = touchPosition;
  _activeDragScreenOffset.reset();
  _interpolatedDragOffset = _lastVelocity = Vector3();
  _potentialPropParent = nullptr;
  _before = {prop->GetParentSurface(), prop->GetLocalPositionInternal(), prop->GetCurrentAttachPoint(),
             _lastPositionChange, Clock::GetUtcNow()};
  if (_before.Surface) {
    const Vector3 grip(session->GetWorldCamera()->ScreenToWorldPoint(touchPosition), 0);
    _before.Grip = _before.Surface->GetProp()->GetTransform()->InverseTransformPoint(grip);
  }
  if (!_dontChangeOrderingOnDrag) prop->SetParentSurface(session->GetMap()->GetDragParent());
  if (!_isDragActive || prop->IsDespawning()) return;  // whoever heard it leave has taken it away

  StopAllMovement();
  RaiseToPointer(touchPosition, animatePickup);
  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  const float delay =
      _tweener->ComputeOverlapDelayWithPreviousTween(settings.DragScaleLerpDuration, settings.DragScaleLerpOverlap);
  StartScaleTween(_defaultScale * GetDragScaleFactor(), delay, nullptr);
  TransformExtensions::ResetLocalRotation(GetTransform(), prop->IsMirrored());

  _onDragBegan.Raise();
  OnDragBegan.Raise();
  const Ref<AudioEventData> sound =
      _dragStartAudioEventDataOverride ? _dragStartAudioEventDataOverride : GetConfig().GetDragStartAudioEventData();
  if (sound) AudioManager::PlayOneShot(sound, GetTransform());
  GetGameEventBus()->OnPropMoveStarted.Raise(prop);
}

void MovableComponent::RaiseToPointer(Vector2 touchPosition, bool animatePickup) {
  if (_dragOffsetCategory == DragOffsetCategory::None) {
    const Vector2 finger = GetGameplaySession()->GetWorldCamera()->ScreenToWorldPoint(touchPosition);
    _interpolatedDragOffset = Vector3(Vector2(GetTransform()->GetPosition()) - finger, 0);
    return;
  }
  if (_dragOffsetCategory != DragOffsetCategory::Small) throw NotImplementedError();

  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  const Vector3 offset(settings.DragOffsetSmallObjects, 0);
  if (!animatePickup || settings.DragOffsetLerpDuration == 0) return SetInterpolatedDragOffset(offset);

  const auto raise = WhileAlive(this, [this, offset](float t) {
    SetInterpolatedDragOffset(offset * Clamp01(GetConfig().GetDragOffsetLerpCurve().Evaluate(t)));
  });
  _tweener->StartTween({TweenType::Custom}, MakeShared<CustomTween>(0.0f, settings.DragOffsetLerpDuration, raise));
}

// The larger a prop is, the less it grows.
float MovableComponent::GetDragScaleFactor() const {
  if (!IsMovableByUser() || !_scaleOnDrag) return 1;

  const MovableSettings& settings = GameplaySettings::Current.MovableSettings;
  const float min = _scaleDownOnDrag ? settings.MinDragScaleDown : settings.MinDragScaleUp;
  const float max = _scaleDownOnDrag ? settings.MaxDragScaleDown : settings.MaxDragScaleUp;
  const float size = _area / GetConfig().GetDragScaleMaxArea() - settings.DragScaleNormalizedAreaMidpoint;
  return Clamp((min + max) / 2 + settings.DragScaleSteepness * std::sin(settings.DragScaleBias) * size, min, max);
}

Shared<TweenBase> MovableComponent::StartScaleTween(Vector3 scale, float delay, std::function<void()> onComplete) {
  _scaleToTargetScaleTween =
      MakeShared<TweenGroundPinnedScale>(GetTransform()->GetLocalScale(), scale, _unscaledLocalGroundY, delay,
                                         GameplaySettings::Current.MovableSettings.DragScaleLerpDuration,
                                         GetConfig().GetDragScaleLerpCurve(), std::move(onComplete));
  return _tweener->StartTween({TweenType::LocalScale, TweenType::LocalPosition}, _scaleToTargetScaleTween);
}

Shared<TweenBase> MovableComponent::StartScaleToDefaultScaleTween(std::function<void()> onComplete) {
  return StartScaleTween(_defaultScale, 0, std::move(onComplete));
}

void MovableComponent::StopScaleToTargetScaleTween() { _tweener->StopTween(_scaleToTargetScaleTween, true); }

void MovableComponent::StopAllMovement() {
  GetProp()->GetGravityComponent()->SetIsFallingDown(false);
  _tweener->StopTweens(false);
}

// Letting go

bool MovableComponent::TryEndDrag(bool animated) {
  _fingers.LetGo(GetPointerId());
  _grip.reset();
  const std::optional<Vector2> finger = std::exchange(_activeDragScreenPosition, std::nullopt);
  _activeDragScreenOffset.reset();
  if (!std::exchange(_isDragActive, false)) return false;

  _activeDragXDelta = 0;
  UpdateLastPositionChangeTime();

  // Each step is a barrier: whatever fails, the prop comes down and the drag is over.
  const Ref<PropComponent> prop = GetProp();
  _onDragEnded.RaiseEachAlone();
  OnDragEnded.RaiseThrough(Barrier);
  if (!prop->IsDespawning()) Barrier([&] { CheckForSurface(finger.value(), animated); });

  LeaveDragBreadcrumb("EndDrag: ", prop);
  const Ref<AudioEventData> sound = GetConfig().GetDragEndAudioEventData();
  if (sound) Barrier([&] { AudioManager::PlayOneShot(sound, GetTransform()); });
  OnPropMoveEnded.RaiseThrough(Barrier);
  GetGameEventBus()->OnPropMoveEnded.RaiseThrough(Barrier, prop, _before.Surface, prop->GetParentSurface());
  GetGameplaySession()->RemoveActiveDrag(this);
  GetGameplaySession()->RequestSortingOrderUpdate();
  return true;
}

/// As by another finger, or a machine.
bool MovableComponent::HasAnyoneComeSinceLifted() const {
  for (Ref<PropComponent> other : _before.Surface->GetChildren()) {
    const Ref<MovableComponent> movable = other->GetMovableComponent();
    if (movable && movable->_lastPositionChange > _before.Lifted) return true;
  }
  return false;
}

/// Small children press slowly, and so lift what they only want to tap.
bool MovableComponent::WasOnlyPressed(Vector2 finger) const {
  // Whoever doesn't rise above the finger can be moved just a little.
  const float jitter = _dragOffsetCategory == DragOffsetCategory::None ? 0.01f : 0.25f;
  const Shared<GameplaySession> session = GetGameplaySession();
  const Ref<PropParent> hand = session->GetMap()->GetDragParent();
  // What is new lay nowhere, and whoever heard that it was let go may have taken it.
  const Ref<PropParent> surface = _before.Surface;
  if (!surface || surface == hand || GetProp()->GetParentSurface() != hand) return false;

  const Ref<PropComponent> holder = surface->GetProp();
  const Ref<SnapPoint> point = surface.As<SnapPoint>();
  const bool isThere = surface->IsActiveAndEnabled() && !holder->IsDespawning() &&
                       !session->GetPropLifeTimeUtils()->IsVanishing(holder) && (!point || point->HasRoom()) &&
                       !HasAnyoneComeSinceLifted();
  const Vector2 grip = holder->GetTransform()->TransformPoint(_before.Grip);
  return isThere && distance(session->GetWorldCamera()->ScreenToWorldPoint(finger), grip) <= jitter;
}

void MovableComponent::PutBack(bool animated) {
  const Ref<PropParent> surface = _before.Surface;
  _lastPositionChange = _before.LastPositionChange;
  GetProp()->SetCurrentAttachPoint(_before.AttachPoint);
  surface->ForceAddChild(GetProp(), surface->GetTransform()->TransformPoint(_before.Position), animated);
}

void MovableComponent::CheckForSurface(Vector2 finger, bool animated) {
  const Ref<PropComponent> prop = GetProp();
  if (_dontChangeOrderingOnDrag && prop->GetParentSurface()) prop->GetParentSurface()->RemoveChild(prop);

  _tweener->StopTweens(false);
  if (animated) {
    StartScaleToDefaultScaleTween();
  } else {
    ApplyDefaultScale();
  }

  if (LevelEditorHelper::IsActive() && !IsMovableByUser() && !LevelEditorHelper::IsSeekSurfaceActive()) {
    const Ref<SurfaceAttachPointComponent> foot = prop->GetAttachPoint();
    GetGameplaySession()->GetGroundSurface()->ForceAddChild(prop, foot->GetTransform()->GetPosition(), false,
                                                            foot->GetAttachPivotLocalPosition());
  } else if (WasOnlyPressed(finger)) {
    PutBack(animated);
  } else {
    prop->GetGravityComponent()->FallFromFinger(animated, std::bind_front(&MovableComponent::CanAttachToProp, this));
  }

  prop->SetOutlineEnabled(GetGameplaySession()->IsBuilderModeActive());
  if (!IsMovableByUser() && prop->GetOutlineMaterialSetter()) {
    prop->GetOutlineMaterialSetter()->SetOutlineColor(MovableSettings::ValidSurfaceColor);
  }
}

void ForceAddChildHelperComponent::ForceAddChild(Ref<PropComponent> prop) {
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  movable->TryEndDrag(true);
  movable->StopAllMovement();
  _targetParent->ForceAddChild(prop, prop->GetTransform()->GetPosition(), _animate);
  if (_reposition) prop->GetTransform()->SetPosition(_targetParent->GetTransform()->GetPosition());
  if (_resetScale) {
    movable->StopScaleToTargetScaleTween();
    movable->ApplyDefaultScale();
  }
}

void ForceAddChildHelperComponent::ForceAddChild(Ref<RaycastSource> raycastSource) {
  ForceAddChild(raycastSource->GetProp());
}

REGISTER(MovableComponent, &MovableComponent::TryEndDrag, &MovableComponent::StopAllMovement,
         &MovableComponent::ApplyDefaultScale)
REGISTER(ForceAddChildHelperComponent,
         static_cast<void (ForceAddChildHelperComponent::*)(Ref<PropComponent>)>(
             &ForceAddChildHelperComponent::ForceAddChild),
         static_cast<void (ForceAddChildHelperComponent::*)(Ref<RaycastSource>)>(
             &ForceAddChildHelperComponent::ForceAddChild))

}  // namespace Corvane::World
