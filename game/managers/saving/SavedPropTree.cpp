#include "game/managers/saving/SavedPropTree.h"

#include <utility>

namespace Corvane::World::SavedPropTree {
namespace {

template <class Visit>
void ForEachOccupiedSurface(const Shared<SavedProp>& prop, Visit visit) {
  if (!prop || !prop->PropParents) return;
  for (const auto& surface : prop->PropParents) {
    if (surface && !surface->Children.IsNullOrEmpty()) visit(surface);
  }
}

void CollectStoredProps(const Shared<SavedProp>& prop, List<Shared<SavedProp>>& props) {
  if (!prop) return;
  props.Add(prop);
  ForEachOccupiedSurface(prop, [&](const auto& surface) {
    for (const auto& child : surface->Children) CollectStoredProps(child->PersistentSavedProp, props);
  });
}

void CollectHolders(const Shared<SavedPropHolder>& holder, List<Shared<SavedPropHolder>>& holders) {
  if (!holder) return;
  holders.Add(holder);
  ForEachOccupiedSurface(holder->GetSavedProp(), [&](const auto& surface) {
    for (const auto& child : surface->Children) CollectHolders(child, holders);
  });
}

}  // namespace

List<Shared<SavedPropParent>> GetOccupiedSurfaces(const Shared<SavedProp>& prop) {
  List<Shared<SavedPropParent>> surfaces;
  ForEachOccupiedSurface(prop, [&](const auto& surface) { surfaces.Add(surface); });
  return surfaces;
}

List<Shared<SavedPropHolder>> GetChildren(const Shared<SavedProp>& prop) {
  List<Shared<SavedPropHolder>> children;
  ForEachOccupiedSurface(prop, [&](const auto& surface) { children.AddRange(surface->Children); });
  return children;
}

List<Shared<SavedPropHolder>> GetCharacters(const Shared<SavedProp>& prop) {
  List<Shared<SavedPropHolder>> characters;
  for (const auto& stored : GetStoredProps(prop)) {
    for (const auto& child : GetChildren(stored)) {
      if (child->CharacterId) characters.Add(child);
    }
  }
  return characters;
}

Shared<SavedPropParent> FindSurface(const Shared<SavedProp>& prop, const Text& tagId) {
  if (!prop || !prop->PropParents) return nullptr;
  for (auto surface : prop->PropParents.Backwards()) {
    if (!surface || surface->TagId != tagId) continue;
    if (!surface->Children) surface->Children = List<Shared<SavedPropHolder>>();
    return surface;
  }
  return nullptr;
}

Shared<SavedPropParent> AddSurface(const Shared<SavedProp>& prop, const Text& tagId,
                                   List<Shared<SavedPropHolder>> children) {
  auto surface = MakeShared<SavedPropParent>(SavedPropParent{tagId, std::move(children)});
  if (!prop->PropParents) prop->PropParents = List<Shared<SavedPropParent>>();
  prop->PropParents.Add(surface);
  return surface;
}

Shared<SavedProp> MakeRoot(List<Shared<SavedPropHolder>> children) {
  const auto root = MakeShared<SavedProp>();
  AddSurface(root, nullptr, std::move(children));
  return root;
}

Shared<SavedProp> MakeCharacter(const Shared<CharacterRecipe>& recipe) {
  const auto character = MakeShared<SavedProp>();
  character->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
  character->CharacterCustomization->CharacterRecipe = recipe;
  return character;
}

Shared<SavedPropParent> GetSurface(const Shared<SavedProp>& prop, const Text& tagId) {
  const Shared<SavedPropParent> surface = FindSurface(prop, tagId);
  return surface ? surface : AddSurface(prop, tagId, {});
}

List<Shared<SavedProp>> GetStoredProps(const Shared<SavedProp>& prop) {
  List<Shared<SavedProp>> props;
  CollectStoredProps(prop, props);
  return props;
}

List<Shared<SavedPropHolder>> GetHolders(const Shared<SavedPropHolder>& holder) {
  List<Shared<SavedPropHolder>> holders;
  CollectHolders(holder, holders);
  return holders;
}

}  // namespace Corvane::World::SavedPropTree
