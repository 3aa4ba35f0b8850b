/*
 * Makes the tests' game content in memory and translates between records and the tree notation.
 * ReadTree parses the notation for maps, characters and test trees, and ShowLoad writes it back
 * for the checks. The constructor hands the JSON files of MakeFiles to the AssetStage and installs
 * the configuration loaded from them as the global one. PutMap and PutCharacter then write
 * straight into Data, whereas Start replaces Persistent, Data and Saves with new ones that read
 * the stored preferences.
 */
#include "tests/game/managers/saving/SmallWorld.h"

#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/scene/SceneObject.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/WorldUserEntity.h"
#include "game/managers/saving/SavedPropTree.h"
#include "game/platform/bridge/NativePlatformContext.h"
#include "game/platform/persistence/PersistenceManager.h"
#include "game/platform/timing/AppTiming.h"
#include "game/util/BuildConfig.h"
#include "tests/support/RemoteConfiguration.h"
#include "tests/support/TestPhone.h"

namespace Testing {
namespace SmallWorldContent {

// Cuts off the text before the first of the signs in `until`, or all of it if none follows. The
// sign itself stays, for Skip to find.
std::string Take(std::string_view& text, const char* until) {
  const std::string word(text.substr(0, text.find_first_of(until)));
  text.remove_prefix(word.size());
  return word;
}

// Moves on just when the sign is next, so it serves both as a condition and to pass over something
// optional.
bool Skip(std::string_view& text, char sign) {
  if (!text.starts_with(sign)) return false;
  text.remove_prefix(1);
  return true;
}

/// A character's holder gets what is written after its id as its attached record.
Shared<SavedPropHolder> ReadTree(std::string_view& text) {
  const bool isCharacter = Skip(text, '@');
  const auto prop = MakeShared<SavedProp>();
  // For a character this is its id, which the holder below gets as well.
  prop->PropCatalogEntryId = Take(text, " ([]");
  if (Skip(text, '(')) {
    // Both coordinates are required. The temporary string from Take lives until the whole
    // expression ends, so its c_str() is still valid inside sscanf.
    REQUIRE(std::sscanf(Take(text, ")").c_str(), "%f,%f", &prop->LocalPosition.x, &prop->LocalPosition.y) == 2);
    Skip(text, ')');
  }
  while (Skip(text, '[')) {
    // Looks ahead for the next sign: "lift|Ball]" meets the bar first and names a surface, "Cup]
    // @Ann]" meets the bracket and means "top". An open bracket has to be closed later, or there
    // is no sign to find.
    const std::string tagId = text[text.find_first_of("|[] ")] == '|' ? Take(text, "|") : "top";
    Skip(text, '|');
    const auto surface = SavedPropTree::AddSurface(prop, tagId, {});
    // Testing for the closing bracket first allows an empty surface such as "[slide|]".
    for (; !Skip(text, ']'); Skip(text, ' ')) surface->Children.Add(ReadTree(text));
  }
  // A character's record goes into CharacterSavedProp and leaves PersistentSavedProp null, a
  // prop's goes the other way round; later code tells the two apart by CharacterId.
  return MakeShared<SavedPropHolder>(isCharacter ? SavedPropHolder{nullptr, prop->PropCatalogEntryId, prop}
                                                 : SavedPropHolder{prop});
}

// A round trip through JSON gives a copy that shares nothing with the original and has just what
// the JSON carries, like a record that was loaded.
template <class T>
Shared<T> AsWritten(const Shared<T>& record) {
  return FromJson<Shared<T>>(ToJson(record));
}

// The 3 is the world camera's position, which tests look for to see that a record was kept.
Shared<SavedGame> MakeMap(std::string_view tree) {
  return AsWritten(MakeShared<SavedGame>(SavedGame{ReadTree(tree), 3}));
}

// Parses the state as if the map were a prop, so "Park(4,1)[Ball]" first yields a prop with the id
// Park. That id is then swapped for "Person" and moves to CurrentMapID, where null means the tray.
// The state must not begin with "@", as PersistentSavedProp would be null.
Shared<SavedProp> MakeCharacter(std::string_view state, const Text& body) {
  const Shared<SavedProp> character = AsWritten(ReadTree(state)->PersistentSavedProp);
  const Text mapId = std::exchange(character->PropCatalogEntryId, "Person");
  const auto recipe = MakeShared<CharacterRecipe>();
  recipe->GroupIdToSlot.Set("BodyHeight",
                            MakeShared<CharacterCustomizationSlot>(CharacterCustomizationSlot{true, body}));

  character->CharacterCustomization = MakeShared<SavedCharacterCustomizationTag>();
  character->CharacterCustomization->CharacterRecipe = recipe;
  character->CharacterCustomization->CurrentMapID = mapId == "tray" ? nullptr : mapId;
  return character;
}

// Paths end in .json here, but references to them leave that out. The farm is the one map with a
// demo state and the one in newBuildingsCatalog; Barn, Fork and Cup have no entry in the prop
// catalog.
BakedContent::Files MakeFiles() {
  const OrderedMap<std::string, Shared<SavedProp>> characters = {{"Lea", MakeCharacter("Farm(4,0)", "Lead")},
                                                                 {"Farmer", MakeCharacter("Farm(6,0)[Fork]", "Big")}};
  BakedContent::Files files = {
      {"w/text/import.json", R"({"*.json": {"is": "TextAsset"}})"},
      {"w/text/characters.json", ToJson(characters)},
      {"w/text/home.json", ToJson(MakeMap("House[Sofa]"))},
      {"w/text/salon.json", ToJson(MakeMap("Salon"))},
      {"w/text/mall.json", ToJson(MakeMap("Mall[5b4719abc6b3b934d9f8125ba3277124|Till(5,1)]"))},
      {"w/text/demo.json", ToJson(MakeMap("Farm[Fence @Farmer]"))},
      {"w/pig.json", R"({"name": "Pig"})"},
      {"w/big-rig.json", R"({"is": "CharacterRig"})"},
      {"w/baby-rig.json", R"({"is": "CharacterRig"})"},
      {"w/farm.json", R"({"is": "PropCatalogEntry", "id": "Farm", "defaultStateTextAssetReference": "w/text/farm",
                          "lockedDemoStateTextAssetReference": "w/text/demo", "prefabReference": "w/pig"})"},
      {"w/config.json", R"({"is": "ApplicationConfig", "defaultCharactersTextAsset": "w/text/characters",
        "catalogIndex": {
          "propCatalog": {"entries": ["w/farm",
            {"id": "HouseBackground", "defaultStateTextAssetReference": "w/text/home"},
            {"id": "Scene-HairSalon-Background", "defaultStateTextAssetReference": "w/text/salon"},
            {"id": "ShoppingCenterBackground", "defaultStateTextAssetReference": "w/text/mall"},
            {"id": "Dog", "labels": {"allLabels": ["Pet"]}}, {"id": "Cat", "labels": {"allLabels": ["Pet"]}},
            {"id": "Ball"}, {"id": "Pig", "prefabReference": "w/pig"}]},
          "newBuildingsCatalog": {"entries": ["w/farm"]},
          "characterCustomization": {
            "bodyHeightGroup": "w/BodyHeight",
            "groupCatalog": {"entries": ["w/BodyHeight", "w/BodyShape", "w/Top", "w/Hat", "w/Costume", "w/Companion"]},
            "optionCatalog": {"entries": ["w/Big", "w/Baby", "w/Lead", "w/Slim", "w/Pregnant", "w/Shirt", "w/Coat",
                                          "w/Crown"]}}}})"}};

