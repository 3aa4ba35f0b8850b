#include "game/places/train/PassingLandComponent.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace Corvane::World {

void PassingLandComponent::SetSpeed(float speed) {
  _speed = speed;
  GetOwner()->SetActive(speed > 0);
}

void PassingLandComponent::Update() {
  const float way = _speed * _pace * Clock::GetDeltaTime();
  for (int i = 0; i < GetTransform()->GetChildCount(); ++i) {
    const Ref<Transform> child = GetTransform()->GetChild(i);
    Vector3 position = child->GetLocalPosition();
    position.x -= way;
    if (position.x < 0) position.x += _length;
    child->SetLocalPosition(position);
  }
}

REGISTER(PassingLandComponent, &PassingLandComponent::SetSpeed)

}  // namespace Corvane::World
