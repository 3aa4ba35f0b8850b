/*
 * Works the builder over the child's own house with fed finger input, and checks what becomes of
 * props that are taken out, dragged back, tapped or deleted. House finishes the tutorial, enters,
 * opens the builder and keeps its state in Screen; its helpers turn props and panel cells into
 * screen points for Press, Move and LetGo. Props are counted by id with hidden ones included,
 * which tells a thing that is merely hidden from one that is gone. ComeBack restarts the game, so
 * what it finds again must have been saved. The last test does without a house and reads the
 * panel's data directly.
 */
#include "engine/device/Window.h"
#include "engine/graphics/Camera.h"
#include "engine/run/ScriptPlace.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/progression/FtueManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/BuilderState.h"
#include "game/screens/builder/DisplayableDataStorage.h"
#include "game/screens/builder/SelectedPropButtons.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace BuilderTest {

using namespace Testing;
using Prop = Ref<PropComponent>;

/// The builder over the child's own house, where everybody has moved in.
struct House : Town {
  static constexpr const char* OwnHouse = "Scene-OwnHouse-Background";

  House() {
    (*this)->GetFtueManager()->FinishBuilderTutorial();
    Enter(OwnHouse);
    Open();
  }

  void Open() {
    GetLocation()->OpenBuilder();
    Settle();
    // Renewed at each opening. If something else is in front the test ends here, since the tests
    // reach the builder through this reference.
    Screen = GetFront().As<BuilderState>();
    REQUIRE(Screen);
    Wait(0.3);
  }
  void Close() {
    PressBack();
    Settle();
  }
  /// Out of the house and of the game, and back.
  void ComeBack() {
    // Screen isn't renewed on the way back, so after this only the props may be looked at unless
    // Open is called again.
    Close();
    Leave();
    Restart();
    ShowFirstScreen();
    Enter(OwnHouse);
  }

  /// Also of those that are hidden.
  static List<Prop> FindAll(const Text& id) {
    List<Prop> props = Scene::FindComponents<PropComponent>(Inactive::Include);
    // A prop that is despawning counts as gone already, though its object may still be in the
    // scene.
    props.RemoveAll([&](const Prop& prop) { return prop->GetId() != id || prop->IsDespawning(); });
    return props;
  }
  static int Count(const Text& id) { return FindAll(id).Count(); }
  Prop Find(const Text& id) const {
    REQUIRE(Count(id) > 0);
    // With several of the same id this is simply the first one found.
    return FindAll(id)[0];
  }

  /// What the panel's list begins with.
  Ref<CatalogEntry> GetFirstOption() const {
    const auto category = Screen->GetDataStorage()->GetCategories()[0];
    return category->GetSubcategories()[0]->GetOptions()[0]->GetDefinition();
  }
  static Vector2 OnScreen(std::string_view path) {
    const Ref<SceneObject> object = Scene::Find(path);
    // Stops the test with the path in the message, since a missing object has no area to press.
    REQUIRE_MESSAGE(object, path);
    return ScriptPlace::GetArea(object).GetCenter();
  }
  Vector2 OnScreen(Prop prop, Vector2 fromAnchor = {0, 0.5f}) const {
    // The offset is in world units and is added before the projection, so it stays on the same
    // spot of the prop at any zoom.
    return GetCamera()->WorldToScreenPoint(Vector2(prop->GetTransform()->GetPosition()) + fromAnchor);
  }
  /// Where nobody sits.
  Vector2 GetArmOfSofa() const { return OnScreen(Find("Sofa"), {1.7f, 0.9f}); }
  Vector2 GetPlaceInPanel() const { return OnScreen("Content/" + *GetFirstOption()->GetId()); }
  static Vector2 GetPlaceInHouse() { return Window::GetSize() * Vector2(0.3f, 0.5f); }

  static int Press(Vector2 screenPoint) {
    const int finger = InputFeed::PressFinger(screenPoint);
    // The press gets a frame of its own, so that it is seen before the first move. The returned
    // finger is needed for Move and LetGo.
    Step();
    return finger;
  }
  /// On its way it passes the middle.
  static void Move(int finger, Vector2 screenPoint) {
    // Starts from where the finger is now, so it must still be down. Going from x 900 to 300, it
    // is at 600 for one frame and then rests at 300 for three.
    const Vector2 from = Input::FindTouch(finger)->Position;
    InputFeed::MoveFinger(finger, (from + screenPoint) / 2.0f);
    Step();
    InputFeed::MoveFinger(finger, screenPoint);
    Step(3);
  }
  static void LetGo(int finger) {
    InputFeed::LiftFinger(finger);
    Wait(1);
  }
  // These are the pictures that follow a finger over the panel, not props, so FindAll doesn't
  // count them.
  static int CountCopies() { return Scene::Find("Canvas/Carried")->GetTransform()->GetChildCount(); }

