#pragma once

#include <optional>

#include "engine/math/Bounds.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/states/StateAction.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Animator;
class Camera;
class SpriteRenderer;
}  // namespace Engine

namespace Corvane::World {

class CameraAdditiveAnimatorComponent;
class CharacterTraySurface;
class Surface;

/// A button of the tray: its prop, and what a tap on it asks of a screen.
struct PropActionPair : Record {
  Ref<PropCatalogEntry> _propCatalogEntry;
  StateAction _stateAction;

  FIELDS(Record, _propCatalogEntry, _stateAction)
};

/// Makes a prop the character tray. It lies just below the resting view, and the camera sinks to show it.
class CharacterTrayComponent : public PropTag {
 public:
  /// The closing has begun.
  Event<> OnClosed;

  bool GetOpened() const;
  Bounds GetBounds() const;
  /// Whether a point of the world lies within the bounds, at whatever depth.
  bool Covers(Vector2 point) const;
  Ref<CharacterTraySurface> GetCharacterSurface() const { return _characterSurface; }
  /// The first of its buttons, to which the first-time hint points.
  Ref<PropComponent> GetAddButtonProp() const;

  void Open();
  /// Ends every drag of the session.
  void Close();
  /// The first-time layout shows the first button alone, in the middle.
  void SetFtueEnabled(bool isEnabled);
  void PlayOpenTrayFromCharacterSelectorTransition();
  void PlayCloseTrayToCharacterSelectorTransition();

  // For its timelines.
  void PlayIntroAnimationOnCharacters();
  void PlayOutroAnimationOnCharacters();

 protected:
  void Created() override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Update() override;
  void LateUpdate() override;

 private:
  // States of people/animator.
  static constexpr int IntroState = 608663733;
  static constexpr int OutroState = -1289821550;

  void AddButton(const PropActionPair& pair);
  List<Ref<Animator>> GetCharacterAnimators() const;

  Ref<Camera> _worldCamera;
  Ref<TimelineDirector> _openTrayFromGameplayDirector;
  Ref<TimelineDirector> _closeTrayToGameplayDirector;
  Ref<TimelineDirector> _openTrayFromCharacterSelectorDirector;
  Ref<TimelineDirector> _closeTrayToCharacterSelectorDirector;
  Ref<SpriteRenderer> _spriteRenderer;
  Ref<CharacterTraySurface> _characterSurface;
  Ref<Surface> _buttonsSurface;
  Ref<Transform> _scrollerTransform;
  Ref<Transform> _buttonSurfaceTransform;
  List<PropActionPair> _buttonPropActionPairs;
  Ref<CameraAdditiveAnimatorComponent> _trayOpenCameraAnimator;
  Ref<CameraAdditiveAnimatorComponent> _trayCloseCameraAnimator;

  std::optional<float> _characterTrayOffsetFromCamera;  // measured once the map has sized the camera
  SimpleTimer _cullingTimer;                            // while it runs, characters move also out of view
  Connection _cullingResumed;

  FIELDS(PropTag, _worldCamera, _openTrayFromGameplayDirector, _closeTrayToGameplayDirector,
         _openTrayFromCharacterSelectorDirector, _closeTrayToCharacterSelectorDirector, _spriteRenderer,
         _characterSurface, _buttonsSurface, _scrollerTransform, _buttonSurfaceTransform, _buttonPropActionPairs,
         _trayOpenCameraAnimator, _trayCloseCameraAnimator)
};

}  // namespace Corvane::World
