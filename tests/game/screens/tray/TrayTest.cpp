/*
 * Tries the character tray as a player would, with fingers that press, move and lift at points of
 * the world, and through changes to the saved characters while the tray is shown. OpenTray enters
 * the salon and opens the tray, and its helpers translate between slots, the characters in them
 * and the points to touch. Whatever starts a movement is followed by Settle or Wait, since the
 * checks read positions and would otherwise catch characters on their way. How long a finger rests
 * before it moves decides between lifting a character and scrolling the tray.
 */
#include "engine/json/Json.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/presentation/InputManager.h"
#include "tests/support/Town.h"

namespace TrayTest {

using namespace Testing;

/// The salon with its tray open.
struct OpenTray : Town {
  explicit OpenTray(bool hasBeenToCreator = true) {
    // Has to come before the tray opens: without it the tray shows no characters, as the "before"
    // case below checks.
    if (hasBeenToCreator) (*this)->GetFtueManager()->FinishCharacterCreatorTutorial();
    Enter(Salon);
    Open();
  }

  // Works in whichever location the town is in, so a test can go elsewhere and open the tray
  // again.
  void Open() {
    GetLocation()->OpenCharacterTray();
    Settle();
    Wait(0.4);
  }
  // Asks both the screen in front and the session, which have to agree.
  bool IsOpen() const { return GetFrontName() == "CharacterTrayState" && GetSession()->IsCharacterTrayActive(); }
  Ref<CharacterTrayComponent> GetTray() const {
    return GetSession()->GetMap()->GetCharacterTray()->GetCharacterTrayComponent();
  }
  Ref<CharacterTraySurface> GetSeats() const { return GetTray()->GetCharacterSurface(); }
  /// By where they stand. None for an empty slot.
  Ref<PropComponent> In(int slot) const {
    for (Ref<PropComponent> character : GetSeats()->GetChildren()) {
      // Whoever is held by a finger or still sliding is further than 0.02 from the slot and counts
      // as absent, so call this once things have come to rest.
      if (distance(character->GetTransform()->GetPosition(), GetSeats()->GetSlotWorldPosition(slot)) < 0.02f)
        return character;
    }
    return nullptr;
  }
  // Slot positions are where the characters' feet are; a finger aims 0.6 higher to hit the body.
  Vector2 Chest(int slot) const { return Vector2(GetSeats()->GetSlotWorldPosition(slot)) + Vector2(0, 0.6f); }
  // The wait after the move gives the tray time to react, such as the neighbours sliding aside.
  void Move(int finger, Vector2 worldPoint, double seconds = 0.4) const {
    InputFeed::MoveFinger(finger, GetCamera()->WorldToScreenPoint(worldPoint));
    Wait(seconds);
  }
  /// As the creator would: a copy of the first, made so many seconds into the game.
  void Create(const Text& id, int seconds) const {
    // Going through JSON gives a separate object, so the changes below don't reach the saved Mei.
    const auto saved = FromJson<Shared<SavedProp>>(ToJson(Current::UserData()->Characters["Mei"]));
    saved->CharacterCustomization->CharacterRecipe->CreatedByUser = true;
    // The time decides the place in the tray, where later ones come first.
    saved->CharacterCustomization->CharacterRecipe->CreatedAt = TimeSpan::FromSeconds(seconds);
    (*this)->GetSaveGameManager()->CreateOrEditCharacter(id, saved, GetLocation()->GetAssetLoader());
  }
};

TEST("the others make room for a character that is held over the tray, and it keeps the place that it was shown") {
  OpenTray town;
  const Ref<PropComponent> first = town.In(0), second = town.In(1), third = town.In(2);
  const Vector2 room(town.GetCameraX(), 0);

  const int finger = town.Press(town.Chest(0));
  // Resting here makes the finger lift the character; moving at once would scroll the tray.
  Wait(0.2);
  town.Move(finger, room);
  // The gap closes as soon as the first character is out, so the second moves up to slot 0.
  CHECK(town.In(0) == second);
  // Longer than the ten seconds after which an untouched tray shuts; the finger that is down keeps
  // it open.
  Wait(11);
  CHECK(town.IsOpen());

  town.Move(finger, town.Chest(0) + Vector2(1.4f, 0));
  CHECK(town.In(0) == second);
  // Held 1.4 to the right of slot 0, the character opens a gap at slot 1: the second stays in 0,
  // the third goes back to 2, and lifting the finger fills the gap.
  CHECK(!town.In(1));
  CHECK(town.In(2) == third);

  town.Lift(finger);
  CHECK(town.In(1) == first);
  CHECK(town.GetSeats()->GetCharacterSlotIndex(first) == 1);
}

TEST("a finger that moves along the tray scrolls it as far as its last character, and lifts nobody") {
  OpenTray town;
  const int count = town.GetSeats()->GetChildren().Count();
  const int finger = town.Press(town.Chest(2));
  town.Move(finger, town.Chest(2) - Vector2(3, 0));
  CHECK(town.GetSession()->GetActiveDrags().IsEmpty());
  // The chest began at -4.53 + 11.2 = 6.67 from the camera and went along with the finger by -3,
  // so it is now at 3.67.
  CHECK(town.Chest(2).x == doctest::Approx(town.GetCameraX() - 4.53 + 4 * 2.8 - 3).epsilon(0.02));
  town.Lift(finger);

  town.GetSeats()->GetDragComponent()->ScrollToRight();
  // At the far end the last character stands 4.53 to the right of the camera.
  CHECK(town.Chest(count - 1).x == doctest::Approx(town.GetCameraX() + 4.53).epsilon(0.01));
}

TEST("whoever a hasty finger takes out of the tray hangs where it took hold, though the tray had begun to scroll") {
  OpenTray town;
  for (int i = 0; i < 12; ++i) town.Create(Text("New" + std::to_string(i)), i);
  // Looked up after the new ones were made, because they take the first slots and push the others
  // back.
  const Ref<PropComponent> character = town.In(2);
  const Vector2 room(town.GetCameraX(), 1);
  const int finger = town.Press(town.Chest(2));
  // Only 0.08 seconds pass between the move along the tray and the one up into the room, so the
  // scroll has begun when the character is taken out.
  town.Move(finger, town.Chest(2) - Vector2(2, 0), 0.08);
  town.Move(finger, room, 0.6);
  // The finger took hold 0.6 above the feet and must still be there: with the finger at height 1,
  // the character stands at 0.4. The distance scrolled must not show up as an offset.
  CHECK(distance(Vector2(character->GetTransform()->GetPosition()), room - Vector2(0, 0.6f)) < 0.1f);
}

TEST("new characters come first in the tray, and a deleted one leaves it") {
  OpenTray town;
  const Ref<PropComponent> lead = town.In(0);
  town.Create("Older", 10);
  town.Create("Newer", 20);
  // By their times the order is Newer (20), Older (10) and then the former first one, now in slot
  // 2.
  CHECK(town.In(2) == lead);
  CHECK(town.In(0)->GetId() == "Newer");

  town->GetSaveGameManager()->DeleteCharacter("Newer", town.GetLocation()->GetAssetLoader());
  // The deletion is followed by a sort, which closes the gap: Older moves to slot 0 and the former
  // first one to 1.
  town.GetSeats()->SortCharacters();
  CHECK(town.In(0)->GetId() == "Older");
  CHECK(town.In(1) == lead);
}

TEST("nobody and nothing in the arms of somebody elsewhere is lost when the one grows, or the other is deleted") {
  OpenTray town;
  // Looks the object up anew each time, as characters may be replaced when they are edited or the
  // location changes. Answers none if there is no such object.
  const auto find = [](const std::string& id) {
    const Ref<SceneObject> object = Scene::Find(id);
    return object ? object->GetComponent<PropComponent>() : nullptr;
  };
  const auto hold = [&](const char* holder, const char* hand, Ref<PropComponent> prop) {
    find(holder)->GetTransform()->Find(hand)->RequireComponent<PropParent>()->ForceAddChildWithoutFalling(prop);
  };
  for (const char* id : {"Ann", "Tim", "Eva"}) town.Create(id, 10);
  // Builds a chain in the salon: Ann stands on the ground with Tim and Eva in her hands, and Tim
  // holds a hamster.
  town.GetSession()->GetGroundSurface()->ForceAddChild(find("Character - Ann"), {9, -4, 0}, false);
  hold("Character - Ann", "LeftHand/LeftGrip", find("Character - Tim"));
  hold("Character - Ann", "RightHand/RightGrip", find("Character - Eva"));
  hold("Character - Tim", "LeftHand/LeftGrip",
       town.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("Hamster")));
  town.PressBack();
  town.Settle();
  // Leaving the salon and opening the tray at home puts the whole chain elsewhere, so the changes
  // below concern characters who aren't in the current room.
  town.Leave();
  town.Enter(Town::Home);
  town.Open();

