/*
 * Samples the colours behind a prop with a camera of its own and fades three shader colours
 * towards them. A looping timer calls UpdateColors, which hands the result of Sample to FadeTo; a
 * second timer then drives SetColors from _lastColors to _calculatedColors. When a move starts,
 * the same fade leads back to the base colours. Created has to run first, as it connects both
 * timers and fills both colour arrays.
 */
#include "game/Gameplay/looks/ChameleonComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

void ChameleonComponent::Created() {
  _renderCamera->SetEnabled(false);
  _simpleTimer.OnComplete.Add(this, &ChameleonComponent::UpdateColors).Keep();
  _colorFadeTimer.OnUpdate.Add(this, [this](float progress) { SetColors(progress); }).Keep();
  // Sets the exact target at the end, whatever progress the last update reported.
  _colorFadeTimer.OnComplete.Add(this, [this] { SetColors(1); }).Keep();

  // Both ends of the fade start out equal, so any progress gives the base colours until the first
  // FadeTo.
  _lastColors = _calculatedColors = GetBaseColors();
  SetColors(1);
}

void ChameleonComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(GetGameEventBus()->OnPropMoveWillStart.Add(this, &ChameleonComponent::MoveStarted));
  UntilDespawn(GetGameEventBus()->OnPropMoveEnded.Add(this, [this](Ref<PropComponent> prop, const auto&...) {
    // Starting the timer again leaves a full interval between the end of the move and the next
    // sample.
    if (prop == GetProp()) ResetTimer();
  }));
}

void ChameleonComponent::Started() {
  if (!GetProp() || GetProp()->IsDespawning()) return;

  const Vector2 screen = _renderCamera->GetPixelSize();
  _renderCamera->SetAspect(screen.x / screen.y);
  // The size is half the view's height, so this makes the view as wide as the first renderer:
  // extents of 2 at an aspect of 2 give a size of 1.
  _renderCamera->SetOrthographicSize(_renderers[0]->GetBounds().Extents.x / _renderCamera->GetAspect());

  // A screen of 1920 by 1080 gives 192 by 108; the lower limit of 1 keeps a tiny screen from
  // giving a side of 0.
  const Vector2Int size = glm::max(Vector2Int(screen) / Coarseness, 1);
  _renderTexture = RenderTexture::Create(size.x, size.y);
  _renderTexture->SetIsSmooth(false);
  _renderCamera->SetTargetTexture(_renderTexture);
  ResetTimer();
}

void ChameleonComponent::Update() {
  _simpleTimer.Update(Clock::GetDeltaTime());
  _colorFadeTimer.Update(Clock::GetDeltaTime());
}

void ChameleonComponent::UpdateColors() {
  // There is no texture before Started or after a release.
  if (!_renderTexture) return;

  const Ref<MovableComponent> movable = GetProp()->GetMovableComponent();
  const bool isCarried = movable && movable->IsDragActive();
  if (!isCarried && GetGameplaySession()->GetWorldCamera()->Sees(_renderers[0]->GetBounds())) FadeTo(Sample());
}

ChameleonComponent::Colors ChameleonComponent::Sample() const {
  _renderCamera->Render();
  const Pixels seen = _renderTexture->ReadPixels();
  const auto toPixel = [](float share, int side) {
    // On a side of 192, a share of 1 would give 192, one past the end, so it is capped at 191.
    // Points outside the view take a pixel at its edge.
    return std::min(TruncateToInt(Clamp01(share) * static_cast<float>(side)), side - 1);
  };

  Colors colors;
  for (int i = 0; i < std::ssize(colors); ++i) {
    const Vector3 point = _renderCamera->WorldToViewportPoint(_samplePoints[i]->GetPosition());
    colors[i] = seen.Get(toPixel(point.x, seen.Width), toPixel(point.y, seen.Height)).WithAlpha(1);
  }
  return colors;
}

void ChameleonComponent::FadeTo(const Colors& colors) {
  _lastColors = std::exchange(_calculatedColors, colors);
  _colorFadeTimer.Start(_colorFadeDuration, /*loop=*/false);
}

void ChameleonComponent::SetColors(float progress) const {
  static const PropertyId ids[] = {"_Color0", "_Color1", "_Color2"};
  for (Ref<Renderer> renderer : _renderers) {
    // Begins with the renderer's present block, so that its other properties are kept.
    PropertyBlock block = renderer->GetPropertyBlock();
    for (int i = 0; i < std::ssize(ids); ++i)
      block.SetColor(ids[i], Lerp(_lastColors[i], _calculatedColors[i], progress));
    renderer->SetPropertyBlock(std::move(block));
  }
}

void ChameleonComponent::MoveStarted(Ref<PropComponent> prop) {
  if (prop == GetProp()) FadeTo(GetBaseColors());
}

void ChameleonComponent::ReleaseTexture() {
  // Both despawning and destruction call this; the exchange leaves null behind, so the texture is
  // unloaded once.
  if (_renderTexture) std::exchange(_renderTexture, nullptr)->Unload();
}

REGISTER(ChameleonComponent, &ChameleonComponent::UpdateColors)

}  // namespace Corvane::World
