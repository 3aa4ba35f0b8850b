#pragma once

#include <optional>

#include "engine/types/AuthoredEvent.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/touch/FingerClaim.h"
#include "game/Gameplay/touch/ITouchHandler.h"

namespace Corvane::World {

class AudioEventHelper;

/// A rod whose beads follow the finger and push one another. They are its children, each with a collider; where they
/// stand isn't saved.
class AbacusPole : public PropTag, public ITouchHandler {
 public:
  /// Throws InvalidOperationError for what is none of its beads.
  int GetBeadIdx(Ref<Transform> bead) const;
  /// As far as the others leave room.
  void MoveBead(int beadIdx, float localPos);

  bool IsSilentInBuilder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 protected:
  void Enabled() override;

 private:
  float GetX(int beadIdx) const { return _beads[beadIdx]->GetLocalPosition().x; }
  void SetX(int beadIdx, float x);
  void OnLetGo(Shared<TouchEventData> touch);

  float _width = 0;
  float _minDistance = 0;       // between the middles of two beads
  List<Ref<Transform>> _beads;  // from left to right
  Ref<AudioEventHelper> _dragAudioEventHelper;
  AuthoredEvent<> _onTap;  // of a bead that isn't moved

  float _minPos = 0;  // both local
  float _maxPos = 0;
  FingerClaim _fingers{this, &AbacusPole::OnLetGo};
  std::optional<int> _currentDragPointerId;

  FIELDS(PropTag, _width, _minDistance, _beads, _dragAudioEventHelper, _onTap)
};

}  // namespace Corvane::World
