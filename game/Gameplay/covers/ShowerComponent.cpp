/*
 * Applies or washes off effects on what is under the shower whenever the water changes state,
 * something lands on the surface, or the component starts. All three go through TryUpdateVfx,
 * which does nothing unless the water is on, then walks the props on the surface and down through
 * their children. UpdateVfx decides for each holder it meets between a new effect and a wash.
 */
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/VfxCatalog.h"

namespace Corvane::World {

/// While its water runs it gives an effect to all that stands under it and all that this holds, or washes theirs off.
class ShowerComponent : public PropTag {
 public:
  void TryUpdateVfx(bool triggeredByUser) {
    const Ref<StateComponent> state = _waterStateMachine->GetCurrentState();
    // Either of the two states counts as running water; no state at all counts as off.
    if (!state || (state != _waterOnStateComponent && state != _defaultWaterOnStateComponent)) return;
    // Walks a copy, so the surface's list may change while effects are handled.
    for (Ref<PropComponent> prop : _showerSurface->GetChildren().Clone())
      TryUpdateVfxOnPropRecursively(prop, triggeredByUser);
  }

  void TryUpdateVfxOnPropRecursively(Ref<PropComponent> prop, bool triggeredByUser) {
    if (const Ref<MudMachineVFXHolder> holder = prop->GetTag<MudMachineVFXHolder>()) UpdateVfx(holder, triggeredByUser);
    // Goes on below a prop without a holder too, so what it carries is still reached.
    for (Ref<PropComponent> child : prop->GetChildren().Clone()) TryUpdateVfxOnPropRecursively(child, triggeredByUser);
  }

 private:
  void OnInit(Shared<SavedProp>) override {
    // Looked up only where content set no surface. It has to be settled before the subscription to
    // its landings below.
    if (!_showerSurface)
      _showerSurface =
          GetGameplaySession()->GetGlobalPropTagCollection()->GetSinglePropTagById<PropParent>(_showerSurfaceId);
    UntilDespawn(_waterStateMachine->OnStateChanged.Add(this, &ShowerComponent::OnWaterStateChanged));
    // One landing updates all on the surface, not just the newcomer, so with _applyNewVfx the
    // effects already there are replaced and appear anew.
    UntilDespawn(_showerSurface->OnChildLanded.Add(this, [this](Ref<PropComponent>) { TryUpdateVfx(true); }));
  }

  void Started() override {
    if (GetProp()) TryUpdateVfx(false);
  }

  /// A default state only shows what was restored.
  void OnWaterStateChanged(Ref<StateComponent> state) {
    // The state passed in only settles triggeredByUser; whether the water runs is read from the
    // machine again.
    TryUpdateVfx(state == _waterStateMachine->GetCurrentStatePair().GetState());
  }

  void UpdateVfx(Ref<MudMachineVFXHolder> holder, bool triggeredByUser) const {
    if (!_applyNewVfx) {
      // Takes off whatever effect is on, without regard to _vfxCatalogEntry.
      holder->ClearVfx(/*instant=*/false);
      return;
    }
    // Tested after the wash, which needs no entry, and only reached once a prop with a holder is
    // found.
    if (!_vfxCatalogEntry)
      throw ArgumentError("_vfxCatalogEntry is null. It may not be null if _applyNewVfx is set to true.");
    holder->ApplyVfx(_vfxCatalogEntry, triggeredByUser, /*instant=*/false, /*reapplyIfAlreadyActive=*/true);
  }

  bool _applyNewVfx = false;
  Ref<VfxCatalogEntry> _vfxCatalogEntry;
  Ref<PropParent> _showerSurface;
  std::string _showerSurfaceId;  // where the surface is another prop's
  Ref<StateMachineComponent> _waterStateMachine;
  Ref<StateComponent> _waterOnStateComponent;
  Ref<StateComponent> _defaultWaterOnStateComponent;

  FIELDS(PropTag, _applyNewVfx, _vfxCatalogEntry, _showerSurface, _showerSurfaceId, _waterStateMachine,
         _waterOnStateComponent, _defaultWaterOnStateComponent)
};

REGISTER(ShowerComponent)

}  // namespace Corvane::World
