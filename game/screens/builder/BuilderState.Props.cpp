// What the builder does with the props of the place.

#include <algorithm>

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/landing/HiddenProps.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/CanBeHadAgain.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderResources.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderState.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/SelectedPropButtons.h"
#include "game/screens/builder/drag/DragHandlerConfig.h"

namespace Corvane::World {

// Out of the panel

void BuilderState::OnDragStarted(Ref<DraggableOptionElement> sender) {
  // A refused drag leaves the sender unrecorded, and so its later moves and its end are ignored
  // too.
  if (!_panel->GetInteractable()) return;

  // Drags under way end before the new one starts, so that the one handler isn't asked to follow
  // two.
  GetGameplaySession()->EndAllDrags(true);
  _dragHandler->StartDrag(NewDragInfo(sender->GetOptionElement()->GetDefinition()));
  _draggedOption = sender;
}

void BuilderState::OnDrag(Ref<DraggableOptionElement> sender, Vector3 uiWorldPosition, Vector2 screenPosition,
                          Vector2 screenPositionDelta) {
  // Only the cell that began the drag may steer it; another finger on a second cell changes
  // nothing.
  if (sender != _draggedOption) return;
  const Vector3 worldPosition(GetGameplaySession()->GetWorldCamera()->ScreenToWorldPoint(screenPosition), 0);
  _dragHandler->HandleDrag(uiWorldPosition, worldPosition, screenPosition, screenPositionDelta);
}

void BuilderState::OnDragEnded(Ref<DraggableOptionElement> sender) {
  if (sender != _draggedOption) return;
  // Forgotten before the handler finishes, so that nothing called from there still sees a drag out
  // of the panel.
  _draggedOption = nullptr;
  sender->WasCanceled() ? _dragHandler->CancelDrag() : _dragHandler->EndDrag();
}

// A prop is dragged as its own prefab. Colours and patterns share the prefab of the painter, and
// differ by the definition passed along and by the cell shown over the panel.
DragInfo BuilderState::NewDragInfo(Ref<CatalogEntry> definition) {
  if (const Ref<PropCatalogEntry> prop = definition.As<PropCatalogEntry>()) {
    const Shared<AssetLoader> loader = GetGameplaySession()->GetAssetLoader();
    return {loader->Load<SceneObject>(prop->GetPrefabReference()), _uiResources->GetPropOptionElement(), definition};
  }

  Ref<BuilderOptionElement> cell;
  if (definition.As<BuilderColorOption>()) cell = _uiResources->GetColorOptionElement();
  if (definition.As<BuilderPatternOption>()) cell = _uiResources->GetPatternOptionElement();
  // A new kind of entry needs a cell above, or dragging it throws.
  if (!cell) throw NotImplementedError();
  const Ref<BuilderResources> resources = ApplicationConfig::Instance()->GetGameplayConfig()->GetBuilderResources();
  return {GetAssetLoader()->Load<SceneObject>(resources->GetPainterPropEntry()->GetPrefabReference()), cell,
          definition};
}

// Each tap is reported, but only a prop is spawned by it. Paint needs a surface, and so has to be
// dragged.
void BuilderState::OnClick(Ref<DraggableOptionElement> sender) {
  SendOptionTapEvent(sender->GetOptionElement());
  const Ref<CatalogEntry> definition = sender->GetOptionElement()->GetDefinition();
  if (const Ref<PropCatalogEntry> entry = definition.As<PropCatalogEntry>()) {
    _selectedPropButtons->Select(SpawnPropInCenter(entry));
    ClearNotificationBadge(definition);
  }
}

// Searches the whole tree below the place, not just its direct children. Only the horizontal
// distance counts, so a like prop on a shelf far above is also in the way.
static bool HasLikeAt(Ref<PropComponent> place, Ref<PropComponent> prop, float x, float reach) {
  for (Ref<PropComponent> other : place->GetChildren()) {
    const bool isLike = other != prop && other->GetPropCatalogEntry() == prop->GetPropCatalogEntry();
    if (isLike && std::abs(other->GetTransform()->GetPosition().x - x) < reach) return true;
    if (HasLikeAt(other, prop, x, reach)) return true;
  }
  return false;
}

/// So that props of one kind, each from a tap on the panel, don't hide one another. The panel is at the right, so they
/// go to the left.
static void StepAsideFromLikes(Ref<PropComponent> prop) {
  // A prop 2 wide has a step of 1: it tries the middle, then 1, 2 and 3 to the left, and takes the
  // first place with no like prop nearer than 0.5. A prop 1 wide would have 0.5, which is raised
  // to 0.6. If all four are taken it stays in the middle, as the position is set only on success.
  const float step = std::max(0.6f, prop->GetOrderableComponent()->GetSize().x / 2);
  const Ref<PropComponent> map = prop->GetGameplaySession()->GetMap()->GetProp();
  const Vector3 middle = prop->GetTransform()->GetPosition();
  for (int steps = 0; steps < 4; ++steps) {
    const Vector3 place = middle - Vector3(steps * step, 0, 0);
    if (!HasLikeAt(map, prop, place.x, step / 2)) return prop->GetTransform()->SetPosition(place);
  }
}

Ref<PropComponent> BuilderState::SpawnPropInCenter(Ref<PropCatalogEntry> entry) {
  const Shared<World::GameplaySession> session = GetGameplaySession();
  const Ref<PropComponent> prop =
      session->GetPropLifeTimeUtils()->Spawn(entry, false, nullptr, PropSpawnSource::Builder);
  prop->TryPlayBuilderSpawnVfx();
  // Half the width and two thirds of the height: in a window of 1200 by 900 that is the point
  // (600, 600).
  const Vector2 middle = Window::GetSize() * Vector2(1 / 2.0f, 2 / 3.0f);
  prop->GetTransform()->SetPosition(Vector3(session->GetWorldCamera()->ScreenToWorldPoint(middle), 0));
  StepAsideFromLikes(prop);
  prop->SetOutlineEnabled(true);

  // Noted before the fall, which may carry the prop sideways; the view then follows by the
  // difference.
  const float place = prop->GetTransform()->GetPosition().x;
  const Ref<MovableComponent> movable = prop->GetMovableComponent();
  // The component is captured by value, so the check doesn't depend on this call's locals. A prop
  // without one accepts any target.
  prop->GetGravityComponent()->FallToSurfaceFromPoint(
      true, [movable](Ref<PropComponent> target) { return !movable || movable->CanAttachToProp(target); });
  FollowToTheRight(prop, place);
  return prop;
}

/// What hangs goes to the nearest wall. The panel is at the right, and would cover it there.
void BuilderState::FollowToTheRight(Ref<PropComponent> prop, float from) const {
  // Needs a parent surface, so it can only be called once the fall has chosen one.
  const Ref<Transform> surface = prop->GetParentSurface()->GetTransform();
  const float way = surface->TransformPoint(prop->GetLocalPositionInternal()).x - from;
  const Ref<CameraDragComponent> view = GetGameplaySession()->GetMap()->GetCameraDragComponent();
  // A prop that started at 3 and rests at 5 scrolls the view by 2. Moves to the left, and those up
  // to 0.1, leave the view alone.
  if (way > 0.1f) view->ScrollTo(view->GetScrollPositionX() + way);
}

// Over the panel

void BuilderState::OnPropMoveStarted(Ref<PropComponent> prop) {
  if (prop == _selectedPropButtons->GetProp()) _selectedPropButtons->Select(nullptr);
  // What can't be had again never gets a drag in the handler, and so can't be thrown away over the
  // panel. The check for a running drag keeps one that came out of the panel from being started
  // twice.
  if (!_panel->GetInteractable() || _dragHandler->IsDragging(prop) || !CanBeHadAgain(prop)) return;
  _draggedOption = nullptr;
  _dragHandler->StartDrag(DragInfo(prop, _uiResources->GetPropOptionElement()));
}

void BuilderState::OnPropMove(Ref<PropComponent> prop, Vector3 worldPosition) {
  // A drag out of the panel already reaches the handler through OnDrag, and would be handled twice
  // here.
  if (_dragHandler->DidCurrentDragStartFromUi() || !_dragHandler->IsDragging(prop)) return;
  const Vector2 screenPosition = GetGameplaySession()->GetWorldCamera()->WorldToScreenPoint(Vector2(worldPosition));
  // The two cameras share only the screen, so the world position goes through it to reach the UI.
  const Vector3 uiPosition(_dragHandlerConfig->GetUiCamera()->ScreenToWorldPoint(screenPosition), 0);
  _dragHandler->HandleDrag(uiPosition, worldPosition, screenPosition, {});
}

/// Over the panel only a finger that lifts throws away. One that was lost, or let go of by the game, does not.
void BuilderState::OnPropMoveEnded(Ref<PropComponent> prop) {
  // A prop that was just destroyed must not get the buttons back.
  if (prop != _lastDestroyedProp) _selectedPropButtons->Select(prop);
  if (!_dragHandler->IsDragging(prop)) return;

  // Asked before EndDrag, while the drag still has its element. No position means that the prop
  // wasn't let go of over the panel.
  const std::optional<Vector3> placeInPanel = _dragHandler->GetDraggableUiElementPosition();
  _dragHandler->EndDrag();
  if (!placeInPanel || prop->GetMovableComponent()->GetTouch()->GetPhase() != TouchPhase::Ended) return;
  _deletePropUiVfxParent->GetTransform()->SetPosition(*placeInPanel);
  _deletePropUiVfx->GetPlayer()->PlayFromStart();
  Delete(prop, PropDeleteSource::Drag);
}

/// New furniture may hide people and things: those come before it.
void BuilderState::OnPropLanded(Ref<PropComponent> prop) {
  if (!prop->IsMovableByUser()) BringHiddenPropsForward(GetGameplaySession()->GetMap()->GetProp(), prop);
}

void BuilderState::OnWorldElementDragEnded(Ref<PropComponent> prop, DragHandler::DragResult result) {
  // Any result other than being added to the scene is reported as a deletion.
  if (result == DragHandler::DragResult::AddToScene) return SendDropEvent(prop);
  SendDeleteEvent(prop, PropDeleteSource::Drag);
}

void BuilderState::Delete(Ref<PropComponent> prop, PropDeleteSource source) {
  // The order matters: what is kept leaves first, so that neither the event nor the despawning
  // includes it.
  KeepWhatIsOn(prop, prop);
  SendDeleteEvent(prop, source);
  GetGameplaySession()->GetPropLifeTimeUtils()->Despawn(prop);
}

/// What can't be had again stays when the furniture under it goes: people in the tray, pets at home, and all else on
/// the floor.
void BuilderState::KeepWhatIsOn(Ref<PropComponent> prop, Ref<PropComponent> furniture) {
  // Neither the furniture nor anything on it will do, since all of that is about to go.
  const auto mayLandOn = [&](Ref<PropComponent> target) {
    return target != furniture && !furniture->HasChildRecursive(target);
  };
  BringOutWhatItKeeps(prop);
  // Children leave the list while it is walked, hence the copy.
  for (Ref<PropComponent> child : prop->GetChildren().Clone().Backwards()) {
    if (const Ref<CharacterPropComponent> character = child->GetCharacterPropComponent()) {
      character->MoveToTray();
    } else if (child->HasLabel(PropLabel::Pet) && !CanBeHadAgain(child)) {
      SendHome(child);
    } else if (child->IsMovableByUser() && !CanBeHadAgain(child)) {
      FallStraightDown(child, mayLandOn);
    } else {
      // Descends with the same furniture, so that nested things are judged against the piece being
      // deleted. A replaceable box on a table goes with it, but an irreplaceable toy in the box
      // falls to the floor.
      KeepWhatIsOn(child, furniture);
    }
  }
}

/// The pet leaves with the furniture, and comes back at home. That is noted only when the place is saved without it:
/// else a game that is killed before would have it twice.
void BuilderState::SendHome(Ref<PropComponent> pet) {
  const Shared<World::GameplaySession> session = pet->GetGameplaySession();
  for (const Ref<CharacterPropComponent> rider : session->GetLoadedCharacters().Clone()) {
    // Riders leave before the pet is saved, or its saved copy would hold people who are also in
    // the tray.
    if (pet->HasChildRecursive(rider->GetProp())) rider->MoveToTray();
  }
  // The pet is saved now, as it is despawned right after. Emptying the list at the first save
  // keeps a later one from handing the pet over again.
  const auto wait = [leaving = List{MakeShared<SavedPropHolder>(SavedPropHolder{pet->Save()})}] {
    ManagerSystem::Instance()->GetSaveGameManager()->LetComeBack(leaving);
    leaving.Clear();
  };
  session->GetGameEventBus()->OnBeforeSave.Add(wait).Keep();
}

// The selected prop

void BuilderState::HandleDeleteButtonPressed() {
  const Ref<PropComponent> prop = _selectedPropButtons->GetProp();
  if (!prop) return;

  // The effect takes its place from the prop, so it is set up before the deletion.
  _deletePropVfxParent->GetTransform()->SetPosition(prop->GetTransform()->GetPosition());
  _deletePropVfx->GetPlayer()->PlayFromStart();
  Delete(prop, PropDeleteSource::Button);
}

void BuilderState::HandleMirrorButtonPressed() {
  const Ref<PropComponent> prop = _selectedPropButtons->GetProp();
  if (!prop) return;
  SendMirrorEvent(prop);
  prop->MirrorProp(false);
  // Mirrored furniture may cover other things than before, so it is treated as if it had just
  // landed.
  OnPropLanded(prop);
}

}  // namespace Corvane::World
