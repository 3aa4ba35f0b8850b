/*
 * Once its prop is set up, widens the orthographic camera's view to a minimum width, then sets the
 * camera's height from the resulting size, which is why the size has to come first.
 */
#include "game/Gameplay/camera/ForceMinCameraWidthComponent.h"

#include "engine/graphics/Camera.h"
#include "game/Gameplay/session/GameplaySession.h"

namespace Corvane::World {

void ForceMinCameraWidthComponent::AdjustWorldCameraOrthographicSize() {
  const Ref<Camera> camera = GetGameplaySession()->GetWorldCamera();
  // The size is half the view's height: 20 units at an aspect of 1.25 need 8, and a larger size
  // stays.
  camera->SetOrthographicSize(std::max(camera->GetOrthographicSize(), _minCameraWidth / (2 * camera->GetAspect())));
}

void ForceMinCameraWidthComponent::MoveUpToBottomYPos() {
  const Ref<Camera> camera = GetGameplaySession()->GetWorldCamera();
  Vector3 position = camera->GetTransform()->GetPosition();
  position.y = _bottomYPos + camera->GetOrthographicSize();
  camera->GetTransform()->SetPosition(position);
}

void ForceMinCameraWidthComponent::OnInit(Shared<SavedProp>) {
  AdjustWorldCameraOrthographicSize();
  MoveUpToBottomYPos();
}

REGISTER(ForceMinCameraWidthComponent)

}  // namespace Corvane::World
