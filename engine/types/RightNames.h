#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Object.h"

// For messages about a name that content has wrong. Each answers how such a message ends: " (it has: Closed, Open)".
namespace Engine {

/// Empty when there are no names.
std::string ListRightNames(const std::vector<std::string_view>& names);

/// As content writes them plainly: "sortingOrder" for `_sortingOrder`. Then the keys that are no fields.
std::string ListFieldsOf(const Record& record, std::initializer_list<std::string_view> otherKeys);
/// Those that a call finds on this target or on what stands in for it.
std::string ListOperationsOf(Object& target);
std::string ListValuesOf(const EnumNames& names);
/// The few of these that are most like the wrong one.
std::string ListNamesLike(std::string_view name, const std::vector<std::string_view>& names);
/// The few registered classes whose names are most like the wrong one.
std::string ListClassesLike(std::string_view name);

}  // namespace Engine
