#include "game/screens/builder/drag/DragHandlerConfig.h"

#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/shell/presentation/ScreenManager.h"
#include "game/shell/startup/PresentationSystem.h"
#include "game/shell/util/MiscUtils.h"

namespace Corvane::World {

void DragHandlerConfig::Enabled() {
  const Ref<ScreenManager> screens = PresentationSystem::Instance()->GetScreenManager();
  _connections.push_back(screens->OnScreenSizeChanged.Add(this, [this](int, int) { UpdatePositions(); }));
  _connections.push_back(_builderPanel->OnTransitionStarted.Add(this, &DragHandlerConfig::UpdatePositions));
  _connections.push_back(_builderPanel->OnTransitionEnded.Add(this, &DragHandlerConfig::UpdatePositions));
}

void DragHandlerConfig::UpdatePositions() {
  const auto screenX = [this](Ref<RectTransform> edge) {
    return _uiCamera->WorldToScreenPoint(edge->GetPosition()).x + MiscUtils::SafeAreaXOffset();
  };
  _leftEdgeScreenPosition = screenX(_leftEdge);
  _rightEdgeScreenPosition = screenX(_rightEdge);
}

DraggableOptionSwitch DragHandlerConfig::GetSwitchAction(const DragInfo& dragInfo, Vector2 screenPosition) const {
  switch (dragInfo.GetDragState()) {
    case DragState::Ui:
      return screenPosition.x < _leftEdgeScreenPosition ? DraggableOptionSwitch::FromUiToWorld
                                                        : DraggableOptionSwitch::None;
    case DragState::World:
      return screenPosition.x > _leftEdgeScreenPosition ? DraggableOptionSwitch::FromWorldToUi
                                                        : DraggableOptionSwitch::None;
  }
  throw NotImplementedError();
}

float DragHandlerConfig::GetScaleFactor(Vector2 screenPosition) const {
  return _scaleCurve.Evaluate(1 - InverseLerp(_leftEdgeScreenPosition, _rightEdgeScreenPosition, screenPosition.x));
}

REGISTER(DragHandlerConfig, &DragHandlerConfig::UpdatePositions)

}  // namespace Corvane::World