  /// Where Nuria sits.
  Prop PutOnSofa(const Text& id) const {
    const Prop prop = GetSession()->GetPropLifeTimeUtils()->Spawn(GetEntry(id));
    const Prop sofa = Find("Sofa");
    // Uses the surface that holds Nuria, so the prop belongs to the sofa as she does and shares
    // its fate.
    Find("Nuria")->GetParentSurface()->ForceAddChild(prop, sofa->GetTransform()->GetPosition(), false);
    return prop;
  }
  bool IsInTray(const Text& character) const { return Find(character)->IsPropInCharacterTrayRecursive(); }

  Ref<BuilderState> Screen;
};

TEST("one finger takes a thing out, back and out again, and it stays one thing") {
  House house;
  const Text id = house.GetFirstOption()->GetId();
  const int before = house.Count(id);

  const int finger = house.Press(house.GetPlaceInPanel());
  // Sixty pixels are enough to begin a drag but stay within the panel: a copy is carried, and no
  // prop exists yet.
  house.Move(finger, house.GetPlaceInPanel() - Vector2(60, 0));
  CHECK(house.CountCopies() == 1);
  CHECK(house.Count(id) == before);
  // The first way out spawns the prop; the way back only hides it, and the next way out shows the
  // same one. The count therefore stays at before + 1 through both rounds, where a new prop for
  // each crossing would make it before + 2.
  for (int time = 0; time < 2; ++time) {
    house.Move(finger, house.GetPlaceInHouse());
    CHECK(house.FindAll(id).Last()->GetOwner()->IsActive());
    house.Move(finger, house.GetPlaceInPanel());
    CHECK(!house.FindAll(id).Last()->GetOwner()->IsActive());
    CHECK(house.Count(id) == before + 1);
    CHECK(house.CountCopies() == 1);
  }

  SUBCASE("let go in the house it stays, also after a restart") {
    house.Move(finger, house.GetPlaceInHouse());
    house.LetGo(finger);
    CHECK(house.CountCopies() == 0);
    house.ComeBack();
    CHECK(house.Count(id) == before + 1);
  }
  SUBCASE("let go over the panel it is gone") {
    house.LetGo(finger);
    CHECK(house.CountCopies() == 0);
    CHECK(house.Count(id) == before);
  }
  SUBCASE("a pause over the panel removes it before the house is saved") {
    // The finger is still down and the prop hidden. It has to go now, as a hidden prop would
    // otherwise be saved with the house; lifting the finger afterwards must change nothing.
    house.Pause();
    house.LetGo(finger);
    CHECK(house.Count(id) == before);
  }
}

TEST("of what is on furniture that goes, people wait in the tray, pets come in again, and the only one stays") {
  House house;
  // Things the player can have just one of, so they must outlive the furniture they are on.
  const char* only[] = {"HeroShield", "FoldedPaintedTshirt"};
  for (const char* id : only) house.PutOnSofa(id);
  house.PutOnSofa("Cat");
  house.PutOnSofa("Apple");
  const Prop sofa = house.Find("Sofa");
  const float place = sofa->GetTransform()->GetPosition().x;

  // Both ways of removing the sofa have to lead to the same results below.
  SUBCASE("by the bin") {
    house.Screen->GetSelectedPropButtons()->Select(sofa);
    // The buttons beside the selected prop need a moment to appear before they can be tapped.
    Step(2);
    house.Tap("Context/Delete");
  }
  SUBCASE("over the panel") {
    const int finger = house.Press(house.GetArmOfSofa());
    house.Move(finger, house.GetPlaceInPanel());
    // The sofa goes with everything on it as one copy.
    CHECK(house.CountCopies() == 1);
    house.LetGo(finger);
  }
  Wait(1);
  CHECK(house.Count("Sofa") == 0);
  CHECK(house.IsInTray("Nuria"));
  CHECK(house.Count("Apple") == 1);  // that on the kitchen counter
  for (const char* id : only) {
    CHECK(house.Find(id)->GetOwner()->IsActiveInHierarchy());
    // They are put down near where the sofa stood, within 2 units to either side.
    CHECK(std::abs(house.Find(id)->GetTransform()->GetPosition().x - place) < 2);
  }

  house.ComeBack();
  CHECK(house.Count("Sofa") == 0);
  CHECK(house.Count("Nuria") == 1);
  // The cat is looked for only now, since a pet comes in again with the next visit. Exactly one of
  // each also rules out doubles from saving.
  CHECK(house.Count("Cat") == 1);
  for (const char* id : only) CHECK(house.Count(id) == 1);
}

