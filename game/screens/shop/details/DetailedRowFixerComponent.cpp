/*
 * Sizes a picture's card from a target height, with one rule for cards that show counters and
 * another for bare pictures.
 */
#include "game/screens/shop/details/DetailedRowFixerComponent.h"

#include <algorithm>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"

namespace Corvane::World {

void DetailedRowFixerComponent::FixSizes(float targetHeight, float minWidth) {
  _imageTransform->SetSizeAlong(Axis::Vertical, targetHeight);
  RequireComponent<RectTransform>()->SetSize({GetWidth(targetHeight, minWidth), targetHeight});
  _backgroundTransform->SetAnchors({0, 0}, {1, 1});
  _backgroundTransform->SetOffsets({0, 0}, {0, 0});
}

float DetailedRowFixerComponent::GetWidth(float targetHeight, float minWidth) {
  constexpr float Margins = 50;
  // With counters the card may not be narrower than minWidth: a picture 200 wide and a minimum of
  // 300 give max(300, 250) = 300.
  if (_contentCountContainer->IsActive()) return std::max(minWidth, _imageTransform->GetSize().x + Margins);

  _backgroundImage->SetColor(GetBackgroundColor().WithAlpha(0));
  _imageTransform->SetSizeAlong(Axis::Vertical, targetHeight);
  const Vector2 picture = _creativeImage->GetSprite()->GetSize();
  // A bare picture keeps its proportions, and minWidth plays no part: 400 by 200 at height 300
  // gives 300 / 200 * 400 = 600.
  return targetHeight / picture.y * picture.x;
}

Color DetailedRowFixerComponent::GetBackgroundColor() const { return _backgroundImage->GetColor(); }

REGISTER(DetailedRowFixerComponent)

}  // namespace Corvane::World
