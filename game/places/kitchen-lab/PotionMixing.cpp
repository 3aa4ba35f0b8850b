#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

namespace PotionMixing {

/// What two colours make in a cauldron.
class LiquidMixingRule : public Record {
 public:
  /// In either order.
  bool Matches(Guid liquidA, Guid liquidB) const {
    return (_variationA == liquidA && _variationB == liquidB) || (_variationA == liquidB && _variationB == liquidA);
  }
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
  void RecolorWithProp(Ref<PropComponent> recoloringProp) {
    const auto ingredient = recoloringProp->GetTag<PropColorComponent>();
    if (!ingredient) {
      throw NullReferenceError(recoloringProp->GetPropCatalogEntry()->GetId().ToString() +
                               " prop doesn't have required PropColorComponent!");
    }

    ColorPair colors = ingredient->GetColorPair();
    Guid variation = ingredient->GetColorVariation();
    if (variation == _propColorComponent->GetColorVariation()) return;

    const bool isNeutral = _propColorComponent->GetColorVariation() == _fallbackColorVariation;
    if (!isNeutral) TryGetResultOfMixWith(ingredient->GetColorVariation(), colors, variation);
    _propColorComponent->SetColorData(colors, variation);
  }

 private:
  /// Without a rule the answer is false, and the colours are the fallback.
  bool TryGetResultOfMixWith(Guid colorVariation, ColorPair& colorPair, Guid& variationGuid) const {
    for (const PotionMixing::LiquidMixingRule& rule : _colorMixingRules) {
      if (!rule.Matches(_propColorComponent->GetColorVariation(), colorVariation)) continue;

      colorPair = rule.GetResultColorPair();
      variationGuid = rule.GetResultVariation();
      return true;
    }
    colorPair = _fallbackColorPair;
    variationGuid = _fallbackColorVariation;
    return false;
  }

  Ref<PropColorComponent> _propColorComponent;
  Ref<ColorVariationSet> _colorVariationSet;  // tells authors whose variations the rules name
  List<PotionMixing::LiquidMixingRule> _colorMixingRules;
  SerializedGuid _fallbackColorVariation;
  ColorPair _fallbackColorPair;

  FIELDS(Component, _propColorComponent, _colorVariationSet, _colorMixingRules, _fallbackColorVariation,
         _fallbackColorPair)
};

REGISTER(PotionMixing::LiquidMixingRule)
REGISTER(CauldronComponent, &CauldronComponent::RecolorWithProp)

}  // namespace Corvane::World
