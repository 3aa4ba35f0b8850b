#pragma once

#include "engine/queries/Collider.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/places/harbour/FishStimulus.h"

namespace Engine {
class ParticleSystem;
}

namespace Corvane::World {

class FishComponent;
class Surface;
class TouchEventData;

/// A tank. Whatever fish is on its fish surface swims in it, and reacts to the tank's one threat and one food.
class FishManager : public PropTag {
 public:
  Bounds GetAquariumBounds() const { return _aquariumCollider->GetBounds(); }
  const ReadOnlyList<Ref<FishComponent>>& GetFish() const { return _fish; }
  const FishStimulus& GetThreat() const { return _threat; }
  const FishStimulus& GetFood() const { return _food; }

  /// The fish comes in from the right.
  Ref<PropComponent> Spawn(Ref<PropCatalogEntry> propCatalogEntry, Guid colorVariationGuid,
                           PropSpawnSource spawnSource);
  void DespawnAllFish();

  void HandleAquariumTapped(Shared<TouchEventData> eventData);
  /// The food is a stripe from the top to the bottom, where the station stands.
  void HandleFeedButtonPressed(Vector2 feedingStationPosition);

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void AddFish(Ref<PropComponent> fishProp);
  void RemoveFish(Ref<PropComponent> fishProp);
  Vector3 PickFishPosition(const FishComponent& fish) const;

  Ref<BoxCollider> _aquariumCollider;
  Ref<Surface> _propSurface;  // what a child drops in frightens the fish
  Ref<Surface> _fishSurface;
  Ref<ParticleSystem> _tapRipple;  // shows where the glass was tapped
  float _tapThreatDuration = 0;    // seconds, as the others
  float _tapThreatRadius = 0;
  float _propThreatDuration = 0;
  float _foodStimulusDuration = 0;
  float _foodStripeWidth = 0;

  List<Ref<FishComponent>> _fish;
  FishStimulus _threat;
  FishStimulus _food;

  FIELDS(PropTag, _aquariumCollider, _propSurface, _fishSurface, _tapRipple, _tapThreatDuration, _tapThreatRadius,
         _propThreatDuration, _foodStimulusDuration, _foodStripeWidth)
};

/// On a feeder that stands elsewhere in the location.
class FishManagerFeedButtonPressBroadcastComponent : public PropTag {
 public:
  void HandleFeedButtonPressed();

 private:
  Text _fishManagerId;  // of the tank's tag

  Ref<FishManager> _fishManager;

  FIELDS(PropTag, _fishManagerId)
};

}  // namespace Corvane::World
