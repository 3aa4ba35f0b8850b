#pragma once

#include "engine/scene/Scene.h"
#include "game/Gameplay/characters/actions/ActionUtils.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/actions/CharacterHandHoldComponent.h"
#include "game/data/actions/CharacterPlacementAction.h"
#include "tests/game/Gameplay/characters/People.h"

namespace Testing {

inline Ref<CharacterActionsAndEmojisComponent> ActionsOf(Prop character) {
  return character->GetCharacterPropComponent()->GetCharacterActionsAndEmojisComponent();
}

inline void Do(Prop character, const std::string& actionId) {
  ActionsOf(character)->SetCharacterAction(ActionUtils::GetActionCatalog()->GetEntry(actionId));
}

inline std::string DoingOf(Prop character) { return ActionsOf(character)->GetCurrentAction()->GetId().ToString(); }

/// False when its action is still running after five seconds.
inline bool WaitUntilIdle(Prop character) {
  for (int frame = 0; frame < 300 && DoingOf(character) != "NoneAction"; ++frame) Step();
  return DoingOf(character) == "NoneAction";
}

/// "KickBall ThrowBall of Ball". Asking stops its action.
inline std::string OffersOf(Prop character) {
  std::string offers;
  const Connection told = ActionsOf(character)->OnCharacterAvailableActionsChanged.Add(
      [&](List<Ref<CharacterPlacementAction>> actions, Prop single) {
        for (Ref<CharacterPlacementAction> action : actions) offers += action->GetId().ToString() + " ";
        if (single) offers += "of " + single->GetId().ToString();
      });
  ActionsOf(character)->RefreshAvailableActions();
  return offers;
}

/// Puts a new prop into its hand, and waits for the arm.
inline Prop Give(PlayRoom& room, Prop character, std::string_view what, CharacterHand side = CharacterHand::Right) {
  const auto actions = ActionsOf(character);
  const auto hand = side == CharacterHand::Right ? actions->GetRightHandSurface() : actions->GetLeftHandSurface();
  const Prop prop = room.Spawn(what);
  hand->ForceAddChild(prop, hand->GetTransform()->GetPosition(), false);
  Wait(0.3f);
  return prop;
}

}  // namespace Testing
