/*
 * Keeps hold of one effect at a time: the shorter ApplyVfx forms end in the longest, which sends
 * the old effect off and makes the new one under the holder's own transform. Reads go through
 * GetCurrentVfx, so an effect that has been removed counts as none even while _currentVfx still
 * points at it. The clearing methods test the effect by entry and group, then share
 * CommitVfxClear. A save holds just the catalog id under this tag's id: OnSave writes it, and
 * OnPropInitialized builds the effect again from it.
 */
#include "game/Gameplay/covers/MudMachineVFXHolder.h"

#include "engine/scene/Template.h"
#include "game/Gameplay/covers/MudMachineVFX.h"
#include "game/Gameplay/covers/VfxUtils.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/Identifier.h"
#include "game/data/props/VfxCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

Ref<MudMachineVFX> MudMachineVFXHolder::GetCurrentVfx() const {
  return _currentVfx && !_currentVfx->IsGone() ? _currentVfx : nullptr;
}

void MudMachineVFXHolder::ApplyVfx(Ref<VfxCatalogEntry> entry, bool triggeredByUser, bool instant,
                                   bool reapplyIfAlreadyActive) {
  ApplyVfx(entry, GetProp(), triggeredByUser, instant, reapplyIfAlreadyActive);
}

void MudMachineVFXHolder::ApplyVfx(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop, bool triggeredByUser,
                                   bool instant, bool reapplyIfAlreadyActive) {
  ApplyVfx(entry, prop, VfxUtils::GetPrefabReferenceForEntry(entry, prop), triggeredByUser, instant,
           reapplyIfAlreadyActive);
}

void MudMachineVFXHolder::ApplyVfx(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop,
                                   const AssetReference& prefabReference, bool triggeredByUser, bool instant,
                                   bool reapplyIfAlreadyActive) {
  // An invalid reference returns before anything is cleared, so the present effect stays on.
  // Without reapplyIfAlreadyActive the same entry is left running, while a different one is still
  // replaced.
  if (_disabled || (!reapplyIfAlreadyActive && CanClearVfx(entry)) || !prefabReference.RuntimeKeyIsValid()) return;

  // Has to come before _currentVfx is overwritten, or the old effect would stay on the prop with
  // nothing here left to clear it.
  CommitVfxClear(instant);
  const auto prefab = GetGameplaySession()->GetAssetLoader()->Load<SceneObject>(prefabReference);
  _currentVfx = Instantiate(prefab, GetTransform())->RequireComponent<MudMachineVFX>();
  _currentVfx->InitializeWithProp(GetGameplaySession(), prop, triggeredByUser);
}

// One matching group or the entry itself is enough. With both lists empty nothing passes.
bool MudMachineVFXHolder::CanClearVfx(const Entries& allowedEntries, const Groups& allowedGroups) const {
  if (!GetCurrentVfx()) return false;

  const Ref<VfxCatalogEntry> entry = _currentVfx->GetVfxCatalogEntry();
  for (Ref<VfxGroupIdentifier> group : entry->GetGroups()) {
    if (allowedGroups.Contains(group)) return true;
  }
  return allowedEntries.Contains(entry);
}

bool MudMachineVFXHolder::CanClearVfxExcept(const Entries& blockedEntries, const Groups& blockedGroups) const {
  // The first test keeps an empty holder from passing. With both lists empty any present effect
  // passes.
  return CanClearVfx() && !CanClearVfx(blockedEntries, blockedGroups);
}

bool MudMachineVFXHolder::ClearVfx(const Entries& allowedEntries, const Groups& allowedGroups, bool instant) {
  return ClearIf(CanClearVfx(allowedEntries, allowedGroups), instant);
}

bool MudMachineVFXHolder::ClearVfxExcept(const Entries& blockedEntries, const Groups& blockedGroups, bool instant) {
  return ClearIf(CanClearVfxExcept(blockedEntries, blockedGroups), instant);
}

bool MudMachineVFXHolder::ClearIf(bool passes, bool instant) {
  if (passes) CommitVfxClear(instant);
  return passes;
}

void MudMachineVFXHolder::CommitVfxClear(bool instant) {
  const Ref<MudMachineVFX> vfx = GetCurrentVfx();
  // Let go of even when it disappears slowly, so a save made meanwhile no longer writes it.
  _currentVfx = nullptr;
  if (!vfx) return;

  if (instant) {
    vfx->Remove();
  } else {
    vfx->StartDisappear();
  }
}

void MudMachineVFXHolder::DisableVfx() {
  // _currentVfx is kept, unlike in CommitVfxClear, so a save made while it disappears can still
  // write it.
  if (const auto vfx = GetCurrentVfx()) vfx->StartDisappear();
}

// Not in OnInit: the effect asks other tags for the body's height, the mask and the light.
void MudMachineVFXHolder::OnPropInitialized(Shared<SavedProp> savedProp) {
  if (!savedProp || !savedProp->VfxHolders || !GetSaveEnabled()) return;
  const Shared<SavedVfxHolder> saved = savedProp->VfxHolders.GetOrDefault(GetTagId());
  if (!saved) return;

  const auto entry = CatalogIndex::Instance()->GetVfx().GetCatalog()->FindEntry(saved->Id);
  if (entry) ApplyVfx(entry, /*triggeredByUser=*/false, /*instant=*/false, /*reapplyIfAlreadyActive=*/true);
}

void MudMachineVFXHolder::OnSave(Shared<SavedProp> savedProp) {
  // A disabled holder leaves what is already saved under its id untouched.
  if (_disabled) return;

  if (GetCurrentVfx() && _currentVfx->GetVfxCatalogEntry()->GetSaveEnabled()) {
    savedProp->VfxHolders.Set(GetTagId(), MakeShared<SavedVfxHolder>(_currentVfx->GetVfxCatalogEntry()->GetId()));
  } else {
    // Drops what an earlier save wrote, or an effect since cleaned off would come back on loading.
    savedProp->VfxHolders.Remove(GetTagId());
  }
}

void MudMachineVFXHolder::Enabled() {
  if (_disabled || !_restartVfxOnEnable || !GetCurrentVfx()) return;
  // The same effect object is started again rather than a new one made, and not as the user's
  // doing.
  _currentVfx->InitializeWithProp(GetGameplaySession(), GetProp(), /*triggeredByUser=*/false);
}

REGISTER(MudMachineVFXHolder)

}  // namespace Corvane::World
