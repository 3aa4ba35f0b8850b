/*
 * Shows a pair of colours on renderers, at once or as a fade. The presenter holds the two ends of
 * a fade and its starting time, and each Update works out the mix from the clock. The component
 * built on it takes its colours from a PropColorComponent, which holds the end colours from the
 * start of a fade while the renderers are still on their way. Changes from outside stop a fade,
 * and those that it makes itself are written to the tag without an event.
 */
#include "game/Gameplay/colors/ColorReplacer.h"

#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/colors/RendererColorManipulationComponent.h"
#include "game/Gameplay/colors/Tinting.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

void ColorReplacer::SetColor(Color color, const List<Ref<SpriteRenderer>>& renderers) {
  // Only the hue is replaced: a renderer at alpha 0.5 that is given an opaque red becomes red at
  // 0.5, so sprites that are partly or wholly faded out stay so.
  for (const auto& renderer : renderers.Backwards()) renderer->SetColor(color.WithAlpha(renderer->GetColor().A));
}

void ColorReplacer::SetColor(Color color, const List<Ref<SpriteRendererHelper>>& helpers) {
  for (const auto& helper : helpers.Backwards()) helper->SetColor(color.WithAlpha(helper->GetColor().A));
}

void ColorReplacer::SetColor(Color color, const List<Ref<ParticleSystem>>& particleSystems) {
  for (const auto& particles : particleSystems.Backwards()) {
    particles->SetStartColor(color.WithAlpha(particles->GetStartColor().A));
  }
}

void ColorPairPresenter::ApplyColorDataToPresentation(const ColorPair& colorPair) {
  ColorReplacer::SetColor(colorPair.GetPrimaryColor(), _primaryColorRenderers);
  ColorReplacer::SetColor(colorPair.GetSecondaryColor(), _secondaryColorRenderers);
  ColorReplacer::SetColor(colorPair.GetPrimaryColor(), _primaryColorRendererHelpers);
  ColorReplacer::SetColor(colorPair.GetSecondaryColor(), _secondaryColorRendererHelpers);
}

void ColorPairPresenter::StartTransitionTo(const ColorPair& fromColorPair, const ColorPair& toColorPair) {
  // A fade that is still running is overwritten, and OnTransitionFinished is not raised for it.
  // The new one begins at fromColorPair, whatever is on show at that moment.
  _transitionStartColorPair = fromColorPair;
  _transitionEndColorPair = toColorPair;
  _timeTransitionStarted = Clock::GetTime();
  _inTransition = true;
}

void ColorPairPresenter::Update() {
  if (!_inTransition) return;

  const float elapsed = Clock::GetTime() - _timeTransitionStarted;
  // Settled before the curve is read, so that the last step uses exactly 1 however late the frame
  // comes. With a duration of 2, an elapsed 0.5 reads the curve at 0.25, and 2.1 reads it at 1. A
  // duration of 0 goes straight to 1 and never divides.
  _inTransition = elapsed < _transitionDuration;
  const float factor = _interpolationCurve.Evaluate(_inTransition ? elapsed / _transitionDuration : 1);
  ApplyColorDataToPresentation(ColorPair::Lerp(_transitionStartColorPair, _transitionEndColorPair, factor));
  // Comes last, when the end colours are applied and the flag is down, so a listener can start the
  // next fade from here without it being undone.
  if (!_inTransition) OnTransitionFinished.Raise();
}

ColorPair ColorReplacerComponent::GetColorPair() const { return _propColorComponent->GetColorPair(); }

Guid ColorReplacerComponent::GetColorVariation() const { return _propColorComponent->GetColorVariation(); }

void ColorReplacerComponent::OnPropInitialized(Shared<SavedProp>) {
  // The first showing takes what the tag holds, with no fade and no effect.
  HandleColorDataChangedExternally(GetColorPair(), GetColorVariation());
}

void ColorReplacerComponent::HandleColorDataChangedExternally(const ColorPair& colorPair, Guid colorVariationGuid) {
  StopTransition();  // it would end in colours that the tag no longer has
  ApplyColorDataToPresentation(colorPair);
  ApplyColorVariation(colorVariationGuid);
}

void ColorReplacerComponent::JumpTo(const ColorPair& colorPair, Guid colorVariationGuid) {
  // The tag is told silently, and the call below updates the presentation directly.
  _propColorComponent->SetColorDataWithoutNotify(colorPair, colorVariationGuid);
  HandleColorDataChangedExternally(colorPair, colorVariationGuid);
}

void ColorReplacerComponent::StartTransitionTo(const ColorPair& colorPair, Guid colorVariationGuid) {
  // The variation changes at once; only the pair of colours fades.
  ApplyColorVariation(colorVariationGuid);
  // Must be read before the tag is overwritten, or the fade would start and end in the same
  // colours.
  const ColorPair previous = GetColorPair();
  // If this raised the tag's event, a listener tied to HandleColorDataChangedExternally would stop
  // the fade and jump to its end.
  _propColorComponent->SetColorDataWithoutNotify(colorPair, colorVariationGuid);
  StartTransitionTo(previous, colorPair);
}

void ColorReplacerComponent::StartTransitionToColorDataExtractedFrom(Ref<PropComponent> otherPropComponent) {
  const auto colors = otherPropComponent->GetTag<PropColorComponent>();
  // A prop without a colour tag leaves everything as it is.
  if (colors) StartTransitionTo(colors->GetColorPair(), colors->GetColorVariation());
}

void ColorReplacerComponent::StartTransitionTo(const ColorPair& fromColorPair, const ColorPair& toColorPair) {
  TryPlayRecolorVfx();
  ColorPairPresenter::StartTransitionTo(fromColorPair, toColorPair);
}

void ColorReplacerComponent::ApplyColorDataToPresentation(const ColorPair& colorPair) {
  ColorPairPresenter::ApplyColorDataToPresentation(colorPair);
  // Particles follow the primary colour alone.
  ColorReplacer::SetColor(colorPair.GetPrimaryColor(), _particleSystems);
}

void ColorReplacerComponent::ApplyColorVariation(Guid colorVariationGuid) {
  for (const auto& target : _rendererColorManipulationComponents) target->ApplyColorVariation(colorVariationGuid);
}

// The library's own object plays, so it leaves whichever prop had it last.
void ColorReplacerComponent::TryPlayRecolorVfx() {
  // Having no effect set is allowed and plays nothing, while one that is set but can't be found
  // throws.
  if (!_recolorVfx.GetValid()) return;

  const std::string name = _recolorVfx.GetId().ToString();
  const Ref<SceneObject> effect = VfxLibraryManager::Instance()->TryGetPrefab(_recolorVfx);
  if (!effect) throw Error("Timeline director game object is null: " + name);
  const auto director = effect->GetComponent<TimelineDirector>();
  if (!director) throw Error("Timeline director is null: " + name);

  // The binding may still point to the last prop that used this shared object, so it is set anew
  // each time, and refreshed before playing starts.
  director->SetTrackBinding("VfxRootTransform", _recolorVfxParent ? _recolorVfxParent : GetTransform());
  director->RefreshBindings();
  director->PlayFromStart();
}

REGISTER(ColorPairPresenter)
REGISTER(ColorReplacerComponent, &ColorReplacerComponent::HandleColorDataChangedExternally,
         &ColorReplacerComponent::JumpTo, &ColorReplacerComponent::StartTransitionToColorDataExtractedFrom)

}  // namespace Corvane::World
