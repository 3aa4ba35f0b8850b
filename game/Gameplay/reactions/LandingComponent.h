#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Tells content when its prop has landed, and shows the prop's shadow only while it stands on something.
class LandingComponent : public PropTag {
 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void OnPropLanded(Ref<PropComponent> prop);
  void UpdateShadow();

  AuthoredEvent<> _onLanded;
  Ref<SceneObject> _shadow;

  FIELDS(PropTag, _onLanded, _shadow)
};

}  // namespace Corvane::World
