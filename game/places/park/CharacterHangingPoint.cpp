#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

/// Keeps the left hand of whoever hangs on a surface at one point, however the body swings below it.
class CharacterHangingPoint : public PropTag {
  void LateUpdate() override {
    if (_hangingParent->GetChildren().IsEmpty()) return;
    const Ref<PropComponent> child = _hangingParent->GetChildren().First();
    const Ref<CharacterPropComponent> character = child->GetCharacterPropComponent();
    if (!character) return;

    const Vector2 gap = _hangingPoint->GetPosition() - character->GetLeftHandTransform()->GetPosition();
    child->GetTransform()->SetPosition(child->GetTransform()->GetPosition() + Vector3(gap, 0));
  }

  Ref<Transform> _hangingPoint;
  Ref<PropParent> _hangingParent;

  FIELDS(PropTag, _hangingPoint, _hangingParent)
};

REGISTER(CharacterHangingPoint)

}  // namespace Corvane::World
