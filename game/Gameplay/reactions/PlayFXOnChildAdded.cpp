/*
 * Starts a timeline effect when a child is added to or lands on the surface, and ends it when the
 * child is removed. _fxMap holds the running effect of each child and _fxPool the idle directors.
 * PlayVFX takes one from the pool or makes it, binds it to the child and plays it; ReleaseVFX
 * stops it and returns it to the pool. Effects for restored children are made anew and destroyed
 * after use.
 */
#include "game/Gameplay/reactions/PlayFXOnChildAdded.h"

#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/VfxLibrary.h"

namespace Corvane::World {

void PlayFXOnChildAdded::OnInit(Shared<SavedProp>) {
  if (!_propParent) _propParent = GetComponent<PropParent>();
  _propParent->SetBounceAnimationEnabled(false);

  // Restored children never land.
  UntilDespawn(_propParent->OnChildAdded.Add(this, [this](Ref<PropComponent> child) {
    // With OnChildLanded, a child added before the loaded children are in gets its effect at once,
    // while one added later waits for its landing.
    if (_triggerOn == TriggerOn::OnChildAdded || !GetProp()->HasLoadedChildren()) OnChildAdded(child);
  }));
  if (_triggerOn == TriggerOn::OnChildLanded) {
    UntilDespawn(_propParent->OnChildLanded.Add(this, &PlayFXOnChildAdded::OnChildAdded));
  }
  UntilDespawn(_propParent->OnChildRemoved.Add(this, &PlayFXOnChildAdded::ReleaseVFX));
}

void PlayFXOnChildAdded::OnDespawn() {
  // Effects still running join the idle ones, so that ClearVfxPool destroys them all, those for
  // restored children included.
  for (const auto& [child, effect] : _fxMap) _fxPool.Add(effect.Director);
  _fxMap.Clear();
  ClearVfxPool();
}

void PlayFXOnChildAdded::OnChildAdded(Ref<PropComponent> childProp) {
  if (Passes(_condition, GetProp(), childProp)) PlayVFX(childProp);
}

void PlayFXOnChildAdded::PlayVFX(Ref<PropComponent> childProp) {
  // Keeps it to one effect per child: setting the map entry again would lose track of a director
  // that is still playing.
  ReleaseVFX(childProp);
  const Effect effect = GetVfxPrefabInstance();
  // Nothing is entered in the map then, so a later ReleaseVFX for this child does nothing.
  if (!effect.Director) return;
  _fxMap.Set(childProp, effect);

  // A director from the pool was last bound to another use, so tracks and scale are set for this
  // child before it plays.
  BindTracks(effect.Director, childProp);
  effect.Director->GetTransform()->SetLocalScale(Vector3(GetScaleFor(childProp)));
  effect.Director->GetPlayer()->PlayFromStart();
  VfxPlayerComponent::DrawAboveProps(effect.Director->GetOwner());
  VfxDecorator::DecorateAll(GetGameplaySession(), effect.Director->GetOwner(), GetProp(), childProp);
}

void PlayFXOnChildAdded::ReleaseVFX(Ref<PropComponent> childProp) {
  // This is a copy of the entry, so it outlasts the removal below.
  const std::optional<Effect> effect = _fxMap.TryGet(childProp);
  if (!effect) return;
  _fxMap.Remove(childProp);

  const Shared<ITimelineDirector> player = effect->Director->GetPlayer();
  _disableBehaviour == TimelineDisableBehaviour::Pause ? player->Pause() : player->Stop();
  effect->Director->DestroyPlayer();  // which puts the child back, and must not do that later
  effect->Director->GetOwner()->SetActive(false);
  effect->Director->GetTransform()->SetLocalScale(Vector3(1));
  // One made for restoring may come from the default source; in the pool it could reach an
  // ordinary child later.
  effect->IsForRestoring ? Destroy(effect->Director->GetOwner()) : _fxPool.Add(effect->Director);
}

auto PlayFXOnChildAdded::GetVfxPrefabInstance() -> Effect {
  const bool isForRestoring = !GetProp()->HasLoadedChildren();
  // Restoring passes the pool by even when it has idle directors, since those were made from the
  // ordinary source.
  if (isForRestoring || _fxPool.IsEmpty()) return {MakeEffect(isForRestoring), isForRestoring};

  const Ref<TimelineDirector> director = _fxPool.First();
  _fxPool.RemoveAt(0);
  director->GetOwner()->SetActive(true);
  return {director};
}

Ref<TimelineDirector> PlayFXOnChildAdded::MakeEffect(bool isForRestoring) const {
  if (_userSerializedTimelineDirector) {
    // Without a default of its own, restoring falls back to the ordinary director.
    const auto source = isForRestoring && _defaultTimelineDirector ? _defaultTimelineDirector : _timelineDirector;
    if (!source) {
      throw ArgumentError(
          "_timelineDirector or _defaultTimelineDirector need to be set if _userSerializedTimelineDirector is true. "
          "GameObject: " +
          GetName());
    }
    const Ref<TimelineDirector> copy = Instantiate(source, source->GetTransform()->GetParent());
    // The source may itself be switched off; its copy is switched on regardless.
    copy->GetOwner()->SetActive(true);
    return copy;
  }

  const VfxPrefabIdentifier& identifier =
      isForRestoring && _defaultVfxPrefabIdentifier.GetValid() ? _defaultVfxPrefabIdentifier : _vfxPrefabIdentifier;
  // No effect is chosen, which is allowed here: PlayVFX then plays nothing.
  if (!identifier.GetValid()) return nullptr;
  const Ref<SceneObject> copy = Instantiate(VfxLibraryManager::Instance()->GetPrefab(identifier));
  copy->SetActive(true);
  return copy->GetComponent<TimelineDirector>();
}

void PlayFXOnChildAdded::BindTracks(Ref<TimelineDirector> director, Ref<PropComponent> childProp) const {
  const Ref<SceneObject> vfxRoot = childProp->GetVfxRootGameObject();
  director->SetTrackBinding("ChildVfxRootTransform", vfxRoot->GetTransform());
  director->SetTrackBinding("ChildVfxTransform", childProp->GetCurrentAttachPoint()->GetTransform());
  director->SetTrackBinding("ChildVfxRoot", vfxRoot);
  director->SetTrackBinding("ChildRootTransform", childProp->GetTransform());
  director->SetTrackBinding("VfxRootTransform", GetProp()->GetCurrentAttachPoint()->GetTransform());
  director->RefreshBindings();
}

float PlayFXOnChildAdded::GetScaleFor(Ref<PropComponent> childProp) const {
  if (!_useChildBoundsVfxScaling) return 1;
  // The override is returned as it is, outside the allowed range too.
  if (_overrideCharacterScale && childProp->GetCharacterPropComponent()) return _characterScaleOverride;

  const Vector2 size = childProp->GetPropCatalogEntry()->GetBoundsSize();
  const float side = _childBoundsScalingMode == ChildBoundsScalingMode::ScaleWithBoundsX ? size.x : size.y;
  // With the default settings a child 0.3 wide gives 0.5, one 2 wide gives 2, and one 8 wide gives
  // 5.
  return Clamp(side * _boundsScaleMultiplier, _minAllowedScale, _maxAllowedScale);
}

void PlayFXOnChildAdded::ClearVfxPool() {
  for (const Ref<TimelineDirector>& director : _fxPool.Backwards()) {
    // An empty reference has no owner to destroy and is skipped.
    if (director) Destroy(director->GetOwner());
  }
  _fxPool.Clear();
}

REGISTER(PlayFXOnChildAdded)

}  // namespace Corvane::World
