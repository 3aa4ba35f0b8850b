#pragma once

#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

class DragComponent;

/// The strip on which the tray's characters stand side by side. They make room for one that is held over it.
class CharacterTraySurface : public PropParent {
 public:
  static constexpr float CharacterSpacing = 2.8f;  // units from slot to slot

  /// Restores it with all that it holds, and sorts.
  void LoadCharacter(const Text& characterId, Shared<SavedProp> savedProp);
  /// The player's own, newest first; the lead characters; all others. Scrolls to the first.
  void SortCharacters();
  /// Leaves room for so many buttons before the first slot. Once.
  void SetNumberOfSlotsToOffsetInScroller(int slots);

  /// -1 for one that isn't in the tray.
  int GetCharacterSlotIndex(Ref<PropComponent> character) const { return _slotsWithoutDragged.IndexOf(character); }
  Vector3 GetSlotLocalPosition(int index) const { return {static_cast<float>(index) * CharacterSpacing, 0, 0}; }
  Vector3 GetSlotWorldPosition(int index) const { return GetTransform()->GetPosition() + GetSlotLocalPosition(index); }
  Ref<DragComponent> GetDragComponent() const { return _dragComponent; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  using Slots = List<Ref<PropComponent>>;

  static int CompareInTrayOrder(Ref<PropComponent> first, Ref<PropComponent> second);
  static Slots Sorted(const ReadOnlyList<Ref<PropComponent>>& characters, const Comparison& comparison);

  void OnCharacterAddedToTray(Ref<PropComponent> character);
  void OnCharacterRemovedFromTray(Ref<PropComponent> character);
  const Slots& GetSlotsWithDragged();
  void UpdateCharacterPositions(const Slots& slots);
  void UpdateScrollBounds(int slotCount);

  Ref<DragComponent> _dragComponent;

  Slots _slotsWithoutDragged;
  Slots _slotsWithDragged;  // as they were last shown, from left to right
  int _lastActiveDragFrame = -1;
  float _offsetInScroller = 0;

  FIELDS(PropParent, _dragComponent)
};

}  // namespace Corvane::World
