#include "game/Gameplay/lighting/LightingApplicator.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/lighting/LightingArea.h"
#include "game/Gameplay/lighting/LightingManager.h"

namespace Corvane::World {

void LightingApplicator::Initialize(const Shared<LightingManager>& manager) { _lightingManager = manager; }

void LightingApplicator::RequestLightingState(Ref<Object> requester, bool enabled) {
  const auto vote = std::ranges::find(_lightingRequesters, requester, &Vote::Requester);
  if (vote == _lightingRequesters.end()) {
    _lightingRequesters.push_back({requester, enabled});
  } else {
    vote->WantsLighting = enabled;
  }
  UpdateLitState();
}

void LightingApplicator::RemoveRequester(Ref<Object> requester) {
  std::erase_if(_lightingRequesters, [&](const Vote& vote) { return vote.Requester == requester; });
  UpdateLitState();
}

bool LightingApplicator::HasRequester(Ref<Object> requester) const {
  return std::ranges::find(_lightingRequesters, requester, &Vote::Requester) != _lightingRequesters.end();
}

void LightingApplicator::UpdateLitState() {
  const bool isLit = !_lightingRequesters.empty() && std::ranges::all_of(_lightingRequesters, &Vote::WantsLighting);
  if (std::exchange(_isLit, isLit) != isLit) UpdateLightingShaderValues();
}

void LightingApplicator::SetLightingConfigIndex(int index, bool force) {
  if (!IsNewIndex(index, force)) return;
  _currentLightingAreaIndex = index;
  UpdateLightingShaderValues();
}

void LightingApplicator::SetLightingConfigIndexWithFade(int index, bool force) {
  if (!IsNewIndex(index, force)) return;

  if (_currentLightingAreaIndex >= 0) {
    if (!_isFading) _currentFadeColor = GetCurrentAreaColor();
    _fadeColorOrigin = _currentFadeColor;
    _elapsedFadeTime = 0;
    _currentFade = 0;
    _isFading = true;
  }
  SetLightingConfigIndex(index, true);
}

void LightingApplicator::NotifyUpdate() {
  if (!_isFading || !_isLit) return;

  _elapsedFadeTime += Clock::GetDeltaTime();
  _currentFade = std::min(_elapsedFadeTime / PreviousColorFadeTime, 1.0f);
  _currentFadeColor = Lerp(_fadeColorOrigin, GetCurrentAreaColor(), _currentFade);
  UpdateLightingShaderValues();
  _isFading = _elapsedFadeTime < PreviousColorFadeTime;
}

/// White when the area has gone meanwhile.
Vector4 LightingApplicator::GetCurrentAreaColor() const {
  const Shared<LightingManager> manager = _lightingManager.Lock();
  if (!manager || _currentLightingAreaIndex >= manager->GetLightingAreaCount()) return LightingConfig::Unlit;
  const Ref<LightingArea> area = manager->GetLightingArea(_currentLightingAreaIndex);
  return area->GetLightingColor(manager->GetCurrentLightingInterpolation());
}

void LightingApplicator::SetRenderers(const List<Ref<Renderer>>& renderers) {
  _renderers = renderers ? renderers.Clone() : List<Ref<Renderer>>();
  for (Ref<Renderer> excluded : _excludeRenderers) _renderers.Remove(excluded);
}

void LightingApplicator::AddRenderer(Ref<Renderer> renderer) {
  if (_renderers.Contains(renderer)) return;
  _renderers.Add(renderer);
  ApplyLightingShaderValuesToRenderer(renderer);
}

void LightingApplicator::RemoveRenderer(Ref<Renderer> renderer) { _renderers.Remove(renderer); }

void LightingApplicator::UpdateLightingShaderValues() const {
  for (Ref<Renderer> renderer : _renderers) ApplyLightingShaderValuesToRenderer(renderer);
  for (Ref<Renderer> renderer : _excludeRenderers) ApplyLightingShaderValuesToExcludedRenderer(renderer);
}

void LightingApplicator::ApplyLightingShaderValuesToRenderer(Ref<Renderer> renderer) const {
  if (!renderer) return;

  const bool showsArea = _isLit && _currentLightingAreaIndex >= 0;
  PropertyBlock block = renderer->GetPropertyBlock();
  block.SetInt(LightingConstants::LightingConfigIndex,
               showsArea ? _currentLightingAreaIndex : LightingManager::LightingDisabledConfigIndex);
  block.SetVector(LightingConstants::FadeColor, showsArea ? _fadeColorOrigin : LightingConfig::Unlit);
  block.SetFloat(LightingConstants::FadeLerpValue, showsArea ? _currentFade : 1);
  renderer->SetPropertyBlock(std::move(block));
}

void LightingApplicator::ApplyLightingShaderValuesToExcludedRenderer(Ref<Renderer> renderer) {
  if (!renderer) return;

  PropertyBlock block = renderer->GetPropertyBlock();
  block.SetInt(LightingConstants::LightingConfigIndex, LightingManager::LightingDisabledConfigIndex);
  block.SetFloat(LightingConstants::FadeLerpValue, 1);
  renderer->SetPropertyBlock(std::move(block));
}

REGISTER(LightingApplicator)

}  // namespace Corvane::World
