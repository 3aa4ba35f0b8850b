#pragma once

#include "engine/core/OrderedMap.h"
#include "game/screens/builder/Displayables.h"

namespace Corvane::World {

class BuilderListView;
class BuilderPropGroup;
class BuilderPropGroupSubcategory;
class BuilderUiResources;

/// Decides what the builder's panel lists, in which order, and what of it is owned. The screen has one, and fills it
/// anew whenever the inventory or the store has changed.
class DisplayableDataStorage : public SharedObject {
 public:
  /// Without the views it doesn't say where the sections lie in the list.
  void RepopulateData(Ref<BuilderUiResources> uiResources, Ref<BuilderListView> builderListView);

  /// In the order of the catalog.
  ReadOnlyList<Shared<Builder::DisplayableCategory>> GetCategories() const { return _categories; }
  // Both throw KeyNotFoundError for what isn't listed.
  Shared<Builder::DisplayableCategory> GetCategory(const Text& categoryDefinitionId) const;
  Shared<Builder::DisplayableSubcategory> GetSubcategory(Ref<BuilderSubcategory> subcategoryDefinition) const;
  /// By the ids of props, colours and patterns.
  const OrderedMap<Text, Shared<Builder::DisplayableOption>>& GetOptionDefinitionIdToOption() const {
    return _optionDefinitionIdToOption;
  }
  /// A prop counts once for each section that lists it.
  int GetTotalPropOptionCount() const { return _totalPropOptionCount; }

  /// Adds the categories that showed the badge to the list, each once. False when there was none.
  bool ClearNotificationBadge(Ref<CatalogEntry> optionDefinition, List<Text>& affectedCategoryDefinitionsIds);

 private:
  using DisplayableCategory = Builder::DisplayableCategory;
  using DisplayableSubcategory = Builder::DisplayableSubcategory;

  struct EphemeralDisplayableOption;
  using EphemeralOptions = std::vector<EphemeralDisplayableOption>;
  /// The options of each group, in the order of the group catalog.
  using EphemeralGroups = std::vector<std::pair<Ref<BuilderPropGroup>, EphemeralOptions>>;

  void AddCategories();
  void AddPropOptions();
  template <class TSubcategory>
  void UpdatePaintingOptionsForSubcategory(Ref<TSubcategory> subcategory);
  void UpdateStatisticValues();

  static EphemeralGroups SortPropsIntoGroups();
  void MergeBoughtAndLocked(const EphemeralOptions& options, const Shared<DisplayableSubcategory>& subcategory);
  void AddOption(const Shared<Builder::DisplayableOption>& option, const Shared<DisplayableSubcategory>& subcategory);

  List<Shared<Builder::DisplayableCategory>> _categories;
  OrderedMap<Text, Shared<Builder::DisplayableCategory>> _categoryDefinitionIdToCategory;
  OrderedMap<Ref<BuilderSubcategory>, Shared<Builder::DisplayableSubcategory>> _subcategoryDefinitionToSubcategory;
  OrderedMap<Text, Shared<Builder::DisplayableOption>> _optionDefinitionIdToOption;
  int _totalPropOptionCount = 0;
};

}  // namespace Corvane::World
