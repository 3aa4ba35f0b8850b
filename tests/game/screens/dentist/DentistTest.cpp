/*
 * Plays the dentist's mini-game with simulated fingers and checks what becomes of teeth, tools and
 * tray. Surgery enters a place, loads the mini-game there and waits until it has settled; the
 * tests then look things up by their paths in the scene. A path also tells where a thing is: a
 * tool under Tools lies in the tray, one under Upright sits on a tooth. Most input goes through
 * Take, Carry and Lift in that order, as the last two need the finger number that Take returns.
 * Where a test needs a certain state quickly, it calls the tooth's own methods instead.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/screens/dentist/DentistTool.h"
#include "game/screens/dentist/Tooth.h"
#include "game/screens/minigames/MiniGameState.h"
#include "tests/game/screens/locks/Resort.h"

namespace DentistTest {

using namespace Testing;

/// Somebody's mouth, in a surgery that is the player's or not.
struct Surgery : Resort {
  explicit Surgery(bool isOwned, const Options& options = Options()) : Resort(options) { Treat(isOwned); }

  // Apart from the constructor, so that a test can begin another visit in the same running game
  // and see what the one before has left behind.
  void Treat(bool isOwned) {
    Enter(Home);
    const auto recipe = Current::UserData()->Characters["Amos"]->CharacterCustomization->CharacterRecipe;
    GetLocation()->LoadMiniGame(MakeShared<DentistMiniGameStateData>(recipe, "Amos", isOwned));
    Settle();
    Step(3);
  }

  static Ref<DentistTool> GetTool(const std::string& name) {
    return Scene::Find("Tray/Tools/" + name)->GetComponent<DentistTool>();
  }
  static Ref<Tooth> GetTooth(const std::string& name) {
    return Scene::Find("Mouth/Teeth/" + name)->GetComponent<Tooth>();
  }
  // The place at the moment of the call. A tool in flight or in a scrolled tray has to be asked
  // for again.
  static Vector2 PlaceOf(const std::string& path) { return Scene::Find(path)->GetTransform()->GetPosition(); }
  /// How often it is there, in the tray and on teeth.
  static int Count(const std::string& name) { return Scene::FindAll(name).Count(); }

  // A finger carries what it takes a little above itself.

  static int Take(const std::string& path) {
    // The finger goes to the middle of the picture's collider, which need not be where the tool's
    // own origin is.
    const Vector2 place = Scene::Find(path + "/Look/Picture")->GetComponent<Collider>()->GetBounds().Center;
    const int finger = InputFeed::PressFinger(ToScreen(place));
    Wait(0.1);
    return finger;
  }
  // To bring a tool to (2, 1) the finger goes to (2, 0.7). The half second that passes here counts
  // as working time, so tests that measure time have to include it.
  static void Carry(int finger, Vector2 place) {
    InputFeed::MoveFinger(finger, ToScreen(place - Vector2(0, 0.3f)));
    Wait(0.5);
  }
  // The wait at the end gives the tool time to get home. A test that wants to catch it in flight
  // has to call Take, Carry and Lift itself.
  static void Drop(const std::string& path, Vector2 place) {
    const int finger = Take(path);
    Carry(finger, place);
    Lift(finger);
    Wait(1.5);
  }
  static void Use(const std::string& path, const std::string& tooth) { Drop(path, PlaceOf("Teeth/" + tooth)); }
  // Tests rely on there being no tooth at this place.
  static Vector2 BesideTeeth() { return PlaceOf("Mouth") + Vector2(-5.5f, 1); }

  // InputFeed takes points on the screen, so places in the world go through the camera of the
  // mini-game first.
  static Vector2 ToScreen(Vector2 place) {
    return Scene::Find("Dentist/WorldCamera")->GetComponent<Camera>()->WorldToScreenPoint(place);
  }
};

/// From 0 to 1.
float GetDirt(Ref<Tooth> tooth) {
  const auto dirt = tooth->GetTransform()->Find("Look/Body/Tooth/Dirt")->GetComponent<SpriteRenderer>();
  // The amount runs from 0, fully dirty, to 1 plus the softness, when the last soft edge is gone
  // too. With a softness of 0.25 an amount of 0.625 gives 1 - 0.625 / 1.25 = 0.5. Dividing by 1
  // alone would report a clean tooth too early.
  return 1 - dirt->GetPropertyBlock().GetFloat("_DissolveAmount") /
                 (1 + dirt->GetSharedMaterial()->GetFloat("_DissolveSoftness"));
}

/// What lies there by chance.
int CountFood(Ref<Tooth> tooth) { return tooth->GetTransform()->Find("Look/Body/Food")->GetChildCount(); }
int CountHoles(Ref<Tooth> tooth) { return tooth->GetTransform()->Find("Look/Body/Holes")->GetChildCount(); }

TEST("a power brush cleans a tooth in two seconds, a brush on 50 units of way, and then it shines once") {
  Surgery surgery(true);
  const auto shines = [](Ref<Tooth> tooth) {
    return tooth->GetTransform()->Find("Look/Body/Upright/Happy")->GetOwner()->IsActive();
  };
  // Cost and the result of Work share a unit that differs by row: seconds for the power brush,
  // units of way for the brush. Work does one small piece of work and returns what it cost.
  const struct {
    const char *Tool, *Tooth;
    float Cost;
    std::function<float(Ref<DentistTool>)> Work;
  } cases[] = {{"PowerBrush", "Upper2", 2,
                [](Ref<DentistTool>) {
                  Step();
                  return Clock::GetDeltaTime();
                }},
               {"Toothbrush", "Lower5", 50, [](Ref<DentistTool> tool) {
                  // The old position is remembered before the move, so that there is a way to
                  // measure. 0.3 across and 0.4 up make 0.5 units, so 50 units take about 100
                  // rounds.
                  tool->RememberPosition();
                  const Ref<Transform> transform = tool->GetTransform();
                  transform->SetPosition(transform->GetPosition() + Vector3(0.3f, 0.4f, 0));
                  return 0.5f;
                }}};
  for (const auto& [name, toothName, cost, work] : cases) {
    CAPTURE(name);
    const Ref<DentistTool> tool = surgery.GetTool(name);
    const Ref<Tooth> tooth = surgery.GetTooth(toothName);
    CHECK(GetDirt(tooth) == 1);
    float spent = 0;
    // The second condition ends the loop when the dirt never goes, at twice the cost; the check of
    // the sum then fails instead of the test hanging.
    while (GetDirt(tooth) > 0 && spent < 2 * cost) {
      CHECK(!shines(tooth));
      spent += work(tool);
      tooth->RemoveDirt(*tool);
    }
    // The tolerance leaves room for the last round to overshoot. It grows with the value: about
    // 0.06 for 2 seconds and about 1 for 50 units.
    CHECK(spent == doctest::Approx(cost).epsilon(0.02));
    Step();
    CHECK(shines(tooth));
    // By now the shine is over, and one more round on the clean tooth must not start it again.
    Wait(2);
    work(tool);
    tooth->RemoveDirt(*tool);
    Step();
    CHECK(!shines(tooth));
  }
}

TEST("what is stuck comes off only when it is worked on without a break") {
  Surgery surgery(true);
  const Ref<Tooth> tooth = surgery.GetTooth("Upper3");
  // Takes away what lay there by chance, so that the three pieces counted below come from the
  // chocolate.
  tooth->RemoveFoodAndDirt(false);
  tooth->AddDirt(*surgery.GetTool("Chocolate"));
  Wait(0.5);
  REQUIRE(CountFood(tooth) == 3);
  // The jet reaches one after the other.
  const int finger = surgery.Take("Tools/WaterJet");
  // The time includes the half second of Carry, so 0.6 waits another 0.1; less than 0.5 would ask
  // for a negative wait. The jet is held 0.9 below the tooth, and the finger another 0.3 below
  // that.
  const auto spray = [&](double seconds) {
    surgery.Carry(finger, surgery.PlaceOf("Teeth/Upper3") - Vector2(0, 0.9f));
    Wait(seconds - 0.5);
  };
  // Two times 0.6 seconds with a break between them loosen nothing, though they add up to 1.2. If
  // the work before the break counted, a piece could be gone at the second check.
  spray(0.6);
  CHECK(CountFood(tooth) == 3);
  surgery.Carry(finger, surgery.BesideTeeth());
  Wait(0.7);
  spray(0.6);
  CHECK(CountFood(tooth) == 3);
  // The jet has not moved since the second spray, so this goes on without a break and lasts long
  // enough for the three pieces in turn.
  Wait(4);
  CHECK(CountFood(tooth) == 0);
  surgery.Lift(finger);
}

TEST("each tool does its own work, by itself or on release, and returns to its place") {
  Surgery surgery(true);
  const auto clean = [](Ref<Tooth> tooth) { tooth->RemoveFoodAndDirt(false); };
  const Ref<Tooth> tooth = surgery.GetTooth("Lower2");
  clean(tooth);
  // Kept to compare with later: the worm has to return to exactly this place after its work.
  const Vector2 place = surgery.PlaceOf("Tools/Worm");

  surgery.Use("Tools/Popper", "Lower2");
  CHECK(tooth->IsDestroyed());
  // With the tooth gone, none of these may leave anything in the gap.
  for (const char* useless : {"Popper", "Worm", "Chocolate", "StarSticker", "Braces"}) {
    surgery.Use(Format("Tools/{0}", useless), "Lower2");
  }
  // None of the three is ever below 0, so the sum is 0 only when each of them is.
  CHECK(CountHoles(tooth) + CountFood(tooth) + GetDirt(tooth) == 0);
  // The one that is left is in the tray; one on a tooth would make it two.
  CHECK(surgery.Count("StarSticker") == 1);
  CHECK(surgery.Count("Braces") == 1);

  // The same Tooth object serves before and after, so the reference taken at the start stays in
  // use.
  surgery.Use("Tools/GoldTooth", "Lower2");
  CHECK(!tooth->IsDestroyed());
  surgery.Use("Tools/Worm", "Lower2");
  CHECK(CountHoles(tooth) == 1);
  CHECK(surgery.PlaceOf("Tools/Worm") == place);
  surgery.Use("Tools/Chocolate", "Lower2");
  CHECK(GetDirt(tooth) == 1);
  CHECK(CountFood(tooth) == 3);

  // Dropped on the mouth and not on a tooth, it has to clean the whole of it. Three teeth from
  // both rows stand for the rest, among them the one with chocolate.
  surgery.Drop("Tools/MouthWash", Vector2(surgery.PlaceOf("Mouth")));
  Wait(1);
  for (const char* name : {"Lower2", "Upper1", "Upper6"}) {
    CHECK(GetDirt(surgery.GetTooth(name)) == 0);
    CHECK(CountFood(surgery.GetTooth(name)) == 0);
  }
  // Washing takes away food and dirt but leaves the hole, which the syringe needs next.
  CHECK(CountHoles(tooth) == 1);
  const int syringe = surgery.Take("Tools/FillingGun");
  // Aimed at the hole itself and not at the tooth. With the wait below, the syringe stays there
  // for two seconds.
  surgery.Carry(syringe, tooth->GetTransform()->Find("Look/Body/Holes")->GetChild(0)->GetPosition());
  Wait(1.5);
  surgery.Lift(syringe);
  // The hole's own child has grown to its full size, which shows that the filling was finished.
  CHECK(tooth->GetTransform()->Find("Look/Body/Holes")->GetChild(0)->GetChild(0)->GetLocalScale().x == 1);
}

TEST("it rains confetti when the last tooth is well") {
  Surgery surgery(true);
  const auto isRaining = [] { return Scene::Find("Mouth/Confetti")->GetComponent<ParticleSystem>()->IsPlaying(); };
  for (const char* row : {"Upper", "Lower"}) {
    // Makes the names Upper1 to Lower6, and so replaces twelve teeth without waiting for a single
    // one.
    for (int i = 1; i <= 6; ++i) surgery.GetTooth(row + std::to_string(i))->ReplaceTooth(*surgery.GetTool("NewTooth"));
  }
  const Ref<Tooth> last = surgery.GetTooth("Lower6");
  // The cavity comes before the clock moves on, so the mouth is not yet well when the first wait
  // begins.
  last->TryAddCavity(*surgery.GetTool("Worm"));
  Wait(1.3);
  CHECK(!isRaining());
  last->ReplaceTooth(*surgery.GetTool("Fang"));
  Wait(1.3);
  CHECK(isRaining());
}

TEST("whoever catches a tool on its way home can carry it anywhere") {
  Surgery surgery(true);
  const int first = surgery.Take("Tools/Braces");
  surgery.Carry(first, surgery.PlaceOf("Teeth/Upper2"));
  surgery.Lift(first);
  // Nothing waits between the release and this, so the tool is caught in flight. Use would have
  // let it get home first.
  const int second = surgery.Take("Tools/Braces");
  surgery.Carry(second, surgery.PlaceOf("Teeth/Upper3"));
  surgery.Lift(second);
  // One on each of the two teeth and one for the tray.
  CHECK(surgery.Count("Braces") == 3);
}

TEST("a tooth that has just been cleaned leaves a gap too") {
  Surgery surgery(true);
  const int brush = surgery.Take("Tools/PowerBrush");
  surgery.Carry(brush, surgery.PlaceOf("Teeth/Upper3"));
  // With the half second of Carry this makes 2.2 seconds, just over the two that the power brush
  // needs, so the tooth is pulled while it still celebrates.
  Wait(1.7);
  const Ref<Tooth> tooth = surgery.GetTooth("Upper3");
  CHECK(GetDirt(tooth) == 0);
  tooth->TryDestroyTooth();
  Wait(2.5);
  // The body has to end at size 0 although the brush is still held over it and the shine was under
  // way.
  CHECK(tooth->GetTransform()->Find("Look/Body")->GetLocalScale().x == 0);
  surgery.Lift(brush);
}

TEST("a sticker stays on its tooth, moves to another, gives way to a new one, and disappears beside all teeth") {
  Surgery surgery(true);
  surgery.Use("Tools/StarSticker", "Upper3");
  CHECK(surgery.Count("StarSticker") == 2);
  // The path under Upright takes the sticker from the tooth. With Tools it would be a fresh one
  // from the tray, and the count would rise.
  surgery.Use("Upright/StarSticker", "Upper4");
  CHECK(Scene::Find("Upper4/Look/Body/Upright/StarSticker"));
  surgery.Use("Tools/GooglyEyes", "Upper4");
  // The star has given way to the eyes, so just the one in the tray is left, while the eyes are in
  // the tray and on the tooth.
  CHECK(surgery.Count("StarSticker") == 1);
  CHECK(surgery.Count("GooglyEyes") == 2);

  surgery.Drop("Upright/GooglyEyes", surgery.BesideTeeth());
  CHECK(surgery.Count("GooglyEyes") == 1);

  // Its tooth flies out while another hand brushes.
  surgery.Use("Tools/HeartGem", "Lower4");
  const int brush = surgery.Take("Tools/Toothbrush");
  surgery.Carry(brush, surgery.PlaceOf("Teeth/Upper1"));
  surgery.Use("Tools/Popper", "Lower4");
  CHECK(surgery.Count("HeartGem") == 1);
  // A tool in a hand hangs directly under Tray and no longer under Tools.
  CHECK(Scene::Find("Tray/Toothbrush"));  // still in that hand
  surgery.Lift(brush);
}

TEST("a tooth is afraid no longer than something threatens it, also when another hand changes it meanwhile") {
  Surgery surgery(true);
  const auto isAfraid = [] { return Scene::Find("Upper4/Look/Body/Upright/Worried") != nullptr; };
  const int finger = surgery.Take("Tools/Chocolate");
  surgery.Carry(finger, surgery.PlaceOf("Teeth/Upper4"));
  CHECK(isAfraid());
  // The chocolate is still held over the tooth while this replaces it, so the fear began on the
  // old tooth and has to end on the new one.
  const int other = surgery.Take("Tools/GoldTooth");
  surgery.Carry(other, surgery.PlaceOf("Teeth/Upper4"));
  surgery.Lift(other);
  InputFeed::MoveFinger(finger, surgery.ToScreen(surgery.BesideTeeth()));
  Wait(2);
  CHECK(!isAfraid());
  surgery.Lift(finger);
}

TEST("new teeth are dirty, can be brushed, and have nothing of the old ones") {
  Surgery surgery(true);
  surgery.Use("Tools/StarSticker", "Upper3");
  surgery.Use("Tools/Popper", "Upper2");
  surgery.Click("NewTeeth");
  CHECK(surgery.Count("StarSticker") == 1);
  // Looked up after the click, so that it is whichever tooth hangs there now.
  const Ref<Tooth> tooth = surgery.GetTooth("Upper2");
  CHECK(GetDirt(tooth) == 1);
  const int finger = surgery.Take("Tools/PowerBrush");
  surgery.Carry(finger, surgery.PlaceOf("Teeth/Upper2"));
  // Together with Carry this is 2.5 seconds, more than the power brush needs for a fully dirty
  // tooth.
  Wait(2);
  CHECK(GetDirt(tooth) == 0);
  surgery.Lift(finger);
}

TEST("a special tool stays in the tray until its video has been seen, and opens for a next visit that begins soon") {
  Surgery surgery(false);
  // Tries to carry the worm out of the tray and puts it back, so it can be asked again and again.
  const auto canLift = [&] {
    const int finger = surgery.Take("Tools/Worm");
    surgery.Carry(finger, surgery.BesideTeeth());
    // Has to be read before the finger is lifted: a tool that was lifted has left Tools, but it
    // comes back there after the release.
    const bool isLifted = !Scene::Find("Tools/Worm");
    surgery.Lift(finger);
    Wait(1);
    return isLifted;
  };
  CHECK(surgery.Shows("Worm/Lock/Canvas/Watch"));
  CHECK(!canLift());

  surgery.SetIsOnline(false);
  // Gives the tray a little over a second to notice the change of the network.
  Wait(1.1);
  CHECK(surgery.Shows("Worm/Lock/Padlock"));
  CHECK(!canLift());
  surgery.SetIsOnline(true);
  Wait(1.1);
  CHECK(!surgery.Shows("Worm/Lock/Padlock"));

  surgery.Click("Worm/Lock/Canvas/Watch");
  surgery.EndVideo(true);
  CHECK(!surgery.Shows("Worm/Lock/Canvas/Watch"));
  CHECK(canLift());
  // The video has opened the worm alone; its neighbour still asks for one.
  CHECK(surgery.Shows("Popper/Lock/Canvas/Watch"));

  surgery.PressBack();
  surgery.Settle();
  surgery.Treat(false);
  CHECK(canLift());
  surgery.PressBack();
  surgery.Settle();
  // Too long a pause: the next visit no longer counts as one that begins soon, and the lock is
  // back.
  Wait(21);
  surgery.Treat(false);
  CHECK(!canLift());

  // Whoever comes to the surgery another way begins anew.
  Scene::Find("Tray/Top")->GetComponent<DragComponent>()->ScrollToRight();
  surgery.Click("Worm/Lock/Canvas/Watch");
  surgery.EndVideo(true);
  surgery.PressBack();
  surgery.Settle();
  CHECK(surgery.GetLocation()->GetMapEntry()->GetId() == "Scene-Doctor-Background");
  // Leaving and entering the place between the visits is the difference from the quick return
  // above, which found the tool open.
  surgery.Leave();
  surgery.Enter("Scene-Doctor-Background");
  surgery.Treat(false);
  CHECK(!canLift());
}

TEST("where the server has switched the videos of places off, a special tool has its padlock") {
  // The options reach the game before the mini-game is loaded, so the lock sees the setting from
  // its first moment.
  const Surgery surgery(false, {.Sections = R"("rvc": {"sc": {"dC": 0, "pUCa": 0}})"});
  CHECK(surgery.Shows("Worm/Lock/Padlock"));
}

TEST("braces on a tooth stay free, whatever becomes of the network") {
  Surgery surgery(false);
  surgery.Click("Braces/Lock/Canvas/Watch");
  surgery.EndVideo(true);
  surgery.Use("Tools/Braces", "Upper4");
  // The network goes only after the braces are on the tooth. In the tray this would bring the
  // padlock, as it does for the worm.
  surgery.SetIsOnline(false);
  Wait(1.1);
  CHECK(!surgery.Shows("Upright/Braces/Lock/Padlock"));
  surgery.Use("Upright/Braces", "Lower3");
  CHECK(Scene::Find("Lower3/Look/Body/Upright/Braces"));
}

TEST("a tool comes back to a tray that has been scrolled, and the visit ends with how often each was used") {
  Surgery surgery(true);
  const int brush = surgery.Take("Tools/Toothbrush");
  surgery.Carry(brush, surgery.BesideTeeth());
  // Another tool serves as the measure of the scrolling, since the toothbrush is away in a hand.
  const Vector2 next = surgery.PlaceOf("Tools/PowerBrush");
  const int scroll = surgery.Take("Tools/Scraper");
  // A pull of 4 units to the left along the tray scrolls it and does not lift the scraper out.
  InputFeed::MoveFinger(scroll, surgery.ToScreen(surgery.PlaceOf("Tools/Scraper") - Vector2(4, 0)));
  Wait(0.5);
  surgery.Lift(scroll);
  Wait(1);
  surgery.Lift(brush);
  Wait(1);
  const Vector2 moved = surgery.PlaceOf("Tools/PowerBrush");
  CHECK(moved.x < next.x - 1);
  // The toothbrush has gone to where its place is now, to the left of its neighbour and level with
  // it, and not to where it was taken from.
  CHECK(surgery.PlaceOf("Tools/Toothbrush").x < moved.x);
  CHECK(surgery.PlaceOf("Tools/Toothbrush").y == doctest::Approx(moved.y));

  surgery.Use("Tools/StarSticker", "Upper3");
  surgery.Use("Upright/StarSticker", "Upper4");
  surgery.Drop("Tools/MouthWash", surgery.BesideTeeth());
  surgery.Drop("Tools/MouthWash", surgery.BesideTeeth());
  // Throws away the events so far, so that the text below can come only from the end of the visit.
  surgery.Events.Take();
  surgery.PressBack();
  surgery.Settle();
  const std::string events = surgery.Events.Take();
  // The list is JSON within a JSON string, hence the backslashes in the text. The brackets at both
  // ends show that it is complete: the scraper, which only scrolled, is missing, and the sticker
  // counts once although it was moved to a second tooth.
  CHECK(events.find(R"([{\"objectId\":\"Toothbrush\",\"usages\":1},{\"objectId\":\"StarSticker\",\"usages\":1},)"
                    R"({\"objectId\":\"MouthWash\",\"usages\":2}])") != std::string::npos);
}

}  // namespace DentistTest
