/*
 * Tests the doctor's scales, X-ray screen and light box, for the most part in the real place with
 * the props that stand there. Patients are found or spawned, dropped onto a surface and given time
 * to come to rest; then the mark, the rendered picture or a slide's state is read. Patients are
 * despawned after use, so that the next one is measured alone. The last test uses an empty room
 * instead, because it has to build an old arrangement of slides by hand.
 */
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/Town.h"

namespace Testing::SurgeryTest {

/// The real place, with all that stands in it.
struct Surgery : Town {
  Surgery() { Enter("Scene-Doctor-Background"); }

  // Searches everything below the map and returns the first prop with that id, or null if there is
  // none.
  Prop Find(const Text& id) const {
    for (Prop prop : GetSession()->GetMap()->GetProp()->GetComponentsInChildren<PropComponent>()) {
      if (prop->GetId() == id) return prop;
    }
    return nullptr;
  }
  Prop Spawn(const Text& id) const { return GetSession()->GetPropLifeTimeUtils()->Spawn(GetEntry(id)); }

  /// Lets it fall onto that surface of another prop, and waits until everything is still.
  static void Drop(Prop prop, Prop onto, const char* surface) {
    // Starts half a unit above the surface, so that the prop really falls and lands as it would
    // after a drag. The check at the end stops a missed landing from passing as a wrong
    // measurement.
    prop->GetTransform()->SetPosition(onto->GetTransform()->Find(surface)->GetPosition() + Vector3(0, 0.5f, 0));
    prop->GetGravityComponent()->FallToSurfaceFromPoint(true);
    Wait(4);
    CHECK(prop->GetParentProp() == onto);
  }
};

TEST("the mark on the scales stops at the top of whoever stands there") {
  const Surgery surgery;
  const Prop scales = surgery.Find("MeasuringScales");
  const Prop baby = surgery.Spawn("BabyCharacter");
  // The height of 1.5 expected below belongs to this recipe, so the baby gets it before it is
  // measured.
  baby->GetCharacterCustomizationComponent()->ApplyCharacterRecipe(
      Current::UserData()->Characters["Bibi"]->CharacterCustomization->CharacterRecipe);

  // Returns how far the mark stands above the plate. It despawns the patient to free the scales,
  // so a prop can be measured just once.
  const auto measure = [&](Prop patient) {
    Surgery::Drop(patient, scales, "Plate");
    const float mark = scales->GetTransform()->Find("Front/Mark")->GetPosition().y;
    surgery.GetSession()->GetPropLifeTimeUtils()->Despawn(patient);
    Step();
    return mark - scales->GetTransform()->Find("Plate")->GetPosition().y;
  };
  const std::pair<Prop, float> patients[] = {
      {surgery.Find("Astrid"), 3.75f}, {surgery.Find("Signe"), 2.43f}, {baby, 1.5f}};
  for (const auto& [patient, height] : patients) {
    // Copied beforehand, because the patient is gone by the time the message is needed.
    const std::string id = *patient->GetId();
    // doctest adds 1 to the value before it applies epsilon, so 3.75 may be off by about 0.04 *
    // 4.75 = 0.19.
    CHECK_MESSAGE(measure(patient) == doctest::Approx(height).epsilon(0.04), id);
  }

  CHECK(measure(surgery.Spawn("Cat")) == doctest::Approx(1.7f).epsilon(0.1));  // its tail wags

  // With whoever sits in it.
  const Prop wheelchair = surgery.Find("Wheelchair");
  // The sitter goes into the wheelchair first, and both then go onto the scales as one. The mark
  // has to take the children of what stands there into account.
  Surgery::Drop(surgery.Find("Matteo"), wheelchair, "Seat");
  CHECK(measure(wheelchair) == doctest::Approx(3.3f).epsilon(0.04));
}

TEST("behind the X-ray screen grown-ups, children and babies show their bones, while it is in view") {
  const Surgery surgery;
  const Prop screen = surgery.Find("XRayScreen");
  const auto camera = PartOf<Camera>(screen, "Sight");
  const auto view = surgery.GetSession()->GetMap()->GetCameraDragComponent();
  Wait(0.2);
  CHECK(!camera->IsEnabled());

  // Renders the camera on the spot and reads back the very texture that the screen displays. The
  // result is the share of pixels that are nearly opaque.
  const auto look = [&] {
    camera->Render();
    const auto picture = PartOf<Renderer>(screen, "Picture/Front/Bones")->GetPropertyBlock().GetTexture("_MainTex");
    const Pixels pixels = picture.As<RenderTexture>()->ReadPixels();
    int bones = 0;
    // Pixels have four bytes with alpha last, so the walk starts at 3 and goes on in fours. The
    // comparison adds 1 for each alpha above 200.
    for (size_t alpha = 3; alpha < pixels.Bytes.size(); alpha += 4) bones += pixels.Bytes[alpha] > 200;
    return 100.0 * bones / (pixels.Width * pixels.Height);  // per cent
  };
  view->ScrollTo(28);
  Wait(0.3);
  CHECK(camera->IsEnabled());
  // With nobody behind the screen the picture must be quite empty, or the shares below would
  // include something else.
  CHECK(look() == 0);

  const std::pair<Prop, double> patients[] = {
      {surgery.Find("Astrid"), 20}, {surgery.Find("Signe"), 15}, {surgery.Spawn("BabyCharacter"), 8.3}};
  for (const auto& [patient, share] : patients) {
    Surgery::Drop(patient, screen, "Behind");
    CHECK(look() == doctest::Approx(share).epsilon(0.1));
    surgery.GetSession()->GetPropLifeTimeUtils()->Despawn(patient);
    Step();
  }
  // Scrolls away again: the camera must switch off as well as on, so that it doesn't render
  // unseen.
  view->ScrollTo(5);
  Wait(0.3);
  CHECK(!camera->IsEnabled());
}

TEST("slides glow only on a light box that is on") {
  const Surgery surgery;
  const Prop box = surgery.Find("LightBox"), hand = surgery.Find("HandSlide"), fish = surgery.Find("FishSlide");
  const auto machine = box->GetTag<StateMachineComponent>();
  // The hand slide already hangs on the box and the fish slide doesn't. The double brackets are
  // there because doctest can't take && apart.
  CHECK((StateOf(hand) == "Lit" && StateOf(fish) == "Dark"));
  // The machine is switched directly, and the slide has to follow at once, without a step in
  // between.
  machine->EnterState(PartOf<StateComponent>(box, "Off"));
  CHECK(StateOf(hand) == "Dark");
  machine->EnterState(PartOf<StateComponent>(box, "On"));
  CHECK(StateOf(hand) == "Lit");

  // Makes room on the box before the fish slide is dropped there.
  surgery.GetSession()->GetPropLifeTimeUtils()->Despawn(surgery.Find("TeethSlide"));
  Step();
  Surgery::Drop(fish, box, "Clips");
  CHECK(StateOf(fish) == "Lit");
  surgery.GetSession()->GetGroundSurface()->ForceAddChildWithoutFalling(hand);
  CHECK(StateOf(hand) == "Dark");
}

TEST("slides that an earlier version hung anywhere along a light box get a clip each") {
  PlayRoom room;
  // Hangs the slides on the line itself, and not on one of its clips, to rebuild the old
  // arrangement.
  const auto line = PartOf<PropParent>(room.Put("LightBox", {0, 2}), "Clips/Line");
  for (const auto& [slide, x] : {std::pair{"HandSlide", -0.4f}, {"FishSlide", -0.1f}}) {
    line->ForceAddChild(room.Put(slide), line->GetTransform()->TransformPoint({x, 0, 0}), /*animate=*/false);
  }
  room.Reopen();
  // The slides hung at -0.4 and -0.1, both on the same side of the line's origin. Their order
  // along the line decides, so the second still gets the right clip.
  CHECK(room.Find("HandSlide")->GetParentSurface()->GetName() == "Left");
  CHECK(room.Find("FishSlide")->GetParentSurface()->GetName() == "Right");
}

}  // namespace Testing::SurgeryTest
