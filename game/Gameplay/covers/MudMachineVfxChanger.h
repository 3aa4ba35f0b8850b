#pragma once

#include "game/Gameplay/covers/MudMachineVFXHolder.h"

namespace Corvane::World {

/// Base of the tags that change what sticks to another prop.
class MudMachineVfxChanger : public PropTag {
 public:
  virtual void ChangeVfx(Ref<PropComponent> prop) = 0;
  /// Of all that rests on its own prop.
  void ChangeVfxOfChildren();

  FIELDS(PropTag)
};

/// Puts one effect on.
class MudMachineVfxApplicator : public MudMachineVfxChanger {
 public:
  void ChangeVfx(Ref<PropComponent> prop) override { ApplyVfx(prop); }
  void ApplyVfx(Ref<PropComponent> prop);

 private:
  Ref<VfxCatalogEntry> _vfxCatalogEntry;
  bool _despawnAfter = false;  // its own prop is used up

  FIELDS(MudMachineVfxChanger, _vfxCatalogEntry, _despawnAfter)
};

/// Takes an effect off a prop's last holder.
class MudMachineVFXCleaner : public MudMachineVfxChanger {
 public:
  MEMBER_ENUM(ClearMode, All, Custom);

  void ChangeVfx(Ref<PropComponent> prop) override { ClearVfx(prop); }
  void ClearVfx(Ref<PropComponent> prop);
  bool CanClearVfx(Ref<MudMachineVFXHolder> holder) const;

 private:
  ClearMode _vfxClearMode = ClearMode::All;
  MudMachineVFXHolder::Entries _vfxCatalogEntries;
  MudMachineVFXHolder::Groups _vfxGroups;
  bool _clearAllButReferencedVfx = false;
  AuthoredEvent<Ref<PropComponent>> _onVfxRemovedFromProp;

  FIELDS(MudMachineVfxChanger, _vfxClearMode, _vfxCatalogEntries, _vfxGroups, _clearAllButReferencedVfx,
         _onVfxRemovedFromProp)
};

}  // namespace Corvane::World
