#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class MudMachineVFXHolder;
class VfxCatalogEntry;

/// Now and then puts an effect on its own prop, as the stink after a meal. Editing its character takes it off.
class RandomChanceMudMachineVfxApplicatorComponent : public PropTag {
 public:
  /// Rolls the dice, unless the effect is on already.
  void Run();
  bool GetHasVfxApplied() const;
  /// Leaves any other effect on.
  void ClearVfx();
  /// Only in a location.
  void ClearVfxIfMapProp();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void HandleCharacterEdited(Text characterId, Shared<SavedProp> savedProp);

  Ref<VfxCatalogEntry> _vfxCatalogEntry;
  float _chanceToApply = 0;  // per cent
  Ref<MudMachineVFXHolder> _vfxHolder;

  FIELDS(PropTag, _vfxCatalogEntry, _chanceToApply, _vfxHolder)
};

}  // namespace Corvane::World
