/*
 * Works out in the constructor which present things stem from which beginnings, and answers from
 * those tables afterwards. The tables go by the prop objects, so TakeBrought and TakeThingsOf must
 * be given the same trees that the constructor saw as Now. Both change the trees but not the
 * tables, so one can follow the other.
 */
#include "game/managers/saving/Origins.h"

#include <algorithm>

#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/config/GameplayConfig.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/CombinerRecipeList.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/props/PropSpawnSource.h"
#include "game/managers/saving/IPresentationMigrationUtils.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {
namespace {

/// Spawners make more of them.
bool IsOneOfMany(const Shared<SavedProp>& prop) {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(prop->PropCatalogEntryId);
  // A wardrobe item from a spawner is still told apart and can have a home. A prop that the
  // catalog doesn't know counts as one of many if a spawner made it.
  return prop->SpawnSource == static_cast<int>(PropSpawnSource::PropSpawner) &&
         !(entry && entry->GetLabels().Contains(PropLabel::WardrobeItem, LabelsListType::All));
}

/// By the player: there is only one of it.
bool IsPainted(const Shared<SavedProp>& prop) {
  return prop->UserGeneratedTexture || !prop->UserGeneratedWardrobeSkinParts.IsNullOrEmpty();
}

/// What a mannequin or a character wears.
List<Shared<SavedProp>> FoldClothes(const Shared<SavedProp>& wearer) {
  List<Shared<SavedProp>> clothes;
  const auto worn = wearer->CharacterCustomization;
  if (!worn || !worn->CharacterRecipe) return clothes;
  const auto options = CatalogIndex::Instance()->GetCharacterCustomization().GetOptionCatalog();
  for (const auto& [groupId, slot] : worn->CharacterRecipe->GroupIdToSlot) {
    if (!slot->Equipped) continue;
    const auto garment = options->FindEntry(slot->OptionDefinitionId).As<CharacterSkinPartOption>();
    if (garment && garment->CanDropAsFoldedProp()) clothes.Add(SaveGameManager::MakeThing(*slot));
  }
  return clothes;
}

}  // namespace

Origins::Origins(const std::vector<Tree>& trees, Shared<AssetLoader> assetLoader,
                 Shared<IPresentationMigrationUtils> templates)
    : _assetLoader(std::move(assetLoader)), _templates(std::move(templates)) {
  std::unordered_map<Text, std::vector<Thing>> beginnings;  // by their kind
  std::vector<Thing> things;
  for (const Tree& tree : trees) {
    for (const Thing& thing : ListThings(tree.PlaceId, tree.Beginning)) {
      beginnings[thing.Prop->PropCatalogEntryId].push_back(thing);
    }
    std::ranges::copy(ListThings(tree.PlaceId, tree.Now), std::back_inserter(things));
  }

  enum class Likeness { InItsPlace, OfItsColor, OfItsKind };
  // Each pass goes through all things before the next, looser one, so that a thing in its place is
  // matched before one elsewhere can claim its beginning. Say a place began with two red cups and
  // now has a red and a blue one, while another red one is elsewhere. The first pass matches the
  // red one there, the second the one elsewhere, whose home is still that place. The blue one
  // finds no cup left and gets no home.
  for (const Likeness likeness : {Likeness::InItsPlace, Likeness::OfItsColor, Likeness::OfItsKind}) {
    std::erase_if(things, [&](const Thing& thing) {
      std::vector<Thing>& kind = beginnings[thing.Prop->PropCatalogEntryId];
      const auto match = std::ranges::find_if(kind, [&](const Thing& each) {
        return (likeness != Likeness::InItsPlace || each.PlaceId == thing.PlaceId) &&
               (likeness == Likeness::OfItsKind || HaveSameColor(each.Prop, thing.Prop));
      });
      if (match == kind.end()) return false;
      // A match by kind alone counts as away too, and has no entry in _things, so Find gives none
      // for it.
      if (likeness != Likeness::InItsPlace) _away.insert(match->Prop);
      if (likeness != Likeness::OfItsKind) {  // what has another colour now is the child's
        _homes[thing.Prop] = match->PlaceId;
        _things[match->Prop] = thing.Prop;
      }
      // A beginning serves one thing only. Erasing makes match invalid, so the tables are filled
      // first.
      kind.erase(match);
      return true;
    });
  }
}

std::vector<Origins::Thing> Origins::ListThings(const Text& placeId, const Shared<SavedProp>& root) {
  std::vector<Thing> things;
  for (const Shared<SavedProp> prop : SavedPropTree::GetStoredProps(root)) {
    // The root is the place or character itself and no thing in it, yet its clothes are listed
    // below.
    if (prop != root && !IsOneOfMany(prop) && !IsPainted(prop)) things.push_back({placeId, prop});
    const List<Shared<SavedProp>> clothes = FoldClothes(prop);
    for (const Shared<SavedProp> garment : clothes) {
      if (!IsPainted(garment)) things.push_back({placeId, garment});
    }
    // TakeBrought needs these very garments. Folding them again would make new props, which have
    // no entry in _homes.
    if (!clothes.IsEmpty()) _clothes[prop] = clothes;
  }
  return things;
}

