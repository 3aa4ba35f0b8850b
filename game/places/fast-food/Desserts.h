#pragma once

#include "game/Gameplay/relays/HoverTimers.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Corvane::World {

class Identifier;
class PropColorComponent;
class VfxPlayerComponent;

/// A part of a dessert that can be coloured alone.
class DessertSlot : public Record {
 public:
  Ref<Identifier> GetIdentifier() const { return _identifier; }
  Ref<PropColorComponent> GetColorComponent() const { return _colorComponent; }

 private:
  Ref<Identifier> _identifier;
  Ref<PropColorComponent> _colorComponent;

  FIELDS(Record, _identifier, _colorComponent)
};

class DessertComponent : public PropTag {
 public:
  /// Of two slots with that identifier, the later one.
  bool TryGetColorComponent(Ref<Identifier> slotIdentifier, Ref<PropColorComponent>& colorComponent) const;

 private:
  List<DessertSlot> _slots;

  FIELDS(PropTag, _slots)
};

class SlotColorVariationPair : public Record {
 public:
  Ref<Identifier> GetDestinationSlot() const { return _destinationSlot; }
  Guid GetColorVariation() const { return _colorVariation; }

 private:
  Ref<Identifier> _destinationSlot;
  SerializedGuid _colorVariation;

  FIELDS(Record, _destinationSlot, _colorVariation)
};

/// A bottle of sauce or a pot of sprinkles: colours the dessert that it is held over.
class SetColorVariationOnDessertSlots : public CumulativeHoverTag {
 public:
  const ReadOnlyList<SlotColorVariationPair>& GetColors() const { return _colors; }

 protected:
  void Update() override { UpdateCumulativeTimer(); }
  void Act(Ref<RaycastTarget> target) override;

 private:
  List<SlotColorVariationPair> _colors;

  FIELDS(CumulativeHoverTag, _colors)
};

/// A scoop: gives its own colour to one slot of the dessert that it goes into.
class CopyColorDataToDessertSlot : public PropTag {
 public:
  Ref<PropColorComponent> GetSourcePropColorComponent() const { return _sourcePropColorComponent; }
  Ref<Identifier> GetDestinationSlot() const { return _destinationSlot; }

  /// Nothing to what is no dessert.
  void CopyColorDataTo(Ref<PropComponent> destinationProp);

 private:
  Ref<PropColorComponent> _sourcePropColorComponent;
  Ref<Identifier> _destinationSlot;
  bool _playVfx = false;
  Ref<VfxPlayerComponent> _vfxPlayerComponent;

  FIELDS(PropTag, _sourcePropColorComponent, _destinationSlot, _playVfx, _vfxPlayerComponent)
};

}  // namespace Corvane::World
