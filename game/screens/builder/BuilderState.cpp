/*
 * Runs one visit to the builder, from entry to exit. On entry it takes the session from the state
 * data, fills a new data storage, and sets up the panel and the drag handler on top of it; then
 * events from the inventory, the drag handler and the session's event bus drive the panel and the
 * selection buttons. Two spans nest here: the connections in _visitConnections last from enter to
 * exit, while touch input and the purchase listener run from coming to the front until the
 * transition out starts. The session carries the tab and scroll position over to the next visit.
 */
#include "game/screens/builder/BuilderState.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/screens/builder/BuilderCameraMoverComponent.h"
#include "game/screens/builder/BuilderListView.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderStateFTUE.h"
#include "game/screens/builder/BuilderTab.h"
#include "game/screens/builder/BuilderUiResources.h"
#include "game/screens/builder/DisplayableDataStorage.h"
#include "game/screens/builder/SelectedPropButtons.h"
#include "game/screens/builder/drag/DragHandlerConfig.h"

namespace Corvane::World {

// Entering and leaving

void BuilderState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  const auto data = GetStateData<BuilderStateData>();
  const Shared<World::GameplaySession> session = data->GameplaySession.Lock();
  _gameplaySession = session;
  _touchManager = data->TouchManager;
  // What OnExit stored at the end of an earlier visit; the panel gets it below so that it opens on
  // the same tab and scroll position.
  const BuilderPanelState remembered = session->GetBuilderStateData();

  session->SetBuilderModeActive(true);
  _builderStateFtue->SetGameplaySession(session);
  SetOpaque(false);
  _cameraMover->Initialize(this, _panel, session);

  // Has to exist and be filled before the panel is initialized, which receives it, and before
  // RepopulateTabData, which uses it without a check.
  _dataStorage = MakeShared<DisplayableDataStorage>();
  _dataStorage->RepopulateData(_uiResources, _panel->GetListView());
  _panel->Initialize(_uiResources, session, GetAssetLoader(), this, _dataStorage, remembered.SelectedTabId,
                     remembered.NormalizedScrollPosition);
  // Goes over the data once more now that the panel is initialized, because only this path tells
  // the panel about it, fills the store tab and checks whether the active tab is available.
  RepopulateTabData();

  // Must come before ListenToTheVisit, which subscribes to three of the handler's events.
  _dragHandler = MakeShared<DragHandler>(_dragHandlerConfig, session);
  ListenToTheVisit(session->GetGameEventBus());
  HandleStateEntered();
}

// Each connection made here goes into _visitConnections, so that OnExit can end them together. A
// new subscription for the visit belongs in the same list.
void BuilderState::ListenToTheVisit(Shared<GameEventBus> bus) {
  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  _visitConnections.push_back(inventory->OnInventoryChanged.Add(this, &BuilderState::HandleOptionsUnlocked));

  _visitConnections.push_back(
      _dragHandler->OnPainterPreviewTransitionStarted.Add(this, &BuilderState::SendPaintPreviewEvent));
  _visitConnections.push_back(_dragHandler->OnWorldElementDragEnded.Add(this, &BuilderState::OnWorldElementDragEnded));
  _visitConnections.push_back(
      _dragHandler->OnInstantiatingDraggableUiElement.Add(this, &BuilderState::ClearNotificationBadge));

  _visitConnections.push_back(bus->OnPropMoveStarted.Add(this, &BuilderState::OnPropMoveStarted));
  _visitConnections.push_back(bus->OnPropMove.Add(this, &BuilderState::OnPropMove));
  // The event brings two more arguments than OnPropMoveEnded takes, and the lambda drops them.
  _visitConnections.push_back(bus->OnPropMoveEnded.Add(
      this, [this](Ref<PropComponent> prop, const auto&, const auto&) { OnPropMoveEnded(prop); }));
  _visitConnections.push_back(bus->OnPropLanded.Add(this, &BuilderState::OnPropLanded));
  _visitConnections.push_back(
      bus->OnWillDestroyProp.Add(this, [this](Ref<PropComponent> prop, const auto&) { _lastDestroyedProp = prop; }));
  _visitConnections.push_back(bus->OnPropPointerUp.Add(
      this, [this](Ref<PropComponent> prop, const auto&) { _selectedPropButtons->Select(prop); }));
}

