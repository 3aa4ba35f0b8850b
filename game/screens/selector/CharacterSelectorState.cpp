/*
 * Runs the selector from entry to exit and leads from it to the creator. OnEnter builds the
 * session, connects to the inventory and runs the requested follow-up flow; OnWillBringToFront
 * then turns on taps and purchases and fills the screen. OnTransitionOutStarted takes the taps
 * away again, and OnExit drops the remaining connections and the row. Taps, the create button and
 * the follow-up flows each prepare a CharacterCustomizationStateData and meet in OpenCreator,
 * which queues the change of state and clears the new-slot badges.
 */
#include "game/screens/selector/CharacterSelectorState.h"

#include "engine/assets/AssetReference.h"
#include "engine/core/Frame.h"
#include "engine/graphics/Camera.h"
#include "engine/queries/Collider.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/shop/IapShopCategory.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "game/screens/selector/CharacterSelectorParts.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

// Coming and going

void CharacterSelectorState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  // Opacity is raised only in OnTransitionInCompleted, once this screen has fully arrived.
  SetOpaque(false);
  // Must come before the drag component is initialized with it, and before OnWillBringToFront asks
  // it for the event bus.
  _gameplaySession = GameplaySessionFactory::New(GetAssetLoader(), _touchManager);
  _createNewCharacterObject->GetOwner()->SetActive(false);
  _createNewCharacterButton->SetActive(false);

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (GameVideoAdManager::AreVideoAdsEnabled())
    _adCharacterSlotButton->Init(managers->GetGameVideoAdManager(), GetSceneStateMachineManager());
  _dragComponent->Initialize(_gameplaySession, _worldCamera);
  _dragCollider = _dragComponent->RequireComponent<BoxCollider>();
  FetchOffers();
  // Stays connected until OnExit, so a change of inventory rebuilds the view even when taps are
  // already switched off.
  _inventoryChanged =
      managers->GetInventoryManager()->OnInventoryChanged.Add(this, &CharacterSelectorState::RefreshStateView);
  // Comes last because it may queue the change to the creator at once, and the session, dragging
  // and the inventory connection should be in place by then.
  RunFollowUpFlow(*GetStateData<CharacterSelectorStateData>());
}

// The counterpart of OnTransitionOutStarted: what is enabled, registered and connected for touch
// here is undone there. The refresh belongs here rather than in OnEnter, so that coming back to
// the front also shows characters and offers as they are now.
void CharacterSelectorState::OnWillBringToFront() {
  _touchManager->SetEnabled(true);
  const Shared<GameEventBus> bus = _gameplaySession->GetGameEventBus();
  bus->RegisterToPropPointerEvents(_touchManager);
  _propClicked = bus->OnPropPointerClick.Add(this, &CharacterSelectorState::OnPropPointerClick);
  ListenToPurchases();
  RefreshStateView();
}

void CharacterSelectorState::OnTransitionInCompleted() {
  SetOpaque(true);
  UpdateStateVisibility();  // else the buttons of the screen below would take fingers through the row
}

// Taps are cut off as soon as the screen starts to leave, so that none can open the creator on the
// way out.
void CharacterSelectorState::OnTransitionOutStarted() {
  _propClicked.Disconnect();
  _touchManager->SetEnabled(false);
  _gameplaySession->GetGameEventBus()->UnregisterFromPropPointerEvents();
}

void CharacterSelectorState::OnExit() {
  BaseState::OnExit();
  // Repeats the disconnect from OnTransitionOutStarted, so that the tap handler is gone whichever
  // route led here.
  _propClicked.Disconnect();
  // Has to precede the last two calls. If clearing a badge raised OnInventoryChanged while this
  // was connected, RefreshStateView would spawn the row again after it was removed.
  _inventoryChanged.Disconnect();
  DespawnCharactersAndSlots();
  ClearNewSlotNotifications();
}

void CharacterSelectorState::RefreshStateView() {
  RefreshIapOffers();
  // Counted before the row is rebuilt, so that whatever reads _newUnlockedCharacters during
  // RefreshCharacters gets the current number.
  RefreshNewSlotNotifications();
  RefreshCharacters();
}

// Towards the creator

void CharacterSelectorState::RunFollowUpFlow(const CharacterSelectorStateData& data) {
  using Flow = CharacterSelectorStateData::Flow;
  // Copies the pack's id onto the creator's data before redirecting. Null data means there's
  // nobody to add or edit, and the player stays at the row.
  const auto redirectWithPack = [&](Shared<CharacterCustomizationStateData> creator) {
    if (!creator) return;
    creator->IapId = data.IapId;
    RedirectToCreator(creator);
  };

  switch (data.FollowUpFlow) {
    case Flow::Default:
      return;
    case Flow::TryAddNewCharacter:
      // With no free slot the flow ends here and the row stays open.
      if (!ManagerSystem::Instance()->GetCharacterSlotsManager()->EmptySlotExists()) return;
      return redirectWithPack(MakeShared<CharacterCustomizationStateData>(Ref(this)));
    case Flow::AddOrEditCharacter:
      return redirectWithPack(FindAddOrEditData());
    case Flow::CustomizeCharacter:
      // A refund may have taken the character away while the shop was open.
      const Shared<SavedProp> saved = Current::UserData()->Characters.GetOrDefault(*data.CustomizeCharacterId);
      if (!saved) return;
      return RedirectToCreator(MakeShared<CharacterCustomizationStateData>(
          Ref(this), data.CustomizeCharacterId, saved->CharacterCustomization->CharacterRecipe));
  }
  // Each case above returns, so this is reached only by a value outside the enumeration.
  throw OutOfRangeError("FollowUpFlow");
}

