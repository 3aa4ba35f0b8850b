/*
 * Makes props shed their load when something is added to a surface or lands on it. Each tag
 * settles on its surface in OnInit and then reacts to the events of that surface: older children
 * give way to a newcomer, landed ones fall at once or after a delay, or the newcomer is told to
 * let go of its own children. A shared stack of holders steers where dropped props may come to
 * rest.
 */
#include "game/Gameplay/Tags/Children/ChildDroppers.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/surfaces/FreePlace.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

namespace {

/// The props that make room just now. Where two lie over each other, each would push its load onto the other for ever.
class MakingRoom {
 public:
  explicit MakingRoom(Ref<PropComponent> holder) { _holders.Add(holder); }
  // Nested drops end in reverse order, so the last entry is the one that this object added.
  ~MakingRoom() { _holders.RemoveAt(_holders.Count() - 1); }
  MakingRoom(const MakingRoom&) = delete;

  static bool Includes(Ref<PropComponent> prop) { return _holders.Contains(prop); }

 private:
  static inline List<Ref<PropComponent>> _holders;
};

void DropChildPastHolder(Ref<PropComponent> child, Ref<PropComponent> holder) {
  const MakingRoom turn(holder);
  // The holder stays listed until FallOff returns. If A's child lands on B and makes B drop too,
  // B's load passes both A and B.
  FallOff(child, [](Ref<PropComponent> below) { return !MakingRoom::Includes(below); });
}

}  // namespace

void DropChildrenOnChildAdded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildAdded.Add(this, &DropChildrenOnChildAdded::HandleChildAdded));
}

void DropChildrenOnChildAdded::HandleChildAdded(Ref<PropComponent> newcomer) {
  for (Ref<PropComponent> child : _propParent->GetChildren().Backwards()) {
    if (child != newcomer) DropChildPastHolder(child, GetProp());
  }
}

void DropChildrenOnChildLanded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildLanded.Add(this, &DropChildrenOnChildLanded::HandleChildLanded));
  // A child that leaves during the delay must not be dropped from wherever it is by then.
  UntilDespawn(_propParent->OnChildRemoved.Add(this, [this](Ref<PropComponent> child) { _landed.Remove(child); }));
  UntilDespawn(_timer.OnComplete.Add(this, &DropChildrenOnChildLanded::DropLanded));
  SetEnabled(false);
}

void DropChildrenOnChildLanded::HandleChildLanded(Ref<PropComponent> child) {
  if (_delay <= 0) return DropChildPastHolder(child, GetProp());
  // A child that lands again during the delay is listed once, so it is dropped once.
  if (!_landed.Contains(child)) _landed.Add(child);
  _timer.Start(_delay, /*loop=*/false);
  SetEnabled(true);
}

void DropChildrenOnChildLanded::Update() { _timer.Update(Clock::GetDeltaTime()); }

void DropChildrenOnChildLanded::DropLanded() {
  SetEnabled(false);
  // The list is emptied first, because a drop can take a child off the surface, and the handler
  // for that changes _landed.
  for (Ref<PropComponent> child : std::exchange(_landed, {})) {
    if (child && !child->IsDespawning()) DropChildPastHolder(child, GetProp());
  }
}

void UnparentOnChildAdded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildAdded.Add(this, &UnparentOnChildAdded::HandleChildAdded));
}

void UnparentOnChildAdded::HandleChildAdded(Ref<PropComponent> child) {
  if (GetProp()->HasLoadedChildren()) child->UnparentChildrenByCondition({GetProp(), child}, _filterCondition);
}

REGISTER(DropChildrenOnChildAdded)
REGISTER(DropChildrenOnChildLanded)
REGISTER(UnparentOnChildAdded)

}  // namespace Corvane::World