void BuilderState::OnExit() {
  BaseState::OnExit();
  // Comes before the session check, so the subscriptions end even if the session is already gone.
  // Only a weak reference to it is held, and without it there is nowhere to store anything.
  _visitConnections.clear();
  const Shared<World::GameplaySession> session = GetGameplaySession();
  if (!session) return;

  // What failed to enter has no tab yet.
  if (_panel->GetActiveTab()) {
    // The position has to be read before the list's data is unloaded in the next step.
    session->SetBuilderStateData(GetActiveTabId(), _panel->GetListView()->GetScroller()->GetNormalizedScrollPosition());
    _panel->GetListView()->UnloadData();
  }
  session->SetBuilderModeActive(false);
  ManagerSystem::Instance()->GetInventoryManager()->ClearAllNotificationBadges(NotificationClearMode::Builder);
  if (_mapProp) SendExitEvent();
}

// Counterpart of OnTransitionOutStarted: touch input, the prop pointer events and the purchase
// listener that start here are stopped there.
void BuilderState::OnWillBringToFront() {
  _panel->HandleStateTransitionInStarted();
  _touchManager->SetEnabled(true);
  GetGameplaySession()->GetGameEventBus()->RegisterToPropPointerEvents(_touchManager);
  ListenToPurchases();
}

// Runs on each entry, but TrySpawnFTUEProps returns at once when the tutorial is already complete.
void BuilderState::OnTransitionInCompleted() {
  _panel->HandleStateTransitionInCompleted();
  _builderStateFtue->TrySpawnFTUEProps();
}

void BuilderState::OnTransitionOutStarted() {
  _panel->HandleStateTransitionOutStarted();
  _touchManager->SetEnabled(false);
  GetGameplaySession()->GetGameEventBus()->UnregisterFromPropPointerEvents();
  // A drag still under way and a prop still selected must not outlast the input that controls
  // them; selecting null clears the selection.
  _dragHandler->CancelDrag();
  _selectedPropButtons->Select(nullptr);
  _purchases.Stop();
}

// The panel

void BuilderState::HandleTogglePanelVisibilityButtonPressed() {
  _panel->ToggleVisibility(true);
  SendPanelVisibilityEvent();
}

void BuilderState::HandleShowPanelTapZonePressed() {
  _panel->StartTransitionToVisibility(true, true);
  SendPanelVisibilityEvent();
}

void BuilderState::HandleCategoryTabButtonPressed(ActionData tab) {
  const auto pressed = tab.As<Shared<BuilderTab>>();
  // Read before the switch, since afterwards the panel would name the new tab and the event could
  // not tell where the player came from.
  const Shared<BuilderTab> previous = _panel->GetActiveTab();
  _panel->SwitchToSafe(pressed, true);
  SendTabSwitchEvent(previous, pressed);
}

void BuilderState::HandleSubcategoryButtonPressed(ActionData button) {
  _panel->HandleSubcategoryButtonPressed(button.As<Ref<BuilderSubcategoryButton>>());
}

// The order matters: storage and panel first, then the store tab if the panel has one, and the
// active tab's availability last, when it can be judged on the new data.
void BuilderState::RepopulateTabData() {
  HandleOptionsUnlocked();
  if (_panel->GetIapTab()) RepopulateIapTabData();
  _panel->ReevaluateActiveTabAvailability();
}

// Also runs on each inventory change during the visit. The storage is refilled before the panel is
// told, so the panel finds the new content.
void BuilderState::HandleOptionsUnlocked() {
  _dataStorage->RepopulateData(_uiResources, _panel->GetListView());
  _panel->HandleDataRepopulated();
}

// The badge is kept in two places, the inventory and the storage, and both are cleared. The
// storage fills affectedCategories, and the panel hears of it only when the storage returns true.
void BuilderState::ClearNotificationBadge(Ref<CatalogEntry> definition) {
  ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(definition);
  List<Text> affectedCategories;
  if (_dataStorage->ClearNotificationBadge(definition, affectedCategories)) {
    _panel->HandleNotificationBadgeCleared(affectedCategories);
  }
}

// The same handlers that the header declares for the buttons; one added there for a button belongs
// in this list too.
REGISTER(BuilderState, &BuilderState::HandleTogglePanelVisibilityButtonPressed,
         &BuilderState::HandleShowPanelTapZonePressed, &BuilderState::HandleCategoryTabButtonPressed,
         &BuilderState::HandleSubcategoryButtonPressed, &BuilderState::HandleDeleteButtonPressed,
         &BuilderState::HandleMirrorButtonPressed, &BuilderState::OnExitButtonClicked,
         &BuilderState::OnIapPackViewClicked, &BuilderState::OnIapPackBuyButtonPressed,
         &BuilderState::OnExploreIapShopButtonPressed, &BuilderState::HandleSubscriptionDetailsButtonClicked,
         &BuilderState::HandleSubscriptionPurchaseButtonClicked)

}  // namespace Corvane::World