TEST("over the panel only a finger that lifts throws away; else all is back where it was lifted") {
  House house;
  const Prop sofa = house.Find("Sofa");
  const Vector3 place = sofa->GetTransform()->GetPosition();
  const int finger = house.Press(house.GetArmOfSofa());
  house.Move(finger, house.GetPlaceInPanel());
  // All cases below start from here: the sofa is hidden over the panel and the finger is still
  // down.
  REQUIRE(!sofa->GetOwner()->IsActive());

  SUBCASE("a pause") {
    house.Pause();
    Step();
    CHECK(house.CountCopies() == 0);
  }
  SUBCASE("the system takes the finger") { InputFeed::LoseFinger(finger); }
  SUBCASE("the builder is closed") { house.Close(); }
  // The second finger's drag ends the first one, which must put the sofa back and leave the table
  // to its own finger.
  SUBCASE("another finger lifts something") {
    const int second = house.Press(house.OnScreen(house.Find("LowTable")));
    house.Move(second, house.GetPlaceInHouse());
    CHECK(house.Find("LowTable")->GetOwner()->IsActive());
    house.LetGo(second);
    CHECK(house.Count("LowTable") == 1);
  }
  // In these cases the drag is already over, so lifting the finger over the panel must not throw
  // the sofa away any more.
  house.LetGo(finger);
  REQUIRE(house.Count("Sofa") == 1);
  CHECK(sofa->GetOwner()->IsActive());
  CHECK(distance(sofa->GetTransform()->GetPosition(), place) < 0.01f);
  // Nuria has to come back with the sofa, seated as before and not left in the tray.
  CHECK(house.Find("Nuria")->GetParentProp() == sofa);
}

TEST("the only one of its kind can't be deleted, stops beside the panel, and comes out of a trash can that goes") {
  House house;
  // In the middle of the view and at the height of the low table, so that the can is within reach
  // of a finger.
  const Vector3 middle(house.GetCameraX(), house.Find("LowTable")->GetTransform()->GetPosition().y, 0);
  const auto put = [&](const char* id) {
    const Prop prop = house.GetSession()->GetPropLifeTimeUtils()->Spawn(house.GetEntry(id));
    house.GetSession()->GetGroundSurface()->ForceAddChild(prop, middle, false);
    return prop;
  };
  const Prop can = put("Bin");
  const Prop shield = put("HeroShield");
  const auto mouth = can->GetTransform()->Find("Mouth/Line")->RequireComponent<PropParent>();
  mouth->ForceAddChild(shield, middle, true);
  Wait(2);
  // The shield has been swallowed completely: it is inactive inside the can.
  REQUIRE(!shield->GetOwner()->IsActive());
  house.Screen->GetSelectedPropButtons()->Select(can);
  Step(2);
  // Thrown in only after the can is selected, so that the delete button can be tapped while the
  // dustpan is still on its way down.
  const Prop dustpan = put("Dustpan");
  mouth->ForceAddChild(dustpan, middle, true);
  // Steps until the swallowing has begun, which shows as a disabled component. The limit of 60
  // frames keeps a failure from looping for ever.
  for (int frame = 0; dustpan->IsEnabled() && frame < 60; ++frame) Step();
  REQUIRE(!dustpan->IsEnabled());  // it is being swallowed
  house.Tap("Context/Delete");
  Wait(1);
  CHECK(house.Count("Bin") == 0);
  // Both stages of swallowing have to be undone, the shield that was hidden and the dustpan that
  // was merely disabled.
  CHECK(shield->GetOwner()->IsActive());
  CHECK(dustpan->IsEnabled());

  house.Screen->GetSelectedPropButtons()->Select(shield);
  Step(2);
  // For the only one of its kind the delete button isn't offered at all.
  CHECK(!Scene::Find("Context/Delete"));

  const int finger = house.Press(house.OnScreen(shield));
  house.Move(finger, house.GetPlaceInPanel());
  // A copy would mean that the shield had gone over into the panel; it must stay a prop in the
  // house instead.
  CHECK(house.CountCopies() == 0);
  house.LetGo(finger);
  REQUIRE(house.Count("HeroShield") == 1);
  CHECK(house.OnScreen(shield).x < house.GetPlaceInPanel().x);
}

