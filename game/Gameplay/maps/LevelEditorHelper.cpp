/*
 * Lets props of the current session be edited by keyboard, and only while the shared flag is on.
 * The flag, the session and the last lifted prop sit in one static State, so the static calls and
 * the component's own update work on the same values. Each lift overwrites the remembered prop,
 * parent and position, so the undo goes back one move.
 */
#include "game/Gameplay/maps/LevelEditorHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/input/Input.h"
#include "game/Gameplay/session/GameEventBus.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/MovableComponent.h"

namespace Corvane::World {

LevelEditorHelper::State LevelEditorHelper::_shared;

void LevelEditorHelper::SetGameplaySession(const Shared<GameplaySession>& session) {
  _shared.Session = session;
  // Without a session an empty connection takes its place. The remembered prop and parent stay
  // until the next lift or Reset.
  _shared.PropMoveWillStart =
      session ? session->GetGameEventBus()->OnPropMoveWillStart.Add(&CacheLastPropPosition) : Connection();
}

void LevelEditorHelper::CacheLastPropPosition(Ref<PropComponent> prop) {
  _shared.LastDraggedProp = prop;
  _shared.PreviousPropParent = prop->GetParentSurface();
  _shared.PreviousPropPosition = prop->GetTransform()->GetPosition();
}

void LevelEditorHelper::UndoPropMove() {
  if (_shared.LastDraggedProp && _shared.PreviousPropParent)
    _shared.PreviousPropParent->ForceAddChild(_shared.LastDraggedProp, _shared.PreviousPropPosition, false);
}

void LevelEditorHelper::Update() {
  const Shared<GameplaySession> session = _shared.Session.Lock();
  if (!IsActive() || !session) return;

  if (const Ref<PropComponent> prop = session->GetLastDraggedProp()) Nudge(prop);
  // Walked from the end, so that a drag that leaves the list on ending doesn't shift those still
  // to come.
  for (Ref<MovableComponent> carried : session->GetActiveDrags().Backwards()) {
    if (Input::KeyCameUp(Key::D)) {
      carried->TryEndDrag(true);
      session->GetPropLifeTimeUtils()->Despawn(carried->GetProp());
    } else if (Input::KeyCameUp(Key::M)) {
      carried->GetProp()->MirrorProp(false);
    }
  }
}

void LevelEditorHelper::Nudge(Ref<PropComponent> prop) const {
  const auto axis = [](Key less, Key more) {
    return static_cast<float>(Input::IsKeyHeld(more) - Input::IsKeyHeld(less));
  };
  const Vector3 direction(axis(Key::Left, Key::Right), axis(Key::Down, Key::Up), 0);
  if (direction == Vector3()) return;

  const Ref<Transform> transform = prop->GetTransform();
  // At 0.6 units a second, a frame of 0.02 seconds moves the prop by 0.012.
  transform->SetPosition(transform->GetPosition() + direction * _moveSpeed * Clock::GetDeltaTime());
}

ON_RESET(Game, &LevelEditorHelper::Reset)
REGISTER(LevelEditorHelper)
REGISTER(ComponentEnabledInLevelEditorMode)

}  // namespace Corvane::World
