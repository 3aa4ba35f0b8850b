#include "engine/assets/TextAsset.h"

namespace Engine {

REGISTER(TextAsset)

}  // namespace Engine
