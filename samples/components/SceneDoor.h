#pragma once

#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// Leads to another scene. Its object is switched off when the content has no such scene.
class SceneDoor : public Component {
 public:
  /// After a moment, in which the door can be seen and heard to open.
  void Open();

 protected:
  void Created() override;
  void Update() override;

 private:
  Task<> OpenSoon();

  std::string _scene;
  bool _answersBackKey = false;

  FIELDS(Component, _scene, _answersBackKey)
};

}  // namespace Corvane::Showroom
