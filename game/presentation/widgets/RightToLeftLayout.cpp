/*
 * Mirrors a tree of UI objects once, on creation, if the selected language needs it. The walk
 * starts below its own transform, which is not turned itself, and goes down child by child,
 * flipping placement and alignment. It works on the present values, so a second pass over the same
 * objects would flip them back.
 */
#include "game/presentation/widgets/RightToLeftLayout.h"

#include "engine/ui/Label.h"
#include "engine/ui/layout/StackLayout.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"

namespace Corvane::World {

void RightToLeftLayout::Created() {
  if (!Localizer::GetSelectedLanguage()->IsRightToLeftLanguage()) return;

  TurnRoundBelow(GetTransform());
  for (const auto arrow : _arrows) arrow->SetLocalScale(arrow->GetLocalScale() * Vector3(-1, 1, 1));
}

void RightToLeftLayout::TurnRoundBelow(Ref<Transform> transform) const {
  const List<Ref<Transform>> children = transform->GetChildren();
  if (const auto row = transform->GetComponent<HorizontalLayout>()) {
    const Padding padding = row->GetPadding();
    row->SetPadding({padding.z, padding.y, padding.x, padding.w});
    row->SetAlignment(Mirror(row->GetAlignment()));
    // Moving each child to the front in turn reverses the row: A, B, C becomes B, A, C and then C,
    // B, A.
    for (const auto child : children) child->SetAsFirstSibling();
  }
  for (const auto child : children) {
    if (_exceptions.Contains(child)) continue;
    if (const auto rect = child.As<RectTransform>()) TurnRound(rect);
    if (const auto label = child->GetComponent<Label>()) label->SetAlignment(Mirror(label->GetAlignment()));
    if (const auto list = child->GetComponent<RecyclingList>()) list->SetRunsFromRight(true);
    // A child with a layout of its own has been placed above, but its contents are left to that
    // component, or they would be flipped twice.
    if (!_wholes.Contains(child) && !child->GetComponent<RightToLeftLayout>()) TurnRoundBelow(child);
  }
}

void RightToLeftLayout::TurnRound(Ref<RectTransform> rect) {
  const Vector2 min = rect->GetAnchorMin();
  const Vector2 max = rect->GetAnchorMax();
  const Vector2 pivot = rect->GetPivot();
  const Vector2 position = rect->GetAnchoredPosition();
  // The anchors swap as well as flip, which keeps min below max: 0.1 to 0.4 becomes 0.6 to 0.9.
  rect->SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
  rect->SetPivot({1 - pivot.x, pivot.y});
  rect->SetAnchoredPosition({-position.x, position.y});
}

REGISTER(RightToLeftLayout)

}  // namespace Corvane::World
