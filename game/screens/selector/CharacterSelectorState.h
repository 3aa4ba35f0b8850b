/*
 * Declares the state behind the selector screen, whose private helpers fall into three groups: the
 * way to the creator, the row of characters, and the offers. RefreshStateView drives all three,
 * and the inventory event, the purchase listener and each return to the front lead to it. The
 * lists of spawned objects let a refresh remove what the last one made. Touch objects depend on
 * the session, which exists only from OnEnter on.
 */
#pragma once

#include "game/presentation/BaseState.h"
#include "game/screens/gameplay/StopButtonLocator.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Engine {
// Forward declarations are enough here, because the class holds these types through Ref and Shared
// or names them in signatures.
class BoxCollider;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class CharacterPropComponent;
class CharacterSelectorAddCharacterComponent;
class DeleteCharacterButton;
class DragComponent;
class GameplaySession;
class IapPackUiResources;
class IapPackView;
class IapShopCategory;
class IapShopSubscriptionView;
class PlayerTouchManager;
class PropComponent;
class TimelineDirector;
class TimelineDirectorHelper;
class TouchEventData;
class WatchAdButtonUi;
struct CharacterCustomizationStateData;
struct CharacterSelectorIapOfferOption;
struct CharacterSelectorStateData;
struct CharacterSelectorSubscriptionOfferOption;
struct SavedProp;

/// The row of characters, from which the creator is opened. It keeps nothing about them: every refresh makes the row
/// and the offers anew from what is saved.
class CharacterSelectorState : public BaseState, public IStopButtonLocatorProvider {
 public:
  /// There is always one free slot.
  static inline bool DebugEnableUnlimitedCharacters = false;

  /// Opens the shop, which leads back to the creator with that character.
  void OpenIapShop(const Text& backToEditingCharacterId);
  // Rebuilds offers, the new-slot count and the row. It can be called repeatedly, since the offers
  // and the count are reset before they're filled again.
  void RefreshStateView();

  void OnCreateCharacterButtonClicked();
  void OnDeleteCharacterButtonClicked(ActionData characterId);
  void OnIapOfferBuyButtonClicked(ActionData data);
  void OnIapOfferCreativeClickAction(ActionData offer);
  void OnSubscribeButtonPressed();
  void OnSubscriptionOfferCreativeClickAction();

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override { CloseDialog(); }
  void LateUpdate() override;

