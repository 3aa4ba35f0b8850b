#include "engine/math/Random.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

/// Jumps to a free lily pad nearby. It belongs to that pad from the start of the jump.
class FrogJumpingBehaviour : public PropTag {
  void OnInit(Shared<SavedProp>) override {
    _mapInitCompleted = GetGameEventBus()->OnMapInitCompleted.Add(this, &FrogJumpingBehaviour::FindPads);
    _timelineJumpDestination->SetPosition(GetTransform()->GetPosition());
    // A frog that comes out of a parcel or a pocket has missed that event.
    if (GetGameplaySession()->IsMapInitialized()) FindPads();
  }

  // In mid-air it is saved where it will land.
  void OnSave(Shared<SavedProp> savedProp) override {
    const Ref<PropComponent> parent = GetProp()->GetParentProp();
    if (parent && parent->GetPropCatalogEntry() == _validJumpEntry) savedProp->LocalPosition = Vector3(0);
  }

  void OnDespawn() override { _mapInitCompleted.Disconnect(); }

  void FindPads() {
    _mapInitCompleted.Disconnect();
    for (Ref<PropComponent> prop : GetGameplaySession()->GetMap()->GetProp()->GetChildren()) {
      if (prop->GetPropCatalogEntry() == _validJumpEntry) _landSurfaces.Add(prop->GetComponentInChildren<PropParent>());
    }
  }

  void JumpToNextRandom() {
    if (_jumpDirector->GetTimelineDirector()->GetPlayer()->GetState() == GraphPlaybackState::Playing) return;

    const Vector3 place = GetTransform()->GetPosition();
    List<Ref<PropParent>> candidates;
    for (Ref<PropParent> pad : _landSurfaces) {
      if (!pad || pad == GetProp()->GetParentSurface() || !pad->GetChildren().IsEmpty()) continue;
      if (distance(pad->GetTransform()->GetPosition(), place) < _maxJumpDistance) candidates.Add(pad);
    }
    if (candidates.IsEmpty()) return;

    const Ref<PropParent> pad = candidates[Random::Below(candidates.Count())];
    pad->ForceAddChild(GetProp(), place, false);
    _timelineJumpDestination->SetPosition(pad->GetTransform()->GetPosition());
    _jumpDirector->PlayFromStart();
  }

  Ref<PropCatalogEntry> _validJumpEntry;
  Ref<TimelineDirectorHelper> _jumpDirector;  // takes the frog to the destination
  Ref<Transform> _timelineJumpDestination;
  float _maxJumpDistance = 5;

  List<Ref<PropParent>> _landSurfaces;
  Connection _mapInitCompleted;

  FIELDS(PropTag, _validJumpEntry, _jumpDirector, _timelineJumpDestination, _maxJumpDistance)
};

REGISTER(FrogJumpingBehaviour, &FrogJumpingBehaviour::JumpToNextRandom)

}  // namespace Corvane::World
