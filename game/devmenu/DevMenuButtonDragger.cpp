/*
 * Lets a finger move the button and brings it back to its place at the next start. Both ways go
 * through MoveButtonToScreenPosition, which stores the screen position as it was given and limits
 * only where the button is shown.
 */
#include "game/devmenu/DevMenuButtonDragger.h"

#include "engine/device/EnginePreferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/PointerEvents.h"

namespace Corvane::World {

void DevMenuButtonDragger::Started() {
  // -1 is what comes back when nothing was stored; then the button stays where the scene put it.
  const Vector2 last{EnginePreferences::GetFloat(KeyPosX, -1), EnginePreferences::GetFloat(KeyPosY, -1)};
  if (last.x >= 0 && last.y >= 0) MoveButtonToScreenPosition(last);
}

void DevMenuButtonDragger::OnDrag(const PointerEvent& event) { MoveButtonToScreenPosition(event.Position); }

void DevMenuButtonDragger::OnEndDrag(const PointerEvent&) { EnginePreferences::Save(); }

void DevMenuButtonDragger::MoveButtonToScreenPosition(Vector2 position) {
  EnginePreferences::SetFloat(KeyPosX, position.x);
  EnginePreferences::SetFloat(KeyPosY, position.y);

  const Ref<Camera> camera = GetComponentInParent<Canvas>()->GetCamera();
  const Vector2 finger = ScreenToLocalPoint(_safeArea, position, camera) - _safeArea->GetRect().GetMin();
  const Vector2 room = _safeArea->GetSize() - GetRect().GetSize();
  // The button's middle goes under the finger. In an area 1000 wide, a button 100 wide and a
  // finger at 980 give 930, which is limited to 900. The inner max keeps the upper limit from
  // falling below 0 when the button is larger than the area.
  GetRectTransform()->SetAnchoredPosition(
      glm::clamp(finger - GetRect().GetSize() * 0.5f, Vector2(0), glm::max(room, Vector2(0))));
}

REGISTER(DevMenuButtonDragger)

}  // namespace Corvane::World
