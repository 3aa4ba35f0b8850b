/*
 * Moves a preview's rectangle under a new parent and sets its scale and place there.
 */
#include "game/screens/actions/previews/IPropUiPreview.h"

#include "engine/ui/RectTransform.h"

namespace Corvane::World {

void IPropUiPreview::SetupForPreview(Ref<Transform> parent, Vector3 localScale, Vector3 anchoredPosition) {
  const Ref<RectTransform> rectangle = GetTransform().As<RectTransform>();
  rectangle->SetParent(parent);
  // Scale and position are relative to the parent, so they come after it.
  rectangle->SetLocalScale(localScale);
  rectangle->SetAnchoredPosition(Vector2(anchoredPosition));
}

REGISTER(IPropUiPreview)

}  // namespace Corvane::World
