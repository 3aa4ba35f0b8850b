/*
 * Shows the paint of a surface through a pooled copy of a material, and lets a new paint spread
 * over the old one from the painter's place on the screen. While a painter is tracked, Update
 * waits for a delay and then starts a preview; a painter that disappears in that time starts the
 * way back to the surface's own paint. When a transition has ended, the next Update swaps the
 * transition material for a plain one. The surface component keeps the actual paint, which is only
 * read here. Initialize must come first, as it provides the asset loader and the pool.
 */
#include "game/places/own-house/BuilderPaintableSurfacePresentationComponent.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Math.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderResources.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/places/own-house/BuilderPaintableSurfaceComponent.h"
#include "game/places/own-house/BuilderPainterComponent.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

namespace {

/// A paint as properties: a colour, and for a pattern its picture, with scale and offset.
struct PaintProperties {
  PropertyId Color, Texture, TextureTransform;
};

// The first set is for the plain colour and pattern materials. The transition material uses the
// other two at once: the paint below and the one that spreads over it.
const PaintProperties PlainPaint = {"_Color", "_MainTex", "_MainTex_ST"};
const PaintProperties OldPaint = {"_OldColor", "_OldTex", "_OldTex_ST"};
const PaintProperties NewPaint = {"_NewColor", "_NewTex", "_NewTex_ST"};
const PropertyId PaintProgress = "_Progress";
const PropertyId PaintOrigin = "_ScreenSpaceOrigin";
const PropertyId PaintView = "_ViewInWorld";

// Tiling goes into x and y, the offset into z and w.
Vector4 GetTextureTransform(Ref<BuilderPatternOption> pattern) {
  return Vector4(pattern->GetTiling(), pattern->GetOffset());
}

}  // namespace

Ref<BuilderResources> BuilderPaintableSurfacePresentationComponent::GetResources() {
  return ApplicationConfig::Instance()->GetGameplayConfig()->GetBuilderResources();
}

void BuilderPaintableSurfacePresentationComponent::Initialize(Shared<AssetLoader> assetLoader) {
  if (!_renderer) _renderer = RequireComponent<Renderer>();
  if (!_surface) _surface = RequireComponent<BuilderPaintableSurfaceComponent>();
  _assetLoader = assetLoader;
  _materialPool = MaterialPoolManager::Get();
}

void BuilderPaintableSurfacePresentationComponent::Destroyed() {
  // Without Initialize there is no pool, and nothing was taken from it.
  if (_materialPool) _materialPool->ReturnInstance(std::exchange(_materialHandle, {}));
}

void BuilderPaintableSurfacePresentationComponent::Update() {
  switch (_state) {
    case StateType::Idle:
      break;
    case StateType::WaitingReplacementWithStaticMaterial:
      ReplaceWithStaticMaterial();
      break;
    case StateType::TrackingPainterProp:
      TrackPainter();
      break;
    case StateType::Transition:
      ProceedWithTransition();
      break;
  }
}

// Plain paint

void BuilderPaintableSurfacePresentationComponent::ApplyMaterialForOption(Ref<BuilderPaintingOption> option) {
  if (const auto color = option.As<BuilderColorOption>()) {
    TakeCopyOf(GetResources()->GetColorMaterial());
    _materialHandle.Instance->SetColor(PlainPaint.Color, color->GetColor());
  } else if (const auto pattern = option.As<BuilderPatternOption>()) {
    const Ref<Sprite> picture = _assetLoader->Load<Sprite>(pattern->GetPatternReference());
    TakeCopyOf(GetResources()->GetPatternMaterial());
    _materialHandle.Instance->SetTexture(PlainPaint.Texture, picture->GetTexture());
    _materialHandle.Instance->SetVector(PlainPaint.TextureTransform, GetTextureTransform(pattern));
  } else {
    GiveMaterialBack();
  }
}

void BuilderPaintableSurfacePresentationComponent::TakeCopyOf(Ref<Material> asset) {
  // The same copy is kept where it fits, since the callers write all the properties they use: from
  // one colour to another, only the colour changes.
  if (_materialHandle.IsValid() && _materialHandle.Asset == asset) return;
  GiveMaterialBack();
  _materialHandle = _materialPool->GetInstance(asset);
  _renderer->SetSharedMaterial(_materialHandle.Instance);
}

void BuilderPaintableSurfacePresentationComponent::GiveMaterialBack() {
  // The renderer lets go of the copy first, before the pool can give it to another user.
  _renderer->SetSharedMaterial(nullptr);
  _materialPool->ReturnInstance(std::exchange(_materialHandle, {}));
}

void BuilderPaintableSurfacePresentationComponent::ReplaceWithStaticMaterial() {
  // The state changes first, so that an error while loading a pattern is not repeated at every
  // Update.
  _state = StateType::Idle;
  ApplyMaterialForOption(_toOption);
}

// Paint that spreads

void BuilderPaintableSurfacePresentationComponent::StartTrackingPainterProp(Ref<BuilderPainterComponent> painter) {
  // Position and progress are set before ShowSpreadingPaint, which writes them into the material
  // at once.
  _painterComponent = painter;
  _painterViewportPosition = painter->GetViewportPosition();
  _progress = GetResources()->GetStartingTransitionProgress();
  _propTrackStartTime = Clock::GetTime();
  _state = StateType::TrackingPainterProp;
  ShowSpreadingPaint(painter->GetOption());
}