  const Shared<SaveGameManager> saves = town->GetSaveGameManager();
  const auto changed = FromJson<Shared<SavedProp>>(ToJson(Current::UserData()->Characters["Tim"]));
  // As a baby Tim can't stay as he was: he has to come to the tray, and his hamster to the ground
  // of the current room.
  changed->CharacterCustomization->CharacterRecipe->Equip(CharacterRecipe::GetOptionDefinition("Baby"), 0);
  saves->CreateOrEditCharacter("Tim", changed, town.GetLocation()->GetAssetLoader());
  town.Settle();
  REQUIRE(find("Hamster"));
  CHECK(find("Hamster")->GetParentSurface() == town.GetSession()->GetGroundSurface());
  CHECK(find("Character - Tim")->GetParentSurface() == town.GetSeats());

  saves->DeleteCharacter("Ann", town.GetLocation()->GetAssetLoader());
  CHECK(find("Character - Eva")->GetParentSurface() == town.GetSeats());
  // Eva sits in the tray now, so her saved data must no longer name a map; otherwise she would
  // belong to two places.
  CHECK(!Current::UserData()->Characters["Eva"]->CharacterCustomization->CurrentMapID);
}

TEST("a toy's sparks go along with the tray, and stay behind again when its holder has left") {
  OpenTray town;
  const Ref<PropComponent> holder = town.In(0);
  const Ref<PropComponent> wand = town.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("MagicWand"));
  const auto stars = wand->GetTransform()->Find("Picture/Stars")->RequireComponent<ParticleSystem>();
  const auto trail = wand->GetComponentInChildren<TrailRenderer>();
  town.GetSession()->GetGroundSurface()->ForceAddChild(holder, {9, -4, 0}, false);
  holder->GetTransform()
      ->Find("RightHand/RightGrip")
      ->RequireComponent<PropParent>()
      ->ForceAddChildWithoutFalling(wand);

  holder->GetCharacterPropComponent()->MoveToTray();
  // In the tray the stars have to move with it instead of staying in the world, and the trail is
  // off, as it would draw the scrolling.
  CHECK((!stars->GetStaysInWorld() && !trail->IsEnabled()));
  // Going back to the ground has to undo both, or the wand would stay without its trail.
  town.GetSession()->GetGroundSurface()->ForceAddChild(holder, {9, -4, 0}, false);
  CHECK((stars->GetStaysInWorld() && trail->IsEnabled()));
}

