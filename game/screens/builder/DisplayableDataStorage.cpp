/*
 * Builds the tree of categories, sections and options that the panel lists, from the catalogs and
 * the inventory. Each filling first makes the empty sections, then puts props and paints into
 * them, and counts last. On its way an option is made by TryMake, ordered by Sort, interleaved by
 * MergeBoughtAndLocked and entered by AddOption. The maps point at the same objects as the tree,
 * so that lookups by definition or id agree with what is listed.
 */
#include "game/screens/builder/DisplayableDataStorage.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ads/GameVideoAdManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/screens/builder/BuilderOptionsListViewDataAdapter.h"

namespace Corvane::World {

/// An option before it has its place in the list.
struct DisplayableDataStorage::EphemeralDisplayableOption {
  int Index;  // in its catalog
  Shared<Builder::DisplayableOption> Option;

  /// None for what the panel doesn't list: where there are no videos, nobody could unlock it.
  static Shared<Builder::DisplayableOption> TryMake(Ref<CatalogEntry> definition) {
    // In the level editor everything is listed as owned, without badge or rent, and the inventory
    // isn't asked.
    if (LevelEditorHelper::IsActive()) return MakeShared<Builder::DisplayableOption>(definition, false, true, false);

    const InventoryItemStatus status = ManagerSystem::Instance()->GetInventoryManager()->GetItemStatus(definition);
    if (!status.IsAvailable && !GameVideoAdManager::AreVideoAdsEnabled()) return nullptr;
    return MakeShared<Builder::DisplayableOption>(definition, status.ShowNotificationBadge, status.IsAvailable,
                                                  status.IsRented);
  }

