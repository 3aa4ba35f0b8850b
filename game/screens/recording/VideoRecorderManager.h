#pragma once

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Corvane::World {

/// The place of the game's one screen recorder. The engine encodes no video yet, so it records nothing.
class VideoRecorderManager : public Component {
 public:
  /// None until start-up has published it.
  static Ref<VideoRecorderManager> Instance() { return _instance; }
  static void SetInstance(Ref<VideoRecorderManager> instance) { _instance = instance; }

  void Initialize() {}

 private:
  static inline Ref<VideoRecorderManager> _instance;

  FIELDS(Component)
};

}  // namespace Corvane::World