  // The farm gets a default camera position and a painted wall on top of its tree. Tests rely on
  // both, the white wall being what a refunded paint falls back to.
  const Shared<SavedGame> farm = MakeMap("Farm[Barn[@Farmer] @Lea]");
  farm->DefaultCameraPositionX = 7;
  farm->Map->PersistentSavedProp->PaintableSurfaces.Set(
      "wall", MakeShared<SavedPaintableSurfaceTag>(SavedPaintableSurfaceTag{"Colors", "White"}));
  files["w/text/farm.json"] = ToJson(farm);

  // The id names the file as well, so "Shirt" becomes w/Shirt.json and is referred to as w/Shirt.
  // Doubled braces come out of Format as single ones.
  const auto add = [&](const std::string& type, const std::string& id, const std::string& fields) {
    files["w/" + id + ".json"] = Format(R"({{"is": "Character{0}", "id": "{1}", {2}}})", type, id, fields);
  };
  // Ends in an open "group" key, so the group's reference has to be appended directly.
  const std::string fitsAll = R"("variants": [{"rig": "w/big-rig"}, {"rig": "w/baby-rig"}], "group": )";
  const auto body = [&](const std::string& rig) {
    return fitsAll + R"("w/BodyHeight", "characterCatalogEntry": {"rig": "w/)" + rig + "-rig\"}";
  };
  add("CustomizationGroup", "BodyHeight", R"("defaultOption": "w/Big")");
  add("CustomizationGroup", "BodyShape", R"("defaultOption": "w/Slim")");
  add("CustomizationGroup", "Top", R"("defaultOption": "w/Shirt")");
  add("CustomizationGroup", "Hat", R"("hasNoneOption": true)");
  add("CustomizationGroup", "Costume", R"("hasNoneOption": true, "groupsToDrop": ["w/Top"])");
  // Pocket is the middle part of the surface "Person/Pocket/Spot" on which tests place the pig.
  add("CustomizationPropGroup", "Companion", R"("hasNoneOption": true, "attachTransformName": "Pocket")");
  add("BodyHeightOption", "Big", body("big"));
  add("BodyHeightOption", "Baby", body("baby"));
  // Has the same rig as Big and differs from it by the flag alone.
  add("BodyHeightOption", "Lead", body("big") + R"(, "isKlwCharacter": true)");
  add("BodyShapeOption", "Slim", fitsAll + R"("w/BodyShape")");
  add("BodyShapeOption", "Pregnant", fitsAll + R"("w/BodyShape")");
  add("SkinPartOption", "Shirt", fitsAll + R"("w/Top")");
  // Without a variant for the baby rig, a baby can't wear it. The crown below fits both rigs, but
  // its empty list for the coat leaves it no look over that.
  add("SkinPartOption", "Coat", R"("group": "w/Top", "variants": [{"rig": "w/big-rig"}])");
  add("SkinPartOption", "Crown",
      fitsAll + R"("w/Hat", "rigVariantOverrides": [{"option": "w/Coat", "rigVariants": []}])");
  return files;
}

