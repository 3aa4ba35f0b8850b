#pragma once

#include "game/Gameplay/activities/MiniGameStateData.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class CharacterPropComponent;
class PropParent;
class TimelineDirectorHelper;

/// Base of the chairs whose patients fill the screen in an activity of their own, and still sit there afterwards.
class MiniGameChair : public PropTag {
 public:
  Ref<PropParent> GetSeatParent() const { return _seatParent; }
  /// None while somebody else, or nobody, sits there.
  Ref<CharacterPropComponent> GetPatient() const;
  /// As by a tap on its sign. Nothing happens while nobody sits there, or a dialog is in front.
  virtual void Begin() = 0;

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnPropLoaded() override;

  /// The activity from which a visit may have come back. One of SceneSM.
  virtual uint32_t GetMiniGameState() const = 0;
  bool IsBackFromMiniGame() const;

  /// Also with the tray open, but not while a dialog is.
  static bool IsGameplayStateInFront();

  /// Leaves the place for the activity, whose payload `Data` is. The camera travels to the patient's mouth on the way.
  template <class Data>
  void LoadMiniGame() const {
    if (GetPatient() && IsGameplayStateInFront())
      LoadMiniGame(MakeShared<Data>(GetRecipe(), GetPatientId(), IsMapUnlocked()));
  }
  Text GetPatientId() const;

 private:
  void OnChildLanded();
  static bool IsPlaceLeft();
  void LoadMiniGame(Shared<MiniGameStateData> data) const;
  Shared<CharacterRecipe> GetRecipe() const;
  bool IsMapUnlocked() const;

  Ref<PropParent> _seatParent;
  Ref<TimelineDirectorHelper> _seatOnState;  // while somebody sits down
  // Its end is how the taken chair looks. All of it plays after the activity.
  Ref<TimelineDirectorHelper> _seatSittingState;
  Ref<TimelineDirectorHelper> _seatOffState;  // while somebody gets up

  FIELDS(PropTag, _seatParent, _seatOnState, _seatSittingState, _seatOffState)
};

}  // namespace Corvane::World
