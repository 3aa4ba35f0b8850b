#pragma once

#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

class CharacterActionBase;
class CharacterActionCatalog;
class CharacterActionsAndEmojisComponent;
class CharacterEmojiCatalog;
class CharacterPlacementAction;
class IAsyncActionExecutionHandle;
class StateHelperBehaviour;
enum class CharacterActionPlacementType : int;

/// What the actions' tags, their handles and the panel all need to know.
class ActionUtils {
 public:
  static Ref<CharacterActionCatalog> GetActionCatalog();
  static Ref<CharacterEmojiCatalog> GetEmojiCatalog();

  /// By its condition. The holder, the prop that offers the action, is none for a standalone one.
  static bool IsActionAvailable(Ref<CharacterActionBase> characterAction, Ref<PropComponent> characterProp,
                                Ref<PropComponent> actionHolderProp);
  /// Whether the holder offers it from that hand, or from below the character.
  static bool GetIsPlacementActionValid(Ref<CharacterPlacementAction> action, Ref<PropComponent> characterProp,
                                        Ref<PropComponent> actionHolderProp,
                                        CharacterActionPlacementType targetPlacementType);
  static bool TryGetCharacterAndActionEmojiController(Ref<PropComponent> prop, Ref<CharacterPropComponent>& character,
                                                      Ref<CharacterActionsAndEmojisComponent>& controller);

  /// The first of the animator's helpers that is marked for this handle, or none.
  static Shared<StateHelperBehaviour> GetActionMatchingStateHelperBehaviour(Ref<CharacterPropComponent> character,
                                                                            const IAsyncActionExecutionHandle& handle);
  /// Throws InvalidOperationError in place of none: the action would never end.
  static Shared<StateHelperBehaviour> RequireStateHelper(Ref<CharacterPropComponent> character,
                                                         const IAsyncActionExecutionHandle& handle,
                                                         Ref<CharacterActionBase> action);
};

}  // namespace Corvane::World
