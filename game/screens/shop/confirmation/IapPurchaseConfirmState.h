#pragma once

#include "game/screens/shop/IapPurchaseConfirmStateData.h"
#include "game/states/StateAction.h"

namespace Engine {
class RectTransform;
}

namespace Corvane::World {

class IapPackView;
class IapShopUiResources;
class TimelineDirector;

/// Shows the pack that was bought, and others that go with it; or says that purchases were restored.
class IapPurchaseConfirmState : public BaseState {
 public:
  /// The first location that the pack unlocks, or else one of the packs in it, other than the one not allowed.
  static bool TryGetSceneIdFromIapPack(Ref<WorldIapPack> pack, const Text& notAllowedSceneId, Text& sceneId);

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { CloseDialog4(); }

 private:
  /// For the world map to celebrate. The location that is being played needs no celebration there.
  static void TrySetNewlyBoughtScene(const Shared<IapOfferData>& offer);
  static Text GetCurrentLoadedSceneId();
  static Text FindSceneId(Ref<WorldIapPack> pack, const Text& notAllowedSceneId, List<Ref<WorldIapPack>>& searched);

  void ShowRestored();
  void ShowBought(const Shared<IapOfferData>& offer);
  void ShowRelated(const List<Shared<IapOfferData>>& offers);
  void OverrideTransitions(Ref<TimelineDirector> in, Ref<TimelineDirector> out);

  void OnIapPackBuyButtonPressed(ActionData data);
  void OnIapPackViewClicked(ActionData data);

  Ref<IapShopUiResources> _iapShopUiResources;
  Ref<SceneObject> _purchaseConfirmationGroup;
  Ref<IapPackView> _bigBoxView;
  Ref<IapPackView> _smallBoxView;
  Ref<SceneObject> _fullBackground;
  Ref<SceneObject> _fullAreaCloseButton;

  Ref<SceneObject> _repeatedPurchaseContainer;  // switched on by its transition
  Ref<TimelineDirector> _repeatedPurchaseTransitionIn;
  Ref<TimelineDirector> _repeatedPurchaseTransitionOut;
  Ref<RectTransform> _offersContainer;
  int _iapBoxDefaultHeight = 740;  // boxes shrink in a container that is lower
  StateAction _iapBuyPressedAction;
  StateAction _iapDetailedViewAction;

  Ref<SceneObject> _restorePurchasesContainer;
  Ref<SceneObject> _transparentBackground;
  Ref<TimelineDirector> _restorePurchasesTransitionIn;
  Ref<TimelineDirector> _restorePurchasesTransitionOut;

  Shared<IapPurchaseConfirmStateData> _confirmData;

  FIELDS(BaseState, _iapShopUiResources, _purchaseConfirmationGroup, _bigBoxView, _smallBoxView, _fullBackground,
         _fullAreaCloseButton, _repeatedPurchaseContainer, _repeatedPurchaseTransitionIn,
         _repeatedPurchaseTransitionOut, _offersContainer, _iapBoxDefaultHeight, _iapBuyPressedAction,
         _iapDetailedViewAction, _restorePurchasesContainer, _transparentBackground, _restorePurchasesTransitionIn,
         _restorePurchasesTransitionOut)
};

}  // namespace Corvane::World
