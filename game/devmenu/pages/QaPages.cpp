/*
 * Gives testers exports, fish for a tank, a button for each scene, a list of where characters are,
 * and buttons for character emojis and actions. The pages read the catalogs through CatalogIndex
 * and the player's data through Current::UserData(), and send text to the log or to
 * SaveForSupport. Finding a character means walking the saved props of each map, and
 * CharacterSearch does that for CharactersPage. The fish and the actions need a running gameplay
 * state: without it the fish buttons do nothing, and the actions page shows a hint instead of
 * buttons.
 */
#include "game/devmenu/pages/QaPages.h"

#include <map>
#include <set>

#include "engine/core/Clock.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPropGroup.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/devmenu/DeveloperMenuInitializer.h"
#include "game/devmenu/SupportFile.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/pages/ShopPages.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/places/harbour/FishManager.h"
#include "game/platform/plugins/AppPlugin.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {
namespace {

// Compared with root entries in ScenesPage::Build to leave this one out of the scene buttons.
constexpr const char* WorldMapId = "WorldMap";
// The tag id by which FindTank1FishManager looks up the tank; when no tag has it, the fish buttons
// have no effect.
constexpr const char* Tank1FishManagerId = "ffcc81f78285b489eafc95bb1f329e64";

// The search goes on from the place of the last removal, as the rest of the text has moved up to
// it: "a--b" without "-" becomes "a-b", then "ab". The part must not be empty, since an empty one
// would be found at the same place forever.
void RemoveAll(std::string& text, std::string_view part) {
  for (size_t at = text.find(part); at != text.npos; at = text.find(part, at)) text.erase(at, part.size());
}

/// Looks for a character below a prop, also in the arms of other characters.
class CharacterSearch {
 public:
  // Use a new object for each question, because the characters it has visited are remembered and
  // not searched again.
  explicit CharacterSearch(const std::string& characterId) : _wanted(characterId) {}

  // Goes from the prop to its surfaces and from these to the holders on them, and stops at the
  // first hit. Null props, surfaces and holders count as empty, so incomplete saved data doesn't
  // end the search with an error.
  bool IsBelow(const Shared<SavedProp>& prop) {
    if (!prop || !prop->PropParents) return false;
    for (const auto surface : prop->PropParents) {
      if (!surface || !surface->Children) continue;
      for (const auto holder : surface->Children) {
        if (holder && IsIn(*holder)) return true;
      }
    }
    return false;
  }

 private:
  bool IsIn(const SavedPropHolder& holder) {
    // A holder without a character id holds a plain prop, and the search simply goes on below
    // that.
    if (holder.CharacterId.IsNullOrEmpty()) return IsBelow(holder.GetSavedProp());
    if (holder.CharacterId == _wanted) return true;
    // Two damaged ones may hold each other.
    return _visited.insert(*holder.CharacterId).second &&
           IsBelow(Current::UserData()->Characters.GetOrDefault(*holder.CharacterId));
  }

  Text _wanted;
  // Ends the recursion. If A holds B and B holds A while C is wanted, A and B are entered once; on
  // the second meeting with A the insertion fails and the answer is false.
  std::set<std::string> _visited;
};

}  // namespace

// Exports and fish

void QaPage::Build() {
  AddPage(MakeShared<IapValidationPage>());
  AddButton("Export Builder Items To Logs", &QaPage::ExportBuilderItemsToLogs);
  AddButton("Export Prop IDs To File", &QaPage::ExportPropIDsToFile);
  AddButton("Export User State To File", &QaPage::ExportUserStateToFile);
  // This button and the next differ only in the spawn source that is passed on to the tank.
  AddButton("Spawn 20 Fish in Tank1 as Player", [] { Spawn20FishInTank1(PropSpawnSource::PropSpawner); });
  AddButton("Spawn 20 Fish in Tank1 as Level Editor", [] { Spawn20FishInTank1(PropSpawnSource::None); });
  // The tank is looked up when the button is pressed, so the page may be built before the location
  // is entered.
  AddButton("Despawn All Fish in Tank1", [] {
    if (const Ref<FishManager> tank = FindTank1FishManager()) tank->DespawnAllFish();
  });
  AddToggle("Display current l10n", DeveloperMenuInitializer::Instance()->GetL10NVisible(),
            [](bool isOn) { DeveloperMenuInitializer::Instance()->EnableL10NText(isOn); });
}

std::string QaPage::NewFileName(const std::string& prefix) {
  std::string version = AppPlugin::GetAppVersion().ToString();
  // With the dots replaced, the extension that the callers add is the only part of the
  // version-stamped name after a dot.
  std::ranges::replace(version, '.', '_');
  return prefix + "_" + version;
}

void QaPage::ExportBuilderItemsToLogs() {
  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  const auto groups = CatalogIndex::Instance()->GetBuilder().GetPropGroupCatalog()->GetEntries();
  std::string ids;
  int count = 0;
  for (const auto entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    if (!inventory->GetItemStatus(entry).IsAvailable) continue;
    for (const auto group : groups) {
      if (!group) {
        // The log is written after the loops, so when this is thrown no part of the list is
        // logged.
        throw NullReferenceError(
            "A null group definition reference has been encountered in the builder prop group catalog.");
      }
      // Adds one line for each matching group, so a prop that fits two groups stands in the list
      // twice and counts as two.
      if (!group->PropMatchesRequiredLabels(entry)) continue;
      ids += entry->GetId().ToString() + "\n";
      ++count;
    }
  }
  Log::Info("AvailableValidBuilderProps - " + std::to_string(count) + ": \n" + ids);
}

