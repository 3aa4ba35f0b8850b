#pragma once

#include "game/data/props/PropSpawnSource.h"
#include "game/devmenu/framework/DeveloperMenuPage.h"

// For testers: exports, the fish tank, every place, and who is where.
namespace Corvane::World {

using namespace DeveloperMenu;

class FishManager;
class PropCatalogEntry;
struct SavedProp;

class QaPage : public DeveloperMenuPage {
 public:
  QaPage() : DeveloperMenuPage("QA Tools") {}

  /// "qa_props_1_3_0" of "qa_props".
  static std::string NewFileName(const std::string& prefix);

 protected:
  void Build() override;

 private:
  static void ExportBuilderItemsToLogs();
  static void ExportPropIDsToFile();
  static void ExportUserStateToFile();

  /// None unless the tank's place is in front.
  static Ref<FishManager> FindTank1FishManager();
  static void Spawn20FishInTank1(PropSpawnSource spawnSource);
};

/// Leads into every location, be it locked or not.
class ScenesPage : public DeveloperMenuPage {
 public:
  ScenesPage() : DeveloperMenuPage("Scenes") {}

  void Open() override;

  /// "SnowValley" of "Scene-SnowValley-Background".
  static std::string GetDisplayName(std::string id);

 protected:
  void Build() override;

 private:
  static void QueueGameplayState(Ref<PropCatalogEntry> map);
};

/// Tells on which map every character is.
class CharactersPage : public DeveloperMenuPage {
 public:
  CharactersPage() : DeveloperMenuPage("Characters") {}

  /// Absent for one that is on none.
  static Text FindCharacterMapId(const std::string& characterId);

 protected:
  void Build() override;
};

/// Lets the character that was touched last act and feel.
class ActionsPage : public DeveloperMenuFreshPage {
 public:
  ActionsPage() : DeveloperMenuFreshPage("Actions & Emojis") {}

 protected:
  void Build() override;
};

}  // namespace Corvane::World
