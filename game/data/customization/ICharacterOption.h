#pragma once

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterOption;
class CharacterRig;
class ICharacterSkinPart;
class PropCatalogEntry;

/// Something to wear, be it authored or made by the player.
class ICharacterOption {
 public:
  virtual ~ICharacterOption() = default;

  /// The authored option that it is, or was made from.
  virtual Ref<CharacterOption> GetDefinition() = 0;
};

/// An option as it looks on one rig.
class IRigVariant {
 public:
  virtual ~IRigVariant() = default;

  virtual Ref<CharacterRig> GetRig() const = 0;
  /// Props that are attached with it.
  virtual List<Ref<PropCatalogEntry>> GetAddonParts() const = 0;
  /// Appends them.
  virtual void GetSkinParts(List<Ref<ICharacterSkinPart>>& skinParts) const = 0;
};

/// An option that is drawn on the character's rig.
class ICharacterSkinPartOption : public virtual ICharacterOption {
 public:
  /// Appends them.
  virtual void GetVariants(List<Shared<IRigVariant>>& variants) const = 0;
};

}  // namespace Corvane::World
