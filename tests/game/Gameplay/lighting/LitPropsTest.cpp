/*
 * Draws props in lit rooms and reads back single pixels, renderer properties or component state to
 * see what light does to them. LitRoom puts a red and a blue area side by side, and the first
 * tests move props and lamps through them. Later ones turn to the time of day, where 1 is day and
 * 0 is night, first set by hand on the LightingManager and then driven by the day cycle of a whole
 * Town. The last test covers darkness with a hole cut into it. Fades run over several frames, so
 * the steps and waits before a check matter.
 */
#include "engine/core/Format.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/lighting/LightingArea.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/lighting/LightingManager.h"
#include "game/Gameplay/lighting/ObscurerBehaviour.h"
#include "game/Gameplay/lighting/ObscurerEffect.h"
#include "game/Gameplay/lighting/RevealerBehaviour.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/support/Pictures.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace Testing::LitPropsTest {

/// Red light from x = -6 to 0, blue from there to 6, and none beyond.
class LitRoom : public PlayRoom {
 public:
  // The areas are children of a prop at x = 8, so Area subtracts 8 from their left edges: red
  // starts at 8 - 14 = -6 and blue at 8 - 8 = 0.
  Prop Lights = Put(
      R"({ "name": "Lights", "children": [)" + Area("Red", -6, "#FF0000") + "," + Area("Blue", 0, "#0000FF") + "] }",
      {8, 0});

  /// A white square, with its middle 2 above the prop.
  static std::string Square(const std::string& name = "Square", const std::string& more = "") {
    // The text in more is spliced in right behind the SpriteRenderer, so it must be empty or start
    // with a comma.
    return R"({ "add": true, "name": ")" + name + R"(", "at": [0, 2.5], "components": [
        { "is": "SpriteRenderer", "sprite": "art/common/mask", "drawMode": "Stretched", "size": [1, 1] })" +
           more + "] }";
  }
  // The green modifier doesn't tint the prop itself. It joins the area's light once a
  // LightingEmitterEnabler makes the prop a lamp; without one, a toy leaves the red area plain
  // red.
  Prop PutLit(const std::string& name, Vector2 place, const std::string& children = Square()) {
    return Put(R"({ "name": ")" + name + R"(", "components": [{ "add": true, "is": "LightingBehaviour",
        "lightingModifier": { "is": "LightingModifierConfig", "Color": "#00FF00" } }], "children": [)" +
                   children + "] }",
               place);
  }
  Shade ShadeOf(Prop prop) const {
    // Brings the shader's areas up to date before the pixel is read. The point lies 2 above the
    // prop, so a prop without a square there gives the shade of whatever else is drawn at that
    // spot.
    Session->GetLightingManager()->UpdateLightingAreas();
    return ShadeAt(PlaceOf(prop).x, PlaceOf(prop).y + 2);
  }

 private:
  static std::string Area(const std::string& name, int left, const std::string& color) {
    // Format turns the doubled braces into single ones. The one point sits at 0, and a config
    // gives white after its last point, so these colours hold at time 0, with lamps counted in
    // full.
    return Format(R"({{ "add": true, "name": "{0}", "from": "light/kinds/area", "at": [{1}, 0], "width": 6, "light":
        {{ "is": "LightingConfig", "interpolationProperties": [
          {{ "Color": "{2}", "ModifierMultiplier": 1, "NormalizedInterpolationPoint": 0 }}] }} }})",
                  name, left - 8, color);
  }
};

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Sets the place directly, without a finger, so nothing that belongs to picking up or putting down
// comes into play as it does with Drag.
void MoveTo(Prop prop, float x) { prop->GetTransform()->SetPosition({x, PlaceOf(prop).y, 0}); }

