/*
 * Ties a screen to the purchase and subscription managers while it is in front. Start connects to
 * the screen's leaving first, because subscribing may answer at once and send it away; Stop then
 * runs inside Start, and the second subscription is skipped.
 */
#include "game/screens/shop/PurchaseListener.h"

#include "engine/core/WhileAlive.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/GameSubscriptionManager.h"
#include "game/presentation/BaseState.h"

namespace Corvane::World {

void PurchaseListener::Start(Ref<BaseState> screen, const Answers& answers) {
  // An empty answer stays empty instead of being wrapped, so the manager can still tell that there
  // is none.
  const auto guard = [&]<class Answer>(const Answer& answer) {
    return answer ? Answer(WhileAlive(screen.Get(), answer)) : nullptr;
  };

  // Before it asks for what has been waiting.
  _sentToBack = screen->TransitionOutStarted.Add(this, [this] { Stop(); });
  _exited = screen->StateExit.Add(this, [this] { Stop(); });
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  managers->GetGamePurchaseManager()->SubscribeToUiActions(guard(answers.Refresh), guard(answers.Confirm));
  if (IsListening()) managers->GetGameSubscriptionManager()->SubscribeToPopupAction(guard(answers.ConfirmSubscription));
}

void PurchaseListener::Stop(bool exitParentalMode) {
  // Either event may come first, and the other then finds nothing left to undo.
  if (!IsListening()) return;

  _sentToBack.Disconnect();
  _exited.Disconnect();
  ManagerSystem::Instance()->GetGamePurchaseManager()->UnsubscribeFromUiActions(exitParentalMode);
  ManagerSystem::Instance()->GetGameSubscriptionManager()->UnsubscribeFromPopupAction();
}

}  // namespace Corvane::World
