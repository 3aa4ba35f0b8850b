#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// A prop that belongs to two places at once: it has its own surface in each, and goes along through the door between
/// them. Anywhere else it is a prop like any other.
class InterSceneTransportedPropComponent : public PropTag {
 public:
  /// To be called for a prop that is spawned only while the place is left. All others hear of the save by themselves.
  void OnBeforeSave();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  bool IsChildOf(const std::string& tagId) const;
  /// None on every other map.
  Ref<PropParent> FindTargetPropParent() const;
  /// Of somebody who goes the same way, or waits in the tray.
  bool IsInHandThatKeepsIt(Ref<PropParent> way) const;
  void OnMapInitCompleted();

  std::string _originParentTagId;  // of its surface in either place
  std::string _destinationParentTagId;
  bool _destroyOnExitFromDestination = false;  // unless it leaves through the door

  FIELDS(PropTag, _originParentTagId, _destinationParentTagId, _destroyOnExitFromDestination)
};

}  // namespace Corvane::World
