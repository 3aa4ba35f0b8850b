#include "game/Gameplay/session/GlobalPropTagCollection.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

void GlobalPropTagCollection::AddPropTag(Ref<PropTag> tag) { _tagsById[tag->GetTagId()].Add(tag); }

void GlobalPropTagCollection::RemovePropTag(Ref<PropTag> tag) {
  const std::string& id = tag->GetTagId();
  const auto found = _tagsById.find(id);
  if (found == _tagsById.end()) {
    throw Error("You are trying to remove a tag with an id that was never added to the dictionary. TagId: " + id);
  }
  if (!found->second.Remove(tag)) throw Error("PropTag with " + id + " was not in the list.");
  if (found->second.IsEmpty()) _tagsById.erase(found);
}

bool GlobalPropTagCollection::TryGetPropTagsById(const std::string& tagId, List<Ref<PropTag>>& tags) const {
  const auto found = _tagsById.find(tagId);
  tags = found == _tagsById.end() ? nullptr : found->second;
  return !tags.IsNull();
}

std::vector<Ref<PropTag>> GlobalPropTagCollection::FindAll(bool (*isWanted)(const Ref<PropTag>&)) const {
  std::vector<Ref<PropTag>> found;
  for (const auto& [id, tags] : _tagsById) {
    for (const Ref<PropTag>& tag : tags) {
      if (isWanted(tag)) found.push_back(tag);
    }
  }
  std::ranges::sort(found, {}, [](const Ref<PropTag>& tag) { return tag->GetCreationNumber(); });
  return found;
}

Ref<PropTag> GlobalPropTagCollection::GetSingle(const Text& tagId) const {
  if (tagId.IsNullOrEmpty()) ThrowArgumentNull("tagId");
  List<Ref<PropTag>> tags;
  if (!TryGetPropTagsById(*tagId, tags)) throw ArgumentError("No tag found with id " + *tagId);
  if (tags.Count() > 1) throw ArgumentError("Multiple tags found with id " + *tagId);
  return tags.First();
}

void GlobalPropTagCollection::ThrowWrongType(Ref<PropTag> tag) {
  throw ArgumentError(Format("Tag found with id {0} but of type {1}", tag->GetTagId(), tag->GetType().GetFullName()));
}

}  // namespace Corvane::World
