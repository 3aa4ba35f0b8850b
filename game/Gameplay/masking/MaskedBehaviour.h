#pragma once

#include "engine/graphics/DrawModes.h"
#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

class MaskController;

/// Lets the mask of a container cut its prop. It follows a master, usually that of the prop which it rests on, so that
/// what lies on a masked thing is cut with it.
class MaskedBehaviour : public PropTag {
 public:
  /// After every update, changed or not.
  Event<> OnMaskedStateUpdated;

  bool IsActive() const { return _isActive; }
  bool IsMasked() const { return _isMasked; }
  /// Its own, or the first up the chain of masters; may be none.
  Ref<MaskController> GetMaskController() const;
  void SetMaskController(Ref<MaskController> maskController);
  /// How many in that chain have a controller of their own.
  int GetCurrentMaskedDepth() const;

  Ref<MaskedBehaviour> GetMasterMaskedBehaviour() const { return _masterMaskedBehaviour; }
  /// After either, the caller updates the state.
  void SetMasterMaskedBehaviour(Ref<MaskedBehaviour> masterMaskedBehaviour);
  void RemoveMasterMaskedBehaviour();
  void UpdateMaskedState();

  /// They are cut from the next update on.
  void AddRenderers(const List<Ref<Renderer>>& renderers);
  void PruneRenderers();
  /// Cuts one that it doesn't list as it does its own, this once.
  void SetMaskStencilProperties(Ref<Renderer> renderer) const;

 protected:
  void Created() override;
  void Enabled() override { UpdateMaskedState(); }
  void Disabled() override { UpdateMaskedState(); }
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { RemoveMasterMaskedBehaviour(); }

 private:
  void HandleParentChanged(Ref<PropParent> parent);
  StencilComparison GetMaskStencilComparison() const;

  bool _isActive = true;
  List<Ref<Renderer>> _renderers;  // left out: all at and below its object

  bool _isMasked = false;
  Ref<MaskedBehaviour> _masterMaskedBehaviour;
  Ref<MaskController> _maskController;
  Connection _masterUpdated;
  Connection _maskingChanged;

  FIELDS(PropTag, _isActive, _renderers)
};

}  // namespace Corvane::World
