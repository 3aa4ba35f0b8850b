/*
 * Tests two developer tools against a Town: the search for the map a character is on, and the
 * start of a heat-map screenshot.
 */
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/data/saved/SavedProp.h"
#include "game/devmenu/HeatmapScreenshotTaker.h"
#include "game/devmenu/pages/QaPages.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Town.h"

namespace Testing::DeveloperPages {

// The holder must already be saved with at least one prop parent, because the new child is hung
// under the first.
void PutIntoHands(const char* holder, const char* held) {
  const auto child = MakeShared<SavedPropHolder>();
  child->CharacterId = held;
  Current::UserData()->Characters[holder]->PropParents.First()->Children.Add(child);
}

TEST("The search for a character ends when two hold each other") {
  Town town;
  town.Enter(Town::Home);
  town.Leave();
  // The two entries form a ring, so a search that kept following holders would hang here instead
  // of failing a check.
  PutIntoHands("Amos", "Samira");
  PutIntoHands("Samira", "Amos");
  CHECK(CharactersPage::FindCharacterMapId("Samira") == Town::Home);
  CHECK(!CharactersPage::FindCharacterMapId("Nobody"));
}

TEST("No heat map is begun outside a location, or of one without an area") {
  Town town;
  CHECK_THROWS_WITH(HeatmapScreenshotTaker::CreateHeatmapScreenshot(), "Gameplay state not found");
  town.Enter(Town::Home);
  const auto area =
      FieldOf<Ref<BoxCollider>>(*town.GetSession()->GetMap()->GetCameraDragComponent(), "_baseCameraMovementArea");
  for (const Vector2& size : {Vector2(0, 10), Vector2(10, 0)}) {
    area->SetSize(size);
    CHECK_THROWS_WITH(HeatmapScreenshotTaker::CreateHeatmapScreenshot(),
                      "The location has no area to take a picture of");
    // One side is zero at a time, and the refusal must leave no camera behind in the scene.
    CHECK(!Scene::Find("HeatmapCamera"));
  }
}

}  // namespace Testing::DeveloperPages
