#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Corvane::World {

class CharacterOption;
class PropColorComponent;

namespace PotionMixing {

/// What two colours make in a cauldron.
class LiquidMixingRule : public Record {
 public:
  /// In either order.
  bool Matches(Guid liquidA, Guid liquidB) const;
  Guid GetResultVariation() const { return _result; }
  ColorPair GetResultColorPair() const { return _resultColorPair; }

 private:
  SerializedGuid _variationA;
  SerializedGuid _variationB;
  SerializedGuid _result;
  ColorPair _resultColorPair;

  FIELDS(Record, _variationA, _variationB, _result, _resultColorPair)
};

}  // namespace PotionMixing

/// Mixes the colour of what is put into it with its own. In the fallback colour it is neutral, and takes the next as it
/// is; two colours without a rule make it neutral again.
class CauldronComponent : public Component {
 public:
  /// Throws NullReferenceError for a prop without colours.
  void RecolorWithProp(Ref<PropComponent> recoloringProp);
  /// Without a rule the answer is false, and the colours are the fallback.
  bool TryGetResultOfMixWith(Guid colorVariation, ColorPair& colorPair, Guid& variationGuid) const;

 private:
  Ref<PropColorComponent> _propColorComponent;
  Ref<ColorVariationSet> _colorVariationSet;  // tells authors whose variations the rules name
  List<PotionMixing::LiquidMixingRule> _colorMixingRules;
  SerializedGuid _fallbackColorVariation;
  ColorPair _fallbackColorPair;

  FIELDS(Component, _propColorComponent, _colorVariationSet, _colorMixingRules, _fallbackColorVariation,
         _fallbackColorPair)
};

/// Gives the character that it is held over another option, in a group of which that wears one.
class OnPotentialDropSetCharacterCustomizationOption : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

 private:
  Shared<PropInteractionCondition> _condition;
  Ref<CharacterOption> _characterOption;
  AuthoredEvent<Ref<PropComponent>> _onCharacterOptionChange;

  FIELDS(PropTag, _condition, _characterOption, _onCharacterOptionChange)
};

}  // namespace Corvane::World