struct SmallTemplates : IPresentationMigrationUtils {
  Text GetFirstMudMachineVfxHolderTagId(Ref<SceneObject> propTemplate) const override {
    return propTemplate->GetName() + "-mud";
  }
  Text GetColorVariation(Ref<SceneObject>) const override { return nullptr; }
  // The limit itself is still open: 10 is not in the locked part, 12 is.
  bool IsInPartToLock(Ref<SceneObject>, const Text&, float localX) const override { return localX > 10; }
};

// Leaves out the id, so that Show can put the prop's in front and Who the map's.
std::string ShowLoad(const Shared<SavedProp>& prop) {
  const Vector3 at = prop->LocalPosition;
  std::string text = at.x == 0 && at.y == 0 ? "" : Format("({0},{1})", at.x, at.y);
  // Needs surfaces with at least one child: the last child's trailing space is what the closing
  // bracket replaces below.
  for (auto surface : SavedPropTree::GetOccupiedSurfaces(prop)) {
    text += surface->TagId == "top" ? "[" : "[" + *surface->TagId + "|";
    for (auto child : surface->Children) {
      // A character is shown by its id without its load, even if a record is attached. That load
      // is for Who to show, and characters holding each other can't cause endless recursion.
      text += (child->CharacterId ? "@" + *child->CharacterId : SmallWorld::Show(child->PersistentSavedProp)) + " ";
    }
    text.back() = ']';
  }
  return text;
}

}  // namespace SmallWorldContent

// The base class is set up before the members, so the files are in place when the initializer of
// Loader calls NewLoader.
SmallWorld::SmallWorld()
    : AssetStage(SmallWorldContent::MakeFiles()), Templates(MakeShared<SmallWorldContent::SmallTemplates>()) {
  const auto config = Loader->Load<ApplicationConfig>(AssetReference::To("w/config"));
  config->GetCatalogIndex()->GetPropCatalog()->Initialize();
  // The instance is global, so a later SmallWorld replaces it for the whole process.
  ApplicationConfig::SetInstance(config);
  Native::Phone::Get().GetActivity()->DefineConstant("getAppVersion", BuildConfig::Version);
  StartPlugins();
}

std::string SmallWorld::TakeReports() {
  constexpr std::string_view Cause = " ---> ";
  std::string lines;
  for (std::string error : TakeErrors()) {
    // Reports are read as "context ---> type: message ---> cause". This drops everything up to the
    // colon after the first arrow, and the next line cuts at the second arrow, if there is one.
    error.erase(0, error.find(": ", error.find(Cause)) + 2);
    lines += (lines.empty() ? "" : "\n") + error.substr(0, error.find(Cause));
  }
  return lines;
}

