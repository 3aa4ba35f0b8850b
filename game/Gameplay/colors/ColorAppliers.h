#pragma once

#include "game/Gameplay/relays/HoverTimers.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Corvane::World {

class CharacterCustomizationGroup;
class VfxPlayerComponent;

/// A dye: it colours a part of the character that it is held over.
class ApplyColorVariationDataForGroupComponent : public CumulativeHoverTag {
 public:
  /// The last of these that the character wears is coloured.
  const ReadOnlyList<Ref<CharacterCustomizationGroup>>& GetGroups() const { return _groups; }
  Ref<ColorVariationSet> GetColorVariationSet() const { return _colorVariationSet; }
  Guid GetVariation() const { return _variation; }
  /// For the events of a PropColorComponent.
  void SetApplicableColorData(const ColorPair&, Guid colorVariation) { _variation = colorVariation; }

 protected:
  void Update() override { UpdateCumulativeTimer(); }
  void Act(Ref<RaycastTarget> target) override;

 private:
  List<Ref<CharacterCustomizationGroup>> _groups;
  Ref<ColorVariationSet> _colorVariationSet;
  SerializedGuid _variation;
  Ref<VfxPlayerComponent> _vfxPlayerComponent;

  FIELDS(CumulativeHoverTag, _groups, _colorVariationSet, _variation, _vfxPlayerComponent)
};

}  // namespace Corvane::World
