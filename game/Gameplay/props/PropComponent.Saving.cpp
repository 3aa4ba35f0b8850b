#include "game/Gameplay/props/PropComponent.h"

#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

Shared<SavedProp> PropComponent::Save() {
  const auto savedProp = MakeShared<SavedProp>();
  savedProp->PropCatalogEntryId = _propCatalogEntry->GetId();
  savedProp->LocalPosition = GetLocalPositionInternal();
  if (_currentAttachPoint) savedProp->CurrentAttachPointId = _currentAttachPoint->GetTagId();
  savedProp->SpawnSource = static_cast<int>(_spawnSource);
  savedProp->IsMirrored = _isMirrored;
  for (Ref<PropTag> tag : _tags.GetAll()) tag->Save(savedProp);
  if (!_canSaveChildren) return savedProp;

  // What came last is in front, and stays there when it is also the last to be restored: on a sofa each has its own
  // seat.
  List<Ref<PropParent>> surfaces = _tags.GetPropParents().Clone();
  for (Ref<PropComponent> child : _children) {
    if (surfaces.Remove(child->_parentSurface)) surfaces.Add(child->_parentSurface);
  }
  for (Ref<PropParent> surface : surfaces) {
    if (surface->GetSaveEnabled()) savedProp->PropParents.Add(SaveSurface(surface));
  }
  SaveUnreadChildren(savedProp);
  return savedProp;
}

Shared<SavedPropParent> PropComponent::SaveSurface(Ref<PropParent> surface) {
  const auto savedSurface = MakeShared<SavedPropParent>(surface->GetTagId(), List<Shared<SavedPropHolder>>());
  for (Ref<PropComponent> child : _children) {
    if (!child->_saveEnabled || child->_parentSurface != surface) continue;

    const auto holder = MakeShared<SavedPropHolder>();
    if (child->_characterPropComponent) {
      holder->CharacterId = child->_id;
      holder->CharacterSavedProp = child->Save();
    } else {
      holder->PersistentSavedProp = child->Save();
    }
    savedSurface->Children.Add(holder);
  }
  return savedSurface;
}

void PropComponent::SaveUnreadChildren(Shared<SavedProp> savedProp) const {
  List<Shared<SavedPropParent>> surfaces = savedProp->PropParents;
  for (const UnreadChild& child : _unreadChildren) {
    const int index = CollectionExtensions::FindIndex(
        surfaces, [&](const Shared<SavedPropParent>& surface) { return surface->TagId == child.SurfaceId; });
    if (index < 0) surfaces.Add(MakeShared<SavedPropParent>(child.SurfaceId, List<Shared<SavedPropHolder>>()));
    (index < 0 ? surfaces.Last() : surfaces[index])->Children.Add(child.Holder);
  }
}

void PropComponent::LoadChildren(Shared<SavedProp> savedProp) {
  if (savedProp->PropParents) {
    for (Shared<SavedPropParent> savedSurface : savedProp->PropParents) {
      if (!savedSurface || savedSurface->Children.IsNullOrEmpty()) continue;

      Ref<PropParent> surface;
      _tags.TryGetTagById(savedSurface->TagId.OrEmpty(), surface);
      for (Shared<SavedPropHolder> holder : savedSurface->Children) LoadChild(savedSurface->TagId, surface, holder);
    }
  }
  _hasLoadedChildren = true;
}

void PropComponent::LoadChild(const Text& surfaceId, Ref<PropParent> surface, Shared<SavedPropHolder> holder) {
  Ref<PropComponent> child;
  if (!Barrier([&] { child = _gameplaySession->GetPropLifeTimeUtils()->LoadProp(holder); })) {
    if (holder) _unreadChildren.push_back({surfaceId, holder});
    return;
  }

  // A tag may have sent either of the two away by now.
  if (child->_isDespawning) return;
  if (!surface || _isDespawning) return PlaceWithoutContainer(child);

  Barrier([&] { surface->ForceAddChildWithoutFalling(child); });
  if (child->_parentSurface == surface) child->GetTransform()->SetLocalPosition(holder->GetSavedProp()->LocalPosition);
}

void PropComponent::PlaceWithoutContainer(Ref<PropComponent> child) {
  if (!_gameplaySession->IsMapInitialized() && !_isDespawning) {
    return _gameplaySession->AddPropWithoutContainer({child, this});
  }

  // It is too late for the map to place the child. On the ground it is part of every save until this prop has its
  // place.
  _gameplaySession->GetGroundSurface()->ForceAddChildWithoutFalling(child);
  _strays.push_back(child);
}

void PropComponent::DropStrays() {
  for (Ref<PropComponent> stray : std::exchange(_strays, {})) {
    if (!stray || stray->_isDespawning) continue;
    stray->GetTransform()->SetPosition(GetPositionInternal());
    if (!stray->_gravityComponent) continue;
    stray->_gravityComponent->FallToSurfaceFromPoint(false, [&](Ref<PropComponent> target) { return target != this; });
  }
}

void PropComponent::OnLoadCompleted() {
  if (_isDespawning) return;
  for (Ref<PropTag> tag : _tags.GetAll().Backwards()) tag->OnPropLoaded();
  _gameplaySession->GetGameEventBus()->OnPropLoaded.Raise(this);
}

}  // namespace Corvane::World
