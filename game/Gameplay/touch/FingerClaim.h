#pragma once

#include <functional>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Gameplay/touch/TouchEventData.h"

namespace Corvane::World {

class GameplaySession;

/// The fingers that pull at a component: the camera doesn't move with them. A member of the component:
///
///   FingerClaim _fingers{this, &Lever::OnLetGo};         // the function may be left out
///
///   _fingers.Claim(touch, GetGameplaySession());         // in OnPointerDown
///   if (_fingers.Has(touch)) PullTo(touch->GetCurrentWorldPosition());  // in OnDrag
///
/// It lets go of a finger by itself: when that has lifted, after OnPointerUp, and when the component is disabled or
/// its prop despawns. OnLetGo hears of each finger's end once, whichever it was.
class FingerClaim {
 public:
  template <class Owner>
  explicit FingerClaim(Owner* owner, void (Owner::*onLetGo)(Shared<TouchEventData>) = nullptr) : _owner(owner) {
    if (onLetGo) _onLetGo = [owner, onLetGo](Shared<TouchEventData> touch) { (owner->*onLetGo)(touch); };
  }

  /// Harmless for one that it has, which may come again through a second collider.
  void Claim(Shared<TouchEventData> touch, Shared<GameplaySession> session);
  bool Has(Shared<TouchEventData> touch) const { return Has(touch->GetPointerId()); }
  bool Has(int pointerId) const;
  bool IsEmpty() const { return _touches.IsEmpty(); }
  /// Before its time. Harmless for one that it doesn't have.
  void LetGo(int pointerId);
  void LetGoOfAll();

 private:
  void Listen();

  Ref<Component> _owner;
  std::function<void(Shared<TouchEventData>)> _onLetGo;
  Shared<GameplaySession> _session;
  List<Shared<TouchEventData>> _touches;
  // While it has a finger.
  Connection _lifted;
  Connection _disabled;
  Connection _despawned;
};

}  // namespace Corvane::World
