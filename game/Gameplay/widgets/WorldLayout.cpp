/*
 * Stacks elements of different sizes in a column that is centred in a box, with y falling from 0
 * at the top edge.
 */
#include "game/Gameplay/widgets/WorldLayout.h"

#include <algorithm>

namespace Corvane::World {

void WorldVerticalLayoutGroup::DoLayout() {
  const auto elements = GetComponentsInChildren<IWorldLayoutElement>(Inactive::Include);
  const std::vector<Vector2> positions = CalculatePositions(elements);
  for (int i = 0; i < elements.Count(); ++i) {
    elements[i].As<Component>()->GetTransform()->SetLocalPosition({positions[i], 0});
  }
}

std::vector<Vector2> WorldVerticalLayoutGroup::CalculatePositions(
    const List<Ref<IWorldLayoutElement>>& elements) const {
  float total = _spacing * (elements.Count() - 1);
  for (Ref<IWorldLayoutElement> element : elements) total += element->GetHeight();

  std::vector<Vector2> positions;
  // Half of the spare height goes above the stack. In a box 10 high, heights 2 and 3 with spacing
  // 1 total 6, so they start at -2 and -5 and end at -8. A stack taller than the box sticks out
  // equally at both ends.
  float y = (total - _height) / 2;
  for (Ref<IWorldLayoutElement> element : elements) {
    positions.emplace_back((_width - element->GetWidth()) / 2, y);
    y -= element->GetHeight() + _spacing;
  }
  return positions;
}

REGISTER(WorldLayoutElement)
REGISTER(WorldVerticalLayoutGroup, &WorldVerticalLayoutGroup::DoLayout)

}  // namespace Corvane::World