// Clears first, so a null text or version ends up absent and nothing remains from an earlier
// start.
void SmallWorld::Store(const Text& json, const Text& version) {
  Preferences preferences("game");
  preferences.Clear();
  if (json) preferences.Set(PersistentDataManager::LocalUserDataKey, json);
  if (version) preferences.Set(PersistentDataManager::AppVersionOfSavedGame, version);
}

Text SmallWorld::GetStored(const char* key) { return Preferences("game").GetString(key, nullptr); }

void SmallWorld::Start() {
  const auto configuration = MakeRemoteConfiguration();
  const auto preferences = MakeShared<Preferences>("game");
  const auto persistence = MakeShared<PersistenceManager<WorldUserEntity>>(
      configuration, preferences, NativePlatformContext::GetICloudPlugin(), nullptr, nullptr,
      MakeShared<AppTiming>(preferences), PersistenceType::Disk, nullptr, false);
  Persistent = MakeShared<PersistentDataManager>(persistence, preferences, Loader, Templates);
  Data = Persistent->GetDiskSavedUserData();
  // Has to be made anew after Data, or it would go on working with the record from before the
  // start.
  Saves = MakeShared<SaveGameManager>(Data);
}

void SmallWorld::StartFrom(const Text& version) {
  // Data is written out before Start replaces it, so its current state is what gets loaded.
  Store(ToJson(Data), version);
  Start();
}

// Characters have to be in Data already. Their customization is copied from there, while position
// and load are what the tree says; changes to the tree don't reach the stored customization.
Shared<SavedPropHolder> SmallWorld::Tree(std::string_view tree) const {
  const Shared<SavedPropHolder> root = SmallWorldContent::ReadTree(tree);
  for (auto holder : SavedPropTree::GetHolders(root)) {
    if (!holder->CharacterId) continue;
    const auto stored = Data->Characters[*holder->CharacterId]->CharacterCustomization;
    holder->CharacterSavedProp->CharacterCustomization = SmallWorldContent::AsWritten(stored);
  }
  return root;
}

void SmallWorld::PutMap(const std::string& mapId, std::string_view tree) const {
  // An empty record has no map collection yet, so the first map creates it.
  if (!Data->SavedGamePerMap) Data->SavedGamePerMap = OrderedMap<std::string, Shared<SavedGame>>();
  Data->SavedGamePerMap.Set(mapId, SmallWorldContent::MakeMap(tree));
}

// Replaces an earlier character with the same id. The recipe returned is the stored one, so
// callers can change it afterwards.
Shared<CharacterRecipe> SmallWorld::PutCharacter(const std::string& id, std::string_view state,
                                                 const Text& body) const {
  Data->Characters.Set(id, SmallWorldContent::MakeCharacter(state, body));
  const Shared<CharacterRecipe> recipe = Data->Characters[id]->CharacterCustomization->CharacterRecipe;
  recipe->CreatedByUser = true;
  return recipe;
}

std::string SmallWorld::Show(const Shared<SavedProp>& prop) {
  return prop->PropCatalogEntryId.ToString() + SmallWorldContent::ShowLoad(prop);
}

// Looks at the stored record alone, so a map that still is as authored gives "none".
std::string SmallWorld::Map(const Text& mapId) const {
  const Shared<SavedGame> game = Data->FindSavedGame(mapId);
  return game ? Show(game->Map->GetSavedProp()) : "none";
}

std::string SmallWorld::Who(const std::string& id) const {
  const Shared<SavedProp> character = Data->Characters.GetOrDefault(id);
  if (!character) return "none";
  const Text mapId = character->CharacterCustomization->CurrentMapID;
  return (mapId ? *mapId : "tray") + SmallWorldContent::ShowLoad(character);
}

std::string SmallWorld::ComingBack() const {
  std::string text;
  for (const auto holder : Data->PropsThatNeedRespawning) {
    text += (text.empty() ? "" : " ") + Show(holder->PersistentSavedProp);
  }
  return text;
}

std::string SmallWorld::Clothes(const std::string& id) const {
  std::string text;
  // An unequipped slot gives "Hat=", whereas a missing one gives nothing, so checks can tell the
  // two apart.
  for (const auto& [groupId, slot] : Data->Characters[id]->CharacterCustomization->CharacterRecipe->GroupIdToSlot) {
    text += (text.empty() ? "" : " ") + groupId + "=" + (slot->Equipped ? *slot->OptionDefinitionId : "");
  }
  return text;
}

}  // namespace Testing