TEST("a prop fades from one area's light into the next in a quarter second, and is unlit outside") {
  LitRoom room;
  const Prop toy = room.PutLit("Toy", {-3, 0});
  CHECK(room.ShadeOf(toy) == Color::Red);

  MoveTo(toy, 3);
  Step(6);
  // A quarter second is 15 frames at 60 a second, so after 6 of them blue has a share of 6 / 15 =
  // 0.4.
  CHECK(room.ShadeOf(toy) == Color(0.6f, 0, 0.4f));

  // Turning back starts from the blend.
  MoveTo(toy, -3);
  Step(3);
  // The new fade starts at (0.6, 0, 0.4) and not at blue: 3 / 15 = 0.2 of the way to red gives 0.6
  // + 0.2 * 0.4 = 0.68.
  CHECK(room.ShadeOf(toy) == Color(0.68f, 0, 0.32f));
  // This makes 14 of the 15 frames, so the fade is still running; the two after it go past the
  // end.
  Step(11);
  CHECK(toy->GetLightingBehaviour()->GetLightingApplicator().IsFading());
  Step(2);
  CHECK(!toy->GetLightingBehaviour()->GetLightingApplicator().IsFading());
  CHECK(room.ShadeOf(toy) == Color::Red);

  MoveTo(toy, -7);
  // Stepping out of all light isn't faded, so one frame is enough for white.
  Step();
  CHECK(room.ShadeOf(toy) == Color::White);

  // The light that it comes from is gone.
  MoveTo(toy, 3);
  Wait(0.3);
  // The toy still stands in Blue when it is removed, so the next fade starts from an area that no
  // longer exists and must still arrive at red.
  room.Session->GetLightingManager()->RemoveLightingArea(PartOf<LightingArea>(room.Lights, "Blue"));
  MoveTo(toy, -3);
  Wait(0.3);
  CHECK(room.ShadeOf(toy) == Color::Red);
}

TEST("a lamp is unlit itself, and its light goes with it from area to area until it is off or gone") {
  LitRoom room;
  const Prop left = room.PutLit("Left", {-5, 0}), right = room.PutLit("Right", {5, 0});
  const Prop lamp = room.PutLit(
      "Lamp", {-2, 0}, LitRoom::Square("Square", R"(, { "is": "LightingEmitterEnabler", "lightingBehaviour": "#/" })"));
  CHECK(room.ShadeOf(lamp) == Color::White);
  // The area's red and the lamp's green are averaged: (1 + 0) / 2 and (0 + 1) / 2.
  CHECK(room.ShadeOf(left) == Color(0.5f, 0.5f, 0));

  room.Drag(lamp, {2, 0});
  CHECK(room.ShadeOf(left) == Color::Red);
  CHECK(room.ShadeOf(right) == Color(0, 0.5f, 0.5f));

  const auto lampSwitch = PartOf<LightingEmitterEnabler>(lamp, "Square");
  lampSwitch->SetEnabled(false);
  // Switched off, the lamp is lit like any other prop. The wait outlasts the quarter-second fade.
  Wait(0.3);
  CHECK(room.ShadeOf(lamp) == Color::Blue);

  // The lamp is burning again when it goes, so the check below shows that despawning takes its
  // green out of the area.
  lampSwitch->SetEnabled(true);
  room.GetLifeTime()->Despawn(lamp, false);
  Step();
  CHECK(room.ShadeOf(right) == Color::Blue);
}

TEST("what rests on an unlit prop is unlit, until it is taken away") {
  LitRoom room;
  const Prop table =
      room.PutLit("Table", {-3, 0}, R"({ "add": true, "name": "Top", "from": "test/surface", "at": [0, 1.5] })");
  const Prop toy = room.PutLit("Toy", {-3, 1});
  // The checks below mean something only if the toy has landed on the table, so a miss ends the
  // test here.
  REQUIRE(toy->GetParentProp() == table);

  table->GetLightingBehaviour()->SetEnabled(false);
  // No step is taken between the switch and the check: the toy follows the table at once.
  CHECK(room.ShadeOf(toy) == Color::White);
  table->GetLightingBehaviour()->SetEnabled(true);
  CHECK(room.ShadeOf(toy) == Color::Red);

  // The table stays unlit while the toy is dragged off, so blue shows that the toy no longer goes
  // by it.
  table->GetLightingBehaviour()->SetEnabled(false);
  room.Drag(toy, {4, 0});
  CHECK(room.ShadeOf(toy) == Color::Blue);
}

TEST("an excluded renderer, and one with an element of its own that has no area, stay unlit") {
  LitRoom room;
  const Prop excluded = room.Put(R"({ "name": "Excluded", "components": [{ "add": true, "is": "LightingBehaviour",
      "lightingApplicator": { "excludeRenderers": ["#Square"] } }], "children": [)" +
                                     LitRoom::Square() + "] }",
                                 {-2, 0});
  // The square's own StaticLightingBehaviour takes the renderer over from the prop's
  // LightingBehaviour. It has no area, so the square stays white although the prop stands in red
  // light.
  const Prop own = room.PutLit("Own", {-4, 0}, LitRoom::Square("Square", R"(, { "is": "StaticLightingBehaviour" })"));
  CHECK(room.ShadeOf(excluded) == Color::White);
  CHECK(room.ShadeOf(own) == Color::White);
}