// A free slot wins, giving data without an id for a new character. Otherwise the first character
// of the player's own is opened with its id and recipe.
Shared<CharacterCustomizationStateData> CharacterSelectorState::FindAddOrEditData() {
  const Shared<CharacterSlotsManager> slots = ManagerSystem::Instance()->GetCharacterSlotsManager();
  if (slots->EmptySlotExists()) return MakeShared<CharacterCustomizationStateData>(Ref(this));
  if (!slots->HasUserCreatedCharacter()) return nullptr;

  const auto [id, recipe] = slots->GetFirstUserCreatedCharacter();
  return MakeShared<CharacterCustomizationStateData>(Ref(this), id, recipe);
}

// For redirects that no tap has asked for: the next transition out is skipped and the timeline
// jumps to its last frame, so the player isn't shown the passage from the row. Both must be set
// before OpenCreator queues the change.
void CharacterSelectorState::RedirectToCreator(Shared<CharacterCustomizationStateData> data) {
  GetStateTransitionComponent()->SetSkipNextTransitionOut(true);
  _toCharacterCustomizationTimeline->PlayLastFrame();
  OpenCreator(data);
}

void CharacterSelectorState::OpenCreator(Shared<CharacterCustomizationStateData> data) {
  QueueStateChange(SceneSM::Dialog2::CharacterCustomizationState, data);
  // Leaving for the creator counts as having seen the new slots.
  ClearNewSlotNotifications();
}

void CharacterSelectorState::OnCreateCharacterButtonClicked() {
  OpenCreator(MakeShared<CharacterCustomizationStateData>(Ref(this)));
}

void CharacterSelectorState::OnPropPointerClick(Ref<PropComponent> prop, Shared<TouchEventData> touch) {
  // The row follows the finger, so a swipe that began on a character also ends on it.
  if (touch->IsDragging()) return;
  // During a transition every tap would wait its turn, and open the creator once more.
  if (IsInTransition()) return;

  Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
  // The tapped prop may be something that rests on a character, in which case its parent prop is
  // asked. The search goes one level up and no further.
  if (!character && prop->GetParentSurface()) character = prop->GetParentProp()->GetCharacterPropComponent();
  if (!character) return;

  // Hands over the recipe that the figure in the row carries, not one looked up in the saved data
  // as RunFollowUpFlow does.
  OpenCreator(MakeShared<CharacterCustomizationStateData>(
      Ref(this), character->GetCharacterId(),
      character->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()));
}

// Slots that the player hasn't seen yet

void CharacterSelectorState::RefreshNewSlotNotifications() {
  // Starts from zero so that repeated refreshes don't add up. Two entries that are available and
  // badged, with 1 and 2 slots, give 3; one without a badge adds nothing.
  _newUnlockedCharacters = 0;
  for (const auto entry : CatalogIndex::Instance()->GetCharacterSlotsCatalog()->GetEntries()) {
    const InventoryItemStatus status = ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(entry->GetId());
    if (status.IsAvailable && status.ShowNotificationBadge) _newUnlockedCharacters += entry->_numberOfCharacterSlots;
  }
}

// Clears the badge of each catalog entry without asking whether it has one, and zeroes the count
// to match.
void CharacterSelectorState::ClearNewSlotNotifications() {
  _newUnlockedCharacters = 0;
  for (const auto entry : CatalogIndex::Instance()->GetCharacterSlotsCatalog()->GetEntries())
    ManagerSystem::Instance()->GetInventoryManager()->ClearNotificationBadge(entry);
}

// The flag is static and outlives any one selector, so a reset of the game has to put it back.
ON_RESET(Game, [] { CharacterSelectorState::DebugEnableUnlimitedCharacters = false; })
REGISTER(CharacterSelectorState, &CharacterSelectorState::OnCreateCharacterButtonClicked,
         &CharacterSelectorState::OnDeleteCharacterButtonClicked, &CharacterSelectorState::OnIapOfferBuyButtonClicked,
         &CharacterSelectorState::OnIapOfferCreativeClickAction, &CharacterSelectorState::OnSubscribeButtonPressed,
         &CharacterSelectorState::OnSubscriptionOfferCreativeClickAction)

}  // namespace Corvane::World
