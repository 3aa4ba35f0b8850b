#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Lets a designer arrange a location from the keyboard while it is active: the arrows nudge the prop that was carried
/// last, D deletes what is being carried and M mirrors it. Locks don't count meanwhile.
class LevelEditorHelper : public Component {
 public:
  static bool IsActive() { return _shared.IsActive; }
  static void SetIsActive(bool isActive) { _shared.IsActive = isActive; }
  /// Whether a location opens as it shows itself while it is locked.
  static bool GetEditLockedDemoScene() { return _shared.EditLockedDemoScene; }
  static void SetEditLockedDemoScene(bool edit) { _shared.EditLockedDemoScene = edit; }
  static bool IsSeekSurfaceActive() { return false; }

  /// None when the location is left.
  static void SetGameplaySession(const Shared<GameplaySession>& session);
  /// Puts the prop that was lifted last back where it was.
  static void UndoPropMove();
  static void Reset() { _shared = {}; }

 protected:
  void Update() override;

 private:
  struct State {
    bool IsActive = false;
    bool EditLockedDemoScene = false;
    Weak<GameplaySession> Session;
    Connection PropMoveWillStart;
    Ref<PropComponent> LastDraggedProp;
    Ref<PropParent> PreviousPropParent;
    Vector3 PreviousPropPosition;
  };

  static void CacheLastPropPosition(Ref<PropComponent> prop);
  void Nudge(Ref<PropComponent> prop) const;

  static State _shared;

  float _moveSpeed = 0.6f;  // units a second

  FIELDS(Component, _moveSpeed)
};

/// Marks what a designer needs to see.
class ComponentEnabledInLevelEditorMode : public PropTag {
  FIELDS(PropTag)
};

}  // namespace Corvane::World
