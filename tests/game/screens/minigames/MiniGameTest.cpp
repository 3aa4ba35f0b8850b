#include <filesystem>

#include "engine/device/Window.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/managers/saving/UserCreatedTexturesManager.h"
#include "game/screens/minigames/MiniGameState.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace MiniGameTest {

using namespace Testing;

struct Practice : Town {
  Ref<MiniGameState> GetActivity() const { return BaseState::Of(GetMachine()->GetLayerState(0)).As<MiniGameState>(); }

  /// Begins the activity from the home, where nobody needs to sit on its chair.
  template <class Data>
  Ref<MiniGameState> Treat(const std::string& id) {
    Enter(Home);
    const auto recipe = Current::UserData()->Characters[id]->CharacterCustomization->CharacterRecipe;
    GetLocation()->LoadMiniGame(MakeShared<Data>(recipe, id, true));
    Settle();
    Step(3);
    return GetActivity();
  }
};

TEST("a patient has the character's own face in close-up, without hat, height and paint") {
  Practice town;
  const struct {
    const char *Id, *Feature;
    bool IsBaby;
  } cases[] = {{"Kito", "Hair", false}, {"Amos", "Beard", false}, {"Bibi", "BabyHair", true}};
  for (const auto& [id, feature, isBaby] : cases) {
    CAPTURE(id);
    const Ref<MiniGameState> screen = town.Treat<FacePaintingMiniGameStateData>(id);
    CHECK(screen->IsBaby() == isBaby);
    const Ref<PropComponent> patient = screen->GetPatient();
    const auto& worn = patient->GetCharacterCustomizationComponent()->GetUnsavedCharacterRecipe()->GroupIdToSlot;
    const auto& own = Current::UserData()->Characters[id]->CharacterCustomization->CharacterRecipe->GroupIdToSlot;
    CHECK(worn[feature]->OptionDefinitionId == own[feature]->OptionDefinitionId);
    CHECK(worn[feature]->ColorVariationIndex == own[feature]->ColorVariationIndex);
    for (const char* left : {"Hat", "BodyHeight", "FacePaint"}) CHECK(!worn.ContainsKey(left));

    const Ref<Texture> head = PartOf<MeshRenderer>(patient, "Doll/Canvas/Head")->GetMaterial()->GetTexture("_MainTex");
    CHECK(head->GetWidth() == 7 * (isBaby ? 200 : 300));
    CHECK(head->GetPage()->GetWidth() < 1000);
  }

  const Ref<Asset> closeUp =
      PartOf<MeshRenderer>(town.GetActivity()->GetPatient(), "Doll/Canvas/Head")->GetMaterial()->GetTexture("_MainTex");
  town.PressBack();
  town.Settle();
  CHECK(!closeUp);  // they are large
  CHECK(town.GetLocation()->GetMapEntry()->GetId() == "Scene-BeautyStudio-Background");
}

TEST("the dentist sees the patient's mouth in a window of any shape, above the tray") {
  Practice town;
  for (const char* id : {"Amos", "Bibi"}) {
    const Ref<MiniGameState> screen = town.Treat<DentistMiniGameStateData>(id);
    const Ref<Camera> camera = screen->GetGameplaySession()->GetWorldCamera();
    const auto find = [&](const char* name) {
      return screen->GetTransform()->Find(name)->GetPosition() - camera->GetTransform()->GetPosition();
    };
    const Vector2 mouth = find("Mouth");
    CHECK(mouth.x == doctest::Approx(0));
    CHECK(mouth.y == doctest::Approx(-0.25));
    CHECK(find("Tray").y == doctest::Approx(-4.8));
    Window::SetSize(800, 600);
    Step(2);
    CHECK(find("Mouth").x == doctest::Approx(0));
    CHECK(camera->GetViewSize().y == doctest::Approx(9.6));

    PostedEvents posted;
    screen->CloseMiniGame();
    town.Settle();
    CHECK(posted.Take().find(id) != std::string::npos);
  }
}

TEST("an activity finds its patient again in a place that nobody owns; what is no activity is refused") {
  Practice town;
  const Text valley = "Scene-SnowValley-Background";
  town.Enter(valley);
  CHECK_THROWS_WITH_AS(town.GetLocation()->LoadMiniGame(MakeShared<GameplayStateData>()), "MiniGame data not supported",
                       NotSupportedError);
  const auto recipe = Current::UserData()->Characters["Amos"]->CharacterCustomization->CharacterRecipe;
  town.GetLocation()->LoadMiniGame(MakeShared<DentistMiniGameStateData>(recipe, "Amos", false));
  town.Settle();
  CHECK(Current::UserData()->SavedGamePerMap.ContainsKey(*valley));
}

TEST("whoever is killed while being painted keeps the earlier paint; a lost picture leaves the face bare") {
  Practice town;
  const auto paint = [&](float x) {
    town.Treat<FacePaintingMiniGameStateData>("Amos");
    const int finger = InputFeed::PressFinger(
        town.GetActivity()->GetGameplaySession()->GetWorldCamera()->WorldToScreenPoint(Vector2(x, -1.5f)));
    Step();
    Town::Lift(finger);
  };
  const auto findPicture = [] {
    const auto slot =
        Current::UserData()->Characters["Amos"]->CharacterCustomization->CharacterRecipe->GroupIdToSlot.GetOrDefault(
            "FacePaint");
    return slot ? slot->UserGeneratedSkinParts["FacePaint"]->Hash : Text();
  };
  paint(-2);
  town.PressBack();
  town.Settle();
  town.Leave();
  const Text first = findPicture();
  REQUIRE(first);

  paint(2);
  town.KillAndRestart();
  town.ShowFirstScreen();
  CHECK(findPicture() == first);

  REQUIRE(std::filesystem::remove(UserCreatedTexturesManager::GetBasePath() / *first));
  town.Enter(Town::Home);
  CHECK(town.GetLocation());
  paint(0);
  town.PressBack();
  town.Settle();
  CHECK(findPicture() != first);
}

}  // namespace MiniGameTest
