#include "game/media/materials/TimelineShaderComponent.h"

#include "engine/graphics/Renderer.h"
#include "engine/ui/Label.h"

namespace Corvane::World {

Ref<Material> TimelineShaderComponent::CloneMaterial(Ref<Material> referenceMaterial) {
  const Ref<Material> copy = referenceMaterial ? referenceMaterial->Clone() : Material::Create();
  copy->SetIdentity({}, "AnimatedMaterial");
  return copy;
}

Ref<Material> TimelineShaderComponent::GetOriginalMaterial() {
  if (!_originalMaterial && !_isAnimating) _originalMaterial = GetBindingMaterial();
  return _originalMaterial;
}

Ref<Material> TimelineShaderComponent::GetAnimatedMaterial() {
  if (!_animatedMaterial) _animatedMaterial = GetInstanceMaterial();
  return _animatedMaterial;
}

void TimelineShaderComponent::AssignAnimatedMaterial() {
  if (_isAnimating) return;

  // The copy of another material than the target has now would bring back an old look.
  const Ref<Material> present = GetBindingMaterial();
  if (present != _originalMaterial) Dispose();
  _originalMaterial = present;
  _isInstanceMaterial = IsInstanceMaterial(present);
  if (_isInstanceMaterial) _animatedMaterial = present;

  SetBindingMaterial(GetAnimatedMaterial());
  _isAnimating = true;
}

void TimelineShaderComponent::RevertMaterial() {
  if (std::exchange(_isAnimating, false)) SetBindingMaterial(_originalMaterial);
  OnRevertMaterial.Raise();
}

void TimelineShaderComponent::Dispose() {
  const Ref<Material> animated = std::exchange(_animatedMaterial, nullptr);
  if (animated && !_isInstanceMaterial) animated->Unload();
}

void TimelineShaderComponent::RevertAndDispose() {
  RevertMaterial();
  Dispose();
}

// Renderers

Ref<SceneObject> TimelineRendererShaderComponent::GetTargetGameObject() const { return targetRenderer->GetOwner(); }

Ref<Material> TimelineRendererShaderComponent::GetBindingMaterial() const {
  return targetRenderer->HasOwnMaterial() ? targetRenderer->GetMaterial() : targetRenderer->GetSharedMaterial();
}

Ref<Material> TimelineRendererShaderComponent::GetInstanceMaterial() { return targetRenderer->GetMaterial(); }

void TimelineRendererShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (targetRenderer) targetRenderer->SetSharedMaterial(newMaterial);
}

void TimelineRendererListShaderComponent::SetTargetRenderers(List<Ref<Renderer>> renderers) {
  RevertMaterial();
  _overrideRenderers = renderers;
}

void TimelineRendererListShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  for (const Ref<Renderer>& renderer : GetTargetRenderers()) {
    if (renderer) renderer->SetSharedMaterial(newMaterial);
  }
}

void TimelineRendererListShaderComponent::Created() {
  for (const Ref<Renderer>& renderer : targetRenderers) {
    if (!renderer || renderer->GetSharedMaterial() == targetMaterial) continue;
    throw InvalidOperationError("Renderer on GameObject: " + renderer->GetName() +
                                " does not have sharedMaterial the same as targetMaterial.");
  }
}

// The UI

Ref<SceneObject> TimelineImageShaderComponent::GetTargetGameObject() const { return targetImage->GetOwner(); }

Ref<Material> TimelineImageShaderComponent::GetBindingMaterial() const { return targetImage->GetMaterial(); }

void TimelineImageShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (targetImage) targetImage->SetMaterial(newMaterial);
}

void TimelineImageListShaderComponent::SetTargetImages(List<Ref<Graphic>> images) {
  RevertMaterial();
  _overrideImages = images;
}

void TimelineImageListShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  for (const Ref<Graphic>& image : GetTargetImages()) {
    if (image) image->SetMaterial(newMaterial);
  }
}

void TimelineImageListShaderComponent::Created() {
  for (const Ref<Graphic>& image : targetImages) {
    if (!image || image->GetMaterial() == targetMaterial) continue;
    throw InvalidOperationError("MaskedGraphic on GameObject: " + image->GetName() +
                                " does not have material the same as targetMaterial.");
  }
}

Ref<SceneObject> TimelineTMPShaderComponent::GetTargetGameObject() const { return text->GetOwner(); }

Ref<Material> TimelineTMPShaderComponent::GetBindingMaterial() const { return text->GetMaterial(); }

void TimelineTMPShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (text) text->SetMaterial(newMaterial);
  OnUpdateMaterial();
}

void TimelineTMPShaderComponent::OnUpdateMaterial() {
  if (text) text->SetMaterialDirty();
}

REGISTER(TimelineShaderComponent)
REGISTER(TimelineRendererShaderComponent)
REGISTER(TimelineRendererListShaderComponent)
REGISTER(TimelineImageShaderComponent)
REGISTER(TimelineImageListShaderComponent)
REGISTER(TimelineTMPShaderComponent)

}  // namespace Corvane::World
