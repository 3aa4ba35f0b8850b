/*
 * Checks that effects look right beside their props and leave nothing behind when they end. Most
 * tests tap or carry a prop in a PlayRoom, wait until its particles show, and compare their
 * sorting order, place or colour with the prop's. Then the effect runs out or the prop is
 * despawned, and the particles, counts or lists that hung on it must be gone. The last test skips
 * the prop's own triggers and decorates a hand-built object directly.
 */
#include "engine/core/Format.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/effects/VfxDecorator.h"
#include "game/Gameplay/effects/VfxPlayerComponent.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/media/timeline/TimelineDirector.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/Templates.h"

namespace Corvane::World::EffectsTests {

using namespace Testing;

/// The systems that show something, among the objects whose root has that name.
List<Ref<ParticleSystem>> FindShowing(std::string_view name) {
  List<Ref<ParticleSystem>> found;
  for (const Ref<Drawable>& drawable : Drawable::GetAll()) {
    const auto particles = drawable.As<ParticleSystem>();
    // Only the beginning of the name has to match, and a system without live particles is left
    // out, so a count of none can also mean that it is there but idle.
    if (particles && particles->GetName().starts_with(name) && particles->GetParticleCount() > 0) found.Add(particles);
  }
  return found;
}

int OrderOf(Prop prop) { return prop->GetComponentInChildren<SpriteRenderer>()->GetSortingOrder(); }

TEST("an effect plays on its prop and above it, and goes with its timeline or with the prop") {
  PlayRoom room;
  const Prop teddy = room.Put("Teddy", {2, 0});
  room.Settle();
  room.Tap(teddy);
  Wait(0.5);
  room.Tap(teddy);
  Wait(0.2);

  const auto hearts = FindShowing("Pictures");
  REQUIRE(hearts.Count() == 2);
  CHECK(hearts[0]->GetBounds().Center.x == doctest::Approx(2));
  CHECK(hearts[0]->GetSortingOrder() > OrderOf(teddy));

  // The first effect was 0.7 old at the count and the second 0.2. Now they are about 1.0 and 0.5:
  // the first has run out, and the second goes only because its prop does.
  Wait(0.3);
  CHECK(!hearts[0]);
  CHECK(hearts[1]);
  room.GetLifeTime()->Despawn(teddy);
  Step();
  CHECK(!hearts[1]);
}

TEST("a toy that is dipped into paint keeps that colour, and the drops have it too") {
  PlayRoom room;
  const Prop pot = room.Put("RedPaint", {2, 0});
  const Prop horse = room.Put("ToyHorse", {-2, 0});
  // The colour of a picture is read as its row in the palette, so equal rows mean equal colours.
  const auto rowOf = [](Prop prop) {
    return PartOf<SpriteRenderer>(prop, "Picture")->GetPropertyBlock().GetFloat(BaseProperties::PaletteRow);
  };
  CHECK(rowOf(horse) != rowOf(pot));

  room.Lift(room.Carry(horse, PlaceOf(pot) + Vector2(0, 1.5f)));
  // The test looks after each step, up to 60 times, to catch the drops as soon as they show rather
  // than guess the moment.
  for (int i = 0; i < 60 && FindShowing("Drops").IsEmpty(); ++i) Step();
  CHECK(FindShowing("Drops")[0]->GetStartColor() ==
        pot->GetTag<PropColorComponent>()->GetColorPair().GetPrimaryColor());

  // Away from the pot and after reopening, the colour can't come from the paint any more, only
  // from what was saved.
  room.Drag(horse, {-2, 0});
  room.Reopen();
  CHECK(rowOf(room.Find("ToyHorse")) == rowOf(room.Find("RedPaint")));
}

TEST("a disco ball counts while it is on: also when it is restored, and no more when it is gone") {
  PlayRoom room;
  const auto count = [&] { return room.Session->GetNumActiveDiscoDanceEffects(); };
  const Prop ball = room.Put("DiscoBall");
  // The taps end with the ball on, so that there is something to restore below.
  for (const int expected : {1, 0, 1}) {
    room.Tap(ball);
    Wait(0.6);
    CHECK(count() == expected);
  }

  room.Reopen();
  // The restored ball must count once: neither be forgotten (0) nor be added to the old count (2).
  CHECK(count() == 1);
  room.GetLifeTime()->Despawn(room.Find("DiscoBall"));
  Step();
  CHECK(count() == 0);
}

TEST("a pooled effect is drawn with the prop that it hangs below, until it is over") {
  PlayRoom room;
  const Prop globe = room.Put("SnowGlobe");
  room.Settle();
  room.Tap(globe);
  Wait(0.5);
  CHECK(FindShowing("Snowfall")[0]->GetSortingOrder() == OrderOf(globe) + 1);
  Wait(3);
  // A pooled effect isn't destroyed when it is over, so its entry in the prop's list must be
  // removed, or the prop would go on sorting it.
  CHECK(globe->GetTags().GetRelativeRendererSortOrders().IsEmpty());
}

TEST("a decorated effect is sorted and lit with its prop and follows its drags, for as long as it is there") {
  PlayRoom room;
  const Prop lamp = room.Put(R"({ "name": "Lantern", "components": [{ "add": true, "is": "LightingBehaviour" }] })");
  const auto grow = [](const char* name, const char* size) {
    // The doubled braces come out as single ones; only {0} and {1} are filled in. The timeline
    // scales the object above it and leaves it so at the end, so the size 2 or 3 tells later which
    // one played last.
    return Format(R"({{ "name": "{0}", "components": [{{ "is": "TimelineDirector", "stopBehaviour": "LeaveAsIs",
        "timelineBinder": {{ "timelineAsset": {{ "tracks": [{{ "is": "TransformTweenTrack", "target": "#/",
        "clips": [{{ "for": 0.1, "scale": {{ "to": {1} }} }}] }}] }} }} }}] }})",
                  name, size);
  };
  const Ref<SceneObject> effect = Build(R"({ "components": [
      { "is": "SpriteRenderer" },
      { "is": "RelativeRendererSortOrderComponent", "targetRenderer": "#", "relativeSortOrder": -1 },
      { "is": "RelativeOrderVfxDecorator" }, { "is": "LitVfxDecorator" },
      { "is": "DragStartEndVfxDecorator", "dragStartTimelineDirector": "#Up", "dragEndTimelineDirector": "#Down" }],
      "children": [)" + grow("Up", "2") +
                                        "," + grow("Down", "3") + "] }");
  const Ref<Renderer> renderer = effect->GetComponent<Renderer>();
  const auto isLit = [&] {
    return lamp->GetLightingBehaviour()->GetLightingApplicator().GetRenderers().Contains(renderer);
  };
  // The decorators are tied to the lamp by this call; before it the effect knows nothing of the
  // prop.
  VfxDecorator::DecorateAll(room.Session, effect, lamp, nullptr);
  Step();
  CHECK(renderer->GetSortingOrder() == OrderOf(lamp) - 1);
  CHECK(isLit());

  const int finger = room.Carry(lamp, {3, 1});
  Wait(0.3);
  CHECK(effect->GetTransform()->GetLocalScale().x == 2);
  room.Lift(finger);
  room.Settle();
  CHECK(effect->GetTransform()->GetLocalScale().x == 3);

  // Switching the effect off is how it ends here, while the lamp lives on, so its lists must let
  // go of the renderer by then.
  effect->SetActive(false);
  CHECK(lamp->GetTags().GetRelativeRendererSortOrders().IsEmpty());
  CHECK(!isLit());
}

}  // namespace Corvane::World::EffectsTests
