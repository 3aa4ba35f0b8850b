#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

/// Base of the tags that a finger pulls at without carrying their prop. Each finger begins once, when it moves or has
/// been held still, and ends once: when it lifts, also after a mere tap, or when the tag is disabled or despawned.
class DraggableComponent : public PropTag, public ITouchHandler {
 public:
  /// By any finger.
  bool IsDragActive() const;
  void TryHandleBeginDrag(Shared<TouchEventData> touch);

  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  virtual void HandlePointerDown(Shared<TouchEventData> /*touch*/) {}
  virtual void HandleBeginDrag(Shared<TouchEventData> touch) = 0;
  /// The first one comes before the begin.
  virtual void HandleDrag(Shared<TouchEventData> /*touch*/) {}
  virtual void HandleEndDrag(Shared<TouchEventData> /*touch*/) {}
  virtual void OnUpdate() {}

  /// What the finger has pulled out of this prop hears of it until it lifts.
  void HandOn(Shared<TouchEventData> touch, Ref<MovableComponent> pulledOut);

  void OnDespawn() override { EndAllGestures(); }
  void Disabled() override { EndAllGestures(); }
  void Update() override;

 private:
  struct Gesture {
    Shared<TouchEventData> Touch;
    float SecondsHeld = 0;
    bool HasBegun = false;
    Ref<MovableComponent> PulledOut;
  };

  Shared<Gesture> FindGesture(Shared<TouchEventData> touch) const;
  static Ref<MovableComponent> FindPulledOut(const Gesture& gesture);
  void EndAllGestures();

  List<Shared<Gesture>> _gestures;

  FIELDS(PropTag)
};

}  // namespace Corvane::World
