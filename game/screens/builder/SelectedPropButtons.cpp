/*
 * Keeps the delete and mirror buttons beside the selected prop. Select stores the prop, and
 * LateUpdate asks in each frame whether it is still there and nothing is being dragged, then shows
 * and places the buttons or hides them. The place goes from the world through the screen into the
 * UI's space, where it is corrected for the safe area, the exit button and the panel, in that
 * order.
 */
#include "game/screens/builder/SelectedPropButtons.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/props/CanBeHadAgain.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

// Touching a prop that can't be deleted also drops the earlier selection, and with it both
// buttons.
void SelectedPropButtons::Select(Ref<PropComponent> prop) { _prop = CanBeDeleted(prop) ? prop : nullptr; }

Ref<PropComponent> SelectedPropButtons::GetProp() const { return _prop && !_prop->IsDespawning() ? _prop : nullptr; }

bool SelectedPropButtons::CanBeDeleted(Ref<PropComponent> prop) {
  if (!prop || prop->IsDespawning() || prop->GetMapComponent() || prop->GetCharacterTrayComponent()) return false;
  if (!CanBeHadAgain(prop)) return false;
  return !prop->GetMovableComponent() || prop->GetMovableComponent()->GetMovableBy() != UserType(0);
}

void SelectedPropButtons::LateUpdate() {
  const Ref<PropComponent> prop = GetProp();
  const bool show = prop && prop->GetGameplaySession()->GetActiveDrags().IsEmpty();
  _deleteButton->GetOwner()->SetActive(show);
  // Without a prop show is false, so the prop isn't asked here.
  _mirrorButton->SetActive(show && !prop->IsMirroringDisabled());
  if (show) MoveBeside(prop);
}

/// Never out of the safe area, nor under the way out. Nor do they hide behind the panel while the prop's middle is
/// seen.
void SelectedPropButtons::MoveBeside(Ref<PropComponent> prop) const {
  const Ref<Camera> camera = prop->GetGameplaySession()->GetWorldCamera();
  const auto toUi = [&](Vector2 world) { return _uiCamera->ScreenToWorldPoint(camera->WorldToScreenPoint(world)); };
  Vector2 place = toUi(GetWorldPosition(prop));

  const Vector2 size = _deleteButton->GetSize() * Vector2(_deleteButton->GetWorldScale());
  const auto corners = _safeArea->GetWorldCorners();
  const auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vector3::y);
  // Half the button's height is kept free at either end: in a safe area from 0 to 10, a button 2
  // high stays between 1 and 9.
  place.y = Clamp(place.y, lowest.y + size.y / 2, highest.y - size.y / 2);

  const Vector2 exit = _exitButton->GetPosition();
  const float besideExit = exit.x + 1.8f * size.x;
  // Applies only near the exit's corner. With the exit at (1, 9) and a button of size 1, a place
  // at (0.5, 8.5) moves to x = 2.8.
  if (place.y > exit.y - size.y && place.x > exit.x - size.x) place.x = std::max(place.x, besideExit);

  const float panel = _panelEdge->GetPosition().x;
  const float besidePanel = panel - 2 * size.x;  // room for the second one, and for the button that hides the panel
  // Judged by the prop's own position and not by the buttons'. With the panel at 10 and a size of
  // 1, a prop at 9.5 holds them at 8 or less, while one at 10.5 lets them go under the panel.
  if (toUi(prop->GetTransform()->GetPosition()).x < panel) place.x = std::min(place.x, besidePanel);
  GetTransform()->SetPosition(Vector3(place, GetTransform()->GetPosition().z));
}

Vector2 SelectedPropButtons::GetWorldPosition(Ref<PropComponent> prop) {
  constexpr float tinySize = 7;  // width and height squared
  const Vector2 size = prop->GetOrderableComponent()->GetSize();
  // A prop of 2 by 1.5 gives 6.25 and gets the larger gap, one of 2 by 2 gives 8 and gets the
  // smaller.
  const float above = glm::dot(size, size) < tinySize ? 0.7f : 0.2f;
  const Ref<PropCatalogEntry> entry = prop->GetPropCatalogEntry();
  return Vector2(prop->GetTransform()->GetPosition() + entry->GetDeleteButtonPosition() +
                 entry->GetDeleteButtonOffset()) +
         Vector2(0, above);
}

REGISTER(SelectedPropButtons)

}  // namespace Corvane::World
