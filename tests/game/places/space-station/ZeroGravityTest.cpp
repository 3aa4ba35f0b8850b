/*
 * Turns the gravity of the space station off and on and follows the props by their height over
 * time. While it is off they are children of the surface Floating. Turning it on again empties
 * that surface at once, though the props still need a moment to come down.
 */
#include "game/places/space-station/ZeroGravityComponent.h"

#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "tests/support/Town.h"

namespace Testing::ZeroGravityTest {

TEST("what floats stays between its bounds and below the ceiling, and all of it comes down") {
  Town station;
  station.Enter("Scene-SpaceStation-Background");
  const Ref<PropComponent> map = station.GetSession()->GetMap()->GetProp();
  const auto gravity = map->GetTag<ZeroGravityComponent>();
  const auto floating = map->GetTransform()->Find("Floating")->GetComponent<PropParent>();
  const Ref<PropComponent> yara = Scene::Find("Character - Yara")->GetComponent<PropComponent>();
  station.GetSession()->GetGroundSurface()->ForceAddChild(yara, {27, 1.9, 0}, /*animate=*/false);

  gravity->TurnOnZeroGravity();
  CHECK(yara->GetParentSurface() == floating);
  // A copy, because the surface's own list is empty by the time the landing is checked.
  const List<Ref<PropComponent>> loose = floating->GetChildren().Clone();
  CHECK(loose.Count() == 6);  // with three things on the shelf and two on the floor
  // The bounds are checked only after the rise; from then on 40 looks, 0.3 seconds apart, cover 12
  // seconds.
  Wait(1.6);
  for (int moment = 0; moment < 40; ++moment) {
    Wait(0.3);
    for (const Ref<PropComponent>& prop : loose) {
      const float y = prop->GetTransform()->GetPosition().y;
      INFO(prop->GetName());
      CHECK(y >= ZeroGravityComponent::MinFloatY - 0.05f);
      CHECK(y <= ZeroGravityComponent::MaxFloatY + 0.05f);
      // y is taken as the lower edge, so the height of the prop is added to get its top.
      CHECK(y + prop->GetPropCatalogEntry()->GetBoundsSize().y < 9.6f);
    }
  }

  gravity->TurnOffZeroGravity();
  CHECK(floating->GetChildren().IsEmpty());
  Wait(1.5);
  for (const Ref<PropComponent>& prop : loose) CHECK(prop->GetTransform()->GetPosition().y < 2.1f);
}

TEST("what is left while it rises is found where it floats") {
  Town station;
  station.Enter("Scene-SpaceStation-Background");
  const Ref<PropComponent> map = station.GetSession()->GetMap()->GetProp();
  map->GetTag<ZeroGravityComponent>()->TurnOnZeroGravity();
  // Short enough that the rise is still under way when the map is saved.
  Wait(0.2f);
  map->Save();
  const auto floating = map->GetTransform()->Find("Floating")->GetComponent<PropParent>();
  // Without this the loop would pass on an empty list.
  CHECK_FALSE(floating->GetChildren().IsEmpty());
  for (const Ref<PropComponent>& prop : floating->GetChildren()) {
    CHECK(prop->GetTransform()->GetPosition().y >= ZeroGravityComponent::MinFloatY);
  }
}

}  // namespace Testing::ZeroGravityTest
