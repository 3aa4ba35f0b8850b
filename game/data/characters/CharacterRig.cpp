/*
 * Registers the rig and its parts, and finds a part inside a rig by its descriptor.
 */
#include "game/data/characters/CharacterRig.h"

namespace Corvane::World {

Object* CharacterRig::FindInside(std::string_view nameDescriptor) {
  // Unset parts are skipped, and of two with the same descriptor the first is found. The pointer
  // returned doesn't own the part.
  for (const Ref<CharacterRigPart>& part : _parts) {
    if (part && part->GetNameDescriptor() == nameDescriptor) return part.Get();
  }
  return nullptr;
}

REGISTER(CharacterRigPart)
REGISTER(CharacterRig)

}  // namespace Corvane::World
