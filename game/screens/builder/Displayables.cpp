/*
 * Links options, sections and categories, and keeps their notification badges in step. Adding an
 * option records the link on both sides and enters a new option's id in the section and its
 * category. Clearing runs the same way back, from the option through its sections to their
 * categories. Strong links lead only downwards, so the categories have to be kept alive while a
 * badge is cleared.
 */
#include "game/screens/builder/Displayables.h"

namespace Corvane::World::Builder {

List<Shared<DisplayableSubcategory>> DisplayableOption::GetSubcategories() const {
  List<Shared<DisplayableSubcategory>> subcategories;
  for (const Weak<DisplayableSubcategory>& subcategory : _subcategories) subcategories.Add(subcategory.Lock());
  return subcategories;
}

bool DisplayableOption::ClearNotificationBadge(List<Text>& affectedCategoryDefinitionIds) {
  if (!_hasNotificationBadge) return false;

  for (Shared<DisplayableSubcategory> subcategory : GetSubcategories().Backwards()) {
    subcategory->ClearNotificationBadge(_definition);
    const Text& categoryId = subcategory->GetCategory()->GetDefinition()->GetId();
    // Two sections of one category report it once, and so do several calls that share the list.
    if (!affectedCategoryDefinitionIds.Contains(categoryId)) affectedCategoryDefinitionIds.Add(categoryId);
  }
  // From now on a second call returns false and leaves the list alone.
  _hasNotificationBadge = false;
  return true;
}

void DisplayableSubcategory::Add(const Shared<DisplayableOption>& option,
                                 const Shared<DisplayableSubcategory>& subcategory) {
  subcategory->_options.Add(option);
  option->_subcategories.push_back(subcategory);
  const Shared<DisplayableCategory> category = subcategory->GetCategory();
  category->IncreaseTotalOptionCount();

  if (!option->HasNotificationBadge()) return;
  const Text& id = option->GetDefinition()->GetId();
  for (List<Text> badges : {subcategory->GetOptionDefinitionIdsWithNotificationBadges(),
                            category->_optionDefinitionIdsWithNotificationBadges}) {
    // Another section of the same category may have entered the id already. Entering it once lets
    // a single Remove clear it.
    if (!badges.Contains(id)) badges.Add(id);
  }
}

void DisplayableSubcategory::ClearNotificationBadge(Ref<CatalogEntry> definition) {
  GetOptionDefinitionIdsWithNotificationBadges().Remove(definition->GetId());
  GetCategory()->ClearNotificationBadge(definition);
}

void DisplayableCategory::ClearNotificationBadge(Ref<CatalogEntry> definition) {
  _optionDefinitionIdsWithNotificationBadges.Remove(definition->GetId());
}

}  // namespace Corvane::World::Builder
