#pragma once

#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/data/colors/ColorPair.h"

namespace Engine {
class SpriteRenderer;
}

namespace Corvane::World {

class PropColorComponent;
class RendererColorManipulationComponent;
class SpriteRendererHelper;

/// Each target keeps its own alpha.
namespace ColorReplacer {
void SetColor(Color color, const List<Ref<SpriteRenderer>>& renderers);
void SetColor(Color color, const List<Ref<SpriteRendererHelper>>& helpers);
void SetColor(Color color, const List<Ref<ParticleSystem>>& particleSystems);
}  // namespace ColorReplacer

/// Base of the tags that show a pair of colours on white pictures, and fade from one pair to the next.
class ColorPairPresenter : public PropTag {
 public:
  Event<> OnTransitionFinished;

  const ReadOnlyList<Ref<SpriteRenderer>>& GetPrimaryColorRenderers() const { return _primaryColorRenderers; }
  const ReadOnlyList<Ref<SpriteRenderer>>& GetSecondaryColorRenderers() const { return _secondaryColorRenderers; }
  const ReadOnlyList<Ref<SpriteRendererHelper>>& GetPrimaryColorRendererHelpers() const {
    return _primaryColorRendererHelpers;
  }
  const ReadOnlyList<Ref<SpriteRendererHelper>>& GetSecondaryColorRendererHelpers() const {
    return _secondaryColorRendererHelpers;
  }

  /// Neither of these stores a pair.
  virtual void ApplyColorDataToPresentation(const ColorPair& colorPair);
  virtual void StartTransitionTo(const ColorPair& fromColorPair, const ColorPair& toColorPair);

 protected:
  ColorPairPresenter() = default;

  void Update() override;
  void StopTransition() { _inTransition = false; }

 private:
  List<Ref<SpriteRenderer>> _primaryColorRenderers;
  List<Ref<SpriteRenderer>> _secondaryColorRenderers;
  List<Ref<SpriteRendererHelper>> _primaryColorRendererHelpers;
  List<Ref<SpriteRendererHelper>> _secondaryColorRendererHelpers;
  float _transitionDuration = 0;  // seconds
  Curve _interpolationCurve = Curve::Linear(0, 0, 1, 1);

  bool _inTransition = false;
  ColorPair _transitionStartColorPair;
  ColorPair _transitionEndColorPair;
  double _timeTransitionStarted = 0;

  FIELDS(PropTag, _primaryColorRenderers, _secondaryColorRenderers, _primaryColorRendererHelpers,
         _secondaryColorRendererHelpers, _transitionDuration, _interpolationCurve)
};

/// Shows the colours that a PropColorComponent keeps. The pair fades; the variation of the palette changes at once.
class ColorReplacerComponent : public ColorPairPresenter {
 public:
  ColorPair GetColorPair() const;
  Guid GetColorVariation() const;

  /// For the colour tag's event.
  void HandleColorDataChangedExternally(const ColorPair& colorPair, Guid colorVariationGuid);
  // These store the colours in the colour tag, which tells nobody.
  void JumpTo(const ColorPair& colorPair, Guid colorVariationGuid);
  void StartTransitionTo(const ColorPair& colorPair, Guid colorVariationGuid);
  /// Nothing for a prop without colours.
  void StartTransitionToColorDataExtractedFrom(Ref<PropComponent> otherPropComponent);

  void ApplyColorDataToPresentation(const ColorPair& colorPair) override;
  void StartTransitionTo(const ColorPair& fromColorPair, const ColorPair& toColorPair) override;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void ApplyColorVariation(Guid colorVariationGuid);
  void TryPlayRecolorVfx();

  Ref<PropColorComponent> _propColorComponent;
  List<Ref<ParticleSystem>> _particleSystems;  // take the primary colour
  List<Ref<RendererColorManipulationComponent>> _rendererColorManipulationComponents;
  VfxPrefabIdentifier _recolorVfx;
  Ref<Transform> _recolorVfxParent;  // left out: its own

  FIELDS(ColorPairPresenter, _propColorComponent, _particleSystems, _rendererColorManipulationComponents, _recolorVfx,
         _recolorVfxParent)
};

}  // namespace Corvane::World
