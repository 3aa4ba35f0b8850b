/*
 * Works out whether renderers are cut by a mask, and writes the matching stencil test into their
 * property blocks. Masking comes from the behaviour's own controller or from a master, which is
 * the main behaviour of the same prop or that of the prop it rests on. A change in either reruns
 * UpdateMaskedState, whose event passes it on to the slaves. Depth and controller are looked up
 * along the same chain of masters, so it must never form a loop.
 */
#include "game/Gameplay/masking/MaskedBehaviour.h"

#include "engine/graphics/SpriteMask.h"
#include "game/Gameplay/masking/MaskController.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

void MaskedBehaviour::Created() {
  if (!_isActive) SetEnabled(false);
  // Renderers that were listed beforehand are kept as they are, and the children are searched only
  // for an empty list.
  if (!_renderers.IsEmpty()) return;
  for (const Ref<Renderer>& renderer : GetComponentsInChildren<Renderer>(Inactive::Include)) {
    if (!renderer.As<SpriteMask>()) _renderers.Add(renderer);
  }
}

void MaskedBehaviour::OnInit(Shared<SavedProp>) {
  const Ref<MaskedBehaviour> ofProp = GetProp()->GetMaskedBehaviour();
  if (!_isActive || !ofProp) return;

  if (ofProp == this) {
    // Only the prop's main behaviour follows the parent. Others on the same prop follow the main
    // one, and so get its changes indirectly.
    UntilDespawn(GetProp()->OnParentChanged.Add(this, &MaskedBehaviour::HandleParentChanged));
  } else if (ofProp->IsActive()) {
    SetMasterMaskedBehaviour(ofProp);
  }
}

void MaskedBehaviour::HandleParentChanged(Ref<PropParent> parent) {
  // The old link goes first, so that a prop without a new parent, or on one that has no behaviour,
  // isn't masked through its former place.
  RemoveMasterMaskedBehaviour();
  const Ref<MaskedBehaviour> below = parent ? parent->GetProp()->GetMaskedBehaviour() : nullptr;
  if (below) SetMasterMaskedBehaviour(below);
  UpdateMaskedState();
}

Ref<MaskController> MaskedBehaviour::GetMaskController() const {
  // The nearest controller up the chain decides how to cut, even where several add to the depth.
  return _maskController || !_masterMaskedBehaviour ? _maskController : _masterMaskedBehaviour->GetMaskController();
}

void MaskedBehaviour::SetMaskController(Ref<MaskController> maskController) {
  _maskController = maskController;
  _maskingChanged =
      maskController ? maskController->OnMaskingChange.Add(this, &MaskedBehaviour::UpdateMaskedState) : Connection();
  UpdateMaskedState();
}

int MaskedBehaviour::GetCurrentMaskedDepth() const {
  // A behaviour with its own controller, on a master that has one too, gets 1 + 1 = 2. Controllers
  // count here whether or not their masks are on.
  return (_maskController ? 1 : 0) + (_masterMaskedBehaviour ? _masterMaskedBehaviour->GetCurrentMaskedDepth() : 0);
}

void MaskedBehaviour::SetMasterMaskedBehaviour(Ref<MaskedBehaviour> masterMaskedBehaviour) {
  if (masterMaskedBehaviour == this) throw ArgumentError("Cannot slave to self");
  _masterUpdated = masterMaskedBehaviour->OnMaskedStateUpdated.Add(this, &MaskedBehaviour::UpdateMaskedState);
  _masterMaskedBehaviour = masterMaskedBehaviour;
}

void MaskedBehaviour::RemoveMasterMaskedBehaviour() {
  _masterUpdated.Disconnect();
  _masterMaskedBehaviour = nullptr;
}

void MaskedBehaviour::UpdateMaskedState() {
  const bool wasMasked = std::exchange(_isMasked, (_maskController && _maskController->IsMasking()) ||
                                                      (_masterMaskedBehaviour && _masterMaskedBehaviour->IsMasked()));
  // Most props are never masked, and their renderers need no properties.
  if (wasMasked || _isMasked) {
    // Also runs on the update that ends the masking, to set the comparison back to Always.
    for (const Ref<Renderer>& renderer : _renderers) {
      if (renderer) SetMaskStencilProperties(renderer);
    }
  }
  // Raised even if the flag stayed the same, since the depth may have changed and the slaves build
  // theirs on it.
  OnMaskedStateUpdated.Raise();
}

// Added renderers get their stencil values only at the next UpdateMaskedState.
void MaskedBehaviour::AddRenderers(const List<Ref<Renderer>>& renderers) { _renderers.AddRange(renderers); }

void MaskedBehaviour::PruneRenderers() {
  _renderers.RemoveAll([](const Ref<Renderer>& renderer) { return !renderer; });
}

void MaskedBehaviour::SetMaskStencilProperties(Ref<Renderer> renderer) const {
  // The block is read first and then written back, which keeps the renderer's other properties.
  PropertyBlock block = renderer->GetPropertyBlock();
  block.SetInt(BaseProperties::StencilComparison, static_cast<int>(GetMaskStencilComparison()));
  block.SetInt(BaseProperties::StencilReference, GetCurrentMaskedDepth());
  renderer->SetPropertyBlock(std::move(block));
}

StencilComparison MaskedBehaviour::GetMaskStencilComparison() const {
  const Ref<MaskController> controller = GetMaskController();
  if (!controller || !_isMasked) return StencilComparison::Always;
  // A stencil test compares the reference with the stored value: at depth 2, LessOrEqual passes
  // where 2 or more is stored, and Greater where it is 0 or 1.
  return controller->GetMaskInteraction() == MaskInteraction::VisibleInsideMask ? StencilComparison::LessOrEqual
                                                                                : StencilComparison::Greater;
}

REGISTER(MaskedBehaviour)

}  // namespace Corvane::World
