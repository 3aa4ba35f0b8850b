#pragma once

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/math/Vector.h"
#include "game/Gameplay/activities/MiniGameStateData.h"
#include "game/presentation/BaseState.h"
#include "game/screens/gameplay/StopButtonLocator.h"

namespace Engine {
class RectTransform;
}

namespace Corvane::World {

class CharacterCustomizationGroup;
class GameplaySession;
class PlayerTouchManager;
class PropCatalogEntry;
class PropComponent;
class SynchronizeTransformComponent;

/// An activity that fills the screen with one character. It has a small world of its own, of which nothing is saved,
/// and leads back to the location that it belongs to.
class MiniGameState : public BaseState, public IStopButtonLocatorProvider {
 public:
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession; }
  /// The one that is shown, dressed as the character.
  Ref<PropComponent> GetPatient() const { return _isBaby ? _miniCharacterPropComponent : _characterPropComponent; }
  bool IsBaby() const { return _isBaby; }

  void CloseMiniGame() { OnBackButtonPressed(); }

 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnBackButtonPressed() override;
  void OnTransitionInCompleted() override { TakeFingers(); }
  void OnTransitionOutStarted() override { TakeFingers(); }
  void OnUpdate() override;
  void LateUpdate() override;

  /// Just before fingers count.
  virtual void OnCameraPlaced() {}

  /// Of the template. It ends with the visit, as one that was spawned.
  void InitProp(Ref<PropComponent> prop);
  /// Each in front of the one before, with all that rests on it, now and later.
  void SetSortingOrder(std::vector<Ref<PropComponent>> props);
  Shared<MiniGameStateData> GetPatientData() const { return GetStateData<MiniGameStateData>(); }
  int64_t GetTimeInMiniGame() const;
  Ref<Camera> GetWorldCamera() const { return _worldCamera; }

 private:
  Ref<StopButtonLocator> GetStopButtonLocator() const override { return _stopButtonLocator; }
  void CreateSession();
  void ShowPatient();
  void Dress(Ref<PropComponent> patient) const;
  Task<> PlaceCamera();
  void FitCameraToDesiredViewArea();
  void TakeFingers();
  void SortProps();

  Ref<PropCatalogEntry> _mapCatalogEntry;  // of the location
  Ref<StopButtonLocator> _stopButtonLocator;
  Ref<Camera> _worldCamera;
  Ref<PlayerTouchManager> _touchManager;
  Ref<PropComponent> _characterPropComponent;
  Ref<PropComponent> _miniCharacterPropComponent;             // of a baby
  List<Ref<CharacterCustomizationGroup>> _groupsThatComeOff;  // what would be in the way
  Ref<PropComponent> _rootProp;                               // with a MapComponent
  Ref<SynchronizeTransformComponent> _viewAreaSynchronizer;   // puts the area where the patient is
  Ref<RectTransform> _minimumViewArea;                        // all of it is in view
  Vector2 _alignment{0.5f};  // 0: its left or lower edge is that of the view, 1: the other one
  bool _fitOnHeight = true;  // else on its width

  Shared<GameplaySession> _gameplaySession;
  std::vector<Ref<PropComponent>> _props;
  std::vector<Ref<PropComponent>> _propsInOrder;
  bool _needsSorting = false;
  Connection _propParentChanged;
  bool _isBaby = false;
  float _fittedAspect = 0;  // of the view when the camera was placed; none before
  bool _isCameraPlaced = false;
  int64_t _timeEntered = 0;  // milliseconds of running time since the first start

  FIELDS(BaseState, _mapCatalogEntry, _stopButtonLocator, _worldCamera, _touchManager, _characterPropComponent,
         _miniCharacterPropComponent, _groupsThatComeOff, _rootProp, _viewAreaSynchronizer, _minimumViewArea,
         _alignment, _fitOnHeight)
};

}  // namespace Corvane::World