void QaPage::ExportPropIDsToFile() {
  std::string ids;
  for (const Text& id : CatalogIndex::Instance()->GetPropCatalog()->GetAllEntryIds()) {
    // The line break goes before an id and not after it, which leaves none at the end of the file.
    if (!ids.empty()) ids += "\n";
    ids += id.OrEmpty();
  }
  SaveForSupport({{NewFileName("qa_props") + ".txt", ids}});
}

void QaPage::ExportUserStateToFile() {
  // The export uses the text that Save() returns, so it shows the state at the moment of the
  // press.
  const Text saved = ManagerSystem::Instance()->GetPersistentDataManager()->Save();
  SaveForSupport({{NewFileName("qa_userstate") + ".json", std::string(saved.OrEmpty())}});
}

Ref<FishManager> QaPage::FindTank1FishManager() {
  // Asks for the highest active layer, not the base screen, so a state of another type above the
  // location makes the result null.
  const auto location =
      BaseState::Of(BaseState::GetSceneStateMachineManager()->GetHighestActiveLayerState()).As<GameplayState>();
  List<Ref<PropTag>> tags;
  if (!location ||
      !location->GetGameplaySession()->GetGlobalPropTagCollection()->TryGetPropTagsById(Tank1FishManagerId, tags)) {
    return nullptr;
  }
  // The first tag counts if there are several, and one that isn't a FishManager gives null, which
  // callers must expect.
  return tags.First().As<FishManager>();
}

void QaPage::Spawn20FishInTank1(PropSpawnSource spawnSource) {
  constexpr int fishCount = 20;
  const Ref<FishManager> tank = FindTank1FishManager();
  if (!tank) return;

  List<Ref<PropCatalogEntry>> kinds;
  for (const auto entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    // Kinds are picked by a part of their id, so a new fish joins in when its id contains
    // "Tank1Fish".
    if (entry->GetId()->find("Tank1Fish") != std::string::npos) kinds.Add(entry);
  }
  const auto colors = CatalogIndex::Instance()->GetFishColorVariationSet()->GetVariations();
  for (int i = 0; i < fishCount; ++i) {
    // Kind and colour are drawn anew for each fish, so the twenty may repeat both.
    tank->Spawn(CollectionExtensions::RandomElement(kinds), CollectionExtensions::RandomElement(colors)->GetGuid(),
                spawnSource);
  }
}

// Places

void ScenesPage::Open() {
  // The page opens first; then both dialog layers are sent to their default states.
  DeveloperMenuPage::Open();
  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  machine->QueueStateChange(SceneSM::Dialog2::DefaultState);
  machine->QueueStateChange(SceneSM::Dialog::DefaultState);
}

std::string ScenesPage::GetDisplayName(std::string id) {
  // "Scene-" has to go before "-". For "Scene-SpaceStation-Background" the steps give
  // "SpaceStation-Background", "SpaceStationBackground" and "SpaceStation"; with the dash first,
  // the word "Scene" would stay.
  for (const char* part : {"Scene-", "-", "Background"}) RemoveAll(id, part);
  return id;
}

void ScenesPage::Build() {
  AddHeader("Scenes");
  // Sorts the buttons by the shown name, and as a multimap keeps two maps whose ids shorten to the
  // same name.
  std::multimap<std::string, Ref<PropCatalogEntry>> mapsByName;
  for (const auto entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    // The world map has a screen of its own.
    if (entry->IsRoot() && entry->GetId() != WorldMapId) mapsByName.emplace(GetDisplayName(*entry->GetId()), entry);
  }
  for (const auto& [name, map] : mapsByName) {
    // The map is copied into the callback, because the container ends with this method while the
    // button lives on.
    AddButton("Start " + name + " Scene", [map = map] { QueueGameplayState(map); });
  }
}

void ScenesPage::QueueGameplayState(Ref<PropCatalogEntry> map) {
  // The chosen map travels in the state data; the change is queued before the menu closes.
  BaseState::GetBaseScreen()->QueueStateChange(SceneSM::Base::GameplayState, MakeShared<GameplayStateData>(map));
  DeveloperMenuComponent::Instance()->Close();
}

// Characters

void CharactersPage::Build() {
  // The measured time covers the search for all characters, each of which walks the maps from the
  // start. A difference of 0.25 seconds is shown as 250 ms.
  const double start = Clock::GetRealTime();
  for (const auto& [id, character] : Current::UserData()->Characters) AddLabel(id, FindCharacterMapId(id));
  const int milliseconds = static_cast<int>((Clock::GetRealTime() - start) * 1000);
  AddFooter("Timing: " + std::to_string(milliseconds) + " ms");
}

Text CharactersPage::FindCharacterMapId(const std::string& characterId) {
  for (const auto& [mapId, game] : Current::UserData()->SavedGamePerMap) {
    // Every map gets a fresh search with nothing visited. The first map in iteration order that
    // contains the character wins.
    if (game && game->Map && CharacterSearch(characterId).IsBelow(game->Map->GetSavedProp())) return mapId;
  }
  return nullptr;
}

void ActionsPage::Build() {
  const Ref<CharacterActionsAndEmojisController> panel = DebugCharacterActionControllerHelper::Instance();
  if (!panel) {
    AddLabel("Enter Gameplay State", "");
    return;
  }
  AddLabel("Emojis", "");
  for (const auto emoji : CatalogIndex::Instance()->GetCharacterEmojiCatalog()->GetEntries()) {
    // Panel and emoji are captured by value, so each button keeps its own emoji after the loop has
    // moved on.
    AddButton(emoji->GetId(), [panel, emoji] { panel->SetEmoji(emoji); });
  }
  AddLabel("Actions", "");
  for (const auto action : CatalogIndex::Instance()->GetCharacterActionCatalog()->GetEntries()) {
    AddButton(action->GetId(), [panel, action] { panel->StartAction(action); });
  }
}

}  // namespace Corvane::World
