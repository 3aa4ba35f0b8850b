/*
 * Hands out an option's variants and their skin parts as interface types, and registers the
 * classes involved.
 */
#include "game/data/customization/CharacterSkinPartOption.h"

#include "game/data/characters/CharacterRig.h"
#include "game/data/characters/CharacterSkinPart.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

void RigVariant::GetSkinParts(List<Ref<ICharacterSkinPart>>& skinParts) const {
  // Each part is added singly because the list holds another Ref type. What the caller already had
  // in the list stays.
  for (const Ref<CharacterSkinPart>& part : _skinParts) skinParts.Add(part);
}

void CharacterSkinPartOption::GetVariants(List<Shared<IRigVariant>>& variants) const {
  // Gives the option's own variants only; the overrides for other worn options aren't consulted
  // here.
  for (const Shared<RigVariant>& variant : _variants) variants.Add(variant);
}

REGISTER(RigVariant)
REGISTER(CharacterRigVariantOverride)
REGISTER(FoldedPropSpawnStrategy)
REGISTER(CharacterSkinPartOption)

}  // namespace Corvane::World
