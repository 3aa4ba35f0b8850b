/*
 * Keeps the right-hand limit of the world camera in step with the builder panel as it slides.
 * Events of the state and the panel count running transitions up and down. LateUpdate measures the
 * panel while that count is above zero, and once more after it has dropped to zero. The scroll
 * position saved when the first transition starts decides whether the camera is moved along with
 * the limit.
 */
#include "game/screens/builder/BuilderCameraMoverComponent.h"

#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/math/Math.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/presentation/BaseState.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/ScreenManager.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/builder/BuilderPanel.h"

namespace Corvane::World {

void BuilderCameraMoverComponent::Initialize(Ref<BaseState> state, Ref<BuilderPanel> builderPanel,
                                             Weak<GameplaySession> gameplaySession) {
  _builderPanel = builderPanel;
  _gameplaySession = std::move(gameplaySession);
  const auto call = [this](Event<>& event, void (BuilderCameraMoverComponent::*operation)()) {
    event.Add(this, operation).Keep();
  };
  call(state->WillBringToFront, &BuilderCameraMoverComponent::TransitionStarted);
  call(state->TransitionOutStarted, &BuilderCameraMoverComponent::TransitionStarted);
  call(builderPanel->OnTransitionStarted, &BuilderCameraMoverComponent::TransitionStarted);
  call(state->TransitionInCompleted, &BuilderCameraMoverComponent::TransitionEnded);
  call(builderPanel->OnTransitionEnded, &BuilderCameraMoverComponent::TransitionEnded);
  // An interrupted transition counts as ended. Otherwise the count would stay up and the panel
  // would be measured every frame.
  call(builderPanel->GetAnimatedStateManager()->OnTransitionInterrupted, &BuilderCameraMoverComponent::TransitionEnded);
  call(state->DidSendToBack, &BuilderCameraMoverComponent::OnSentToBack);
  PresentationSystem::Instance()
      ->GetScreenManager()
      ->OnScreenSizeChanged.Add(this, [this](int, int) { HandleScreenSizeChanged(); })
      .Keep();
}

void BuilderCameraMoverComponent::TransitionStarted() {
  // State and panel can move at the same time. Only the first start saves the position, as the
  // limit it is measured against shifts during the slide.
  if (_activePanelTransitionCount++ == 0) RememberScrollPosition();
  _needsPanelWidthCalculation = true;
}

void BuilderCameraMoverComponent::RememberScrollPosition() {
  const Ref<CameraDragComponent> camera = GetCameraDragComponent();
  // A share of the way, not a coordinate: with limits 0 and 50, a camera at 45 gives 0.9.
  _normalizedScrollPositionXWhenTransitionStarted =
      InverseLerp(camera->GetMinX(), camera->GetMaxX(), camera->GetScrollPositionX());
}

void BuilderCameraMoverComponent::TransitionEnded() {
  // An end can arrive without its start. A count below zero would make the next first start miss
  // its test for zero.
  _activePanelTransitionCount = std::max(0, _activePanelTransitionCount - 1);
  GetCameraDragComponent()->ScrollIfPointerIsOffscreen = !_builderPanel->GetAnimatedStateManager()->GetIsActive();
}

void BuilderCameraMoverComponent::OnSentToBack() {
  if (!IsPlaceOpen()) return;
  // Closes a transition that may still be open. It also sets the scrolling flag from the panel, so
  // the line that turns the flag on has to follow it.
  TransitionEnded();
  GetCameraDragComponent()->ScrollIfPointerIsOffscreen = true;
  GetCameraDragComponent()->SetClampMaxX(std::nullopt);
}

void BuilderCameraMoverComponent::HandleScreenSizeChanged() {
  // During a slide the position from its start stays in force; at rest, the present one is taken
  // for the new screen size.
  if (_activePanelTransitionCount == 0) RememberScrollPosition();
  _needsPanelWidthCalculation = true;
}

// While the panel slides, the limit follows it.
void BuilderCameraMoverComponent::LateUpdate() {
  if (!_needsPanelWidthCalculation || !IsPlaceOpen()) return;
  CalculatePanelWidth();
  // Decided after measuring, so the panel's final place is measured too.
  _needsPanelWidthCalculation = _activePanelTransitionCount > 0;
}

void BuilderCameraMoverComponent::CalculatePanelWidth() {
  const Vector2 left = GetScreenPoint(_builderPanelLeftEdgePoint);
  const Vector2 right = GetScreenPoint(_builderPanelRightEdgePoint);
  const Ref<Camera> world = _gameplaySession->GetWorldCamera();
  const float width = world->ScreenToWorldPoint(right).x - world->ScreenToWorldPoint(left).x;

  const Ref<CameraDragComponent> camera = GetCameraDragComponent();
  // The default limit, not the clamped one: otherwise the width would be added again on each frame
  // of the slide.
  const float end = camera->GetDefaultMaxX();
  camera->SetClampMaxX(end + width);
  camera->BuilderPanelLeftEdgeInScreenSpace = left.x;

  constexpr float closeToTheEnd = 0.8f;
  const float position = _normalizedScrollPositionXWhenTransitionStarted;
  // Only a camera in the last fifth of its way is carried along. With limits 0 and 50, a position
  // of 0.9 and a width of 10, it goes to 45 + 10 = 55.
  if (position > closeToTheEnd) camera->ScrollTo(Lerp(camera->GetMinX(), end, position) + width);
}

/// A panel that has slid out has no width.
Vector2 BuilderCameraMoverComponent::GetScreenPoint(Ref<RectTransform> point) const {
  // In a window 1000 wide, edges at 1000 and 1400 both become 999, so their distance is 0.
  const Vector2 screen = _uiCamera->WorldToScreenPoint(Vector2(point->GetPosition()));
  return {Clamp(screen.x, 0, Window::GetSize().x - 1), screen.y};
}

/// A link of the store or a refund leads away from the place while the builder is open.
bool BuilderCameraMoverComponent::IsPlaceOpen() const { return _gameplaySession && _gameplaySession->GetWorldCamera(); }

// Dereferences the session and its map unchecked, so the place must still be open; LateUpdate and
// OnSentToBack test that first.
Ref<CameraDragComponent> BuilderCameraMoverComponent::GetCameraDragComponent() const {
  return _gameplaySession->GetMap()->GetCameraDragComponent();
}

REGISTER(BuilderCameraMoverComponent)

}  // namespace Corvane::World
