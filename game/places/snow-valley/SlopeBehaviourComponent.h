#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/media/audio/HeldSound.h"

namespace Corvane::World {

class SlopeRollComponent;
class SlopeStaticObjectBehavior;

/// Lets what a child can carry run down the surface on its object, ever faster, weaving or rolling. Characters stay
/// where they stand: they need skis.
class SlopeBehaviourComponent : public PropTag {
 public:
  /// The slope of that surface, or none.
  static Ref<SlopeBehaviourComponent> Of(Ref<PropParent> surface);

  /// Whether it rises to the right, so that things run to the left.
  bool GetSlopedToRight() const { return _slopedToRight; }
  /// How it leans, from -90 to 90 degrees.
  float GetPerpendicularAngleUp() const;
  void AddStaticSlopeObject(Ref<SlopeStaticObjectBehavior> object) { _staticSlopeObjects.Add(object); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { StopAllSounds(); }
  void Destroyed() override { StopAllSounds(); }
  void Update() override;

 private:
  struct PropWithState {
    Ref<PropComponent> Prop;
    Ref<SlopeRollComponent> RollComponent;  // none for one that weaves
    float Velocity = 0;                     // units a second
    float WaveLength = 1;
    HeldSound Sound;
  };

  void OnChildAdded(Ref<PropComponent> prop);
  void OnChildRemoved(Ref<PropComponent> prop);
  void TryRemovePropFromSlope(Ref<PropComponent> prop);
  Shared<PropWithState> FindState(Ref<PropComponent> prop) const;
  void StopAllSounds();

  void Advance(PropWithState& state);
  Vector2 GetSlopeGradient(const PropWithState& state) const;
  Vector2 KeepOnSlope(Vector2 position) const;
  void TriggerStaticObjectsNear(Vector2 position) const;

  bool _slopedToRight = false;
  Ref<Transform> _slopeStart;
  Ref<Transform> _slopeEnd;
  float _acceleration = 0;          // units per second squared
  Vector2 _minMaxWaveLength{1, 1};  // units for a radian of the weave
  Vector2 _minMaxAmplitude;         // of the direction: 1 is 45 degrees off the line
  float _maxOffsetFromCenter = 0;
  float _noisiness = 1;
  float _triggerSqrDistance = 0;
  Shared<PropInteractionCondition> _cameraFollowCondition;  // none: it follows all
  Shared<PropInteractionCondition> _rollCondition;          // none: nothing rolls
  float _cameraFollowOffset = 0;
  Ref<AudioEventData> _loopSfx;

  Vector2 _slopeStartPos;
  Vector2 _slopeDirection;
  Vector2 _perpendicularDirection;
  Ref<PropParent> _propParent;
  List<Ref<SlopeStaticObjectBehavior>> _staticSlopeObjects;
  List<Shared<PropWithState>> _propsOnTheSlope;

  FIELDS(PropTag, _slopedToRight, _slopeStart, _slopeEnd, _acceleration, _minMaxWaveLength, _minMaxAmplitude,
         _maxOffsetFromCenter, _noisiness, _triggerSqrDistance, _cameraFollowCondition, _rollCondition,
         _cameraFollowOffset, _loopSfx)
};

/// On a prop that rolls down a slope, where others slide.
class SlopeRollComponent : public PropTag {
 public:
  /// A positive distance rolls it to the left.
  void RotateForMove(float distance);
  /// Whether things can be dropped on it.
  void SetPropParentsEnabled(bool isEnabled);
  void ResetRotation() { _rollTransform->SetLocalRotation({}); }

 private:
  float _radius = 0.5f;
  Ref<Transform> _rollTransform;
  List<Ref<RaycastTarget>> _raycastTargets;

  FIELDS(PropTag, _radius, _rollTransform, _raycastTargets)
};

/// On what stands on a slope and answers when something runs past. It is enabled only while it rests from that.
class SlopeStaticObjectBehavior : public PropTag {
 public:
  void TriggerPassedBy(Ref<PropComponent> prop);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void Update() override;

 private:
  void OnParentChanged(Ref<PropParent> surface);

  AuthoredEvent<Ref<PropComponent>> _onPassedBy;
  float _minTriggerPeriod = 0;  // seconds

  float _timer = 0;
  Connection _firstParentChanged;

  FIELDS(PropTag, _onPassedBy, _minTriggerPeriod)
};

}  // namespace Corvane::World
