#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class BaseState;
struct IapOfferData;

/// What a screen that sells has as a member: it starts when the screen comes to the front, and stops by itself when the
/// screen leaves it. What the store reports while nobody listens waits for the next who does.
class PurchaseListener {
 public:
  struct Answers {
    /// Packs, prices, the network or what is owned have changed.
    std::function<void()> Refresh;
    /// After a pack was rewarded; with no offer, after earlier purchases were restored. Without it, purchases wait.
    std::function<void(const Shared<IapOfferData>& offer)> Confirm;
    std::function<void()> ConfirmSubscription;
  };

  /// Answers at once for what has been waiting, which may send the screen to the back.
  void Start(Ref<BaseState> screen, const Answers& answers);
  /// Earlier than by itself, for a screen that a parent leaves for another one of theirs.
  void Stop(bool exitParentalMode = true);
  bool IsListening() const { return _sentToBack.IsConnected(); }

 private:
  Connection _sentToBack;
  Connection _exited;
};

}  // namespace Corvane::World
