#pragma once

#include "engine/core/Enum.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/screens/shop/PurchaseListener.h"
#include "game/states/StateAction.h"

namespace Corvane::World {

class IapPackDetailedScroller;
class IapPackDetailedUiResources;

/// One offer in depth, above the screen that opened it. For another offer it is replaced by a new one of itself.
class IapPackDetailedState : public BaseState {
 public:
  MEMBER_ENUM(ExitReason, Unknown, TransparentPartTapped, IapPurchased, AnotherIapOpened);

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnWillBringToFront() override;
  void OnTransitionInCompleted() override;
  void OnBackButtonPressed() override { Close(ExitReason::TransparentPartTapped); }

 private:
  Ref<WorldIapPack> GetShownPack() const;
  /// Whoever has joined the club meanwhile is sold nothing more.
  static bool IsLent();
  void UpdateView();
  void BringOfferUpToDate();
  Shared<IapOfferData> FindContainingBundle() const;
  /// Of an offer that was reached from this screen.
  IapStoreListingType GetListingType(const Shared<IapOfferData>& offer) const;
  void Close(ExitReason reason);

  void OnIapItemShow(Shared<IapOfferData> offer);
  void OnIapPackViewClicked(ActionData data);
  void OnIapPackBuyButtonPressed(ActionData data);
  void CloseDetailedViewButtonPressed() { OnBackButtonPressed(); }
  /// Without an offer, purchases were restored.
  void IapPurchaseConfirmed(const Shared<IapOfferData>& offer);

  Ref<IapPackDetailedUiResources> _uiResources;
  Ref<IapPackDetailedScroller> _scroller;
  Ref<Camera> _uiCamera;

  Shared<IapPackDetailedStateData> _detailedData;
  Shared<IapOfferData> _containingBundleIapOfferData;
  List<Shared<IapOfferData>> _relatedIapsOfferData;
  int _infoViewPercentage = 0;
  int64_t _runningDurationOnEnter = 0;  // milliseconds
  ExitReason _exitReason = ExitReason::Unknown;
  PurchaseListener _purchases;
  Connection _iapFirstSeen;

  FIELDS(BaseState, _uiResources, _scroller, _uiCamera)
};

}  // namespace Corvane::World
