/*
 * Reads each asset through the engine's AssetReader, with itself as the look-up for references,
 * and then checks rules that span several assets. A reference that is found while reading is noted
 * in the needs of the asset being read, and its target is read at once, so reading goes depth
 * first. The later checks look at the finished objects and so depend on all reading being done.
 * The first failure ends the run as a BakeError that names the file at fault.
 */
#include "tools/bake/ContentCheck.h"

#include <set>

#include "engine/assets/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/json/JsonValue.h"
#include "engine/scene/Template.h"
#include "engine/types/RightNames.h"
#include "game/Gameplay/doors/InterSceneTransporterComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/catalog/InventoryItems.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/states/StateAction.h"
#include "game/states/StateMachine.h"
#include "tools/bake/BakeError.h"
#include "tools/bake/Document.h"

namespace Bake {

using namespace Engine;

namespace {

/// Whoever answers what a kind asks may never have seen the field that the answer is for.
std::string NameAnswer(const Source& source, const std::exception& error) {
  // Errors without a place in the document keep their own text.
  const auto* wrong = dynamic_cast<const ContentError*>(&error);
  if (!wrong) return error.what();

  // Goes outwards from the field at fault until one is found that an answer filled: parts[2].size,
  // then parts[2], then parts. If none was, the plain message serves.
  std::string field = wrong->GetPlace();
  while (!field.empty() && !source.Answers.contains(field)) {
    const size_t end = field.find_last_of(".[");
    field.resize(end == field.npos ? 0 : end);
  }
  if (field.empty()) return error.what();
  return Format("{0} ({1}): {2}", source.Answers.at(field), wrong->GetPlace(), wrong->GetReason());
}

using SurfacesOfProps = std::map<std::string, std::vector<std::string_view>, std::less<>>;

/// Of all props in a saved game, or in a part of one.
void CheckSurfaces(const JsonValue& saved, const SurfacesOfProps& surfaces, const std::string& file) {
  // Arrays and objects are searched to any depth, because props can be saved inside other values.
  // An object is itself checked only after its entries.
  if (saved.IsArray()) {
    for (const JsonValue& item : saved.Items()) CheckSurfaces(item, surfaces, file);
  }
  if (!saved.IsObject()) return;
  for (const auto& [key, value] : saved.Entries()) CheckSurfaces(value, surfaces, file);

  const JsonValue* id = saved.Find("ID");
  const JsonValue* holders = saved.Find("pP");
  // Leaves out objects that lack either key, and those whose ID belongs to no known prop.
  const auto prop = id && holders ? surfaces.find(id->AsString()) : surfaces.end();
  if (prop == surfaces.end()) return;
  for (const JsonValue& holder : holders->Items()) {
    const std::string& surface = holder.At("ID").AsString();
    if (std::ranges::count(prop->second, surface) > 0) continue;
    throw BakeError(
        file, Format("{0} has no surface \"{1}\"{2}", prop->first, surface, ListNamesLike(surface, prop->second)));
  }
}

}  // namespace

// Keeps pointers into the sources, which therefore have to outlive the check and stay where they
// are.
ContentCheck::ContentCheck(std::deque<Source>& sources, const Downloads& downloads) : _downloads(downloads) {
  for (Source& source : sources) _assets.emplace(source.Stored.Path, Checked{&source});
}

ContentCheck::~ContentCheck() {
  // After a failure, some assets may never have been made.
  for (const auto& [path, asset] : _assets) {
    if (asset.Made) asset.Made->Unload();
  }
}

void ContentCheck::Run() {
  // Has to come first: the checks below see only what has been made, and would pass over an asset
  // that wasn't read yet.
  for (auto& [path, asset] : _assets) Read(asset);
  CheckIds();
  CheckScreens();
  CheckDoors();
  CheckSavedGames();
}

void ContentCheck::Read(Checked& asset) {
  // An asset may have been read already because another one refers to it.
  if (asset.Made) return;

  // Reads nest when FindAsset follows a reference. The outer source is put back afterwards, so
  // that its further references are noted in its own needs and not in those of the inner one.
  Source* const outer = std::exchange(_reading, asset.Written);
  try {
    AssetReader(*this).Read(asset.Written->Stored, asset.Made);
  } catch (const std::exception& error) {
    // The innermost read catches the error first and gives it its file. If A refers to a faulty B,
    // B's read stores the failure, and A's read throws the same one again instead of wrapping it
    // in A's name.
    if (!_firstFailure)
      _firstFailure = std::make_exception_ptr(BakeError(asset.Written->File, NameAnswer(*asset.Written, error)));
    std::rethrow_exception(_firstFailure);
  }
  _reading = outer;
}

/// The inventory refuses the second of two with one id, and other catalogs never find it.
void ContentCheck::CheckIds() const {
  using namespace Corvane::World;
  for (const auto& [path, asset] : _assets) {
    const Ref<CatalogIndex> catalogs = asset.Made.As<CatalogIndex>();
    // Starts afresh for each index, so only items that are collected from the same index can
    // clash.
    std::map<std::string, std::string> fileOfId;
    for (const Ref<CatalogEntry> item : catalogs ? CollectInventoryItems(*catalogs) : List<Ref<CatalogEntry>>()) {
      // One that is written in its catalog has the catalog's name.
      const std::string id = item->GetId().ToString(), file = _assets.at(item->GetName()).Written->File;
      // An id that is already there isn't replaced, so the message can name both the file of the
      // second item and that of the first.
      const auto [other, isNew] = fileOfId.emplace(id, file);
      if (!isNew) throw BakeError(file, Format("id: \"{0}\" is taken by {1}", id, other->second));
    }
  }

  for (const auto& [path, asset] : _assets) {
    const Ref<CatalogBase> catalog = asset.Made.As<CatalogBase>();
    // Here each catalog is looked at alone, and entries without an id may occur more than once.
    std::set<std::string> ids;
    for (const Text& id : catalog ? catalog->GetAllEntryIds() : List<Text>()) {
      if (id && !ids.insert(*id).second) throw BakeError(asset.Written->File, Format("entries: two are \"{0}\"", id));
    }
  }
}

/// A state whose screen is missing would never close, and an action for a class that no state shows finds nobody.
void ContentCheck::CheckScreens() const {
  // Gathered from all state machines before the first template is looked at, since a template's
  // path may sort before that of the machine that shows its screen.
  std::set<const Type*> screens;
  for (const auto& [path, asset] : _assets) {
    const auto context = asset.Made.As<Corvane::SceneStateMachine::Context>();
    if (!context) continue;
    for (const auto state : context->GetStates()) {
      const std::string& name = state->GetSceneStateControllerTypeName();
      const Type* screen = Type::Find(name);
      if (!screen) {
        throw BakeError(asset.Written->File,
                        Format("{0}: REGISTER names no class {1}{2}", state->GetName(), name, ListClassesLike(name)));
      }
      screens.insert(screen);
    }
  }

  for (const auto& [path, asset] : _assets) {
    const Ref<Template> tree = asset.Made.As<Template>();
    if (!tree) continue;
    for (const Ref<Component> component : tree->GetRoot()->GetComponentsInChildren<Component>(Inactive::Include)) {
      const Type& type = component->GetType();
      // Goes through the registered fields of each component, inactive ones included, so a new
      // component class with a StateAction is checked without a change here.
      for (const Field& field : type.GetFields(*component)) {
        const auto* action = field.As<Corvane::World::StateAction>(*component);
        // The class has to be exactly that of a screen; a base class of one isn't in the set.
        if (!action || !action->IsValid() || screens.contains(action->GetTargetType())) continue;
        throw BakeError(asset.Written->File, Format("{0}.{1}.{2}: no state shows a {3}", component->GetName(),
                                                    type.GetName(), field.Name, action->GetTargetType()->GetName()));
      }
    }
  }
}

/// What leaves by a door is stored under its passage, and would be lost where no door has the same.
void ContentCheck::CheckDoors() const {
  using namespace Corvane::World;
  // All doors are collected first, because the other side may be in a template that comes later.
  std::vector<std::pair<std::string, Ref<InterSceneTransporterComponent>>> doors;
  for (const auto& [path, asset] : _assets) {
    const Ref<Template> tree = asset.Made.As<Template>();
    if (!tree) continue;
    for (const auto door : tree->GetRoot()->GetComponentsInChildren<InterSceneTransporterComponent>(Inactive::Include))
      doors.emplace_back(asset.Written->File, door);
  }

  for (const auto& [file, door] : doors) {
    // A door to the cellar with the passage "stairs" needs a door inside the prop whose entry is
    // the cellar, with "stairs" as its tag too. Where that other door leads isn't compared here;
    // it gets its own turn in the loop.
    const bool hasOtherSide = std::ranges::any_of(doors, [&](const auto& other) {
      const auto place = other.second->template GetComponentInParent<PropComponent>();
      return place->GetPropCatalogEntry() == door->GetDestinationMap() &&
             other.second->GetParentTagId() == door->GetParentTagId();
    });
    if (!hasOtherSide) {
      throw BakeError(file, Format("{0}: no door of {1} has the passage \"{2}\"", door->GetName(),
                                   door->GetDestinationMap()->GetId(), door->GetParentTagId()));
    }
  }
}

/// What the game finds on a surface that isn't there falls to the ground.
void ContentCheck::CheckSavedGames() const {
  using namespace Corvane::World;
  // Holds views of the tag ids and not copies, so the texts behind them have to last until the
  // saved games are checked.
  SurfacesOfProps surfaces;
  for (const auto& [path, asset] : _assets) {
    const Ref<Template> tree = asset.Made.As<Template>();
    const Ref<PropComponent> prop = tree ? tree->GetRoot()->GetComponent<PropComponent>() : nullptr;
    if (!prop || !prop->GetPropCatalogEntry()) continue;
    // Templates with the same catalog entry add their surfaces to one list, and a saved prop may
    // use any of them. A prop without surfaces still gets an empty list, so that anything saved on
    // it is reported.
    auto& ids = surfaces[prop->GetPropCatalogEntry()->GetId().ToString()];
    for (const Ref<PropParent> surface : prop->GetTags().GetPropParents()) ids.push_back(surface->GetTagId());
  }
  for (const auto& [path, asset] : _assets) {
    const Source& source = *asset.Written;
    // Any text asset from a .json file is searched as a saved game; one without the keys of a prop
    // passes.
    if (!asset.Made.As<TextAsset>() || !source.File.ends_with(".json")) continue;
    CheckSurfaces(ReadJson(source.Stored.Bytes, source.File), surfaces, source.File);
  }
}

Object* ContentCheck::FindAsset(std::string_view path) {
  const auto found = _assets.find(path);
  if (found == _assets.end()) return nullptr;

  // Taken before the nested Read changes _reading, so the need belongs to the asset that refers
  // and not to the one referred to. Each path is listed once.
  std::vector<std::string>& needs = _reading->Stored.Needs;
  if (std::ranges::count(needs, path) == 0) needs.emplace_back(path);
  Read(found->second);
  return found->second.Made.Get();
}

Object* ContentCheck::ReplaceMissing(std::string_view name, const Object::Test&) {
  // Never returns a substitute: a missing asset is an error in a bake, and the message lists
  // similar paths.
  std::vector<std::string_view> names;
  for (const auto& [path, asset] : _assets) names.push_back(path);
  throw ContentError(Format("There is no \"{0}\"{1}.", name, ListNamesLike(name, names)));
}

void ContentCheck::CheckReference(std::string_view name, bool isDlc) {
  // Only looks whether the name exists. Unlike FindAsset, it neither reads the target nor adds it
  // to the needs.
  if (isDlc && !_downloads.References.ContainsKey(std::string(name))) {
    throw ContentError(Format("There is no \"{0}\" in {1}.", name, Downloads::FileName));
  }
  if (!isDlc && !_assets.contains(name)) ReplaceMissing(name, nullptr);
}

}  // namespace Bake
