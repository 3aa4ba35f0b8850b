// What the bake can't see in the shipped places.

#include "engine/assets/Assets.h"
#include "engine/assets/TextAsset.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/surfaces/SnapContainer.h"
#include "game/Gameplay/touch/MovableComponent.h"
#include "game/data/saved/SavedGame.h"
#include "tests/support/Town.h"

namespace Testing::Places {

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
  const List<Ref<PropComponent>> props = prop->GetChildren().Clone();
  for (const auto& child : prop->GetChildren()) props.AddRange(ListPropsOn(child));
  return props;
}

TEST("a new player finds all that the home's start names, and every empty board there catches what is dropped on it") {
  Town town;
  town.Enter(Town::Home);
  const List<Ref<PropComponent>> props = ListPropsOn(town.GetSession()->GetMap()->GetProp());

  const List<Text> missing;
  CollectIds(FromJson<SavedGame>(Assets::Load<TextAsset>("places/home/start")->GetText()).Map->GetSavedProp(), missing);
  int carriedCount = 0;
  Ref<PropComponent> ball;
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
      if (isRail || !board->GetOwner()->IsActiveInHierarchy() || !board->GetChildren().IsEmpty()) continue;

      ball->GetTransform()->SetPosition(board->GetTransform()->GetPosition() + Vector3(0, 0.03f, 0));
      const auto landing = ball->GetGravityComponent()->GetPotentialPropParentAndPosition();
      CHECK_MESSAGE((landing && landing->Surface->GetProp() == prop), board->GetOwner()->GetPath());
    }
  }
}

}  // namespace Testing::Places