TEST("palette, light and the swap to a night picture share one renderer") {
  LitRoom room;
  const Prop toy = room.PutLit("Toy", {-3, 0}, LitRoom::Square("Square", R"(,
      { "is": "SpriteSwapHandler", "renderer": "#", "spriteB": "art/map/sky-night" })"));
  const Ref<Renderer> square = PartOf<Renderer>(toy, "Square");
  // The block is read, changed in one place and put back, so that what light and swap have written
  // to it survives.
  PropertyBlock block = square->GetPropertyBlock();
  block.SetFloat(BaseProperties::PaletteRow, 0.75f);
  square->SetPropertyBlock(block);

  room.Session->GetLightingManager()->SetCurrentLightingInterpolation(0.25f);
  // An area's id doubles as the index that its lit renderers hand to the shader, which is what the
  // last check compares.
  const int blue = room.Session->GetLightingManager()->GetLightingAreaId(PartOf<LightingArea>(room.Lights, "Blue"));
  MoveTo(toy, 3);
  Wait(0.3);
  // The night picture's share is 1 minus the time of day: 1 - 0.25 = 0.75. At time 1 it falls to
  // 0, while the palette row keeps the 0.75 set by hand.
  CHECK(square->GetPropertyBlock().GetFloat(BaseProperties::SecondShare) == 0.75f);

  room.Session->GetLightingManager()->SetCurrentLightingInterpolation(1);
  block = square->GetPropertyBlock();
  CHECK(block.GetFloat(BaseProperties::SecondShare) == 0);
  CHECK(block.GetFloat(BaseProperties::PaletteRow) == 0.75f);
  CHECK(block.GetInt(LightingConstants::LightingConfigIndex) == blue);
}

TEST("what comes into a place shows the time of day at once, and in one without day and night its own picture") {
  PlayRoom room;
  // Each call puts down another sky, so a check on putSky() looks at one that has just arrived.
  const auto putSky = [&] {
    const Prop sky = room.Put(R"({ "name": "Sky", "children": [)" + LitRoom::Square("Square", R"(,
        { "is": "SpriteSwapHandler", "renderer": "#", "spriteB": "art/map/sky-night" },
        { "is": "DayNightSpriteFade", "spriteRenderer": "#", "invert": true })") +
                              "] }");
    return PartOf<SpriteRenderer>(sky, "Square");
  };
  CHECK(putSky()->GetColor().A == 1);
  CHECK(putSky()->GetPropertyBlock().GetFloat(BaseProperties::SecondShare) == 0);

  room.Session->GetLightingManager()->SetCurrentLightingInterpolation(0.25f);
  const Ref<SpriteRenderer> square = putSky();
  // With "invert" the alpha is 1 - 0.25 = 0.75, the same as the night picture's share.
  CHECK(square->GetColor().A == 0.75f);
  CHECK(square->GetPropertyBlock().GetFloat(BaseProperties::SecondShare) == 0.75f);
  // The same sky is looked at again, to see that one already in place follows a later change too.
  room.Session->GetLightingManager()->SetCurrentLightingInterpolation(0);
  CHECK(square->GetColor().A == 1);
}

TEST("a clip dims its areas as far as the time of day lets it") {
  struct Row {
    float Influence, Time, Multiplier;
  };
  PlayRoom room;
  // The clip dims to 0.5. Influence 1 scales the dimming by the time, so at 0.5 it gives 1 - 0.5 *
  // 0.5 = 0.75. Influence -1 scales it by 1 minus the time, so at 1 nothing is dimmed. With -0.5
  // that effect is halved: at time 1 half the dimming is left, which gives 0.75 again.
  for (const Row row : {Row{0, 0, 0.5f}, {1, 0, 1}, {1, 0.5f, 0.75f}, {-1, 0, 0.5f}, {-1, 1, 1}, {-0.5f, 1, 0.75f}}) {
    const Prop dimmer = room.Put(Format(R"({{ "name": "Dimmer", "components": [
        {{ "add": true, "is": "LightingAreaGroup", "LightingAreas": ["#Area"] }},
        {{ "add": true, "is": "TimelineDirector", "stopBehaviour": "LeaveAsIs", "timelineBinder": {{ "timelineAsset":
          {{ "is": "TimelineAsset", "duration": 0.3, "tracks": [{{ "is": "PlayableTrack", "clips": [
            {{ "is": "TimelineLightingAreaAsset", "for": 0.1, "after": "Hold", "lightingAreaGroup": "#",
              "lightingMultiplierEnd": 0.5, "timeOfDayInfluence": {0} }}] }}] }} }} }}], "children": [
        {{ "add": true, "name": "Area", "from": "light/kinds/area", "width": 1 }},
        {{ "add": true, "from": "light/kinds/day-cycle" }}] }})",
                                        row.Influence));
    Wait(2);
    DayCycleStateMachineComponent::UpdateTimeOfDay(row.Time);
    PartOf<TimelineDirector>(dimmer)->GetPlayer()->PlayFromStart();
    // This goes past the timeline's 0.3 seconds; "Hold" and "LeaveAsIs" keep the clip's end value
    // in place for the check.
    Wait(0.5);
    CHECK(PartOf<LightingArea>(dimmer, "Area")->GetLightingMultiplier() == doctest::Approx(row.Multiplier));
    // Each row brings its own area, so the old one is taken away before the next is put in the
    // same place.
    room.GetLifeTime()->Despawn(dimmer, false);
    Step();
  }
}

