#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::Showroom {

/// Starts the audio manager, unless an earlier scene has, and updates it. It belongs on the root of a scene, which is
/// created before all that takes a handle.
class AudioStarter : public Component {
 protected:
  void Created() override;
  void Update() override;

  FIELDS(Component)
};

}  // namespace Corvane::Showroom
