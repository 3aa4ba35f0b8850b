#include "engine/assets/Asset.h"

namespace Engine {

void Asset::SetIdentity(const Guid& guid, std::string name) {
  _guid = guid;
  _name = std::move(name);
}

REGISTER(Asset)

}  // namespace Engine
