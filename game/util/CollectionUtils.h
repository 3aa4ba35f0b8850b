/*
 * Joins the elements of a list into one string, with the way each becomes text chosen at compile
 * time from its type.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/core/List.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Lists as text, for logs.
class CollectionUtils {
 public:
  /// "null" for an absent list; an absent element is empty.
  template <class T>
  static std::string CollectionToDelimitedString(const List<T>& collection, std::string_view delimiter) {
    if (!collection) return "null";

    std::string text;
    for (int i = 0; i < collection.Count(); ++i) {
      // The delimiter goes before each element but the first: 1, 2 and 3 with "," give "1,2,3",
      // and an empty list gives an empty string.
      if (i > 0) text += delimiter;
      text += TextOf(collection[i]);
    }
    return text;
  }

  template <class T>
  static std::string CollectionToCommaDelimitedString(const List<T>& collection) {
    return CollectionToDelimitedString(collection, ",");
  }

  template <class Collection>
  static bool IsEmpty(const Collection& collection) {
    return collection.IsNullOrEmpty();
  }

 private:
  template <class T>
  static std::string TextOf(const T& element) {
    // Handles whose target has a ToString use that, after a test for an absent one. Other types,
    // such as numbers, go through Format.
    if constexpr (requires { element->ToString(); }) {
      return element ? element->ToString() : "";
    } else {
      return Format("{0}", element);
    }
  }
};

}  // namespace Corvane::Enterprise
