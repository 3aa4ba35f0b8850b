#pragma once

#include <functional>

#include "game/data/saved/CharacterRecipe.h"

namespace Corvane::World {

class CharacterCustomizationGroupCatalog;
class CharacterRig;
class CharacterSkinPartOption;
class RigVariant;

/// The rules that keep a recipe wearable.
class CharacterCustomizationManager {
 public:
  /// Whether another group that has a slot, even an empty one, pushes this one out.
  static bool AnyActiveGroupRequiresDrop(Ref<CharacterCustomizationGroupCatalog> groupCatalog,
                                         const GroupIdToSlotMap& groupIdToSlot,
                                         Ref<CharacterCustomizationGroup> groupDefinition);

  /// Of a damaged save: an option that its group doesn't have, or a missing body, gives way to the group's default.
  static void MendRecipe(const Shared<CharacterRecipe>& characterRecipe);
  /// What may not be worn gives way to its group's default, and what has no look on the body's rig is dropped.
  static void EnsureValidOptions(const Shared<CharacterRecipe>& characterRecipe);
  /// What passes gives way to its group's default, or to nothing where the group allows that.
  static void TakeOff(const Shared<CharacterRecipe>& characterRecipe,
                      const std::function<bool(const CharacterCustomizationSlot& slot)>& test);
  static bool TryGetTargetRig(const Shared<CharacterRecipe>& characterRecipe, Ref<CharacterRig>& rig);
  static bool IsValidOption(Ref<CharacterOption> option, const GroupIdToSlotMap& groupIdToSlot);

  static bool HasVariantForRig(Ref<CharacterSkinPartOption> option, Ref<CharacterRig> rig,
                               const GroupIdToSlotMap& groupIdToSlot);
  /// Those of the first override whose option a slot names, else the option's own.
  static ReadOnlyList<Shared<RigVariant>> GetEffectiveVariants(Ref<CharacterSkinPartOption> option,
                                                               const GroupIdToSlotMap& groupIdToSlot);
};

}  // namespace Corvane::World
