/*
 * Puts effects on other props or takes them off, through the holders those props carry. ChangeVfx
 * is the common entry: the applicator and the cleaner each forward it to their own method, and
 * ChangeVfxOfChildren and the hover tag call it without knowing which one they have. The
 * applicator lets the effect's form choose the holder, whereas the cleaner and the child
 * applicator ask the prop for its holder directly. The child applicator is no changer; it reacts
 * to landings on its surface.
 */
#include "game/Gameplay/covers/MudMachineVfxChanger.h"

#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/covers/VfxUtils.h"
#include "game/Gameplay/relays/HoverTimers.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {

void MudMachineVfxChanger::ChangeVfxOfChildren() {
  // From the last to the first, so a child that leaves the list during its turn doesn't shift
  // those still to come.
  for (Ref<PropComponent> child : GetProp()->GetChildren().Backwards()) ChangeVfx(child);
}

void MudMachineVfxApplicator::ApplyVfx(Ref<PropComponent> prop) {
  Ref<MudMachineVFXHolder> holder;
  AssetReference prefabReference;
  // The form may name no holder even where it applies, so the holder is tested and not the
  // reference.
  VfxUtils::GetHolderPrefabReferenceForEntry(_vfxCatalogEntry, prop, holder, prefabReference);
  if (holder) {
    holder->ApplyVfx(_vfxCatalogEntry, holder->GetProp(), prefabReference, /*triggeredByUser=*/true, /*instant=*/false,
                     /*reapplyIfAlreadyActive=*/true);
  }
  // Outside the test above, so its own prop is used up even if no holder was found.
  if (_despawnAfter) GetPropLifeTimeUtils()->Despawn(GetProp());
}

void MudMachineVFXCleaner::ClearVfx(Ref<PropComponent> prop) {
  const auto holder = prop->GetTag<MudMachineVFXHolder>();
  if (!holder || !CanClearVfx(holder)) return;

  // CommitVfxClear doesn't tell whether it cleared anything, so the test above is what keeps the
  // event to real removals.
  holder->CommitVfxClear(/*instant=*/false);
  _onVfxRemovedFromProp.Raise(prop);
}

bool MudMachineVFXCleaner::CanClearVfx(Ref<MudMachineVFXHolder> holder) const {
  if (_vfxClearMode == ClearMode::All) return holder->CanClearVfx();
  // With mud alone listed, the flag set takes off anything but mud, and unset only mud. With
  // nothing listed, set takes off any effect and unset none.
  return _clearAllButReferencedVfx ? holder->CanClearVfxExcept(_vfxCatalogEntries, _vfxGroups)
                                   : holder->CanClearVfx(_vfxCatalogEntries, _vfxGroups);
}

/// Lets a changer work on what its prop has been held over for long enough.
class MudMachineVfxOnPotentialDrop : public CumulativeHoverTag {
  void Update() override { UpdateCumulativeTimer(); }
  void Act(Ref<RaycastTarget> target) override { _mudMachineVfxChanger->ChangeVfx(target->GetProp()); }

  Ref<MudMachineVfxChanger> _mudMachineVfxChanger;

  FIELDS(CumulativeHoverTag, _mudMachineVfxChanger)
};

/// Coats what lands on a surface.
class MudMachineChildApplicator : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    UntilDespawn(_surface->OnChildLanded.Add(this, &MudMachineChildApplicator::Coat));
  }

  void Coat(Ref<PropComponent> child) {
    const auto holder = child->GetTag<MudMachineVFXHolder>();
    if (!holder || !Passes(_condition, GetProp(), child)) return;
    // A child that lands with this effect already on keeps it without a restart; a different one
    // goes at once.
    holder->ApplyVfx(_vfxCatalogEntry, /*triggeredByUser=*/true, /*instant=*/true, /*reapplyIfAlreadyActive=*/false);
  }

  Ref<PropParent> _surface;
  Ref<VfxCatalogEntry> _vfxCatalogEntry;
  Shared<PropInteractionCondition> _condition;

  FIELDS(PropTag, _surface, _vfxCatalogEntry, _condition)
};

REGISTER(MudMachineVfxChanger, &MudMachineVfxChanger::ChangeVfx, &MudMachineVfxChanger::ChangeVfxOfChildren)
REGISTER(MudMachineVfxApplicator, &MudMachineVfxApplicator::ApplyVfx)
REGISTER(MudMachineVFXCleaner, &MudMachineVFXCleaner::ClearVfx)
REGISTER(MudMachineVfxOnPotentialDrop)
REGISTER(MudMachineChildApplicator)

}  // namespace Corvane::World
