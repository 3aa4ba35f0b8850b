#pragma once

// What the builder's panel lists. The storage makes all of these anew at every filling: whoever keeps one finds it
// again by its id.

#include <vector>

#include "game/data/builder/BuilderCategory.h"
#include "game/screens/options/ListSection.h"

/// The character creator lists things of the same names.
namespace Corvane::World::Builder {

class DisplayableCategory;
class DisplayableSubcategory;

/// A prop, a colour or a pattern as it is listed, in however many sections.
class DisplayableOption {
 public:
  DisplayableOption(Ref<CatalogEntry> definition, bool hasNotificationBadge, bool isBought, bool isRented)
      : _definition(definition),
        _hasNotificationBadge(hasNotificationBadge),
        _isBought(isBought),
        _isRented(isRented) {}

  Ref<CatalogEntry> GetDefinition() const { return _definition; }
  /// In the order in which it was put into them.
  List<Shared<DisplayableSubcategory>> GetSubcategories() const;
  bool HasNotificationBadge() const { return _hasNotificationBadge; }
  bool IsBought() const { return _isBought; }
  void SetIsBought(bool isBought) { _isBought = isBought; }
  bool IsRented() const { return _isRented; }
  void SetIsRented(bool isRented) { _isRented = isRented; }

  /// Adds the categories that showed the badge to the list, each once. False when there was none.
  bool ClearNotificationBadge(List<Text>& affectedCategoryDefinitionIds);

 private:
  friend class DisplayableSubcategory;

  Ref<CatalogEntry> _definition;
  std::vector<Weak<DisplayableSubcategory>> _subcategories;
  bool _hasNotificationBadge;
  bool _isBought;
  bool _isRented;
};

/// A section of a tab.
class DisplayableSubcategory : public ListSection {
 public:
  DisplayableSubcategory(Ref<BuilderSubcategory> definition, Weak<DisplayableCategory> category)
      : _definition(definition), _category(std::move(category)) {}

  Ref<BuilderSubcategory> GetDefinition() const { return _definition; }
  /// None once the storage has been filled anew.
  Shared<DisplayableCategory> GetCategory() const { return _category.Lock(); }
  ReadOnlyList<Shared<DisplayableOption>> GetOptions() const { return _options; }

  static void Add(const Shared<DisplayableOption>& option, const Shared<DisplayableSubcategory>& subcategory);
  /// Here and in its category.
  void ClearNotificationBadge(Ref<CatalogEntry> definition);

 private:
  Ref<BuilderSubcategory> _definition;
  Weak<DisplayableCategory> _category;
  List<Shared<DisplayableOption>> _options;
};

/// A tab's contents.
class DisplayableCategory {
 public:
  explicit DisplayableCategory(Ref<BuilderCategory> definition) : _definition(definition) {}

  Ref<BuilderCategory> GetDefinition() const { return _definition; }
  List<Shared<DisplayableSubcategory>> GetSubcategories() const { return _subcategories; }
  ReadOnlyList<Text> GetOptionDefinitionIdsWithNotificationBadges() const {
    return _optionDefinitionIdsWithNotificationBadges;
  }
  /// Sections with at least one option.
  int GetValidSubcategoryCount() const { return _validSubcategoryCount; }
  void SetValidSubcategoryCount(int count) { _validSubcategoryCount = count; }
  /// An option counts once for each section that lists it.
  int GetTotalOptionCount() const { return _totalOptionCount; }
  void IncreaseTotalOptionCount() { ++_totalOptionCount; }

  void ClearNotificationBadge(Ref<CatalogEntry> definition);

 private:
  friend class DisplayableSubcategory;

  Ref<BuilderCategory> _definition;
  List<Shared<DisplayableSubcategory>> _subcategories;
  List<Text> _optionDefinitionIdsWithNotificationBadges;
  int _validSubcategoryCount = 0;
  int _totalOptionCount = 0;
};

}  // namespace Corvane::World::Builder
