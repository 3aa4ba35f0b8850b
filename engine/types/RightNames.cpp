/*
 * Builds the endings of messages that offer the names that would have been right. The functions
 * gather names from a record's fields, a target's operations, an enum or the registered classes,
 * and ListRightNames words them all alike. Class names are first narrowed to the nearest by edit
 * distance.
 */
#include "engine/types/RightNames.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "engine/core/Names.h"
#include "engine/types/Type.h"

namespace Engine {
namespace {

/// How many letters must be added, dropped or exchanged to make one name of the other.
size_t CountWrongLetters(std::string_view one, std::string_view other) {
  std::vector<size_t> row(other.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  // After each round, row[j] is the cost of turning the first i + 1 letters of `one` into the
  // first j of `other`. `diagonal` saves the entry of the round before that the next write
  // replaces. "Lamb" and "Lamp" end at 1.
  for (size_t i = 0; i < one.size(); ++i) {
    size_t diagonal = std::exchange(row[0], i + 1);
    for (size_t j = 0; j < other.size(); ++j) {
      const size_t exchanged = diagonal + (one[i] == other[j] ? 0 : 1);
      diagonal = row[j + 1];
      row[j + 1] = std::min({exchanged, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

}  // namespace

std::string ListRightNames(const std::vector<std::string_view>& names) {
  std::string list;
  for (const std::string_view name : names) list.append(list.empty() ? " (it has: " : ", ").append(name);
  return list.empty() ? list : list + ")";
}

std::string ListFieldsOf(const Record& record, std::initializer_list<std::string_view> otherKeys) {
  std::vector<std::string> plain;
  for (const Field& field : Type::Of(record).GetFields(record)) {
    std::string& name = plain.emplace_back(field.Name.substr(field.Name.starts_with('_') ? 1 : 0));
    name[0] = ToLowerAscii(name.substr(0, 1))[0];
  }
  // Taken only now that `plain` has stopped growing: a move of its strings could leave earlier
  // views dangling.
  std::vector<std::string_view> names(plain.begin(), plain.end());
  names.insert(names.end(), otherKeys.begin(), otherKeys.end());
  return ListRightNames(names);
}

std::string ListOperationsOf(Object& target) {
  std::vector<std::string_view> names;
  const auto addOperations = [&](const Object& object) {
    for (const Operation& operation : Type::Of(object).GetOperations()) {
      if (std::ranges::count(names, operation.Name) == 0) names.push_back(operation.Name);
    }
    return false;
  };
  addOperations(target);
  target.FindStandIn(addOperations);
  return ListRightNames(names);
}

std::string ListValuesOf(const EnumNames& names) {
  std::vector<std::string_view> values;
  for (const EnumNames::Entry& entry : names.GetEntries()) values.push_back(entry.Name);
  return ListRightNames(values);
}

std::string ListNamesLike(std::string_view name, const std::vector<std::string_view>& names) {
  constexpr size_t most = 3;
  // Sorted by mistakes, then by name; two classes that share a name are listed once.
  std::set<std::pair<size_t, std::string_view>> like;
  for (const std::string_view known : names) {
    // A name that was only begun counts as one mistake: "Sprite" for "SpriteRenderer" is 1, not 8.
    const size_t wrong = known.starts_with(name) ? 1 : CountWrongLetters(name, known);
    // Longer names may have more mistakes: 1 below four letters, 2 from four, 3 from eight.
    if (wrong <= 1 + name.size() / 4) like.emplace(wrong, known);
  }

  std::vector<std::string_view> nearest;
  for (const auto& [wrong, known] : like) {
    if (nearest.size() < most) nearest.push_back(known);
  }
  return ListRightNames(nearest);
}

std::string ListClassesLike(std::string_view name) {
  std::vector<std::string_view> classes;
  for (const Type* type : Type::GetAll()) classes.push_back(type->GetName());
  return ListNamesLike(name, classes);
}

}  // namespace Engine
