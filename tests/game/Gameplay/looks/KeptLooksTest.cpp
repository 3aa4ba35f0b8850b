/*
 * Builds small props from JSON, changes them through a component or a finger, and reads the result
 * from their renderers, transforms and parents. Where a look is meant to last, the room is
 * reopened to see that it comes back. Reopening replaces the props, so the lambdas used across it
 * find theirs by name at each call instead of holding on to one.
 */
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/characters/wardrobe/WardrobePropHolderTouchLogicComponent.h"
#include "game/Gameplay/colors/ColorReplacer.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/looks/FacingDirectionComponent.h"
#include "game/Gameplay/looks/NumericCounterComponent.h"
#include "game/Gameplay/looks/ThumbnailDataDisplay.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/saved/CharacterRecipe.h"
#include "tests/support/PlayRoom.h"

namespace Testing::KeptLooks {

TEST("a prop's colours fade, keep the pictures' alpha, and are back at the next visit") {
  PlayRoom room;
  const Prop toy = room.Put(R"({ "name": "Toy",
    "components": [{ "add": true, "is": "PropColorComponent", "colorPair": { "primaryColor": "#000000" } },
      { "add": true, "is": "ColorReplacerComponent", "propColorComponent": "#", "primaryColorRenderers": ["#Spot"],
        "transitionDuration": 1 }],
    "children": [{ "add": true, "name": "Spot", "components": [{ "is": "SpriteRenderer", "color": "#FFFFFF80" }] },
      { "add": true, "name": "Stripe", "components": [{ "is": "PropColorComponent", "priority": 1 }] }] })");
  const auto shown = [&] { return PartOf<SpriteRenderer>(room.Find("Toy"), "Spot")->GetColor(); };
  const Guid variation = Guid::FromName("red");
  // The toy has a colour component of its own, but the stripe's priority of 1 beats it.
  CHECK(PropColorComponent::GetMaximumPriorityComponent(toy)->GetName() == "Stripe");

  toy->GetTag<ColorReplacerComponent>()->StartTransitionTo({Color(1, 0, 0, 1), Color::White}, variation);
  Wait(0.5);
  // Half way through a fade of 1 second from black to red.
  CHECK(shown().R == doctest::Approx(0.5).epsilon(0.05));

  // The room is closed in the middle of the fade, yet full red comes back: the target is saved and
  // not the colour of the moment. The last two digits are still the picture's own alpha of 80.
  room.Reopen();
  CHECK(shown().ToString() == "#FF000080");
  CHECK(PartOf<PropColorComponent>(room.Find("Toy"))->GetColorVariation() == variation);
}

TEST("a change of colours plays its effect on the chosen part, and one without a duration ends once") {
  PlayRoom room;
  const Prop toy = room.Put(R"({ "name": "Toy",
    "components": [{ "add": true, "is": "PropColorComponent" },
      { "add": true, "is": "ColorReplacerComponent", "propColorComponent": "#", "primaryColorRenderers": ["#Spot"],
        "recolorVfx": { "id": "Spawn" }, "recolorVfxParent": "#Spot" }],
    "children": [{ "add": true, "name": "Spot", "components": [{ "is": "SpriteRenderer" }] }] })");
  const Ref<SpriteRenderer> spot = PartOf<SpriteRenderer>(toy, "Spot");
  const auto replacer = toy->GetTag<ColorReplacerComponent>();
  int ends = 0;
  const Connection ended = replacer->OnTransitionFinished.Add([&] { ++ends; });

  replacer->StartTransitionTo({Color(0, 0, 1, 1), Color::White}, Guid::FromName("blue"));
  // No "transitionDuration" is given, so one step is enough to reach the new colour.
  Step();
  CHECK(spot->GetColor() == Color(0, 0, 1, 1));
  // The effect plays on Spot, which "recolorVfxParent" names. It shows as a shrunken scale that is
  // back at 1 a second later.
  CHECK(spot->GetTransform()->GetLocalScale().x < 0.9f);
  Wait(1);
  CHECK(spot->GetTransform()->GetLocalScale().x == doctest::Approx(1));
  // Counted after a further second, so that an end reported again by a later frame would show.
  CHECK(ends == 1);
}

TEST("a prop looks where it is dragged, and does so at the next visit") {
  PlayRoom room;
  const Prop fish = room.Put(R"({ "name": "Fish",
    "components": [{ "add": true, "is": "FacingDirectionComponent", "affectedSpriteRenderer": "#Swing/Body" }],
    "children": [{ "add": true, "name": "Swing", "children": [
      { "add": true, "name": "Body", "components": [{ "is": "SpriteRenderer" }] }] }] })");
  const auto facesRight = [&] { return room.Find("Fish")->GetTag<FacingDirectionComponent>()->IsFacingRight(); };
  CHECK(!facesRight());
  // The tilt belongs to the parent, Swing. Turning round must not carry these 10 degrees over into
  // Body's own rotation.
  PartOf<Transform>(fish, "Swing")->SetLocalEulerAngles({0, 0, 10});
  room.Drag(fish, {4, 0});
  CHECK(facesRight());
  CHECK(PartOf<Transform>(fish, "Swing/Body")->GetLocalEulerAngles().z == doctest::Approx(0));
  room.Reopen();
  CHECK(facesRight());
  room.Drag(room.Find("Fish"), {-4, 0});
  CHECK(!facesRight());
}