TEST("a drag belongs to the finger that began it") {
  House house;
  const Text id = house.GetFirstOption()->GetId();
  const int before = house.Count(id);
  const int first = house.Press(house.GetPlaceInPanel());
  house.Move(first, house.GetPlaceInHouse());

  SUBCASE("another lifts something in the house") {
    const int second = house.Press(house.OnScreen(house.Find("LowTable")));
    house.Move(second, house.GetPlaceInHouse());
    // The first finger has lost its drag, so its way back to the panel must hide neither the table
    // nor the thing that it brought earlier.
    house.Move(first, house.GetPlaceInPanel());
    CHECK(house.Find("LowTable")->GetOwner()->IsActive());
    house.LetGo(first);
    // The drag that is left is the second finger's; lifting the first must not end it.
    CHECK(house.GetSession()->GetActiveDrags().Count() == 1);
    house.LetGo(second);
    CHECK(house.Count("LowTable") == 1);
    CHECK(house.Count(id) == before + 1);
    return;
  }

  // The second takes over from the panel; what the first had brought stays where it was.
  const int second = house.Press(house.GetPlaceInPanel());
  house.Move(second, house.GetPlaceInPanel() - Vector2(60, 0));
  CHECK(house.CountCopies() == 1);
  house.Move(first, house.GetPlaceInHouse() + Vector2(100, 0));
  house.LetGo(first);
  CHECK(house.CountCopies() == 1);
  house.Move(second, house.GetPlaceInHouse());
  house.LetGo(second);
  CHECK(house.Count(id) == before + 2);
}

TEST("a tap on an option drops it into the view, where the bin and the mirror find it") {
  House house;
  const Text id = house.GetFirstOption()->GetId();
  const int before = house.Count(id);
  // Made before the first tap, so that it hears all that follows.
  PostedEvents events;
  house.Tap("Content/" + *id);
  Wait(1);
  REQUIRE(house.Count(id) == before + 1);
  const Prop prop = house.FindAll(id).Last();
  // It stands in the room itself and not on a piece of furniture.
  CHECK(prop->GetParentProp() == house.GetSession()->GetMap()->GetProp());
  CHECK(std::abs(prop->GetTransform()->GetPosition().x - house.GetCameraX()) < 0.1f);
  // The next one doesn't hide it.
  house.Tap("Content/" + *id);
  Wait(1);
  const Prop next = house.FindAll(id).Last();
  CHECK(next->GetTransform()->GetPosition().x < prop->GetTransform()->GetPosition().x - 1);
  // The newest thing is the selected one, so this removes the second. The first has to be selected
  // by hand afterwards.
  house.Tap("Context/Delete");
  house.Screen->GetSelectedPropButtons()->Select(prop);
  // Nor does the way out hide them.
  const Vector2 underExit = Window::GetSize() * Vector2(0.05f, 0.9f);
  prop->GetTransform()->SetPosition(
      Vector3(house.GetSession()->GetWorldCamera()->ScreenToWorldPoint(underExit), 0));
  // Lets the buttons follow the prop to its new place under the exit before they are tapped.
  Step(2);

  house.Tap("Context/Mirror");
  CHECK(prop->IsMirrored());
  house.Tap("Context/Delete");
  Wait(0.2);
  // Both things that were tapped out are gone again, and with nothing selected the buttons
  // disappear too.
  CHECK(house.Count(id) == before);
  CHECK(!Scene::Find("Context/Delete"));

  const std::string told = events.Take();
  // Looks for the events in the raw text, without regard to their order or number.
  for (const char* event : {R"("eid":"tap")", R"("eid":"mirror")", R"("eid":"delete")"}) {
    CHECK(told.find(event) != std::string::npos);
  }
}

TEST("a cell that is pressed for long and let go where it was counts as tapped") {
  House house;
  const Text id = house.GetFirstOption()->GetId();
  const int before = house.Count(id);
  const int finger = house.Press(house.GetPlaceInPanel());
  Wait(1);
  // Stays 0 unless the child lifts the finger; a finger lost to the system must bring nothing,
  // also when LetGo follows.
  int brought = 0;
  SUBCASE("by the child") { brought = 1; }
  SUBCASE("by the system, it doesn't") { InputFeed::LoseFinger(finger); }
  house.LetGo(finger);
  CHECK(house.Count(id) == before + brought);
  CHECK(house.CountCopies() == 0);
}

