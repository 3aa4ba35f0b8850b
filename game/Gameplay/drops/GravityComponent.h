#pragma once

#include <optional>

#include "game/Gameplay/drops/RaycastSource.h"
#include "game/Gameplay/landing/RestingPlace.h"

namespace Engine {
class Curve;
}

namespace Corvane::World {

class AudioEventData;
class PotentialDropActivator;
class TransformTweenerComponent;
class TweenBase;

/// The rays that look for a surface on behalf of one attach point.
class AttachPointToSources : public Record {
 public:
  Ref<SurfaceAttachPointComponent> SurfaceAttachPoint;
  List<Ref<RaycastSource>> RaycastSources;

  FIELDS(Record, SurfaceAttachPoint, RaycastSources)
};

/// Where a prop would come down.
struct PotentialLanding {
  Ref<PropParent> Surface;
  Vector3 WorldPosition;  // of its attach point
  Vector3 Offset;         // of that point from the prop's origin
};

/// Makes a prop fall onto the surface below it and land. The prop belongs to that surface from the start of the fall.
class GravityComponent : public PropTag {
 public:
  /// Raised when a fall begins or ends.
  Event<bool> OnFallingDownStateChanged;

  /// Left out in content: each attach point with the sources on its own object.
  const ReadOnlyList<AttachPointToSources>& GetAttachPointsToSources() const { return _attachPointsToSources; }
  /// After that list was changed.
  void RefillRaycastSources();
  /// Throws ArgumentError for a source of no attach point.
  Ref<SurfaceAttachPointComponent> GetAttachPointForRaycastSource(Ref<RaycastSource> raycastSource) const;

  /// Where it would land if it were let go now; the attach point that finds it becomes the prop's current one. A prop
  /// that the filter refuses hides what is behind it.
  std::optional<PotentialLanding> GetPotentialPropParentAndPosition(const PropPredicate& filter = nullptr,
                                                                    Mover by = Mover::Fall);
  /// Whether that surface is straight below and takes it, whatever lies between.
  bool IsAbove(Ref<PropParent> surface) const;
  /// Where it would land, or else the nearest place of the ground.
  PotentialLanding FindLanding(const PropPredicate& filter = nullptr, Mover by = Mover::Fall);
  /// Makes it fall to where it lands.
  void FallToSurfaceFromPoint(bool fallAnimationEnabled, const PropPredicate& filter = nullptr, Mover by = Mover::Fall);
  /// From a finger: what it hovers over may have a surface for it. Else it falls as any other.
  void FallFromFinger(bool fallAnimationEnabled, const PropPredicate& filter);
  /// For content to call. What rests on a surface lands there once more.
  void FallToSurface() { FallToSurfaceFromPoint(true); }
  /// For the surface that has just taken the prop. Without the animation it is there at once, and nobody is told.
  void FallToFixedPosition(Vector3 worldPosition, bool fallAnimationEnabled, bool bounceAnimationEnabled);

  bool IsFallingDown() const { return _isFallingDown; }
  /// False ends a fall in mid-air.
  void SetIsFallingDown(bool isFalling);
  /// In the world.
  float GetLandPositionY() const;
  /// On its surface: where it will rest, for as long as it falls, slides or bounces.
  std::optional<Vector3> GetPendingLandPosition() const;
  /// Units per second squared; negative is down.
  float GetGravity() const;
  /// A weightless prop only slides sideways to its place.
  bool IsZeroGravityEnabled() const { return _isZeroGravityEnabled; }
  void SetIsZeroGravityEnabled(bool isEnabled) { _isZeroGravityEnabled = isEnabled; }

  void EnqueueBounceTween();
  void EnqueuePutDownTween();
  Shared<TweenBase> EnqueueAdditiveCurveTween(float duration, float overlap, const Curve& curve, float intensity);
  void TryPlayLandAudioEvent();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnDespawn() override;
  void Update() override;
  void FixedUpdate() override;

 private:
  void PairAttachPointsWithSources();
  bool IsBeyondGround(Ref<PropComponent> target) const;
  PotentialLanding FindNearestPointOfGround(Mover by);
  float GetAcceleration() const;
  void Land();

  List<AttachPointToSources> _attachPointsToSources;
  Ref<AudioEventData> _landAudioEventDataOverride;
  bool _enableGravityOverride = false;
  float _gravityOverrideValue = -90;

  List<Ref<RaycastSource>> _gravityRaycastSources;
  Shared<PotentialDropActivator> _potentialDropActivator;  // of a prop that the player can carry
  Ref<TransformTweenerComponent> _tweener;
  bool _isZeroGravityEnabled = false;

  // Of the present landing.
  bool _isFallingDown = false;
  bool _isRising = false;  // it was let go below its place
  bool _bounceAnimationEnabled = false;
  float _verticalVelocity = 0;
  Ref<PropParent> _landSurface;
  Vector3 _landPosition;  // on that surface
  Shared<TweenBase> _moveHorizontalTween;
  Shared<TweenBase> _bounceTween;

  FIELDS(PropTag, _attachPointsToSources, _landAudioEventDataOverride, _enableGravityOverride, _gravityOverrideValue)
};

}  // namespace Corvane::World
