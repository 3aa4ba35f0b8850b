#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/data/actions/CharacterActionBase.h"

namespace Corvane::World {

/// An action that needs neither a prop nor a place.
class StandaloneCharacterAction : public CharacterActionBase {
  FIELDS(CharacterActionBase)
};

/// One that goes on until it is stopped.
class LoopingStandaloneCharacterAction : public StandaloneCharacterAction {
  FIELDS(StandaloneCharacterAction)
};

/// One that props all over the location answer: a spell.
class MessageBroadcasterCharacterAction : public StandaloneCharacterAction {
 public:
  float GetMessageDelay() const { return _messageDelay; }

 private:
  float _messageDelay = 0;  // seconds after the start

  FIELDS(StandaloneCharacterAction, _messageDelay)
};

/// The menu of actions.
class CharacterStandaloneActionsConfig : public Asset {
 public:
  ReadOnlyList<Ref<StandaloneCharacterAction>> GetActionOptions() const { return _actionOptions; }
  AssetReference GetActionsIconAssetReference() const { return _actionsIconAssetReference; }

 private:
  List<Ref<StandaloneCharacterAction>> _actionOptions;
  AssetReference _actionsIconAssetReference;

  FIELDS(Asset, _actionOptions, _actionsIconAssetReference)
};

}  // namespace Corvane::World
