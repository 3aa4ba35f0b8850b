#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class SynchronizeTransformComponent;

/// Puts drumsticks into the hands of whoever sits at it, for as long as they sit there. They are never saved.
class DrumsComponent : public PropTag {
 public:
  void OnChildAdded(Ref<PropComponent> prop);
  void OnChildRemoved(Ref<PropComponent> prop);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;

 private:
  struct Hand {
    Ref<SynchronizeTransformComponent> Follower;
    Ref<PropParent> Surface;
    Ref<PropComponent> Held;
  };

  static bool IsDrummer(Ref<PropComponent> prop);
  /// The left one, and the right one.
  static std::pair<Hand, Hand> GetHands(Ref<PropComponent> drummer);
  static void SetHoldAnimationsEnabled(Ref<PropComponent> drummer, bool isEnabled);
  bool IsDrumstick(Ref<PropComponent> prop) const;
  /// Both point to the right as they are. None for a hand that has one, or that held something else as the
  /// place was saved.
  Ref<PropComponent> GiveDrumstick(const Hand& hand);
  void TakeDrumstick(const Hand& hand, bool lockChildRotation);

  Ref<PropCatalogEntry> _drumStickPropCatalogEntry;
  Ref<PropParent> _drummerParent;
  Ref<SceneObject> _drumsticksVisuals;  // those that lie on the kit

  bool _lockLeftHandChildRotationOriginalValue = false;
  bool _lockRightHandChildRotationOriginalValue = false;

  FIELDS(PropTag, _drumStickPropCatalogEntry, _drummerParent, _drumsticksVisuals)
};

}  // namespace Corvane::World
