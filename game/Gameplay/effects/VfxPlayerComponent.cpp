/*
 * Makes copies of a library effect, plays the timeline of each and destroys the copy when it ends.
 * All ways to play lead to TryPlayVfx; those that name another prop then have the copy decorated
 * for both. Live copies are listed, so that a despawn can destroy those still playing.
 */
#include "game/Gameplay/effects/VfxPlayerComponent.h"

#include "engine/graphics/Renderer.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

void VfxPlayerComponent::DrawAboveProps(Ref<SceneObject> vfx) {
  for (const Ref<Renderer>& renderer : vfx->GetComponentsInChildren<Renderer>(Inactive::Include)) {
    renderer->SetSortingOrder(SortingOrder);
  }
}

void VfxPlayerComponent::PlayVfx(Ref<PropTag> propTag) { PlayDecorated(propTag->GetTransform(), propTag->GetProp()); }

void VfxPlayerComponent::PlayFor(Ref<PropComponent> prop) { PlayDecorated(prop->GetTransform(), prop); }

void VfxPlayerComponent::PlayDecorated(Ref<Transform> place, Ref<PropComponent> otherProp) {
  // Decorators run after the copy has started and been put in front, so their changes come last.
  if (const auto vfx = TryPlayVfx(place)) VfxDecorator::DecorateAll(GetGameplaySession(), vfx, otherProp, GetProp());
}

Ref<SceneObject> VfxPlayerComponent::TryPlayVfx(Ref<Transform> parentTransform) {
  // A despawning prop starts nothing, for OnDespawn may have emptied the list already and the copy
  // would be left behind.
  if (!_vfx.GetValid() || GetProp()->IsDespawning()) return nullptr;

  const Ref<SceneObject> vfx = Instantiate(VfxLibraryManager::Instance()->GetPrefab(_vfx));
  _vfxInstances.Add(vfx);
  vfx->SetActive(true);

  const Ref<TimelineDirector> director = vfx->RequireComponent<TimelineDirector>();
  director->SetTrackBinding("VfxRootTransform", parentTransform ? parentTransform : GetTransform());
  // A new one, for some tracks look their object up only when they are built.
  const Shared<ITimelineDirector> player = director->BuildPlayer();
  // The listener holds its own copy, so several can play at once and each ends alone.
  player->Completed.Add(this, [this, vfx](auto&) { HandlePlayerCompleted(vfx); }).Keep();
  player->PlayFromStart();
  DrawAboveProps(vfx);
  return vfx;
}

void VfxPlayerComponent::HandlePlayerCompleted(Ref<SceneObject> vfxInstance) {
  _vfxInstances.Remove(vfxInstance);
  Destroy(vfxInstance);
}

void VfxPlayerComponent::OnDespawn() {
  for (const Ref<SceneObject>& vfx : _vfxInstances.Backwards()) {
    if (vfx) Destroy(vfx);
  }
  _vfxInstances.Clear();
}

REGISTER(VfxPlayerComponent, &VfxPlayerComponent::Play, &VfxPlayerComponent::PlayAt, &VfxPlayerComponent::PlayFor)

}  // namespace Corvane::World