TEST("the tray shuts ten seconds after the last finger, but not before the player has been to the creator") {
  SUBCASE("afterwards") {
    OpenTray town;
    const int finger = town.Press(town.Chest(0) + Vector2(1.4f, 0));
    // The finger alone outlasts the ten seconds, which start only when it is lifted: after 9.8 the
    // tray is still open, after 10.8 it is shut.
    Wait(11);
    town.Lift(finger);
    Wait(9.8);
    CHECK(town.IsOpen());
    Wait(1);
    CHECK(town.GetFrontName() == "GameplayState");
    // Closing also has to bring the camera back to its height and give the room its touches again.
    CHECK(town.GetCamera()->GetTransform()->GetPosition().y == 0);
    CHECK(town.GetSession()->GetTouchManager()->IsEnabled());
  }
  SUBCASE("before") {
    OpenTray town(/*hasBeenToCreator=*/false);
    Wait(11);
    CHECK(town.IsOpen());
    // The characters are hidden and the add button stands in the middle of the picture instead,
    // with no button for changing a character.
    CHECK(!town.GetSeats()->GetOwner()->IsActiveInHierarchy());
    CHECK(town.GetTray()->GetAddButtonProp()->GetTransform()->GetPosition().x == doctest::Approx(town.GetCameraX()));
    CHECK(!Scene::Find("ChangeCharacter"));
  }
}

TEST("the player may leave the location at any moment of the tray's coming and going") {
  OpenTray town;
  // The tray is still open from the constructor, so this first departure covers leaving with it
  // fully open.
  town.Leave();
  Wait(1);
  // Three moments for each direction make six visits, some in the middle of the movement and some
  // near or after its end.
  for (const int frames : {14, 24, 45}) {
    for (const bool isClosing : {false, true}) {
      CAPTURE(frames);
      CAPTURE(isClosing);
      town.Enter(Town::Salon);
      if (isClosing) {
        town.Open();
        town.GetLocation()->CloseCharacterTray();
      } else {
        town.GetLocation()->OpenCharacterTray();
      }
      Step(frames);
      // While input is switched off the player couldn't leave either, so the town settles first.
      if (!PresentationSystem::Instance()->GetInputManager()->GetInputEnabled()) town.Settle();
      town.Leave();
      Wait(1);
      CHECK(town.GetFrontName() == "WorldMapState");
      // A departure midway must not leave touches switched off for the next visit.
      CHECK(town.GetSession()->GetTouchManager()->IsEnabled());
    }
  }
}

TEST("an open tray closes before its place when all screens go back to the map") {
  OpenTray town;
  // Asks for the map directly, with both the tray and the salon beneath it still to be closed.
  PresentationSystem::Instance()->ToDefaultState();
  Wait(3);
  CHECK(town.GetFrontName() == "WorldMapState");
}

TEST("a pet that rests on the tray is smaller, and nothing falls before it") {
  OpenTray town;
  const auto entry = CatalogIndex::Instance()->GetPropCatalog()->GetEntry("Cat");
  const Ref<PropComponent> cat = town.GetSession()->GetPropLifeTimeUtils()->Spawn(entry);
  // Only the picture is scaled; the cat's own transform isn't what the checks look at.
  const Ref<Transform> picture = cat->GetVfxRootGameObject()->GetTransform();
  const Ref<Collider> back = cat->GetTransform()->Find("Back")->GetComponent<Collider>();

  cat->SetParentSurface(town.GetSeats());
  CHECK(picture->GetLocalScale() == Vector3(0.8f));
  // With its back switched off as a collider, nothing that falls can land on the cat while it is
  // in the tray.
  CHECK(!back->IsEnabled());
  // Falling from the tray restores both the full size and the back.
  cat->GetGravityComponent()->FallToSurfaceFromPoint(false);
  CHECK(picture->GetLocalScale() == Vector3(1));
  CHECK(back->IsEnabled());
}

}  // namespace TrayTest
