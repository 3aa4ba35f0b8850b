/*
 * Gives a timeline a material to write to in place of the one its target shows.
 * AssignAnimatedMaterial remembers the present material and puts the animated one on the target,
 * and RevertMaterial puts the remembered one back. A copy outlives the revert and is used again,
 * until the target turns up with another material or the component is destroyed. The subclasses
 * say how renderers, graphics and labels get and set theirs.
 */
#include "game/media/materials/TimelineShaderComponent.h"

#include "engine/graphics/Renderer.h"
#include "engine/ui/Label.h"

namespace Corvane::World {
namespace {

// These overloads give renderers and graphics the same names, so that the list templates below
// work for both.
Ref<Material> GetMaterialOf(const Renderer& renderer) { return renderer.GetSharedMaterial(); }
Ref<Material> GetMaterialOf(const Graphic& graphic) { return graphic.GetMaterial(); }
void SetMaterialOf(Renderer& renderer, Ref<Material> material) { renderer.SetSharedMaterial(material); }
void SetMaterialOf(Graphic& graphic, Ref<Material> material) { graphic.SetMaterial(material); }

template <class Target>
void SetMaterialOfAll(const List<Ref<Target>>& targets, Ref<Material> material) {
  for (const Ref<Target>& target : targets) {
    if (target) SetMaterialOf(*target, material);
  }
}

// Throws at the first target with a different material. A revert gives all targets the one
// material, so such a target would lose its own look.
template <class Target>
void CheckMaterialOfAll(const List<Ref<Target>>& targets, Ref<Material> material, const char* who, const char* what) {
  for (const Ref<Target>& target : targets) {
    if (target && GetMaterialOf(*target) != material) throw InvalidOperationError(who + target->GetName() + what);
  }
}

}  // namespace

Ref<Material> TimelineShaderComponent::CloneMaterial(Ref<Material> referenceMaterial) {
  const Ref<Material> copy = referenceMaterial ? referenceMaterial->Clone() : Material::Create();
  copy->SetIdentity({}, "AnimatedMaterial");
  return copy;
}

Ref<Material> TimelineShaderComponent::GetOriginalMaterial() {
  // Not read while animating, since the target then shows the animated material, which would be
  // taken for the original.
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
  // Dispose goes by the flag of the previous play, so it must run before the flag is set anew.
  // Otherwise an owner's material could be unloaded, or an old copy kept.
  if (present != _originalMaterial) Dispose();
  _originalMaterial = present;
  _isInstanceMaterial = IsInstanceMaterial(present);
  // With the field filled, GetAnimatedMaterial makes no copy and the owner's material is written
  // directly.
  if (_isInstanceMaterial) _animatedMaterial = present;

  SetBindingMaterial(GetAnimatedMaterial());
  _isAnimating = true;
}

void TimelineShaderComponent::RevertMaterial() {
  // The exchange makes a second call do nothing, so a material set on the target since then is not
  // overwritten.
  if (std::exchange(_isAnimating, false)) SetBindingMaterial(_originalMaterial);
}

void TimelineShaderComponent::Dispose() {
  const Ref<Material> animated = std::exchange(_animatedMaterial, nullptr);
  // An instance material belongs to its owner, so it is let go here but not unloaded.
  if (animated && !_isInstanceMaterial) animated->Unload();
}

void TimelineShaderComponent::Destroyed() {
  // The target gets its original back first, or it would be left with an unloaded material.
  RevertMaterial();
  Dispose();
}

// Renderers

Ref<Material> TimelineRendererShaderComponent::GetBindingMaterial() const {
  // GetMaterial is also how this class gets its animated material, so it is asked here just when
  // the renderer has one of its own already. Otherwise the shared one is the original.
  return targetRenderer->HasOwnMaterial() ? targetRenderer->GetMaterial() : targetRenderer->GetSharedMaterial();
}

Ref<Material> TimelineRendererShaderComponent::GetInstanceMaterial() { return targetRenderer->GetMaterial(); }

void TimelineRendererShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (targetRenderer) targetRenderer->SetSharedMaterial(newMaterial);
}

// The UI

Ref<Material> TimelineImageShaderComponent::GetBindingMaterial() const { return targetImage->GetMaterial(); }

void TimelineImageShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (targetImage) targetImage->SetMaterial(newMaterial);
}

Ref<Material> TimelineTMPShaderComponent::GetBindingMaterial() const { return text->GetMaterial(); }

void TimelineTMPShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  if (text) text->SetMaterial(newMaterial);
  // A swap needs the same refresh of the label as a write to its material does.
  OnUpdateMaterial();
}

void TimelineTMPShaderComponent::OnUpdateMaterial() {
  if (text) text->SetMaterialDirty();
}

// Lists

void TimelineRendererListShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  SetMaterialOfAll(targetRenderers, newMaterial);
}

void TimelineRendererListShaderComponent::Created() {
  CheckMaterialOfAll(targetRenderers, targetMaterial,
                     "Renderer on GameObject: ", " does not have sharedMaterial the same as targetMaterial.");
}

void TimelineImageListShaderComponent::SetBindingMaterial(Ref<Material> newMaterial) {
  SetMaterialOfAll(targetImages, newMaterial);
}

void TimelineImageListShaderComponent::Created() {
  CheckMaterialOfAll(targetImages, targetMaterial,
                     "MaskedGraphic on GameObject: ", " does not have material the same as targetMaterial.");
}

REGISTER(TimelineShaderComponent)
REGISTER(TimelineRendererShaderComponent)
REGISTER(TimelineImageShaderComponent)
REGISTER(TimelineTMPShaderComponent)
REGISTER(TimelineListShaderComponent)
REGISTER(TimelineRendererListShaderComponent)
REGISTER(TimelineImageListShaderComponent)

}  // namespace Corvane::World
