#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Makes a surface of the map a way to another location. What rests on it when the player leaves is moved, in the saved
/// games, to the surface with the same id over there. Nothing travels during play.
class InterSceneTransporterComponent : public PropTag {
 public:
  // Those of its surface.
  Event<Ref<PropComponent>> OnChildLanded;
  Event<Ref<PropComponent>> OnChildAdded;
  Event<Ref<PropComponent>> OnChildRemoved;

  Ref<PropParent> GetTransporterParent() const { return _transporterParent; }
  Ref<PropCatalogEntry> GetDestinationMap() const { return _destinationMap; }
  /// Absent without a surface.
  Text GetParentTagId() const;
  int GetTransporterChildCount() const;

 protected:
  void Created() override;
  void OnPropLoaded() override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  Ref<PropParent> _transporterParent;
  bool _addTransportedPropToTransporterParent = false;  // else what arrives is put on the ground
  Ref<PropCatalogEntry> _destinationMap;
  AuthoredEvent<Ref<PropComponent>> _onPropTransported;
  AuthoredEvent<> _onPropLoadedWithoutChildren;

  FIELDS(PropTag, _transporterParent, _addTransportedPropToTransporterParent, _destinationMap, _onPropTransported,
         _onPropLoadedWithoutChildren)
};

}  // namespace Corvane::World