TEST("night holds from place to place and is reported once, but a new start is by day") {
  Town town;
  // The session is asked for at each call, so this stays usable across Leave, Enter and Restart.
  const auto time = [&] { return town.GetSession()->GetLightingManager()->GetCurrentLightingInterpolation(); };
  town.Enter(Town::Home);
  CHECK(time() == 1);

  PostedEvents posted;
  town.GetSession()->GetMap()->GetProp()->GetTag<DayCycleStateMachineComponent>()->EnterNextState();
  // Take also empties the record, so the later check on posted sees just what came after this
  // nightfall.
  const std::string report = posted.Take();
  CHECK((Contains(report, "time-mode") && Contains(report, "Night") && Contains(report, Town::Home)));
  // The light turns gradually: it is about half way after 0.7 seconds and has arrived a second
  // later.
  Wait(0.7);
  CHECK(time() == doctest::Approx(0.5f).epsilon(0.05));
  Wait(1);
  CHECK(time() == 0);

  // Light breaks no batch.
  Screen::DrawNow();
  CHECK(Screen::GetDrawCallCount() < 100);

  town.Leave();
  CHECK(time() == 0);
  // The play hall has day even now, but that must not replace the night that is kept for Home.
  town.Enter("Scene-PlayHall-Background");
  CHECK(DayCycleStateMachineComponent::GetCurrentCycle() == DayCycle::Day);
  town.Enter(Town::Home);
  CHECK(DayCycleStateMachineComponent::GetCurrentCycle() == DayCycle::Night);
  CHECK(time() == 0);
  CHECK(!Contains(posted.Take(), "time-mode"));

  // Unlike leaving and entering places, a restart drops the night.
  town.Restart();
  town.ShowFirstScreen();
  town.Enter(Town::Home);
  CHECK(time() == 1);
}

