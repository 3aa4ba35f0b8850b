/*
 * Sets up and runs a small scene around one patient, with a gameplay session of its own. On entry
 * it creates the session, initialises the root prop and the patient, and then fits the camera over
 * two frames; touches are let through only after that. Props go through one method that also
 * records them, so that leaving can despawn them. While it runs, it refits the camera when the
 * aspect changes and sorts the props anew after a change of parent.
 */
#include "game/screens/minigames/MiniGameState.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/PlayTime.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/screens/gameplay/GameplayStateData.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void MiniGameState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _timeEntered = GetTimeSinceFirstStartAppMs();
  // Touches stay off until PlaceCamera has finished. That task is not awaited here, so entering
  // ends before the camera is in place.
  _touchManager->SetEnabled(false);
  CreateSession();
  ShowPatient();
  PlaceCamera();
}

// The session must exist before a prop is initialised, since InitProp hands it over. Map and
// session are made known to each other before the map's own Init.
void MiniGameState::CreateSession() {
  _gameplaySession = GameplaySessionFactory::New(GetAssetLoader(), _touchManager);
  _gameplaySession->SetWorldCamera(_worldCamera);
  InitProp(_rootProp);

  const Ref<MapComponent> map = _rootProp->GetMapComponent();
  _gameplaySession->SetMap(map);
  map->SetGameplaySession(_gameplaySession);
  map->Init();
}

void MiniGameState::InitProp(Ref<PropComponent> prop) {
  // The record is what OnExit despawns from.
  _props.push_back(prop);
  prop->Init(_gameplaySession, nullptr, false, PropSpawnSource::None);
}

void MiniGameState::ShowPatient() {
  const Ref<CharacterBodyHeightOption> height = GetPatientData()->CharacterRecipe->GetBodyHeightOptionDefinition();
  // A recipe without a height option counts as not a baby. Exactly one of the two bodies is then
  // active, and GetPatient is asked only after the choice.
  _isBaby = height && height->GetBodyType() == BodyType::Mini;
  _characterPropComponent->GetOwner()->SetActive(!_isBaby);
  _miniCharacterPropComponent->GetOwner()->SetActive(_isBaby);

  InitProp(GetPatient());
  Dress(GetPatient());
}

/// In a copy, since a patient has one body for all heights.
void MiniGameState::Dress(Ref<PropComponent> patient) const {
  const auto recipe = MakeShared<CharacterRecipe>(*GetPatientData()->CharacterRecipe);
  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  for (const auto group : catalogs.GetGroupCatalog()->GetEntries()) {
    // Skin parts stay on unless they are listed as coming off; every other group is dropped in any
    // case. DropSlot changes the recipe, hence the copy.
    if (group->GetType() != GroupType::SkinPart || _groupsThatComeOff.Contains(group)) recipe->DropSlot(group);
  }
  patient->GetCharacterCustomizationComponent()->ApplyCharacterRecipe(recipe);
}

/// The canvas, by which an area may be placed, has its size only once a frame has been drawn.
Task<> MiniGameState::PlaceCamera() {
  co_await EndOfFrame();
  // The state may have been left during the wait, so its members must not be touched before this
  // check. The same holds after the second wait.
  if (!IsAlive()) co_return;
  // The area is brought into place first, because the fit reads its rectangle.
  _viewAreaSynchronizer->SyncOnce();
  FitCameraToDesiredViewArea();

  co_await EndOfFrame();
  if (!IsAlive()) co_return;
  OnCameraPlaced();
  // Must be set before TakeFingers, which would otherwise keep touches off.
  _isCameraPlaced = true;
  TakeFingers();
}

/// Unless it is leaving, or behind a dialog.
void MiniGameState::TakeFingers() { _touchManager->SetEnabled(_isCameraPlaced && IsInFront() && !IsInTransitionOut()); }

void MiniGameState::FitCameraToDesiredViewArea() {
  const Rect area = _minimumViewArea->GetRect();
  const Vector2 size = area.GetSize() * Vector2(_minimumViewArea->GetWorldScale());
  const Vector2 middle = _minimumViewArea->TransformPoint(Vector3(area.GetCenter(), 0));
  const float aspect = _fittedAspect = _worldCamera->GetAspect();
  // For an area of 8 by 6 and an aspect of 2, fitting on height gives 3, a view of 12 by 6.
  // Fitting on width gives 8 / 4 = 2, a view of 8 by 4.
  const float halfHeight = _fitOnHeight ? size.y / 2 : size.x / (2 * aspect);

  const Vector2 halfView(aspect * halfHeight, halfHeight);
  // An alignment of 0.5 centres the view on the area; 0 and 1 make their lower or upper edges
  // meet. With the area 8 wide around x = 0, half a view of 6 and alignment 0, x becomes -4 + 6 =
  // 2, and the view runs from -4 to 8.
  const Vector2 place = middle - size / 2.0f + size * _alignment + halfView * (1.0f - 2.0f * _alignment);
  _worldCamera->SetOrthographicSize(halfHeight);
  _worldCamera->GetTransform()->SetPosition(Vector3(place, -10));
}

void MiniGameState::SetSortingOrder(std::vector<Ref<PropComponent>> props) {
  _propsInOrder = std::move(props);
  // The handler only raises a flag, so several changes in one frame cost one sorting, done in
  // LateUpdate.
  _propParentChanged = _gameplaySession->GetGameEventBus()->OnPropParentChanged.Add(
      this, [this](const auto&...) { _needsSorting = true; });
  SortProps();
}

void MiniGameState::SortProps() {
  // Cleared before the work, so that a change arriving during it asks for another round.
  _needsSorting = false;
  PropRenderOrderSetter setter;
  for (const Ref<PropComponent>& prop : _propsInOrder) setter.SetSortingOrder(prop);
}

void MiniGameState::LateUpdate() {
  if (_needsSorting) SortProps();
}

int64_t MiniGameState::GetTimeInMiniGame() const { return GetTimeSinceFirstStartAppMs() - _timeEntered; }

void MiniGameState::OnUpdate() {
  if (_gameplaySession) _gameplaySession->GetLightingManager()->UpdateLightingAreas();
  // The window has got another shape.
  if (_fittedAspect != 0 && _fittedAspect != _worldCamera->GetAspect()) FitCameraToDesiredViewArea();
}

void MiniGameState::OnBackButtonPressed() {
  QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(_mapCatalogEntry));
}

void MiniGameState::OnExit() {
  // Disconnected before the props go, so that despawning them cannot ask for another sorting.
  _propParentChanged = {};
  _needsSorting = false;
  // The list is emptied before the first prop is despawned, so the loop runs over its own copy and
  // a repeated exit finds nothing left.
  for (const Ref<PropComponent> prop : std::exchange(_props, {}))
    _gameplaySession->GetPropLifeTimeUtils()->Despawn(prop, false, false);
  BaseState::OnExit();
}

REGISTER(MiniGameState, &MiniGameState::CloseMiniGame)

}  // namespace Corvane::World