TEST("a pet that came from the builder goes for good") {
  House house;
  const Prop sofa = house.Find("Sofa");
  // The source is what sets this pet apart from the cat above, which was spawned without one and
  // returns after a restart.
  const Prop crab = house.GetSession()->GetPropLifeTimeUtils()->Spawn(house.GetEntry("Crab"), false, nullptr,
                                                                      PropSpawnSource::Builder);
  house.Find("Nuria")->GetParentSurface()->ForceAddChild(crab, sofa->GetTransform()->GetPosition(), false);

  SUBCASE("alone") { house.Screen->GetSelectedPropButtons()->Select(crab); }
  SUBCASE("with what it is on") { house.Screen->GetSelectedPropButtons()->Select(sofa); }
  Step(2);
  house.Tap("Context/Delete");
  Wait(1);
  CHECK(house.Count("Crab") == 0);
  // A pet may come in again with the next visit, so its absence has to be checked after a restart
  // as well.
  house.ComeBack();
  CHECK(house.Count("Crab") == 0);
}

TEST("the right end of the house can be reached beside the panel, and the old limits come back") {
  House house;
  const Ref<CameraDragComponent> camera = house.GetSession()->GetMap()->GetCameraDragComponent();
  const float end = camera->GetDefaultMaxX();
  // Far beyond the house, so the camera stops at whatever limit holds now. With the panel open
  // that is more than 3 units past the usual end.
  camera->ScrollTo(1000);
  CHECK(house.GetCameraX() > end + 3);
  // Hides the panel, and the extra room on the right goes with it.
  house.Screen->HandleTogglePanelVisibilityButtonPressed();
  Wait(1);
  CHECK(camera->GetMaxX() < end + 1);

  house.Screen->HandleTogglePanelVisibilityButtonPressed();
  Wait(1);
  // Nothing has scrolled since, so showing the panel again must itself take the camera back to
  // where it was.
  CHECK(house.GetCameraX() > end + 3);
  house.Close();
  // Compared exactly: closing has to restore the old limit itself, and the camera must be brought
  // back within it.
  CHECK(camera->GetMaxX() == end);
  CHECK(house.GetCameraX() <= end);
}

TEST("the panel mixes what is owned with what is locked, as far as a video could unlock it") {
  struct Case {
    const char* StoreGroup;
    const char* Order;
  };
  // Seven colours are kept, numbered 0 to 6; 0 to 4 become locked and 5 and 6 remain owned. On
  // googleplay an owned one is followed by two locked ones, then the next owned one, then the
  // locked rest: 5, 0 1, 6, 2 3 4. On amazon the locked ones are left out.
  for (const Case& expected : {Case{"googleplay", "5 0 1 6 2 3 4"}, Case{"amazon", "5 6"}}) {
    SUBCASE(expected.StoreGroup) {
      const TestGame game({.StoreGroup = expected.StoreGroup});
      const auto colors = CatalogIndex::Instance()->GetBuilder().GetColorSubcategory();
      const auto entries = FieldOf<List<Ref<BuilderColorOption>>>(*colors->GetOptions(), "entries");
      while (entries.Count() > 7) entries.RemoveAt(7);
      const auto catalog = IapPacks::FindBySuffix("cosy_home")->_iapOfferLocalData->_packRewardsCatalog;
      const auto rewards = FieldOf<List<Ref<CatalogEntry>>>(*catalog, "entries");
      // What is among a pack's rewards counts as locked until the pack is owned. The lists are
      // changed in place, so this reaches the catalogue itself.
      for (int locked = 0; locked < 5; ++locked) rewards.Add(entries[locked]);
      // Ownership is worked out anew after the rewards have changed and before the storage is
      // filled, or the order would rest on the old state.
      game->GetInventoryManager()->RecalculateItems();

      const auto storage = MakeShared<DisplayableDataStorage>();
      storage->RepopulateData(nullptr, nullptr);
      std::string order;
      for (const auto option : storage->GetSubcategory(colors)->GetOptions()) {
        order += (order.empty() ? "" : " ") +
                 std::to_string(entries.IndexOf(option->GetDefinition().As<BuilderColorOption>()));
      }
      CHECK(order == expected.Order);
    }
  }
}

}  // namespace BuilderTest
