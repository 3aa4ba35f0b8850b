#pragma once

#include "game/Gameplay/destroyers/OnChildLandedDestroyerComponent.h"

namespace Corvane::World {

/// Keeps what it has swallowed last, out of sight on its surface and so in the save, and gives it back, the newest
/// first.
class TrashcanComponent : public OnChildLandedDestroyerComponent {
 public:
  /// One that is still on its way out is there at once.
  void TryRetrieveDestroyedProp();
  /// For who takes the can itself away: all that it keeps is in sight again, and rests on it.
  void Uncover();

 protected:
  void OnPropLoaded() override;
  void OnDespawn() override { FinishRetrieval(); }
  bool TakesLoad(Ref<PropComponent> load) const override { return !load->GetCharacterPropComponent(); }
  void RegisterAfterVFXCompletionAction(Ref<PropComponent> draggedProp,
                                        Ref<TimelineDirector> timelineDirector) override;

 private:
  /// Of what spawners made, or else the save would grow for ever. One too many, and the oldest of it is gone for good.
  static constexpr int MostSpawnedKept = 30;

  /// Whether spawners can make another, and all that lies on it.
  static bool IsSpawned(Ref<PropComponent> prop);
  void Hide(Ref<PropComponent> prop);
  Ref<PropComponent> TakeNewest();
  void Retrieve(Ref<PropComponent> prop);
  void FinishRetrieval();

  Ref<TimelineDirector> _retrieveTimelineDirector;         // bound like a DestroyEffect
  Shared<PropInteractionCondition> _retrievableCondition;  // a prop that fails it is gone for good
  Vector3 _retrievePositionOffset;                         // from this tag

  List<Ref<PropComponent>> _disabledProps;
  Ref<PropComponent> _draggedProp;  // on its way out
  Connection _retrieveCompleted;

  FIELDS(OnChildLandedDestroyerComponent, _retrieveTimelineDirector, _retrievableCondition, _retrievePositionOffset)
};

}  // namespace Corvane::World