  /// What is new goes first.
  static void Sort(EphemeralOptions& options) {
    // This sort isn't stable, so the index has to settle ties. New options at 5 and 2 and an old
    // one at 0 come out as 2, 5, 0.
    std::ranges::sort(options, [](const auto& a, const auto& b) {
      const bool aIsNew = a.Option->HasNotificationBadge();
      return aIsNew == b.Option->HasNotificationBadge() ? a.Index < b.Index : aIsNew;
    });
  }
};

void DisplayableDataStorage::RepopulateData(Ref<BuilderUiResources> uiResources, Ref<BuilderListView> builderListView) {
  // All four are emptied together. They share their objects, and AddOption enters ids with TryAdd,
  // so an option left over from the last filling would keep its place and answer for the new one.
  _categories = {};
  _categoryDefinitionIdToCategory = {};
  _subcategoryDefinitionToSubcategory = {};
  _optionDefinitionIdToOption = {};

  // The sections have to exist before any option is added, because GetSubcategory throws for one
  // it doesn't know.
  AddCategories();
  AddPropOptions();
  UpdatePaintingOptionsForSubcategory(CatalogIndex::Instance()->GetBuilder().GetPatternSubcategory());
  UpdatePaintingOptionsForSubcategory(CatalogIndex::Instance()->GetBuilder().GetColorSubcategory());
  // Reads the finished sections, so it has to follow all three fillings.
  UpdateStatisticValues();
  if (!builderListView) return;
  for (Shared<DisplayableCategory> category : _categories.Backwards()) {
    BuilderOptionsListViewDataAdapter::SetDisplayRangeDataForCategory(category, uiResources, builderListView);
  }
}

void DisplayableDataStorage::AddCategories() {
  for (Ref<BuilderCategory> definition : CatalogIndex::Instance()->GetBuilder().GetCategoryCatalog()->GetEntries()) {
    const auto category = MakeShared<DisplayableCategory>(definition);
    _categories.Add(category);
    _categoryDefinitionIdToCategory.Add(definition->GetId(), category);
    for (Ref<BuilderSubcategory> section : definition->GetSubcategories()->GetEntries()) {
      // The section gets only a weak link to its category. The category owns the section, and a
      // strong link back would keep both alive for good.
      const auto subcategory = MakeShared<DisplayableSubcategory>(section, category);
      // This relies on a copied List sharing its contents: the getter returns by value, and the
      // section still has to land in the category.
      category->GetSubcategories().Add(subcategory);
      _subcategoryDefinitionToSubcategory.Add(section, subcategory);
    }
  }
}

// Props

DisplayableDataStorage::EphemeralGroups DisplayableDataStorage::SortPropsIntoGroups() {
  EphemeralGroups groups;
  for (Ref<BuilderPropGroup> group : CatalogIndex::Instance()->GetBuilder().GetPropGroupCatalog()->GetEntries()) {
    if (!group) {
      // One group is stored for each entry that was fine, so the size is the index of the entry at
      // fault: with the third one null it is 2.
      throw NullReferenceError(
          Format("A null group definition reference has been encountered in the "
                 "builder prop group catalog at index {0}.",
                 groups.size()));
    }
    groups.emplace_back(group, EphemeralOptions());
  }

  int index = -1;
  for (Ref<PropCatalogEntry> prop : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    // Counted before anything is filtered out, so it stays the position in the catalog even when
    // earlier props are in no group.
    ++index;
    // One object for all groups that take the prop. AddOption recognises repeats by it, and the
    // inventory is asked at most once while the prop is listed.
    Shared<Builder::DisplayableOption> option;
    for (auto& [group, options] : groups) {
      if (!group->PropMatchesRequiredLabels(prop)) continue;
      if (!option) option = EphemeralDisplayableOption::TryMake(prop);
      // The refusal concerns the prop and not the group, so the other groups needn't be tried.
      if (!option) break;
      options.push_back({index, option});
    }
  }
  for (auto& [group, options] : groups) EphemeralDisplayableOption::Sort(options);
  return groups;
}

void DisplayableDataStorage::AddPropOptions() {
  const EphemeralGroups groups = SortPropsIntoGroups();
  int index = -1;
  for (Ref<BuilderSubcategory> definition :
       CatalogIndex::Instance()->GetBuilder().GetSubcategoryCatalog()->GetEntries()) {
    ++index;
    if (!definition) {
      throw NullReferenceError(
          Format("A null subcategory definition reference has been encountered in the "
                 "builder subcategory catalog at index {0}.",
                 index));
    }
    const Ref<BuilderPropGroupSubcategory> section = definition.As<BuilderPropGroupSubcategory>();
    if (!section) continue;

    // Groups follow each other in the section's order, and each was sorted on its own: a new prop
    // of the second group still comes after the old ones of the first. A group that isn't in the
    // group catalog adds nothing.
    EphemeralOptions options;
    for (Ref<BuilderPropGroup> group : section->GetGroups()->GetEntries()) {
      const auto found = std::ranges::find(groups, group, &EphemeralGroups::value_type::first);
      if (found != groups.end()) options.insert(options.end(), found->second.begin(), found->second.end());
    }
    // Throws KeyNotFoundError for a section that is in the subcategory catalog but in no category,
    // since AddCategories made nothing for it.
    MergeBoughtAndLocked(options, GetSubcategory(definition));
  }
}

// Paints

template <class TSubcategory>
void DisplayableDataStorage::UpdatePaintingOptionsForSubcategory(Ref<TSubcategory> subcategory) {
  EphemeralOptions options;
  int index = 0;
  for (Ref<BuilderPaintingOption> definition : subcategory->GetOptions()->GetEntries()) {
    if (const auto option = EphemeralDisplayableOption::TryMake(definition)) options.push_back({index, option});
    // Counts the options that are left out too, so the index remains the place in the section's
    // own list.
    ++index;
  }
  EphemeralDisplayableOption::Sort(options);
  MergeBoughtAndLocked(options, GetSubcategory(subcategory));
}

// Into the sections

/// First an option that is owned, and then by turns two that are locked and two that are owned.
void DisplayableDataStorage::MergeBoughtAndLocked(const EphemeralOptions& options,
                                                  const Shared<DisplayableSubcategory>& subcategory) {
  // Splitting keeps the sorted order within each half. Owned A B C D and locked x y z become A, x
  // y, B C, z, D.
  std::vector<Shared<Builder::DisplayableOption>> bought;
  std::vector<Shared<Builder::DisplayableOption>> locked;
  for (const EphemeralDisplayableOption& each : options) {
    (each.Option->IsBought() ? bought : locked).push_back(each.Option);
  }

  size_t nextBought = 0;
  size_t nextLocked = 0;
  const auto addUpTo = [&](int count, const auto& list, size_t& next) {
    for (; count > 0 && next < list.size(); --count) AddOption(list[next++], subcategory);
  };
  addUpTo(1, bought, nextBought);
  // Whichever list still has something moves on in each round, so the loop ends. Once one has run
  // out, the rest of the other follows without gaps.
  while (nextBought < bought.size() || nextLocked < locked.size()) {
    addUpTo(2, locked, nextLocked);
    addUpTo(2, bought, nextBought);
  }
}

/// Several groups of one section may hold the same prop.
void DisplayableDataStorage::AddOption(const Shared<Builder::DisplayableOption>& option,
                                       const Shared<DisplayableSubcategory>& subcategory) {
  // Compares the option objects, which works because SortPropsIntoGroups shares one among all
  // groups. The first place in the merged order counts.
  if (subcategory->GetOptions().Contains(option)) return;
  DisplayableSubcategory::Add(option, subcategory);
  // An option comes here once for each section that lists it, while its id needs only one entry.
  _optionDefinitionIdToOption.TryAdd(option->GetDefinition()->GetId(), option);
}

void DisplayableDataStorage::UpdateStatisticValues() {
  _totalPropOptionCount = 0;
  for (Shared<DisplayableCategory> category : _categories) {
    // A category with sections of 3, 0 and 5 options has 2 valid ones. Empty sections stay in the
    // category and are just not counted.
    int validCount = 0;
    for (Shared<DisplayableSubcategory> subcategory : category->GetSubcategories()) {
      const int count = subcategory->GetOptions().Count();
      if (count > 0) ++validCount;
      // Colours and patterns are left out of the total: prop sections of 5 and 3 beside a pattern
      // section of 4 make 8.
      if (subcategory->GetDefinition().As<BuilderPropGroupSubcategory>()) _totalPropOptionCount += count;
    }
    category->SetValidSubcategoryCount(validCount);
  }
}

// Questions

Shared<Builder::DisplayableCategory> DisplayableDataStorage::GetCategory(const Text& categoryDefinitionId) const {
  return _categoryDefinitionIdToCategory[categoryDefinitionId];
}

Shared<Builder::DisplayableSubcategory> DisplayableDataStorage::GetSubcategory(
    Ref<BuilderSubcategory> subcategoryDefinition) const {
  return _subcategoryDefinitionToSubcategory[subcategoryDefinition];
}

bool DisplayableDataStorage::ClearNotificationBadge(Ref<CatalogEntry> optionDefinition,
                                                    List<Text>& affectedCategoryDefinitionsIds) {
  // Unlike the getters above, this takes an option that isn't listed as one without a badge and
  // returns false.
  const auto option = _optionDefinitionIdToOption.GetOrDefault(optionDefinition->GetId());
  return option && option->ClearNotificationBadge(affectedCategoryDefinitionsIds);
}

}  // namespace Corvane::World
