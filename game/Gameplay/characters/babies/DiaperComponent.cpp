#include "game/Gameplay/characters/babies/DiaperComponent.h"

#include "game/Gameplay/characters/wardrobe/EquipWardrobeItemComponent.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/covers/RandomChanceMudMachineVfxApplicatorComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

void DiaperComponent::SetStinky(bool isStinky, bool animate) {
  ApplyStinkyToStateMachine(isStinky, animate, /*force=*/false);
  _isStinky = isStinky;
}

void DiaperComponent::ApplyStinkyToStateMachine(bool isStinky, bool animate, bool force) {
  const StatePair& pair = isStinky ? _stinkyStatePair : _cleanStatePair;
  const Ref<StateComponent> state = pair.GetState(animate) ? pair.GetState(animate) : pair.GetState(!animate);
  _stinkStateMachine->EnterStateSafe(state, /*preventReenteringCurrentState=*/!force);
}

void DiaperComponent::OnPropInitialized(Shared<SavedProp> savedProp) {
  SetStinky(savedProp && savedProp->Diaper && savedProp->Diaper->IsStinky, /*animate=*/false);
}

void DiaperComponent::OnSave(Shared<SavedProp> savedProp) { savedProp->Diaper = MakeShared<SavedDiaperTag>(_isStinky); }

void DiaperComponent::Enabled() {
  if (_isStinky) ApplyStinkyToStateMachine(true, /*animate=*/false, /*force=*/true);
}

/// Cleans all nappies on one surface, when content tells it to.
class DiaperCleanerComponent : public Component {
 public:
  void Clean() {
    for (Ref<PropComponent> child : _propParent->GetChildren().Backwards()) {
      if (const auto diaper = child->GetTag<DiaperComponent>()) diaper->SetStinky(false, /*animate=*/false);
    }
  }

 private:
  Ref<PropParent> _propParent;

  FIELDS(Component, _propParent)
};

class BlockStinkyDiaperCondition : public ThisOtherPropInteractionCondition {
  bool CanInvoke(Ref<PropComponent> prop) const override {
    const auto diaper = prop->GetTag<DiaperComponent>();
    return !diaper || !diaper->IsStinky();
  }

  FIELDS(ThisOtherPropInteractionCondition)
};

/// When a stinky baby loses a garment, the stink goes with a nappy: that garment, or one that comes along with it.
class BabyClothingFoldedPropSpawnStrategy : public FoldedPropSpawnStrategy {
  using Option = Ref<ICharacterSkinPartOption>;
  using Objects = List<Ref<SceneObject>>;

  void SpawnAsFoldedPropObjects(Ref<SceneObject> spawner, Option option, Vector3 position, Objects spawnedObjects,
                                bool fallToSurface) const override {
    const auto spawn = [&](Shared<FoldedPropSpawnStrategy> strategy, Option garment) {
      const Objects spawned = SpawnUsingNestedOrDefaultStrategy(strategy, spawner, garment, position, fallToSurface);
      if (spawnedObjects) spawnedObjects.AddRange(spawned);
      return spawned;
    };

    const Ref<PropComponent> baby = spawner->RequireComponent<PropComponent>();
    const auto wardrobe = baby->GetTag<EquipWardrobeItemComponent>();
    const auto stink = wardrobe ? wardrobe->GetStinkyVfxApplicatorComponent() : nullptr;
    Ref<DiaperComponent> diaper = FindDiaper(spawn(_nestedSpawnStrategy, option));
    if (!stink || !stink->GetHasVfxApplied()) return;

    if (!diaper) {
      const auto diapers = CatalogIndex::Instance()->GetCharacterCustomization().GetDiaperOptionCatalog();
      const auto other = CollectionExtensions::RandomElement(diapers->GetEntries()).As<CharacterSkinPartOption>();
      diaper = FindDiaper(spawn(GetNestedSpawnStrategy(other), other));
    }
    if (diaper) diaper->SetStinky(true, /*animate=*/true);
    stink->ClearVfx();
  }

  static Objects SpawnUsingNestedOrDefaultStrategy(Shared<FoldedPropSpawnStrategy> strategy, Ref<SceneObject> spawner,
                                                   Option option, Vector3 position, bool fallToSurface) {
    Objects spawned;
    if (strategy) {
      strategy->SpawnAsFoldedPropObjects(spawner, option, position, spawned, fallToSurface);
    } else {
      spawned.Add(FoldedClothingPropSpawnUtils::SpawnAsFoldedPropUsingDefaultStrategy(
                      spawner->RequireComponent<PropComponent>(), option, position, fallToSurface)
                      ->GetOwner());
    }
    return spawned;
  }

  static Shared<FoldedPropSpawnStrategy> GetNestedSpawnStrategy(Ref<CharacterSkinPartOption> option) {
    const auto strategy = option->GetFoldedPropSpawnStrategy().As<BabyClothingFoldedPropSpawnStrategy>();
    return strategy ? strategy->_nestedSpawnStrategy : nullptr;
  }

  static Ref<DiaperComponent> FindDiaper(const Objects& objects) {
    for (const Ref<SceneObject>& object : objects) {
      const auto prop = object->GetComponent<PropComponent>();
      if (const auto diaper = prop ? prop->GetTag<DiaperComponent>() : nullptr) return diaper;
    }
    return nullptr;
  }

  Shared<FoldedPropSpawnStrategy> _nestedSpawnStrategy;  // none: the usual way

  FIELDS(FoldedPropSpawnStrategy, _nestedSpawnStrategy)
};

REGISTER(DiaperComponent, &DiaperComponent::SetStinky)
REGISTER(DiaperCleanerComponent, &DiaperCleanerComponent::Clean)
REGISTER(BlockStinkyDiaperCondition)
REGISTER(BabyClothingFoldedPropSpawnStrategy)

}  // namespace Corvane::World