bool Origins::HaveSameColor(const Shared<SavedProp>& one, const Shared<SavedProp>& other) const {
  // Enough only for two props of one kind, as the constructor compares them: both then have their
  // template's colour, and it needn't be loaded.
  const bool areAsMade = one->PropColors.IsNullOrEmpty() && other->PropColors.IsNullOrEmpty();
  return areAsMade || GetColor(one) == GetColor(other);
}

Text Origins::GetColor(const Shared<SavedProp>& prop) const {
  if (!prop->PropColors.IsNullOrEmpty()) return prop->PropColors.Values().First()->ColorVariation;
  // One that was never saved has the colour of its template.
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(prop->PropCatalogEntryId);
  return entry ? _templates->GetColorVariation(_assetLoader->Load<SceneObject>(entry->GetPrefabReference())) : nullptr;
}

List<Shared<SavedPropHolder>> Origins::TakeBrought(const Text& placeId, const Shared<SavedProp>& tree) const {
  List<Shared<SavedPropHolder>> brought;
  if (const auto clothes = _clothes.find(tree); clothes != _clothes.end()) {
    for (const Shared<SavedProp> garment : clothes->second) {
      // The holder gets the folded prop; the wearer's recipe isn't changed here.
      if (!BelongsTo(placeId, garment)) brought.Add(MakeShared<SavedPropHolder>(SavedPropHolder{garment}));
    }
  }

  for (const Shared<SavedPropParent> surface : SavedPropTree::GetOccupiedSurfaces(tree)) {
    for (int i = 0; i < surface->Children.Count(); ++i) {
      const Shared<SavedPropHolder> holder = surface->Children[i];
      const Shared<SavedProp> thing = holder->PersistentSavedProp;
      if (!thing) continue;
      if (BelongsTo(placeId, thing) || IsOneOfMany(thing)) {
        brought.AddRange(TakeBrought(placeId, thing));
        continue;
      }

      // Stepping back lets the loop look next at the child that moves up to this index.
      surface->Children.RemoveAt(i--);
      const List<Shared<SavedPropHolder>> left = TakeThingsOf(placeId, thing);
      // What stays behind now rests on the surface below: a cup at 0.5 on a tray at 3 goes to 3.5.
      // Added at the end of the list, it is still reached by this loop, which then takes out what
      // it carries itself.
      for (const Shared<SavedPropHolder> each : left) each->PersistentSavedProp->LocalPosition += thing->LocalPosition;
      surface->Children.AddRange(left);
      // A thing that no place began with, that a recipe makes and that held some of the place's
      // own, is given up, for those are back on the surface.
      const bool wasMadeOfThem = !left.IsEmpty() && !_homes.contains(thing) && IsCombined(thing);
      if (!wasMadeOfThem) brought.Add(holder);
    }
  }
  return brought;
}

List<Shared<SavedPropHolder>> Origins::TakeThingsOf(const Text& placeId, const Shared<SavedProp>& tree) const {
  List<Shared<SavedPropHolder>> things;
  for (const Shared<SavedPropParent> surface : SavedPropTree::GetOccupiedSurfaces(tree)) {
    // Goes over a copy, as Remove changes the list.
    for (const Shared<SavedPropHolder> holder : surface->Children.Clone()) {
      const Shared<SavedProp> thing = holder->PersistentSavedProp;
      if (!thing) continue;
      if (!BelongsTo(placeId, thing)) {
        things.AddRange(TakeThingsOf(placeId, thing));
        continue;
      }
      // All that it carries goes along unsorted, so there is no walk into it.
      surface->Children.Remove(holder);
      things.Add(holder);
    }
  }
  return things;
}

bool Origins::IsCombined(const Shared<SavedProp>& thing) const {
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->FindEntry(thing->PropCatalogEntryId);
  if (!entry || !entry->GetPrefabReference().RuntimeKeyIsValid()) return false;
  // Recipes name their result by template, so the prop's own template is loaded to compare.
  const auto made = _assetLoader->Load<SceneObject>(entry->GetPrefabReference());
  for (auto recipe : ApplicationConfig::Instance()->GetGameplayConfig()->GetCombinerRecipeList()->GetRecipes()) {
    if (recipe->GetResultingProp() == made) return true;
  }
  return false;
}

bool Origins::BelongsTo(const Text& placeId, const Shared<SavedProp>& thing) const {
  const auto home = _homes.find(thing);
  // What is painted, made by spawners or left without a match has no entry, and so belongs to no
  // place.
  return home != _homes.end() && home->second == placeId;
}

Shared<SavedProp> Origins::Find(const Shared<SavedProp>& beginning) const {
  const auto thing = _things.find(beginning);
  return thing == _things.end() ? nullptr : thing->second;
}

}  // namespace Corvane::World
