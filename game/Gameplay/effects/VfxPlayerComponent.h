#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Plays copies of one effect of the library. Each goes at the end of its timeline, or with this prop.
class VfxPlayerComponent : public PropTag {
 public:
  /// Of effects: in front of all props.
  static constexpr int SortingOrder = 30000;
  static void DrawAboveProps(Ref<SceneObject> vfx);

  void PlayVfx() { TryPlayVfx(_vfxTransform); }
  void PlayVfx(Ref<Transform> parentTransform) { TryPlayVfx(parentTransform); }
  void PlayVfx(Ref<Component> component) { TryPlayVfx(component->GetTransform()); }
  /// The only one that decorates it: the tag's prop is the main prop, and this one the dragged.
  void PlayVfx(Ref<PropTag> propTag);
  /// For content, which can't choose among those.
  void Play() { PlayVfx(); }
  void PlayAt(Ref<Component> component) { PlayVfx(component); }
  void PlayFor(Ref<PropComponent> prop);

  /// The track "VfxRootTransform" is bound to the transform, or to this tag's own. None for a blank identifier.
  Ref<SceneObject> TryPlayVfx(Ref<Transform> parentTransform);

 protected:
  void OnDespawn() override;

 private:
  void PlayDecorated(Ref<Transform> place, Ref<PropComponent> otherProp);
  void HandlePlayerCompleted(Ref<SceneObject> vfxInstance);

  VfxPrefabIdentifier _vfx;
  Ref<Transform> _vfxTransform;

  List<Ref<SceneObject>> _vfxInstances;

  FIELDS(PropTag, _vfx, _vfxTransform)
};

}  // namespace Corvane::World