 private:
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }
  using SavedCharacter = std::pair<Text, Shared<SavedProp>>;

  // Towards the creator
  void RunFollowUpFlow(const CharacterSelectorStateData& data);
  /// None when every slot is taken and none by a character of the player's.
  Shared<CharacterCustomizationStateData> FindAddOrEditData();
  // Like OpenCreator, but without a visible transition out of the row.
  void RedirectToCreator(Shared<CharacterCustomizationStateData> data);
  void OpenCreator(Shared<CharacterCustomizationStateData> data);
  void OnPropPointerClick(Ref<PropComponent> prop, Shared<TouchEventData> touch);
  void RefreshNewSlotNotifications();
  void ClearNewSlotNotifications();

  // CharacterSelectorState.Row.cpp
  static std::vector<SavedCharacter> GetCharactersInRowOrder();
  // Places are evenly spaced from the first one. With the default values, index 0 lies at 0 and
  // index 3 at 0 + 2.5 * 3 = 7.5. The index isn't checked against the row's length.
  float GetPositionX(int index) const { return _firstCharacterPositionX + _characterSpacingX * index; }
  int CountPlaces() const;
  void RefreshCharacters();
  void SpawnCharacter(const Text& characterId, const Shared<SavedProp>& saved);
  static void PlaceOver(Ref<Transform> slot, Ref<SceneObject> button);
  void SpawnFreeSlots();
  void SpawnRewardedVideoSlot();
  Ref<Transform> SpawnSlot(bool isNew);
  void UpdateScrollBounds();
  void PlaceDeleteButtons();
  void DespawnCharactersAndSlots();
  /// Those who can be deleted are the last of the row.
  Ref<CharacterPropComponent> GetCharacterAbove(int deleteButtonIndex) const;
  void ConfirmDeleteCharacter(const Text& characterId);
  static void OnRewardedVideoCompleted(bool success);

  // CharacterSelectorState.Store.cpp
  void ListenToPurchases();
  void FetchOffers();
  void RefreshIapOffers();
  void ShowLastTwoOffers();
  void ShowLastOfferThatHasTile();
  /// False for a pack without a tile.
  bool TryShowOffer(const Shared<IapOfferData>& offer);
  void TryShowSubscription(Ref<IapShopSubscriptionView> prefab, const Shared<IapOfferData>& offer);

  Ref<DragComponent> _dragComponent;
  Ref<Camera> _worldCamera;
  Ref<Camera> _uiCamera;
  // Enabled when the state comes to the front and disabled when its transition out starts.
  Ref<PlayerTouchManager> _touchManager;
  float _firstCharacterPositionX = 0;
  // The step between neighbours in GetPositionX. Zero would put the whole row in one spot, and a
  // negative value would make it run to the left.
  float _characterSpacingX = 2.5f;
  float _characterPositionY = 0;
  Ref<Transform> _characterParent;
  Vector3 _characterScale{1, 1, 1};
  Ref<DeleteCharacterButton> _deleteCharacterButtonTemplate;
  Ref<RectTransform> _canvasRectTransform;
  Ref<StopButtonLocator> _stopButtonLocator;
  // This and the button below are hidden in OnEnter.
  Ref<CharacterSelectorAddCharacterComponent> _createNewCharacterObject;
  Ref<SceneObject> _createNewCharacterButton;
  Ref<TimelineDirectorHelper> _toCharacterCustomizationTimeline;
  // Initialized only if video ads are enabled when the state is entered.
  Ref<WatchAdButtonUi> _adCharacterSlotButton;
  // Parent of the pack tiles and of the subscription view.
  Ref<RectTransform> _offerUiHolder;
  // Order matters: TryShowOffer takes the first option that lists the pack, so a later option with
  // the same pack is never reached.
  List<Shared<CharacterSelectorIapOfferOption>> _characterSelectorIapOfferOptions;
  // Holds a small and a big view prefab. The small one goes beside a pack tile, the big one stands
  // alone.
  Shared<CharacterSelectorSubscriptionOfferOption> _characterSelectorSubscriptionOfferOption;
  Ref<IapShopCategory> _iapShopCategory;
  Ref<IapPackUiResources> _iapPackUiResources;
  // This action and the next are passed to each pack tile, for its buy button and its picture.
  StateAction _iapOfferBuyButtonClickAction;
  StateAction _iapOfferCreativeClickAction;
  Ref<TimelineDirector> _deleteCharacterTimeline;
  Ref<Transform> _deleteCharacterVfxParent;

  // From here on the fields are absent from FIELDS: they're set and filled while the state runs.
  Shared<GameplaySession> _gameplaySession;
  // Taken from the drag component in OnEnter, which requires it to be there.
  Ref<BoxCollider> _dragCollider;
  List<Ref<CharacterPropComponent>> _charactersInsideScrollView;
  List<Ref<CharacterSelectorAddCharacterComponent>> _createCharacterSlotsInsideScrollView;  // the video's is the last
  List<Ref<SceneObject>> _createCharacterButtons;
  List<Ref<DeleteCharacterButton>> _deleteCharacterButtons;
  // The number of slots, not of catalog entries: one entry can add several.
  int _newUnlockedCharacters = 0;
  // In the order the purchase manager returned them. The tiles are chosen from the end, so a
  // change of order changes what is shown.
  List<Shared<IapOfferData>> _characterSelectorOffers;
  // Only those offers that really got a tile or a view; these are the ones reported as shown.
  List<Shared<IapOfferData>> _showedCharacterSelectorOffers;
  // The owners of the tiles and views, destroyed and cleared at the start of each
  // RefreshIapOffers.
  List<Ref<SceneObject>> _instantiatedIapOfferObjects;
  // Set by the first refresh that shows an offer, so that later ones don't report the offers
  // again.
  bool _iapsViewed = false;
  PurchaseListener _purchases;
  // Held from OnEnter to OnExit, longer than _propClicked, which is made anew each time the state
  // comes to the front.
  Connection _inventoryChanged;
  Connection _propClicked;

  FIELDS(BaseState, _dragComponent, _worldCamera, _uiCamera, _touchManager, _firstCharacterPositionX,
         _characterSpacingX, _characterPositionY, _characterParent, _characterScale, _deleteCharacterButtonTemplate,
         _canvasRectTransform, _stopButtonLocator, _createNewCharacterObject, _createNewCharacterButton,
         _toCharacterCustomizationTimeline, _adCharacterSlotButton, _offerUiHolder, _characterSelectorIapOfferOptions,
         _characterSelectorSubscriptionOfferOption, _iapShopCategory, _iapPackUiResources,
         _iapOfferBuyButtonClickAction, _iapOfferCreativeClickAction, _deleteCharacterTimeline,
         _deleteCharacterVfxParent)
};

}  // namespace Corvane::World
