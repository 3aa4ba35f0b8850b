#include "game/Gameplay/maps/MapComponent.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/camera/CameraPropFollowerComponent.h"
#include "game/Gameplay/camera/CameraSplineFollower.h"
#include "game/Gameplay/camera/MapScrollComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/effects/AttachedVfxOrder.h"
#include "game/Gameplay/landing/HiddenProps.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

void MapComponent::FieldsChanged() {
  if (_fallbackPartialLock != LockedPart::Left && _fallbackPartialLock != LockedPart::Right)
    throw ArgumentError("The fallback of a partial lock is Left or Right");
}

bool MapComponent::IsBuilderAllowedAndUnlocked() const { return _isBuilderAllowed && !_gameplaySession->IsMapLocked(); }

bool MapComponent::CanShowCharacterTrayFTUE() const {
  return !_disableCharacterTrayFtue && GetLockedPart() != LockedPart::ContextualShop;
}

float MapComponent::GetScrollStartXPosition() const { return _scrollStartLocator->GetPosition().x; }

void MapComponent::Init() {
  const Shared<GameplaySession> session = GetGameplaySession();
  _propParentChanged = session->GetGameEventBus()->OnPropParentChanged.Add(
      this, [this](const auto&...) { SetNeedsSortingOrderUpdate(); });
  AttachedVfxOrder::FollowFor(this);
  if (_cameraDragComponent) _cameraDragComponent->Initialize(session, session->GetWorldCamera());
  if (_mapAmbienceComponent)
    _mapAmbienceComponent->Initialize(session->GetWorldCamera(), _cameraDragComponent->GetContentWidth());
  if (_scrollOnEnter) SetUpFirstVisitScroll();
  SetNeedsSortingOrderUpdate();
  PositionPropsWithoutContainer();
  if (_groundSurface) {
    SetSortingOrderOnAllProps();  // which tells what is hidden
    LetCarriedPropsFall();
    BringHiddenPropsForward(_prop);
  }
  session->GetGameEventBus()->OnMapInitCompleted.Raise();
}

/// It begins with the view's right edge on the starting mark.
void MapComponent::SetUpFirstVisitScroll() {
  const float halfWidth = _gameplaySession->GetWorldCamera()->GetViewSize().x / 2;
  _mapScrollComponent->Init(GetScrollStartXPosition() - halfWidth, _scrollEndLocator->GetPosition().x, _scrollSpeed);
}

/// A holder may have lost its own surface, and is then placed in an earlier pass than what it held.
void MapComponent::PositionPropsWithoutContainer() {
  const auto& waiting = _gameplaySession->GetPropsWithoutContainer();
  for (int pass = 0; !waiting.IsEmpty(); ++pass) {
    if (pass == MaxPlacementPasses)
      throw Error(Format("Unable to position props without container: {0}", waiting.Count()));

    for (const PropWithoutContainer& pair : _gameplaySession->TakePropsWithoutContainer()) {
      if (!TryPlaceBesideHolder(pair.Child, pair.Parent)) _gameplaySession->AddPropWithoutContainer(pair);
    }
  }
}

bool MapComponent::TryPlaceBesideHolder(Ref<PropComponent> child, Ref<PropComponent> holder) {
  // A holder that has failed since stays in the record, with all that it held: a child left here would be a second.
  if (!holder || holder->IsDespawning()) _gameplaySession->GetPropLifeTimeUtils()->Despawn(child, false);
  if (child->IsDespawning()) return true;

  // The map and the tray rest on nothing, and their origins are nowhere that a child could reach.
  if (holder == _prop || holder == _characterTray) {
    child->GetTransform()->SetPosition(_groundSurface->RequireComponent<Collider>()->GetBounds().Center);
    _groundSurface->ForceAddChildWithoutFalling(child);
    return true;
  }
  if (!holder->GetParentSurface()) return false;

  child->GetTransform()->SetPosition(holder->GetTransform()->GetPosition());
  holder->GetParentSurface()->ForceAddChildWithoutFalling(child);
  return true;
}

/// No finger holds them any more: an error came between their drop and their fall.
void MapComponent::LetCarriedPropsFall() {
  if (!_dragParent) return;
  const auto isMap = [this](Ref<PropComponent> target) { return target == _prop; };
  for (Ref<PropComponent> prop : _dragParent->GetChildren().Clone()) {
    // Whatever made the fall fail may do so again. Then the prop falls past everything to the ground.
    for (const PropPredicate& mayLandOn : {PropPredicate(), PropPredicate(isMap)}) {
      if (!prop || prop->GetParentSurface() != _dragParent) break;
      Barrier([&] { prop->GetGravityComponent()->FallToSurfaceFromPoint(false, mayLandOn); });
    }
  }
}

void MapComponent::UpdateSortingOrder() {
  if (!_needsSortingOrderUpdate || !_gameplaySession || _prop->IsDespawning()) return;

  _needsSortingOrderUpdate = false;
  SetSortingOrderOnAllProps();
}

void MapComponent::SetSortingOrderOnAllProps() {
  PropRenderOrderSetter setter;
  setter.SetSortingOrder(_prop);
  setter.SetSortingOrder(_characterTray);
  setter.SetSortingOrderForDragged(_prop, RenderFollowTarget::BeforeDragged);
  setter.SetSortingOrderForDragged(_characterTray, RenderFollowTarget::BeforeDragged);
  for (Ref<MovableComponent> drag : GetGameplaySession()->GetActiveDrags().Clone()) {
    if (drag->ShouldSortOnDrag()) setter.SetSortingOrder(drag->GetProp());
  }
  setter.SetSortingOrderForDragged(_prop, RenderFollowTarget::AfterDragged);
  setter.SetSortingOrderForDragged(_characterTray, RenderFollowTarget::AfterDragged);
}

REGISTER(MapComponent, &MapComponent::SetNeedsSortingOrderUpdate)

}  // namespace Corvane::World
