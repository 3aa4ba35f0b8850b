#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/json/JsonRecord.h"
#include "game/data/saved/IdSet.h"
#include "game/data/saved/SavedTextureData.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class CharacterBodyHeightOption;
class CharacterCustomizationGroup;
class CharacterOption;
class ColorVariationSet;

/// The player's drawings by rig part. Copies of a slot share it, so it is replaced and never changed.
using UserGeneratedSkinPartMap = OrderedMap<std::string, Shared<SavedTextureData>>;

/// What a character wears of one customization group.
struct CharacterCustomizationSlot {
  bool Equipped = false;
  Text OptionDefinitionId;           // absent when nothing is equipped
  Text OverrideColorVariationSetId;  // absent: the option's own set
  int ColorVariationIndex = 0;
  UserGeneratedSkinPartMap UserGeneratedSkinParts = nullptr;

  // Both leave the colours as they are.
  void Equip(Text optionId, UserGeneratedSkinPartMap userGeneratedSkinParts);
  void Unequip();

  template <class Json>
  void Members(Json& json) {
    json("e", Equipped)("oI", OptionDefinitionId)("oCVSI", OverrideColorVariationSetId)("cVI", ColorVariationIndex);
    json("uGSP", UserGeneratedSkinParts);
  }
};

using GroupIdToSlotMap = OrderedMap<std::string, Shared<CharacterCustomizationSlot>>;

/// A character's look: for each customization group no slot, an empty one, or one with an option.
struct CharacterRecipe {
  GroupIdToSlotMap GroupIdToSlot;
  IdSet GroupsEditedByUser = nullptr;  // absent until the first is marked
  int64_t EditCount = 0;
  TimeSpan CreatedAt;  // the application's running time since its first start
  bool CreatedByUser = false;

  /// With the option before and the one now; either may be none, and they may be the same.
  Event<Ref<CharacterOption>, Ref<CharacterOption>> OnOptionChanged;

  CharacterRecipe() = default;
  CharacterRecipe(const CharacterRecipe& recipe) { CopyFrom(recipe); }
  CharacterRecipe(CharacterRecipe&&) = default;
  CharacterRecipe& operator=(CharacterRecipe&&) = default;

  /// Gets slots of its own. Raises nothing, and keeps its handlers.
  void CopyFrom(const CharacterRecipe& recipe);

  /// The event comes before the index is set.
  Shared<CharacterCustomizationSlot> Equip(Ref<CharacterOption> option, int colorVariationIndex);
  /// The slot keeps its colours.
  Shared<CharacterCustomizationSlot> Equip(Ref<CharacterOption> option,
                                           UserGeneratedSkinPartMap userGeneratedSkinParts);
  /// Leaves an empty slot. Throws ArgumentError for a group without a none option.
  void Unequip(Ref<CharacterCustomizationGroup> group);
  /// Leaves no slot. Raises nothing when there was none.
  void DropSlot(Ref<CharacterCustomizationGroup> group);

  /// Does nothing when the option's group has no slot.
  void ApplyColorVariationDataSafe(Ref<CharacterOption> option, Ref<ColorVariationSet> overrideColorVariationSet,
                                   int colorVariationIndex);
  /// The override is none for the option's own set; naming that one throws ArgumentError.
  static void ApplyColorVariationData(Ref<CharacterOption> option, Ref<ColorVariationSet> overrideColorVariationSet,
                                      int colorVariationIndex, Shared<CharacterCustomizationSlot> slot);

  bool TryGetSlot(Ref<CharacterCustomizationGroup> group, Shared<CharacterCustomizationSlot>& slot) const;
  bool HasSlot(Ref<CharacterCustomizationGroup> group) const;
  /// From the application's option catalog, which throws for an id that it lacks.
  static Ref<CharacterOption> GetOptionDefinition(const Text& optionId);
  /// None without a slot for it.
  Ref<CharacterBodyHeightOption> GetBodyHeightOptionDefinition() const;
  /// Whether its body height is that of one of the game's lead characters.
  bool IsLeadCharacter() const;

  void MarkGroupEditedByUser(Ref<CharacterCustomizationGroup> group);

  template <class Json>
  void Members(Json& json) {
    json("cIdToS", GroupIdToSlot)("cEBU", GroupsEditedByUser)("eC", EditCount)("cA", CreatedAt)("cBU", CreatedByUser);
  }

 private:
  Shared<CharacterCustomizationSlot> FindSlot(Ref<CharacterCustomizationGroup> group) const;
  Shared<CharacterCustomizationSlot> GetOrAddSlot(Ref<CharacterCustomizationGroup> group);
  static Ref<CharacterOption> FindWornOption(Shared<CharacterCustomizationSlot> slot);
};

}  // namespace Corvane::World