TEST("a counter goes round, and takes any saved number") {
  PlayRoom room;
  room.Put(R"({ "name": "Counter",
    "components": [{ "add": true, "is": "NumericCounterComponent", "tensPlace": "#Tens", "onesPlace": "#Ones",
      "maxValue": 12, "digitSprites": ["art/common/digit-0", "art/common/digit-1", "art/common/digit-2"] }],
    "children": [{ "add": true, "name": "Tens", "components": [{ "is": "SpriteRenderer" }] },
      { "add": true, "name": "Ones", "components": [{ "is": "SpriteRenderer" }] }] })");
  const auto shown = [&] {
    std::string digits;
    for (const char* place : {"Tens", "Ones"}) {
      // The digit is the last character of the sprite's name, so "digit-1" gives 1. The numbers in
      // this test use no digit above 2, as there are sprites for just three.
      digits += PartOf<SpriteRenderer>(room.Find("Counter"), place)->GetSprite()->GetName().back();
    }
    return digits;
  };
  // 25 is above "maxValue"; the counter ends up at 12, and that is also what is saved.
  room.Find("Counter")->GetTag<NumericCounterComponent>()->SetCounter(25);
  std::string saved = room.Save();
  room.Reopen(saved);
  CHECK(shown() == "12");
  // One more than the maximum goes round to 0, which still shows both digits.
  room.Find("Counter")->GetTag<NumericCounterComponent>()->IncreaseCounter();
  CHECK(shown() == "00");

  // The 6 is the length of the text that is replaced. If the save didn't contain it, replace would
  // throw, so the check can't pass on an unchanged save. A negative number comes out as 0.
  room.Reopen(saved.replace(saved.find(R"("v":12)"), 6, R"("v":-5)"));
  CHECK(shown() == "00");
}

TEST("a thumbnail replaces the last one, in front of its prop") {
  PlayRoom room;
  const Prop sign = room.Put(R"({ "name": "Sign",
    "components": [{ "add": true, "is": "ThumbnailDataDisplayTag",
      "config": { "pivot": "#Pivot", "recolorableMaterialTemplate": "materials/tones/blue" } }],
    "children": [{ "add": true, "name": "Pivot" }] })");
  const Ref<CharacterOption> hoodie = CharacterRecipe::GetOptionDefinition("Hoodie");
  const Ref<Transform> pivot = sign->GetTransform()->Find("Pivot");
  const auto heightInPalette = [&] {
    // The first child is looked up at each call, because Show replaces the pivot's children.
    return pivot->GetChild(0)->GetComponent<SpriteRenderer>()->GetSharedMaterial()->GetFloat("_VariationV");
  };
  const auto display = sign->GetTag<ThumbnailDataDisplayTag>();
  display->Show(hoodie->GetThumbnailData(), hoodie->GetColorVariationSet(), 0);
  // The second call must clear away what the first one made, both under the pivot and among the
  // prop's sort orders, or the counts below would be doubled. The steps let the removal finish
  // before anything is counted.
  display->Show(hoodie->GetThumbnailData(), hoodie->GetColorVariationSet(), 0);
  Step(2);

  const int count = hoodie->GetThumbnailData().GetParts().Count();
  REQUIRE(pivot->GetChildCount() == count);
  CHECK(sign->GetTags().GetRelativeRendererSortOrders().Count() == count);
  CHECK(pivot->GetChild(0)->GetComponent<SpriteRenderer>()->GetSortingOrder() >
        sign->GetOrderableComponent()->GetLowestSortingOrder());
  const float before = heightInPalette();
  // Going from variation 0 to 3 recolours the parts that are already there, without another Show,
  // and has to raise the value read from the material.
  display->SetColorData(hoodie->GetColorVariationSet(), 3);
  CHECK(heightInPalette() > before);
}

TEST("a finger on a worn hat carries the wearer, unless it holds still first") {
  PlayRoom room;
  const Prop wearer = room.Put(R"({ "name": "Wearer", "children": [{ "add": true, "name": "Head", "at": [0, 2],
    "components": [{ "is": "Surface" }, { "is": "BoxCollider", "size": [3, 1] }, { "is": "SpriteRenderer" },
      { "is": "WardrobePropHolderTouchLogicComponent", "propParent": "#" }] }] })");
  const Prop hat = room.Spawn("Hat");
  const auto head = PartOf<PropParent>(wearer, "Head");
  head->ForceAddChild(hat, head->GetTransform()->GetPosition(), false);
  hat->GetMovableComponent()->SetEnabled(false);

  const auto pull = [&](double secondsStill) {
    // 1.3 to the right of the middle is still on the Head's collider, which reaches 1.5 to each
    // side. The point is worked out for each pull, since the first one moves the wearer.
    const Vector2 brim = Vector2(head->GetTransform()->GetPosition()) + Vector2(1.3f, 0);
    const int finger = room.Press(brim);
    Wait(secondsStill);
    room.Move(finger, brim + Vector2(1, 0));
    room.Move(finger, brim + Vector2(3, 0));
    Wait(0.3);
    room.Lift(finger);
    room.Settle();
  };
  pull(0);
  // Pulled without a pause, the wearer comes along and keeps the hat on.
  CHECK(PlaceOf(wearer).x > 1);
  CHECK(hat->GetParentProp() == wearer);

  const Vector2 place = PlaceOf(wearer);
  // The extra 0.05 takes the hold just past the limit. This time the hat comes off and lands in
  // the room, while the wearer stays where it was.
  pull(WardrobePropHolderTouchLogicComponent::GetHeadgearHoldTimeBeforeDrag() + 0.05);
  CHECK(IsNear(PlaceOf(wearer), place));
  CHECK(hat->GetParentProp() == room.Map);
}

}  // namespace Testing::KeptLooks
