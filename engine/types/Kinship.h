#pragma once

#include "engine/types/Type.h"

namespace Engine {

/// Whether a class is the other or has it among its bases, for classes that are known only at run time.
bool DerivesFrom(const Type& type, const Type& base);

}  // namespace Engine
