#pragma once

#include "game/presentation/BaseState.h"
#include "game/screens/builder/drag/DragHandler.h"
#include "game/screens/builder/drag/DraggableOptionElement.h"
#include "game/screens/gameplay/LocationStateData.h"
#include "game/screens/gameplay/StopButtonLocator.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class BuilderCameraMoverComponent;
class BuilderPanel;
class BuilderStateFTUE;
class BuilderTab;
class BuilderUiResources;
class DisplayableDataStorage;
class GameEventBus;
class PropCatalogEntry;
class SelectedPropButtons;
class TimelineDirector;
struct IapPackDetailedStateData;

/// The builder: the place stays live, and the panel at its right gives and takes what the player furnishes it with. The
/// place saves all of it, and the session remembers where the panel stood.
class BuilderState : public BaseState, public IStopButtonLocatorProvider, public IDraggableOptionElementDelegate {
 public:
  /// How a prop was deleted.
  MEMBER_ENUM(PropDeleteSource, Drag, Button);

  /// The panel has been filled anew after a change in the store.
  Event<> OnPurchasableDataUpdated;

  // For its buttons. A tab comes as Shared<BuilderTab>, the button of a section as Ref<BuilderSubcategoryButton>, and
  // an offer as Shared<IapOfferData>.
  void HandleTogglePanelVisibilityButtonPressed();
  void HandleShowPanelTapZonePressed();
  void HandleCategoryTabButtonPressed(ActionData tab);
  void HandleSubcategoryButtonPressed(ActionData button);
  void HandleDeleteButtonPressed();
  void HandleMirrorButtonPressed();
  void OnExitButtonClicked() { CloseDialog(); }
  void OnIapPackViewClicked(ActionData offer);
  void OnIapPackBuyButtonPressed(ActionData offer);
  void OnExploreIapShopButtonPressed();
  void HandleSubscriptionDetailsButtonClicked();
  void HandleSubscriptionPurchaseButtonClicked();

  // For the panel's cells
  void OnDragStarted(Ref<DraggableOptionElement> sender) override;
  void OnDrag(Ref<DraggableOptionElement> sender, Vector3 uiWorldPosition, Vector2 screenPosition,
              Vector2 screenPositionDelta) override;
  void OnDragEnded(Ref<DraggableOptionElement> sender) override;
  void OnClick(Ref<DraggableOptionElement> sender) override;

  Ref<BuilderPanel> GetPanel() const { return _panel; }
  Ref<SelectedPropButtons> GetSelectedPropButtons() const { return _selectedPropButtons; }
  Shared<DisplayableDataStorage> GetDataStorage() const { return _dataStorage; }
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession.Lock(); }

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override { CloseDialog(); }

 private:
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }

  void ListenToTheVisit(Shared<GameEventBus> bus);

  // The panel's data
  void RepopulateTabData();
  void RepopulateIapTabData();
  void HandleOptionsUnlocked();
  void ClearNotificationBadge(Ref<CatalogEntry> definition);

  void Delete(Ref<PropComponent> prop, PropDeleteSource source);
  static void KeepWhatIsOn(Ref<PropComponent> prop, Ref<PropComponent> furniture);
  static void SendHome(Ref<PropComponent> pet);

  // Props come and go
  Ref<PropComponent> SpawnPropInCenter(Ref<PropCatalogEntry> entry);
  void FollowToTheRight(Ref<PropComponent> prop, float from) const;
  DragInfo NewDragInfo(Ref<CatalogEntry> definition);
  void OnPropMoveStarted(Ref<PropComponent> prop);
  void OnPropMove(Ref<PropComponent> prop, Vector3 worldPosition);
  void OnPropMoveEnded(Ref<PropComponent> prop);
  void OnPropLanded(Ref<PropComponent> prop);
  void OnWorldElementDragEnded(Ref<PropComponent> prop, DragHandler::DragResult result);

  // The store
  void ListenToPurchases();
  void HandlePurchasableDataUpdated();

  // Events
  Text GetActiveTabId() const;
  void HandleStateEntered();
  void SendExitEvent();
  void SendTabSwitchEvent(Shared<BuilderTab> previous, Shared<BuilderTab> tab);
  void SendPanelVisibilityEvent();
  void SendOptionTapEvent(Ref<BuilderOptionElement> element);
  void SendDropEvent(Ref<PropComponent> prop);
  void SendDeleteEvent(Ref<PropComponent> prop, PropDeleteSource source);
  void SendMirrorEvent(Ref<PropComponent> prop);
  void SendPaintPreviewEvent(Ref<BuilderPainterComponent> painter, Ref<BuilderPaintableSurfaceComponent> surface);
  /// Each before its own children. Characters are left out, with all that they carry.
  static void CollectChildrenPropsRecursive(Ref<PropComponent> prop, List<Ref<PropComponent>>& list);

  Ref<BuilderUiResources> _uiResources;
  Ref<BuilderPanel> _panel;
  Ref<SelectedPropButtons> _selectedPropButtons;
  Ref<StopButtonLocator> _stopButtonLocator;
  Ref<TimelineDirector> _deletePropVfx;    // in the place
  Ref<TimelineDirector> _deletePropUiVfx;  // over the panel
  Ref<SceneObject> _deletePropVfxParent;
  Ref<SceneObject> _deletePropUiVfxParent;
  Ref<DragHandlerConfig> _dragHandlerConfig;
  Ref<BuilderStateFTUE> _builderStateFtue;
  Ref<BuilderCameraMoverComponent> _cameraMover;

  Text _mapID;
  Ref<PropComponent> _mapProp;
  int64_t _timeStateEntered = 0;  // milliseconds of running time since the first start
  Weak<World::GameplaySession> _gameplaySession;
  Ref<PlayerTouchManager> _touchManager;
  Shared<DisplayableDataStorage> _dataStorage;
  Shared<DragHandler> _dragHandler;
  Ref<DraggableOptionElement> _draggedOption;  // the cell whose finger has the drag
  Shared<IapPackDetailedStateData> _iapDetailedStateData;
  Ref<PropComponent> _lastDestroyedProp;
  PurchaseListener _purchases;
  std::vector<Connection> _visitConnections;  // from enter to exit

  FIELDS(BaseState, _uiResources, _panel, _selectedPropButtons, _stopButtonLocator, _deletePropVfx, _deletePropUiVfx,
         _deletePropVfxParent, _deletePropUiVfxParent, _dragHandlerConfig, _builderStateFtue, _cameraMover)
};

}  // namespace Corvane::World
