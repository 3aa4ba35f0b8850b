#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class Renderer;
class SortingGroup;
class SpriteMask;
}  // namespace Engine

namespace Corvane::World {

ENUM(MaskInteraction, VisibleInsideMask, VisibleOutsideMask);
/// AlwaysMask is MaskOnAdd with the masks on also while nothing is there.
ENUM(MaskActivation, MaskOnLand, MaskOnAdd, AlwaysMask);
ENUM(SortingGroupOrdering, Prop, Renderer, Fixed);

/// Cuts what rests in a container by the container's masks. They hold no further in the order of drawing than what is
/// in it, so neither a neighbour nor whoever sleeps in the bunk below ever feels them.
class MaskController : public PropTag {
 public:
  Event<> OnMaskingChange;

  bool IsMasking() const { return _isMasking; }
  MaskInteraction GetMaskInteraction() const { return _maskInteraction; }
  void SetMaskInteraction(MaskInteraction interaction) { _maskInteraction = interaction; }

 protected:
  void Enabled() override;
  void Disabled() override;
  void OnInit(Shared<SavedProp> savedProp) override;
  void LateUpdate() override { UpdateSortingGroupsOrder(); }

 private:
  void ControlAll(Ref<MaskController> controller);
  void Control(Ref<PropComponent> child, Ref<MaskController> controller);
  void UpdateMaskEnabledState(bool isSwitchedOn);
  void UpdateSortingGroupsOrder();
  int FindLastOrderToCut() const;

  MaskActivation _activation = MaskActivation::MaskOnAdd;
  MaskInteraction _maskInteraction = MaskInteraction::VisibleInsideMask;
  List<Ref<PropParent>> _propContainers;
  List<Ref<SpriteMask>> _masks;
  List<Ref<SortingGroup>> _maskSortingGroups;  // they hold the masks
  SortingGroupOrdering _sortingGroupOrdering = SortingGroupOrdering::Prop;
  Ref<Renderer> _rendererToFollow;
  List<Ref<MaskedBehaviour>> _fixedMaskedBehaviours;  // cut whatever rests in the containers
  int _sortingOffset = 1;

  bool _isMasking = false;
  std::vector<Connection> _containerEvents;

  FIELDS(PropTag, _activation, _maskInteraction, _propContainers, _masks, _maskSortingGroups, _sortingGroupOrdering,
         _rendererToFollow, _fixedMaskedBehaviours, _sortingOffset)
};

/// Lets a mask hold from just behind one renderer to just before another.
class SpriteMaskSortOrderComponent : public Component {
 protected:
  void LateUpdate() override;

 private:
  Ref<SpriteMask> _targetMask;
  Ref<Renderer> _followRendererBack;
  Ref<Renderer> _followRendererFront;

  FIELDS(Component, _targetMask, _followRendererBack, _followRendererFront)
};

}  // namespace Corvane::World
