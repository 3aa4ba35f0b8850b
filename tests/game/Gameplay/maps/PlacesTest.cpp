// What the bake can't see in the shipped places.

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/data/saved/SavedGame.h"
#include "tests/support/Town.h"

namespace Testing::Places {

// Walks the saved tree depth first and adds the catalogue id of every saved prop, skipping holders
// without one. The list is passed by value but shares its content, so the caller sees what is
// added. An id that is placed twice is listed twice.
void CollectIds(Shared<SavedProp> saved, List<Text> ids) {
  for (const auto& surface : saved->PropParents) {
    for (const auto& holder : surface->Children) {
      if (!holder->PersistentSavedProp) continue;
      ids.Add(holder->PersistentSavedProp->PropCatalogEntryId);
      CollectIds(holder->PersistentSavedProp, ids);
    }
  }
}

List<Ref<PropComponent>> ListPropsOn(Ref<PropComponent> prop) {
  // Cloned because the descendants are appended to it; without the copy they would end up among
  // the prop's own children.
  List<Ref<PropComponent>> props = prop->GetChildren().Clone();
  for (const auto& child : prop->GetChildren()) props.AddRange(ListPropsOn(child));
  return props;
}

TEST("a new player finds all that the home's start names, and every empty board there catches what is dropped on it") {
  Town town;
  town.Enter(Town::Home);
  const List<Ref<PropComponent>> props = ListPropsOn(town.GetSession()->GetMap()->GetProp());

  List<Text> missing;
  CollectIds(FromJson<SavedGame>(Assets::Load<TextAsset>("places/home/start")->GetText()).Map->GetSavedProp(), missing);
  int carriedCount = 0;
  Ref<PropComponent> ball;
  // Each prop that exists takes its id off the list, so what remains was named by the start but
  // never made. The same pass counts what a player can carry and picks out the ball, which the
  // second loop can't do without.
  for (const auto& prop : props) {
    missing.Remove(prop->GetId());
    carriedCount += prop->GetMovableComponent() && prop->GetMovableComponent()->IsMovableByUser();
    if (prop->GetId() == "Ball") ball = prop;
  }
  for (const Text& id : missing) FAIL_CHECK(*id);
  CHECK(carriedCount >= 60);

  for (const auto& prop : props) {
    for (const auto& board : prop->GetTags().GetTagsByInterface<SnapContainer>()) {
      const bool isRail = board->GetName() == "Bar";
      // Left out are rails, boards that belong to a character, boards that are switched off and
      // boards that already hold something, since none of these has to catch the ball.
      if (isRail || prop->GetCharacterPropComponent() || !board->GetOwner()->IsActiveInHierarchy() ||
          !board->GetChildren().IsEmpty())
        continue;

      // One ball is moved from board to board, a little above each, and asked where it would land.
      // Another surface of the same prop is accepted as well.
      ball->GetTransform()->SetPosition(board->GetTransform()->GetPosition() + Vector3(0, 0.03f, 0));
      const auto landing = ball->GetGravityComponent()->GetPotentialPropParentAndPosition(nullptr, Mover::Finger);
      CHECK_MESSAGE((landing && landing->Surface->GetProp() == prop), board->GetOwner()->GetPath());
    }
  }
}

/// Whether a finger somewhere on it gets it, or something that a child can lift out of the way.
bool CanBeReached(const Town& town, Ref<PropComponent> prop) {
  const Bounds box = prop->GetComponentInChildren<Collider>()->GetBounds();
  // Tries the centre and a point 70% of the way to each edge: on a box 1 wide the side points are
  // 0.35 from the middle. A thing that is half covered can still be taken by its free side.
  for (const Vector2& side :
       {Vector2(0, 0), Vector2(0, 0.7f), Vector2(0, -0.7f), Vector2(-0.7f, 0), Vector2(0.7f, 0)}) {
    const Vector2 finger = town.GetCamera()->WorldToScreenPoint(Vector2(box.Center) + side * Vector2(box.Extents));
    const Ref<SceneObject> touched = town.GetSession()->GetTouchManager()->FindTouchedObject(finger);
    // The touched prop needn't be the one that was asked for; one lying over it counts too, if the
    // user can move it.
    if (touched && touched->GetComponentInParent<PropComponent>()->IsMovableByUser()) return true;
  }
  return false;
}

TEST("wherever in the home a small thing is let go, it can be picked up again") {
  Town town;
  town.Enter(Town::Home);
  const Shared<PropLifeTimeUtils> lifeTime = town.GetSession()->GetPropLifeTimeUtils();
  // Empty on purpose: it gives doctest a run in which the doors stay as they are.
  SUBCASE("as a child finds it") {}
  SUBCASE("with all doors open") {
    for (const auto& prop : ListPropsOn(town.GetSession()->GetMap()->GetProp())) {
      // A child named Open is taken as the sign that a prop has something to open.
      if (prop->GetTransform()->Find("Open")) prop->GetTag<StateMachineComponent>()->TryEnterNextState();
    }
  }

  // 168 columns at four heights make 672 drops, each with a berry of its own.
  for (float x = 0.5f; x < 50.7f; x += 0.3f) {
    for (const float y : {4.1f, -1.0f, -2.85f, -3.3f}) {
      const Ref<PropComponent> berry = lifeTime->Spawn(Town::GetEntry("Strawberry"));
      berry->GetTransform()->SetPosition({x, y, 0});
      berry->GetGravityComponent()->FallToSurfaceFromPoint(false);
      Step();
      // A Ref turns false once its object is destroyed, so this has to come before any use of the
      // berry.
      if (!berry) continue;  // into the bin, or a mouth

      CHECK_MESSAGE(CanBeReached(town, berry), x, ", ", y, ": ", berry->GetOwner()->GetPath());
      // Removed before the next drop, so that berries don't pile up and cover each other.
      lifeTime->Despawn(berry, false);
    }
  }
}

TEST("the fire is heard in the living room, and not in the bedroom") {
  Town town;
  town.Enter(Town::Home);
  Ref<AudioSource> fire;
  for (const auto& source : Scene::FindComponents<AudioSource>()) {
    if (source->IsPlaying() && source->GetClip()->GetName() == "sounds/clips/fire") fire = source;
  }
  REQUIRE(fire);
  // At a blend of 1 the sound is fully placed in space; the distances below would mean little for
  // a flat one.
  CHECK(fire->GetPlacement().SpatialBlend == 1);

  const auto distanceFrom = [&](float x) {
    town.GetSession()->GetMap()->GetCameraDragComponent()->ScrollTo(x);
    // A frame has to pass after scrolling, so that the listener is measured at its new place.
    Step();
    return distance(fire->GetTransform()->GetPosition(), AudioListener::GetHeard()->GetTransform()->GetPosition());
  };
  CHECK(distanceFrom(15) < fire->GetPlacement().MinDistance);
  CHECK(distanceFrom(42) > fire->GetPlacement().MaxDistance);
}

}  // namespace Testing::Places
