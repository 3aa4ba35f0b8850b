#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Camera;
class RectTransform;
}  // namespace Engine

namespace Corvane::World {

class BaseState;
class BuilderPanel;
class CameraDragComponent;
class GameplaySession;

/// Lets the camera scroll on by the width of the panel, so that the right end of the place can be seen beside it.
class BuilderCameraMoverComponent : public Component {
 public:
  void Initialize(Ref<BaseState> state, Ref<BuilderPanel> builderPanel, Weak<GameplaySession> gameplaySession);

 protected:
  void LateUpdate() override;

 private:
  void TransitionStarted();
  void RememberScrollPosition();
  void TransitionEnded();
  void OnSentToBack();
  void HandleScreenSizeChanged();
  void CalculatePanelWidth();
  Vector2 GetScreenPoint(Ref<RectTransform> point) const;
  bool IsPlaceOpen() const;
  Ref<CameraDragComponent> GetCameraDragComponent() const;

  Ref<Camera> _uiCamera;
  Ref<RectTransform> _builderPanelLeftEdgePoint;  // these two move with the panel
  Ref<RectTransform> _builderPanelRightEdgePoint;

  Ref<BuilderPanel> _builderPanel;
  Weak<GameplaySession> _gameplaySession;
  int _activePanelTransitionCount = 0;
  float _normalizedScrollPositionXWhenTransitionStarted = 0;  // of the camera's way
  bool _needsPanelWidthCalculation = false;

  FIELDS(Component, _uiCamera, _builderPanelLeftEdgePoint, _builderPanelRightEdgePoint)
};

}  // namespace Corvane::World
