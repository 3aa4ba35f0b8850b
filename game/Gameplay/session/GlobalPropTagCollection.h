#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "engine/types/QuickCast.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class PropTag;

/// All tags of a session by their ids, so that a switch can find its lamp. Copies of one template share their ids.
class GlobalPropTagCollection : public SharedObject {
 public:
  using TagsById = std::unordered_map<std::string, List<Ref<PropTag>>>;

  void AddPropTag(Ref<PropTag> tag);
  /// Throws for one that isn't there.
  void RemovePropTag(Ref<PropTag> tag);

  const TagsById& GetPropTagCollection() const { return _tagsById; }
  /// The list itself, the oldest first.
  bool TryGetPropTagsById(const std::string& tagId, List<Ref<PropTag>>& tags) const;

  /// Looks at every tag, enabled or not. The oldest comes first.
  template <class T>
  List<Ref<T>> FindAll() const {
    List<Ref<T>> found;
    const auto isOne = [](const Ref<PropTag>& tag) {
      Object* const object = tag.GetId().Find();  // none for one that is going
      return object && QuickCast<T>(*object);
    };
    for (const Ref<PropTag>& tag : FindAll(isOne)) found.Add(tag.As<T>());
    return found;
  }

  /// Throws ArgumentError unless exactly one tag has the id, and that is a T.
  template <class T>
  Ref<T> GetSinglePropTagById(const Text& tagId) const {
    const Ref<PropTag> tag = GetSingle(tagId);
    if (!tag.As<T>()) ThrowWrongType(tag);
    return tag.As<T>();
  }

 private:
  std::vector<Ref<PropTag>> FindAll(bool (*isWanted)(const Ref<PropTag>&)) const;
  Ref<PropTag> GetSingle(const Text& tagId) const;
  [[noreturn]] static void ThrowWrongType(Ref<PropTag> tag);

  TagsById _tagsById{512};
};

}  // namespace Corvane::World
