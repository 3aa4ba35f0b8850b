#pragma once

#include "game/data/saved/SavedProp.h"

/// Ways through a tree of saved props. None counts as a prop that carries nothing. The lists are the caller's own, so
/// it may change the tree while it walks them.
namespace Corvane::World::SavedPropTree {

/// The surfaces on which something rests.
List<Shared<SavedPropParent>> GetOccupiedSurfaces(const Shared<SavedProp>& prop);
/// What rests on all its surfaces, in order.
List<Shared<SavedPropHolder>> GetChildren(const Shared<SavedProp>& prop);
/// Whoever rests on it or on things that it carries, but not those who are in their hands in turn.
List<Shared<SavedPropHolder>> GetCharacters(const Shared<SavedProp>& prop);
/// The last surface of that id, or none.
Shared<SavedPropParent> FindSurface(const Shared<SavedProp>& prop, const Text& tagId);
Shared<SavedPropParent> AddSurface(const Shared<SavedProp>& prop, const Text& tagId,
                                   List<Shared<SavedPropHolder>> children);
/// Never none: an empty one is added when there is none of that id.
Shared<SavedPropParent> GetSurface(const Shared<SavedProp>& prop, const Text& tagId);
/// A root that is nothing but a surface with that very list on it.
Shared<SavedProp> MakeRoot(List<Shared<SavedPropHolder>> children);
/// In the tray, with empty hands.
Shared<SavedProp> MakeCharacter(const Shared<CharacterRecipe>& recipe);

/// The prop and all below it as they are written, parents first: of a character's holder that is nothing.
List<Shared<SavedProp>> GetStoredProps(const Shared<SavedProp>& prop);
/// The holder and all below it, parents first, also in the hands of attached characters.
List<Shared<SavedPropHolder>> GetHolders(const Shared<SavedPropHolder>& holder);

/// Takes the holders that pass the test out of the stored tree, each with all that it carries.
template <class Test>
void RemoveAll(const Shared<SavedProp>& prop, Test test) {
  for (auto surface : GetOccupiedSurfaces(prop)) {
    surface->Children.RemoveAll(test);
    for (auto child : surface->Children) RemoveAll(child->PersistentSavedProp, test);
  }
}

}  // namespace Corvane::World::SavedPropTree
