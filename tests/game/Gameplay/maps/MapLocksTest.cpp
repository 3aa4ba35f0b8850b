/*
 * Checks which part of a map is closed to the player, given the lock configuration, the number of
 * videos watched and whether renting goes by sections. A small valley is spawned into a real
 * session, and its saved data and configuration are rewritten before the map is asked. The answers
 * follow each new setting on the same map, so one valley can serve a whole table of cases.
 */
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/screens/gameplay/GameplaySessionFactory.h"
#include "tests/support/Templates.h"
#include "tests/support/Town.h"

namespace MapLocksTest {

using namespace Testing;

/// Locked from the right, with boundaries at 10 and 20, and at 15 where there are no sections.
struct LockedValley {
  // Declared first because members are built in this order, and Session takes its asset loader
  // from the game.
  TestGame Game;
  Shared<GameplaySession> Session = GameplaySessionFactory::New(Game.GetFront()->GetAssetLoader(), nullptr);
  Ref<MapComponent> Map;

  LockedValley() {
    const Ref<Template> valley = MakeTemplate(R"({ "from": "kinds/place", "name": "Valley", "width": 30,
      "entry": { "id": "Valley", "unlockingIapPack": "catalogs/packs/cosy-home" },
      "components": [{ "is": "MapComponent", "lockedThresholdLocator": "#Middle",
                       "adSectionRentLockedThresholdLocators": ["#First", "#Second"] }],
      "children": [{ "add": true, "name": "First", "at": [10, 0] }, { "add": true, "name": "Middle", "at": [15, 0] },
                   { "add": true, "name": "Second", "at": [20, 0] }] })");
    Map = Session->GetPropLifeTimeUtils()->Spawn(valley->GetRoot())->GetMapComponent();
    Map->SetGameplaySession(Session);
    // The session's own flag is what makes the lock configuration count; the tests below set the
    // configuration against it or take the flag away.
    Session->SetIsMapLocked(true);
  }

  void Set(LockConfig config, bool bySections, int videos) {
    const Shared<DiskSavedUserData> saved = Current::UserData();
    saved->SceneLockConfigs.Set("cosy_home", config);
    Current::Section(&ConfigQ::_adSceneRentingConfiguration)->_multipleRewardedVideosPerSceneEnabled = bySections;
    // Cleared before the early return, so that no videos means no entry at all and nothing is left
    // over from the row before.
    saved->_adRentedScenes.Clear();
    if (videos == 0) return;

    saved->_adRentedScenes.Set("Valley", MakeShared<RentedSceneData>(RentedSceneData{.RentedSections = videos}));
  }
};

TEST("videos open a locked map section by section, or all at once") {
  struct Row {
    LockConfig Config;
    bool BySections;
    int Videos;
    LockedPart Part;
    float Threshold;
    int BoundariesAhead;
    bool IsFullyRented;
  };
  constexpr LockConfig Full = LockConfig::Full, Partial = LockConfig::Partial;
  // By sections, a Full lock starts as All, the first video opens the part left of 10, the second
  // moves the boundary to 20, and the third rents the rest. A Partial lock starts with the left
  // part open, so it is one video ahead throughout. Without sections the boundary stays at 15 and
  // one video rents everything.
  const Row rows[] = {
      {Full, true, 0, LockedPart::All, 10, 2, false},       {Full, true, 1, LockedPart::Right, 10, 1, false},
      {Full, true, 2, LockedPart::Right, 20, 0, false},     {Full, true, 3, LockedPart::Right, 20, 0, true},
      {Partial, true, 0, LockedPart::Right, 10, 1, false},  {Partial, true, 1, LockedPart::Right, 20, 0, false},
      {Partial, true, 2, LockedPart::Right, 20, 0, true},   {Full, false, 1, LockedPart::All, 15, 0, true},
      {Partial, false, 0, LockedPart::Right, 15, 0, false},
  };
  LockedValley valley;
  for (const Row& row : rows) {
    CAPTURE(&row - rows);
    valley.Set(row.Config, row.BySections, row.Videos);
    CHECK(*valley.Map->GetLockedPart() == row.Part);
    CHECK(valley.Map->GetLockedPartXThreshold() == row.Threshold);
    CHECK(valley.Map->GetNextAdSectionRentLockedThresholdLocators().Count() == row.BoundariesAhead);
    CHECK(valley.Map->IsFullyRented() == row.IsFullyRented);
    // The boundary itself belongs to the locked part, and just left of it is locked only under
    // All. This holds for fully rented rows too: IsPositionXInLockedPart doesn't take the rent
    // into account, so a caller has to ask IsFullyRented as well.
    CHECK(valley.Map->IsPositionXInLockedPart(row.Threshold));
    CHECK(valley.Map->IsPositionXInLockedPart(row.Threshold - 0.01f) == (row.Part == LockedPart::All));
  }
}

TEST("nothing is locked for a designer, or in an open map") {
  LockedValley valley;
  valley.Set(LockConfig::Full, false, 0);
  // Shows that the place is locked to begin with; otherwise both cases would pass without doing
  // anything. doctest runs the test anew for each case, with a new valley.
  REQUIRE(valley.Map->IsPositionXInLockedPart(25));

  SUBCASE("designer") { LevelEditorHelper::SetIsActive(true); }
  SUBCASE("open") { valley.Session->SetIsMapLocked(false); }
  CHECK(!valley.Map->IsPositionXInLockedPart(25));
}

TEST("a map that is locked although it should be free is reported, and nothing of it is locked") {
  LockedValley valley;
  // Free contradicts the locked flag that the constructor set on the session. The map then goes by
  // the configuration and reports the mismatch.
  valley.Set(LockConfig::Free, false, 0);
  CHECK(!valley.Map->IsPositionXInLockedPart(25));
  Step();
  ExpectError("Map is locked but config specifies this should be FREE on cosy_home");
}

}  // namespace MapLocksTest
