#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class CameraDragComponent;
class CarPropComponent;
class ColorVariationSet;
class ITimelineDirector;
class PropCatalogEntry;
class SnapLine;
class TappableButtonComponent;

/// Runs the street of the garage: buttons call a car, send the outermost away, and take the rightmost for a drive. Only
/// one of these goes on at a time. While it is enabled the land runs past.
class CarMechanicSceneProp : public PropTag {
 public:
  // For the buttons.
  void SpawnCar();
  void DespawnCarFromLeft();
  void DespawnCarFromRight();
  void PlayCarTest();

  // For the slider of the washing brushes.
  void SetBrushSpeed(float value);
  void OnBrushNormalizedValueChanged(float normalizedValue);

  bool IsAnyTimelinePlaying() const;

 protected:
  void Created() override { SetScrollSpeed(0); }
  void Disabled() override { SetScrollSpeed(0); }
  void Update() override;
  void OnPropLoaded() override;
  void OnDespawn() override;

 private:
  static constexpr float CarLength = 7.2f;  // with room to the next

  /// The free place that is nearest to the usual one.
  float FindParkingPlace() const;
  void KeepCarsOnStreet();
  void UpdateCarsOnEdges();
  void UpdateButtons();

  void Drive();
  void DespawnCar(Ref<PropComponent> car, Ref<TimelineDirector> timeline);
  /// The car can't be touched meanwhile.
  void Animate(Ref<TimelineDirector> timeline, Ref<PropComponent> car, std::function<void()> onStopped);
  static void SetX(Ref<Transform> point, float x);
  void SetIsRideOn(bool isOn);
  /// From 0 to 1.
  void SetScrollSpeed(float share);

  List<Ref<PropCatalogEntry>> _carProps;
  Ref<SnapLine> _spawnSurface;  // the street: it takes nothing but cars
  Ref<Transform> _spawnPosition;
  Ref<Transform> _parkingPosition;  // where an arriving car stops: its timeline reads it
  float _parkingPositionX = 0;      // if that is free
  Ref<TimelineDirector> _spawnTimeline;
  Ref<ColorVariationSet> _colorVariationSet;
  int _maxCarsInScene = 3;
  float _despawnLeftMaxX = 0;  // in the world, as the other limit
  Ref<TimelineDirector> _despawnTimelineLeft;
  Ref<TappableButtonComponent> _spawnLeftButton;
  Ref<TappableButtonComponent> _despawnLeftButton;
  Ref<TappableButtonComponent> _despawnRightButton;
  Ref<TappableButtonComponent> _carTestButton;
  float _despawnRightMinX = 0;
  Ref<TimelineDirector> _despawnTimelineRight;
  List<Ref<TimelineDirector>> _carWashBrushesTimelineDirectors;
  List<Ref<SceneObject>> _carWashBrushesAudioPlayers;  // the softest first
  List<Ref<ParticleSystem>> _carWashBrushesDropsParticles;
  int _carWashBrushesDropsParticlesMinEmissionRate = 0;  // drops a second
  int _carWashBrushesDropsParticlesMaxEmissionRate = 30;
  // The land, and how many of its widths a second it moves.
  Ref<SpriteRenderer> _cloudsSpriteRenderer;
  Vector4 _cloudsMoveSpeed{};
  Ref<SpriteRenderer> _backgroundSpriteRenderer;
  Vector4 _backgroundMoveSpeed{};
  Ref<SpriteRenderer> _streetSpriteRenderer;
  Vector4 _streetMoveSpeed{};
  float _scrollStartDuration = 1;  // seconds until it does
  Ref<TimelineDirector> _carTestTimeline;
  Ref<CameraDragComponent> _cameraDragComponent;
  Ref<Transform> _cameraTargetPositionMin;  // between these the camera's timeline moves it
  Ref<Transform> _cameraTargetPositionMax;

  Ref<PropComponent> _currentCarOnLeftArea;
  Ref<PropComponent> _currentCarOnRightArea;
  int _currentCarWashBrushesAudioPlayerIndex = -1;
  bool _isRideOn = false;
  float _scrollSpeed = 0;

  FIELDS(PropTag, _carProps, _spawnSurface, _spawnPosition, _parkingPosition, _parkingPositionX, _spawnTimeline,
         _colorVariationSet, _maxCarsInScene, _despawnLeftMaxX, _despawnTimelineLeft, _spawnLeftButton,
         _despawnLeftButton, _despawnRightButton, _carTestButton, _despawnRightMinX, _despawnTimelineRight,
         _carWashBrushesTimelineDirectors, _carWashBrushesAudioPlayers, _carWashBrushesDropsParticles,
         _carWashBrushesDropsParticlesMinEmissionRate, _carWashBrushesDropsParticlesMaxEmissionRate,
         _cloudsSpriteRenderer, _cloudsMoveSpeed, _backgroundSpriteRenderer, _backgroundMoveSpeed,
         _streetSpriteRenderer, _streetMoveSpeed, _scrollStartDuration, _carTestTimeline, _cameraDragComponent,
         _cameraTargetPositionMin, _cameraTargetPositionMax)
};

}  // namespace Corvane::World
