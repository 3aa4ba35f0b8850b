#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// The bin for what is left on trays, with a pile of these beside it.
class FastFoodTrashcan : public PropTag {
 public:
  Ref<PropParent> TrashParent;
  Ref<PropParent> TrayParent;  // of the lowest tray

  FIELDS(PropTag, TrashParent, TrayParent)
};

/// A tray that is dropped on the bin empties itself into it, and goes onto the pile.
class FastFoodTray : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp>) override {
    const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
    UntilDespawn(movable->OnDragEnded.Add(this, &FastFoodTray::HandleDragEnded));
    UntilDespawn(movable->OnPropMoveEnded.Add(this, &FastFoodTray::HandlePropMoveEnded));
  }

 private:
  void HandleDragEnded() {
    _gravityRaycastSource->SetCondition(nullptr);
    const auto landing = GetProp()->GetGravityComponent()->GetPotentialPropParentAndPosition(nullptr, Mover::Finger);
    if (!landing || !TryGetParentFastFoodTrashcan(landing->Surface->GetProp(), _fastFoodTrashcan)) return;

    EmptyTrayToTrashRecursively(GetProp(), _fastFoodTrashcan);
    // The finger now drops the tray, which must not fall into the bin.
    _gravityRaycastSource->SetCondition(_alwaysFalseCondition);
  }

  /// That drop has taken the tray off the pile again.
  void HandlePropMoveEnded() {
    if (!_fastFoodTrashcan) return;
    MoveTrayToTopOfTrayStack(_fastFoodTrashcan);
    _fastFoodTrashcan = nullptr;
  }

  void EmptyTrayToTrashRecursively(Ref<PropComponent> prop, Ref<FastFoodTrashcan> trashcan) {
    for (Ref<PropComponent> child : prop->GetChildren().Backwards()) EmptyTrayToTrashRecursively(child, trashcan);

    if (const auto tray = prop->GetTag<FastFoodTray>()) return tray->MoveTrayToTopOfTrayStack(trashcan);
    trashcan->TrashParent->ForceAddChild(prop, trashcan->TrashParent->GetTransform()->GetPosition(), /*animate=*/true);
  }

  void MoveTrayToTopOfTrayStack(Ref<FastFoodTrashcan> trashcan) {
    Ref<FastFoodTray> topTray;
    const bool isPile = TryFindLastStackedTray(trashcan->GetProp(), topTray);
    if (topTray == this) return;

    const Ref<PropParent> place = isPile ? topTray->_trayStackingParent : trashcan->TrayParent;
    place->ForceAddChild(GetProp(), place->GetTransform()->GetPosition(), /*animate=*/true);
  }

  /// The pile beside the bin belongs to it.
  bool TryGetParentFastFoodTrashcan(Ref<PropComponent> prop, Ref<FastFoodTrashcan>& trashcan) const {
    while (prop && prop->GetPropCatalogEntry() != _fastFoodTrashcanEntry) prop = prop->GetParentProp();
    trashcan = prop ? prop->GetTag<FastFoodTrashcan>() : nullptr;
    return trashcan != nullptr;
  }

  static bool TryFindLastStackedTray(Ref<PropComponent> prop, Ref<FastFoodTray>& tray) {
    tray = FindDeepestTrayRecursive(prop, 0).first;
    return tray != nullptr;
  }

  /// With its depth. Of several, the first.
  static std::pair<Ref<FastFoodTray>, int> FindDeepestTrayRecursive(Ref<PropComponent> currentProp, int currentDepth) {
    const auto tray = currentProp->GetTag<FastFoodTray>();
    std::pair<Ref<FastFoodTray>, int> deepest(tray, tray ? currentDepth : -1);
    for (Ref<PropComponent> child : currentProp->GetChildren()) {
      const auto below = FindDeepestTrayRecursive(child, currentDepth + 1);
      if (below.first && below.second > deepest.second) deepest = below;
    }
    return deepest;
  }

  Ref<PropParent> FoodParent;
  Ref<RaycastSource> _gravityRaycastSource;
  Ref<PropCatalogEntry> _fastFoodTrashcanEntry;
  Ref<PropParent> _trayStackingParent;

  Shared<AlwaysFalseCondition> _alwaysFalseCondition = MakeShared<AlwaysFalseCondition>();
  Ref<FastFoodTrashcan> _fastFoodTrashcan;  // while the tray is being dropped on it

  FIELDS(PropTag, FoodParent, _gravityRaycastSource, _fastFoodTrashcanEntry, _trayStackingParent)
};

REGISTER(FastFoodTrashcan)
REGISTER(FastFoodTray)

}  // namespace Corvane::World