/// Over the surface's own.
void BuilderPaintableSurfacePresentationComponent::ShowSpreadingPaint(Ref<BuilderPaintingOption> paint) {
  TakeCopyOf(GetResources()->GetTransitionMaterial());
  WritePaint(_surface->GetOption(), /*isNew=*/false);
  WritePaint(paint, /*isNew=*/true);
  WriteProgress();
}

void BuilderPaintableSurfacePresentationComponent::WritePaint(Ref<BuilderPaintingOption> option, bool isNew) {
  // These defaults are plain white without a picture, which is also what a missing option gives.
  // All three properties are written each time, so nothing of an earlier paint remains in a copy
  // that is used again.
  Color color(1, 1, 1, 1);
  Ref<Texture> texture;
  Vector4 transform(1, 1, 0, 0);
  if (const auto plain = option.As<BuilderColorOption>()) {
    color = plain->GetColor();
  } else if (const auto pattern = option.As<BuilderPatternOption>()) {
    texture = _assetLoader->Load<Sprite>(pattern->GetPatternReference())->GetTexture();
    transform = GetTextureTransform(pattern);
  } else if (option) {
    throw NotImplementedError(Format("Option type {0} is not supported!", std::string(Type::Of(*option).GetName())));
  }

  const PaintProperties& properties = isNew ? NewPaint : OldPaint;
  _materialHandle.Instance->SetColor(properties.Color, color);
  _materialHandle.Instance->SetTexture(properties.Texture, texture);
  _materialHandle.Instance->SetVector(properties.TextureTransform, transform);
}

void BuilderPaintableSurfacePresentationComponent::WriteProgress() {
  if (!_materialHandle.IsValid()) return;
  const Ref<Camera> camera = _surface->GetGameplaySession()->GetWorldCamera();
  // The view goes to the material as a corner and a size: from (-8, -4.5) to (8, 4.5) gives (-8,
  // -4.5, 16, 9). It is worked out anew at each call, as the camera may have moved.
  const Vector2 corner = camera->ViewportToWorldPoint(Vector3(0)),
                opposite = camera->ViewportToWorldPoint(Vector3(1, 1, 0));
  _materialHandle.Instance->SetVector(PaintView, Vector4(corner, opposite - corner));
  _materialHandle.Instance->SetVector(PaintOrigin, Vector4(_painterViewportPosition, 0));
  _materialHandle.Instance->SetFloat(PaintProgress, _progress);
}

void BuilderPaintableSurfacePresentationComponent::TrackPainter() {
  if (!_painterComponent) return StartRevertPreviewTransition();
  _painterViewportPosition = _painterComponent->GetViewportPosition();
  WriteProgress();
  if (Clock::GetTime() - _propTrackStartTime > GetResources()->GetPreviewTransitionDelay()) {
    StartPreviewTransition(_painterComponent->GetOption());
  }
}

void BuilderPaintableSurfacePresentationComponent::ProceedWithTransition() {
  // Without a painter the paint goes on spreading from the last known position.
  if (_painterComponent) _painterViewportPosition = _painterComponent->GetViewportPosition();
  const float elapsed = Clock::GetTime() - _transitionStartTime;
  // A duration of 0 ends the transition at once instead of dividing by it. Otherwise, 0.1 of 0.4
  // seconds is a share of 0.25, and from 0.2 to 1 that gives a progress of 0.4.
  const float share = _transitionDuration > 0 ? Clamp01(elapsed / _transitionDuration) : 1;
  _progress = Lerp(_fromProgress, _toProgress, share);
  WriteProgress();
  if (share >= 1) _state = StateType::WaitingReplacementWithStaticMaterial;
}

void BuilderPaintableSurfacePresentationComponent::StartPreviewTransition(Ref<BuilderPaintingOption> toOption) {
  StartTransition(toOption, GetResources()->GetStartingTransitionProgress(), 1,
                  GetResources()->GetPreviewTransitionDuration());
  if (_painterComponent) _painterComponent->InvokePreviewTransitionStarted();
}

void BuilderPaintableSurfacePresentationComponent::StartApplyTransition(Ref<BuilderPaintingOption> toOption) {
  // Goes on from where a preview has come to, so the paint doesn't jump back: at 0.6 it continues
  // from 0.6. Below the starting progress it begins there.
  StartTransition(toOption, std::max(GetResources()->GetStartingTransitionProgress(), _progress), 1,
                  GetResources()->GetApplyTransitionDuration());
}

// Runs the spreading backwards, from the present progress to 0. If the plain material is already
// in place, the transition material is filled again with _toOption as the new paint; this must
// come before StartTransition, which overwrites _toOption with the surface's own paint.
void BuilderPaintableSurfacePresentationComponent::StartRevertPreviewTransition() {
  // Where the new paint has covered all, it is plain by now.
  if (_materialHandle.Asset != GetResources()->GetTransitionMaterial()) ShowSpreadingPaint(_toOption);
  StartTransition(_surface->GetOption(), _progress, 0, GetResources()->GetRevertTransitionDuration());
}

void BuilderPaintableSurfacePresentationComponent::StartTransition(Ref<BuilderPaintingOption> toOption,
                                                                   float fromProgress, float toProgress,
                                                                   float duration) {
  // This is the paint that the plain material shows at the end, not always the one that spreads:
  // on the way back it is the old one. The transition material itself is left as it is until the
  // next Update.
  _toOption = toOption;
  _fromProgress = fromProgress;
  _toProgress = toProgress;
  _transitionStartTime = Clock::GetTime();
  _transitionDuration = duration;
  _state = StateType::Transition;
}

REGISTER(BuilderPaintableSurfacePresentationComponent)

}  // namespace Corvane::World