TEST("things that the day doesn't know hear of nightfall and daybreak") {
  Town town;
  const auto turnDay = [&] {
    town.GetSession()->GetMap()->GetProp()->GetTag<DayCycleStateMachineComponent>()->EnterNextState();
    Wait(9);  // until the last firefly has gone
  };
  // The angle is read as 0 to 360, so a flower turned by -13 degrees gives 347.
  const auto turnOf = [](const char* path) { return ToEuler(Scene::Find(path)->GetTransform()->GetLocalRotation()).z; };
  const auto sprite = [](const char* path) {
    // Inactive objects are asked for too, as the television's "On" part may be switched off. The
    // first match is taken unchecked, so the path must exist.
    const Ref<SceneObject> shown = Scene::FindAll(path, Inactive::Include)[0];
    return shown->GetComponent<SpriteRenderer>()->GetSprite();
  };

  town.Enter("Scene-Park-Background");
  // The town starts by day, so the first turn is nightfall and the second daybreak.
  for (const bool isNight : {true, false}) {
    turnDay();
    CHECK((Scene::Find("ParkLamp/On") != nullptr) == isNight);
    CHECK(turnOf("Sunflower/Picture/Flower") == doctest::Approx(isNight ? 347 : 0));
    CHECK((Scene::Find("Fireflies")->GetComponent<ParticleSystem>()->GetParticleCount() > 0) == isNight);
  }

  town.Enter(Town::Home);
  for (const bool isNight : {true, false}) {
    turnDay();
    // The first pass sees the change happen in the open place, the second sees the place entered
    // anew at that time of day. Each pass ends back at Home, because turnDay needs an open map.
    for (int visit = 0; visit < 2; ++visit) {
      CHECK(turnOf("Clock/Picture/Hour") == doctest::Approx(isNight ? 120 : 60));
      CHECK((sprite("HomeTelevision/On/Programme") != nullptr) == isNight);
      town.Leave();
      town.Enter(Town::Home);
      Wait(1);
    }
  }
}

TEST("a revealer cuts its hole into the dark and shifts its colour, while it is on and near") {
  PlayRoom room;
  // The camera leaves out layer 30 and clears to white, so white at a checked point means that no
  // darkness covers it.
  room.Session->GetWorldCamera()->SetLayers(~(1 << 30));
  room.Session->GetWorldCamera()->SetBackgroundColor(Color::White);
  const Prop corner = room.Put(R"({ "name": "Corner", "children": [
      { "add": true, "name": "Dark", "from": "light/kinds/dark-corner", "at": [0, 3], "scale": [10, 4],
        "components": [{ "is": "ObscurerBehaviour", "obscurerColor": "#0000FF" }] }] })");
  const auto effect = corner->GetTag<ObscurerBehaviour>()->GetEffect();
  // The texture follows the corner's scale at 32 pixels a unit: 10 * 32 by 4 * 32.
  CHECK(effect->GetTexture()->GetSize() == Vector2Int(320, 128));

  const Prop fire = room.Put(R"({ "name": "Fire", "from": "kinds/gadget", "picture": "art/home/candle", "components": [
      { "add": true, "is": "FirePlaceRevealerEffect", "revealerRenderer": "#Hole", "stateMachineComponent": "#",
        "scaleMultiplier": 0, "stateToRevealerProperties": [
          { "FirePlaceState": "#On", "RevealerScale": 2, "ObscurerColorModifier": [1, 0, 0, 0] }] }],
      "children": [{ "add": true, "from": "light/kinds/hole", "at": [0, 4] }] })",
                             {3, 0});
  CHECK(ShadeAt(3, 1) == Color::Blue);

  room.Tap(fire);
  Step();
  CHECK(ShadeAt(3, 1) == Color::White);
  // The modifier is added to the darkness where no hole is cut: blue plus (1, 0, 0) is magenta.
  CHECK(ShadeAt(3, -1) == Color::Magenta);

  // "Off" has no entry.
  fire->GetTag<StateMachineComponent>()->EnterNextState();
  Step();
  // The hole of the last state that had an entry stays open.
  CHECK(ShadeAt(3, 1) == Color::White);

  MoveTo(fire, 7);
  Step();
  // Too far away, the fire loses its tint along with its hole, or the point would be magenta.
  CHECK(ShadeAt(3, 1) == Color::Blue);
  MoveTo(fire, 3);
  fire->GetTag<FirePlaceRevealerEffect>()->SetEnabled(false);
  Step();
  CHECK(ShadeAt(3, 1) == Color::Blue);

  room.GetLifeTime()->Despawn(corner, false);
  // A pass left in this list would outlive the obscurer that it draws for.
  CHECK(CustomRenderPipeline::CustomRenderPass::GetCustomRenderPasses().IsEmpty());
}

}  // namespace Testing::LitPropsTest
