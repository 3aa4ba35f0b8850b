#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class CharacterOption;
class RandomChanceMudMachineVfxApplicatorComponent;

/// Dresses its prop, a character or a mannequin, in a folded garment. What that replaces falls off, folded.
class EquipWardrobeItemComponent : public PropTag {
 public:
  /// The item is used up.
  void EquipWardrobeItem(Ref<PropComponent> item);
  /// Lets fall off what is drawn where that prop is worn now: a mannequin has one hat on.
  void MakeRoomFor(Ref<PropComponent> worn);
  /// Lets what is worn of these groups fall off.
  void TakeOff(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups);
  /// Lets all that a finger has put on fall off.
  void TakeOffGarments();

  /// May be none.
  Ref<RandomChanceMudMachineVfxApplicatorComponent> GetStinkyVfxApplicatorComponent() const {
    return _stinkyVfxApplicatorComponent;
  }

 private:
  void SpawnFolded(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups);
  void DropWornProps(const ReadOnlyList<Ref<CharacterCustomizationGroup>>& groups);
  void ApplyColor(Ref<PropComponent> item, Ref<CharacterOption> definition);

  Ref<RandomChanceMudMachineVfxApplicatorComponent> _stinkyVfxApplicatorComponent;
  bool _equipRequiredParts = true;
  Ref<Transform> _foldedPropSpawnPosition;
  Vector2 _foldedPropSpawnOffset;

  FIELDS(PropTag, _stinkyVfxApplicatorComponent, _equipRequiredParts, _foldedPropSpawnPosition, _foldedPropSpawnOffset)
};

}  // namespace Corvane::World
