/*
 * Mirrors a tile's box around values saved before the first change. Each call places everything
 * from those saved values, so that flipping twice, or back, adds up no shifts.
 */
#include "game/screens/shop/tiles/IapPackBoxViewFlipper.h"

#include "engine/ui/RectTransform.h"

namespace Corvane::World {

void IapPackBoxViewFlipper::SetBoxFlipped(bool flipped) {
  if (!_savedOriginalValues) SaveOriginalValues();

  // With a _boxOffset of 20, flipping moves the effects by +20 and the box by -20; unflipped, the
  // shift is 0 and both return to their saved places.
  const Vector2 shift(flipped ? _boxOffset : 0, 0);
  _vfxRoot->SetAnchoredPosition(_originalVfxRootAnchoredPosition + shift);
  _boxRectTransform->SetLocalScale(_originalBoxScale * Vector3(flipped ? -1 : 1, 1, 1));
  _boxRectTransform->SetAnchoredPosition(_originalBoxAnchoredPosition - shift);

  for (int i = 0; i < _transformsToFlip.Count(); ++i) {
    const OriginalTransform place = flipped ? MoveToLeftEdge(_originalTransforms[i]) : _originalTransforms[i];
    const Ref<RectTransform> rect = _transformsToFlip[i];
    rect->SetPivot(place.Pivot);
    rect->SetAnchors(place.AnchorMin, place.AnchorMax);
    rect->SetAnchoredPosition(place.AnchoredPosition);
  }
}

void IapPackBoxViewFlipper::SaveOriginalValues() {
  _savedOriginalValues = true;
  _originalVfxRootAnchoredPosition = _vfxRoot->GetAnchoredPosition();
  _originalBoxAnchoredPosition = _boxRectTransform->GetAnchoredPosition();
  _originalBoxScale = _boxRectTransform->GetLocalScale();

  // Missing entries go first, since SetBoxFlipped pairs the two lists by index.
  _transformsToFlip.RemoveAll([](const Ref<RectTransform>& rect) { return !rect; });
  for (const Ref<RectTransform> rect : _transformsToFlip) {
    _originalTransforms.Add(
        {rect->GetAnchoredPosition(), rect->GetAnchorMin(), rect->GetAnchorMax(), rect->GetPivot()});
  }
}

IapPackBoxViewFlipper::OriginalTransform IapPackBoxViewFlipper::MoveToLeftEdge(
    const OriginalTransform& original) const {
  // Anchors and pivot go to x = 0, and the distance changes its sign: with an offset of 20, an x
  // of -30 becomes 30 - 20 = 10. The y values stay.
  return {.AnchoredPosition = {-original.AnchoredPosition.x - _boxOffset, original.AnchoredPosition.y},
          .AnchorMin = {0, original.AnchorMin.y},
          .AnchorMax = {0, original.AnchorMax.y},
          .Pivot = {0, original.Pivot.y}};
}

REGISTER(IapPackBoxViewFlipper)

}  // namespace Corvane::World
