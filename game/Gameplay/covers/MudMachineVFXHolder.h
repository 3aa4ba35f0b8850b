#pragma once

#include "engine/assets/AssetReference.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class Identifier;
class MudMachineVFX;
class VfxCatalogEntry;
class VfxGroupIdentifier;

/// Holds the one effect that sticks to its prop, such as mud, slime or stink, and saves it.
class MudMachineVFXHolder : public PropTag {
 public:
  using Entries = List<Ref<VfxCatalogEntry>>;
  using Groups = List<Ref<VfxGroupIdentifier>>;

  /// Tells the holders of one prop apart. May be none.
  Ref<Identifier> GetIdentifier() const { return _identifier; }
  /// None once it has been cleared, though it may still be seen disappearing.
  Ref<MudMachineVFX> GetCurrentVfx() const;

  /// In place of the present one, which goes at once if `instant`. Nothing for an entry without a form for the prop.
  void ApplyVfx(Ref<VfxCatalogEntry> entry, bool triggeredByUser, bool instant, bool reapplyIfAlreadyActive);
  void ApplyVfx(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop, bool triggeredByUser, bool instant,
                bool reapplyIfAlreadyActive);
  void ApplyVfx(Ref<VfxCatalogEntry> entry, Ref<PropComponent> prop, const AssetReference& prefabReference,
                bool triggeredByUser, bool instant, bool reapplyIfAlreadyActive);

  // An effect passes a filter by its entry, or by any of its groups.
  bool CanClearVfx() const { return GetCurrentVfx() != nullptr; }
  bool CanClearVfx(Ref<VfxCatalogEntry> allowedEntry) const { return CanClearVfx(Entries{allowedEntry}, {}); }
  bool CanClearVfx(const Entries& allowedEntries, const Groups& allowedGroups) const;
  bool CanClearVfxExcept(const Entries& blockedEntries, const Groups& blockedGroups) const;

  // Each tells whether it has cleared one.
  bool ClearVfx(bool instant) { return ClearIf(CanClearVfx(), instant); }
  bool ClearVfx(Ref<VfxCatalogEntry> allowedEntry, bool instant) { return ClearIf(CanClearVfx(allowedEntry), instant); }
  bool ClearVfx(const Entries& allowedEntries, const Groups& allowedGroups, bool instant);
  bool ClearVfxExcept(const Entries& blockedEntries, const Groups& blockedGroups, bool instant);
  void CommitVfxClear(bool instant);
  /// Lets it disappear; it counts as the present one until it has.
  void DisableVfx();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void Enabled() override;

 private:
  bool ClearIf(bool passes, bool instant);

  Ref<Identifier> _identifier;
  bool _disabled = false;
  bool _restartVfxOnEnable = true;

  Ref<MudMachineVFX> _currentVfx;

  FIELDS(PropTag, _identifier, _disabled, _restartVfxOnEnable)
};

}  // namespace Corvane::World
