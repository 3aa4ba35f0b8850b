#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class GameplaySession;
class PropComponent;

/// At the first visit everything moves in: what the place has hidden appears piece by piece, each with a puff.
class BuilderStateFTUE : public Component {
 public:
  void SetGameplaySession(Weak<GameplaySession> session) { _gameplaySession = std::move(session); }

  void TrySpawnFTUEProps();

 protected:
  void Update() override;
  /// The rest appears at once.
  void Disabled() override;

 private:
  /// What is nearest to the middle of the picture first, and each prop before those that rest on it.
  void SpawnChildren(Ref<PropComponent> map);
  void ListHidden(Ref<PropComponent> prop);
  void PlaySpawnVFX(Ref<PropComponent> prop);

  Ref<SceneObject> _spawnPropVfx;  // a template with a director
  float _secondsBetween = 0.05f;   // one prop and the next

  Weak<GameplaySession> _gameplaySession;
  List<Ref<PropComponent>> _hiddenProps;  // the next last
  float _timer = 0;

  FIELDS(Component, _spawnPropVfx, _secondsBetween)
};

}  // namespace Corvane::World
