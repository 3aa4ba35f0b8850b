#pragma once

#include "engine/core/Task.h"
#include "game/util/Namespaces.h"

namespace Engine {
class ShaderCollection;
}

namespace Corvane::World {

/// Compiles the game's shaders during the start, so that no screen waits for them.
class ShaderManager : public SharedObject {
 public:
  ShaderManager(Ref<ShaderCollection> collection, bool isFirstStart)
      : _collection(collection), _warmUpVariantsPerIteration(isFirstStart ? 10 : 50) {}

  /// Gives way to a frame after every half second.
  Task<> WarmupAsync();

 private:
  Ref<ShaderCollection> _collection;
  int _warmUpVariantsPerIteration;
};

}  // namespace Corvane::World
