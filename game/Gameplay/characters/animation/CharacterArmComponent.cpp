#include "engine/graphics/Renderer.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/CharacterHandHoldComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"

namespace Corvane::World {

/// On a shoulder. A hanging arm lies below scarf, collar and hair; one that is raised or crosses the body comes before
/// them, and its hand closes over what it holds. The near arm lies round a pet.
class CharacterArmComponent : public Component {
  void Created() override {
    _restingDepth = _pictures->GetLocalPosition().z;
    _character = GetComponentInParent<CharacterPropComponent>();
    if (!_character) return;
    _sorted = _character->RequireComponent<OrderableComponent>()->OnAfterSortOrderSet.Add(
        this, &CharacterArmComponent::CloseHand);
  }

  void LateUpdate() override {
    constexpr float crossing = -14;  // degrees away from the body
    constexpr float beforeTheHead = -0.5f;
    const Vector3 along = GetTransform()->GetLocalRotation() * Vector3(0, -1, 0);
    const float turn = glm::degrees(std::atan2(_side == CharacterHand::Left ? -along.x : along.x, -along.y));

    Vector3 position = _pictures->GetLocalPosition();
    const float depth = turn > _raisedTurn || turn < crossing ? beforeTheHead : _restingDepth;
    if (std::exchange(position.z, depth) != depth) _pictures->SetLocalPosition(position);
  }

  // Each pass first gives the hand the order of the body again.
  void CloseHand() {
    const bool hugs = _character->GetPropInArms() != nullptr;
    if (hugs && _side == CharacterHand::Left)
      return PutBeforeAllThatIsHeld(_pictures->GetComponentsInChildren<Renderer>());

    Ref<PropComponent> left, right;
    _character->GetPropsHeldByCharacter(left, right);
    if (hugs || (_side == CharacterHand::Left ? left : right)) PutBeforeAllThatIsHeld(_handPictures);
  }

  void PutBeforeAllThatIsHeld(const List<Ref<Renderer>>& pictures) const {
    const int order = _character->GetProp()->GetOrderableComponent()->GetLastSortingOrder();
    for (Ref<Renderer> picture : pictures) picture->SetSortingOrder(order);
  }

  CharacterHand _side = CharacterHand::Left;
  float _raisedTurn = 180;  // degrees. A long arm clears the hair, and is better left behind it
  Ref<Transform> _pictures;
  List<Ref<Renderer>> _handPictures;

  float _restingDepth = 0;
  Ref<CharacterPropComponent> _character;  // none on a mannequin
  Connection _sorted;

  FIELDS(Component, _side, _raisedTurn, _pictures, _handPictures)
};

REGISTER(CharacterArmComponent)

}  // namespace Corvane::World
