#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/scene/Transform.h"
#include "game/Gameplay/props/PropComponent.h"

namespace Corvane::World {

/// Base of every behaviour of a prop. It sits on the prop's object or on one below it.
///
/// The hooks come in the order in which they stand here. Each pass asks all tags of the prop before the next begins:
/// the first three from the last tag to the first, OnSave and OnDespawn from the first to the last.
class PropTag : public Component {
 public:
  /// Given by the bake. Saved records are filed under it; all copies of a template share it.
  const std::string& GetTagId() const { return _id; }
  bool GetSaveEnabled() const { return _saveEnabled; }
  void SetSaveEnabled(bool isEnabled) { _saveEnabled = isEnabled; }

  /// Both are none before the prop is initialised, so in `Created` and the first `Enabled`.
  Ref<PropComponent> GetProp() const { return _prop; }
  const Shared<GameplaySession>& GetGameplaySession() const { return _gameplaySession; }

  /// Of the prop's tags on this tag's own object.
  template <class T>
  Ref<T> GetTag() const {
    return _prop->GetTag<T>(GetOwner());
  }
  template <class T>
  Ref<T> GetDerivedTag() const {
    return _prop->GetDerivedTag<T>(GetOwner());
  }

  /// For a tag that comes to a living prop later, with an effect. The prop doesn't list it: whoever brought it calls
  /// LeaveProp in the end.
  void JoinProp(Ref<PropComponent> prop);
  void LeaveProp() { Despawn(); }

 protected:
  PropTag() = default;

  /// The record is none for a new prop, and for a tag that isn't saved.
  virtual void OnInit(Shared<SavedProp> /*savedProp*/) {}
  /// All tags have had OnInit, and the attach point is chosen. The record is none for a new prop only.
  virtual void OnPropInitialized(Shared<SavedProp> /*savedProp*/) {}
  /// Of a restored prop only: all that rests on it is back, though it doesn't rest on anything yet itself.
  virtual void OnPropLoaded() {}
  virtual void OnSave(Shared<SavedProp> /*savedProp*/) {}
  /// The object lives on to the end of the frame.
  virtual void OnDespawn() {}

  /// `UntilDespawn(surface->OnChildLanded.Add(this, &Bell::Ring))`: the subscription ends just before OnDespawn.
  void UntilDespawn(Connection connection) { _untilDespawn.push_back(std::move(connection)); }

  /// The session's.
  const Shared<GameEventBus>& GetGameEventBus() const;
  const Shared<PropLifeTimeUtils>& GetPropLifeTimeUtils() const;

 private:
  friend class PropComponent;

  void Init(Shared<GameplaySession> session, Ref<PropComponent> prop);
  void Start(Shared<SavedProp> savedProp);
  void Save(Shared<SavedProp> savedProp);
  void Despawn();

  std::string _id;
  bool _saveEnabled = true;

  bool _hadOnInit = false;
  Ref<PropComponent> _prop;
  Shared<GameplaySession> _gameplaySession;
  std::vector<Connection> _untilDespawn;

  FIELDS(Component, _id, _saveEnabled)
};

}  // namespace Corvane::World
