#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

class GameplaySession;
class PropComponent;

/// At the first visit everything moves in: what the place has hidden appears, each thing with a puff.
class BuilderStateFTUE : public Component {
 public:
  Shared<GameplaySession> GetGameplaySession() const { return _gameplaySession.Lock(); }
  void SetGameplaySession(Weak<GameplaySession> session) { _gameplaySession = std::move(session); }

  void TrySpawnFTUEProps();

 private:
  void SpawnChildren(Ref<PropComponent> prop);
  void PlaySpawnVFX(Ref<PropComponent> prop);

  Ref<SceneObject> _spawnPropVfx;  // a template with a director

  Weak<GameplaySession> _gameplaySession;

  FIELDS(Component, _spawnPropVfx)
};

}  // namespace Corvane::World
