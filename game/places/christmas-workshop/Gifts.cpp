/*
 * Wraps props into a chosen gift box, and separately shows pairs of wished-for toys. On the
 * packing table, the buttons change one index that decides both the preview and the box that is
 * spawned. Wrapping collects the loose props from the surface and passes them to the new box. The
 * wish display picks two different toys at random whenever a timed spawn is reported.
 */
#include "engine/math/Random.h"
#include "game/Gameplay/looks/ThumbnailDataDisplay.h"
#include "game/Gameplay/packaging/PackingComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/spawners/TimedSpawnerComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// A table that wraps all that lies on it into one gift.
class ChristmasPackagingStationComponent : public PropTag {
 public:
  /// Both lead round the list of boxes: Previous forwards, Next back.
  void HandlePreviousGiftBoxButtonPressed() { SelectGiftBox(_selectedGiftBoxIndex + 1); }
  void HandleNextGiftBoxButtonPressed() { SelectGiftBox(_selectedGiftBoxIndex - 1); }

  void HandleWrapButtonPressed() {
    List<Ref<PropComponent>> props;
    for (Ref<PropComponent> prop : _packingSurface->GetChildren().Backwards()) {
      // Boxes that can pack things themselves stay out, so a finished gift on the table isn't
      // wrapped again.
      if (!prop->HasTag<PackingComponent>()) props.Add(prop);
    }
    // Checked before spawning, so an empty table gives no empty box.
    if (props.IsEmpty()) return;

    const Ref<PropComponent> box =
        GetPropLifeTimeUtils()->Spawn(_giftBoxPropCatalogEntries[_selectedGiftBoxIndex], /*animated=*/true);
    box->GetTag<PackingComponent>()->PackageOn(_packingSurface, props, /*playAnimation=*/true);
  }

 protected:
  // Starts with the first box, so the preview is filled before a button is pressed.
  void OnInit(Shared<SavedProp>) override { SelectGiftBox(0); }

 private:
  void SelectGiftBox(int index) {
    const int count = _giftBoxPropCatalogEntries.Count();
    // Adding count keeps the remainder from going negative. With four boxes, index -1 becomes 3
    // and index 4 becomes 0. This holds for steps of one and needs a list that isn't empty.
    _selectedGiftBoxIndex = (index + count) % count;
    _giftBoxPreview->Show(GetThumbnailData(_giftBoxPropCatalogEntries[_selectedGiftBoxIndex]), nullptr, 0);
  }

  List<Ref<PropCatalogEntry>> _giftBoxPropCatalogEntries;
  Ref<PropParent> _packingSurface;
  Ref<ThumbnailDataDisplayTag> _giftBoxPreview;

  int _selectedGiftBoxIndex = 0;

  FIELDS(PropTag, _giftBoxPropCatalogEntries, _packingSurface, _giftBoxPreview)
};

/// Shows two toys that somebody wishes for, others with each new letter.
class ChristmasWishDisplayComponent : public PropTag {
 public:
  void HandleNewWishListPropSpawned(Ref<PropComponent>, SpawnReason reason) {
    // Props that appear for another reason, such as a load, leave the wishes as they are.
    if (reason != SpawnReason::TimedSpawn) return;

    const int count = _toyPropCatalogEntries.Count();
    const int first = Random::Below(count);
    // Steps 1 to count - 1 places on from the first toy, so it can never pick the same entry. With
    // five toys, a first of 3 and a draw of 2 give (3 + 1 + 2) % 5 = 1. The list needs at least
    // two toys.
    const int second = (first + 1 + Random::Below(count - 1)) % count;
    _displayStateMachine->EnterFirstViableTransition();
    _wishDisplay1->Show(GetThumbnailData(_toyPropCatalogEntries[first]), nullptr, 0);
    _wishDisplay2->Show(GetThumbnailData(_toyPropCatalogEntries[second]), nullptr, 0);
  }

 private:
  List<Ref<PropCatalogEntry>> _toyPropCatalogEntries;
  Ref<ThumbnailDataDisplayTag> _wishDisplay1;
  Ref<ThumbnailDataDisplayTag> _wishDisplay2;
  Ref<StateMachineComponent> _displayStateMachine;

  FIELDS(PropTag, _toyPropCatalogEntries, _wishDisplay1, _wishDisplay2, _displayStateMachine)
};

REGISTER(ChristmasPackagingStationComponent, &ChristmasPackagingStationComponent::HandlePreviousGiftBoxButtonPressed,
         &ChristmasPackagingStationComponent::HandleNextGiftBoxButtonPressed,
         &ChristmasPackagingStationComponent::HandleWrapButtonPressed)
REGISTER(ChristmasWishDisplayComponent, &ChristmasWishDisplayComponent::HandleNewWishListPropSpawned)

}  // namespace Corvane::World
