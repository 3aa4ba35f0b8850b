/*
 * Answers what happens on a surface by sending props on. Each tag finds its surface at the start
 * and listens to it until it despawns. Two of them let props fall straight down, and both enter
 * their own prop in one shared list for as long as that goes on, since the search for a landing
 * place refuses the props in it. The third leaves the newcomer where it is and takes off what that
 * carries.
 */
#include "game/Gameplay/children/ChildDroppers.h"

#include "engine/core/Clock.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/landing/RestingPlace.h"
#include "game/Gameplay/props/NamedOrOwn.h"
#include "game/Gameplay/surfaces/PropParent.h"

namespace Corvane::World {

namespace {

/// The props that make room just now. Where two lie over each other, each would push its load onto the other for ever.
class MakingRoom {
 public:
  explicit MakingRoom(Ref<PropComponent> holder) { _holders.Add(holder); }
  // Takes off the last entry, whichever it is, so these objects must end in the reverse order of
  // their making, as locals in nested calls do.
  ~MakingRoom() { _holders.RemoveAt(_holders.Count() - 1); }
  MakingRoom(const MakingRoom&) = delete;

  static bool MayTakeLoad(Ref<PropComponent> prop) { return !_holders.Contains(prop); }

 private:
  static inline List<Ref<PropComponent>> _holders;
};

void DropPast(Ref<PropComponent> holder, Ref<PropComponent> child) {
  const MakingRoom turn(holder);
  FallStraightDown(child, &MakingRoom::MayTakeLoad);
}

}  // namespace

void DropChildrenOnChildAdded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildAdded.Add(this, &DropChildrenOnChildAdded::HandleChildAdded));
}

void DropChildrenOnChildAdded::HandleChildAdded(Ref<PropComponent> newcomer) {
  const MakingRoom turn(GetProp());
  // A fall can take the child out of this list, and going from the end keeps the places still to
  // come unchanged.
  for (Ref<PropComponent> child : _propParent->GetChildren().Backwards()) {
    if (child != newcomer) FallStraightDown(child, &MakingRoom::MayTakeLoad);
  }
}

void DropChildrenOnChildLanded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildLanded.Add(this, &DropChildrenOnChildLanded::HandleChildLanded));
  // What leaves before the wait is over must not be dropped later from wherever it lies by then.
  UntilDespawn(_propParent->OnChildRemoved.Add(this, [this](Ref<PropComponent> child) { _landed.Remove(child); }));
  UntilDespawn(_timer.OnComplete.Add(this, &DropChildrenOnChildLanded::DropLanded));
  SetEnabled(false);
}

void DropChildrenOnChildLanded::HandleChildLanded(Ref<PropComponent> child) {
  // Without a delay the child falls within the event itself, and neither the list nor the timer is
  // used.
  if (_delay <= 0) return DropPast(GetProp(), child);
  if (!_landed.Contains(child)) _landed.Add(child);
  // With a delay of 2, landings at 0 and 1.5 seconds both fall on at 3.5.
  _timer.Start(_delay, /*loop=*/false);
  SetEnabled(true);
}

void DropChildrenOnChildLanded::Update() { _timer.Update(Clock::GetDeltaTime()); }

void DropChildrenOnChildLanded::DropLanded() {
  SetEnabled(false);
  // The list is emptied first, because each drop can raise OnChildRemoved, whose handler changes
  // _landed during the walk.
  for (Ref<PropComponent> child : std::exchange(_landed, {})) {
    if (child && !child->IsDespawning()) DropPast(GetProp(), child);
  }
}

void UnparentOnChildAdded::OnInit(Shared<SavedProp>) {
  _propParent = NamedOrOwn(_propParent, *this);
  UntilDespawn(_propParent->OnChildAdded.Add(this, &UnparentOnChildAdded::HandleChildAdded));
}

void UnparentOnChildAdded::HandleChildAdded(Ref<PropComponent> child) {
  // Nothing is stripped until this prop's children are loaded.
  if (GetProp()->HasLoadedChildren()) child->UnparentChildrenByCondition({GetProp(), child}, _filterCondition);
}

REGISTER(DropChildrenOnChildAdded)
REGISTER(DropChildrenOnChildLanded)
REGISTER(UnparentOnChildAdded)

}  // namespace Corvane::World
