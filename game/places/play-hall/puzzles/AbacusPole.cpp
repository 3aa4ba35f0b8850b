/*
 * Moves beads along the pole's local x axis. A press claims the finger, a drag places the bead it
 * began on and pushes the neighbours, and a release without a drag raises the tap event. The id of
 * the dragging finger tells the two apart, so OnPointerUp has to see it before OnLetGo clears it.
 */
#include "game/places/play-hall/puzzles/AbacusPole.h"

#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/audio/AudioEventHelper.h"

namespace Corvane::World {

void AbacusPole::Enabled() {
  _minPos = -_width / 2;
  _maxPos = _width / 2;
}

void AbacusPole::OnPointerDown(Shared<TouchEventData> touch) { _fingers.Claim(touch, GetGameplaySession()); }

void AbacusPole::OnDrag(Shared<TouchEventData> touch) {
  if (!_fingers.Has(touch)) return;
  if (std::exchange(_currentDragPointerId, touch->GetPointerId()) != touch->GetPointerId()) {
    _dragAudioEventHelper->PlayFromStart();
  }
  // The bead comes from the collider first touched, so a finger that slides across a neighbour
  // keeps its bead.
  MoveBead(GetBeadIdx(touch->GetInitialCollider2D()->GetTransform()),
           GetTransform()->InverseTransformPoint(touch->GetCurrentWorldPosition()).x);
}

void AbacusPole::OnPointerUp(Shared<TouchEventData> touch) {
  if (_currentDragPointerId != touch->GetPointerId()) _onTap.Raise();
}

void AbacusPole::OnLetGo(Shared<TouchEventData> touch) {
  if (_currentDragPointerId == touch->GetPointerId()) _currentDragPointerId.reset();
}

int AbacusPole::GetBeadIdx(Ref<Transform> bead) const {
  const int index = _beads.IndexOf(bead);
  if (index < 0) throw InvalidOperationError("The dragged bead game object is not linked to the list");
  return index;
}

void AbacusPole::MoveBead(int beadIdx, float localPos) {
  const auto toLeft = static_cast<float>(beadIdx), toRight = static_cast<float>(_beads.Count() - 1 - beadIdx);
  // Leaves room for the beads on either side: with four beads, a distance of 1 and a range of -5
  // to 5, bead 1 may go from -4 to 3.
  SetX(beadIdx, Clamp(localPos, _minPos + _minDistance * toLeft, _maxPos - _minDistance * toRight));

  // Each pushed bead may push the next. The loops stop at the first with enough room, which relies
  // on the list being in order from left to right.
  for (int i = beadIdx - 1; i >= 0 && GetX(i) > GetX(i + 1) - _minDistance; --i) SetX(i, GetX(i + 1) - _minDistance);
  for (int i = beadIdx + 1; i < _beads.Count() && GetX(i) < GetX(i - 1) + _minDistance; ++i) {
    SetX(i, GetX(i - 1) + _minDistance);
  }
}

void AbacusPole::SetX(int beadIdx, float x) {
  const Vector3 position = _beads[beadIdx]->GetLocalPosition();
  _beads[beadIdx]->SetLocalPosition({x, position.y, position.z});
}

REGISTER(AbacusPole)

}  // namespace Corvane::World
