#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

/// Spreads a blanket over its baby in a bed, in another pattern each time, and takes it away anywhere else.
class BabyBlanketComponent : public PropTag {
 public:
  /// The blanket's states for one way of lying.
  struct OrientationConfig : Record {
    ParentVisualType BedVisualType = ParentVisualType::Default;
    StatePair ShrunkBlanketStatePair;
    StatePair ExpandedBlanketStatePair;

    FIELDS(Record, BedVisualType, ShrunkBlanketStatePair, ExpandedBlanketStatePair)
  };

 private:
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &BabyBlanketComponent::HandleParentChanged));
  }

  void HandleParentChanged(Ref<PropParent> parent) {
    if (!parent) return;

    std::optional<StatePair> pair = FindExpandedPair(parent->GetVisualType());
    if (pair) _blanketSpriteRenderer->SetSprite(CollectionExtensions::RandomElement(_blanketSprites));
    if (!pair) pair = FindShrunkPair();
    if (!pair) return;

    // A baby that is being restored is covered without a move.
    const auto state = parent->GetProp()->HasLoadedChildren() ? pair->GetState() : pair->GetDefaultOrNormal();
    if (!_blanketStateMachine->IsCurrentState(state)) _blanketStateMachine->EnterState(state);
  }

  std::optional<StatePair> FindExpandedPair(ParentVisualType bed) const {
    for (const OrientationConfig& config : _orientationConfigs.Backwards()) {
      if (config.BedVisualType == bed) return config.ExpandedBlanketStatePair;
    }
    return {};
  }

  std::optional<StatePair> FindShrunkPair() const {
    const StatePair& current = _blanketStateMachine->GetCurrentStatePair();
    for (const OrientationConfig& config : _orientationConfigs.Backwards()) {
      if (config.ShrunkBlanketStatePair == current || config.ExpandedBlanketStatePair == current) {
        return config.ShrunkBlanketStatePair;
      }
    }
    return {};
  }

  List<Ref<Sprite>> _blanketSprites;
  Ref<SpriteRenderer> _blanketSpriteRenderer;
  Ref<StateMachineComponent> _blanketStateMachine;
  List<OrientationConfig> _orientationConfigs;

  FIELDS(PropTag, _blanketSprites, _blanketSpriteRenderer, _blanketStateMachine, _orientationConfigs)
};

REGISTER(BabyBlanketComponent::OrientationConfig)
REGISTER(BabyBlanketComponent)

}  // namespace Corvane::World
