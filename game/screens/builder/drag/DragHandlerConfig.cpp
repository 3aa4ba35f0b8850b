#include "game/screens/builder/drag/DragHandlerConfig.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "game/util/MiscUtils.h"

namespace Corvane::World {

float DragHandlerConfig::GetScreenPosition(Ref<RectTransform> edge) const {
  return _uiCamera->WorldToScreenPoint(edge->GetPosition()).x + MiscUtils::SafeAreaXOffset();
}

DraggableOptionSwitch DragHandlerConfig::GetSwitchAction(const DragInfo& dragInfo, Vector2 screenPosition) const {
  const float leftEdge = GetScreenPosition(_leftEdge);
  switch (dragInfo.GetDragState()) {
    case DragState::Ui:
      return screenPosition.x < leftEdge ? DraggableOptionSwitch::FromUiToWorld : DraggableOptionSwitch::None;
    case DragState::World:
      return screenPosition.x > leftEdge ? DraggableOptionSwitch::FromWorldToUi : DraggableOptionSwitch::None;
  }
  throw NotImplementedError();
}

float DragHandlerConfig::GetScaleFactor(Vector2 screenPosition) const {
  return _scaleCurve.Evaluate(
      1 - InverseLerp(GetScreenPosition(_leftEdge), GetScreenPosition(_rightEdge), screenPosition.x));
}

REGISTER(DragHandlerConfig)

}  // namespace Corvane::World
