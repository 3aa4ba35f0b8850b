#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

/// Base of the packages that open: at a trigger one plays its timeline, gives up its content, and is gone.
class PackagedComponent : public PropTag {
 public:
  /// When the content comes out. Without a timeline that is at once.
  MEMBER_ENUM(UnparentTypes, AtStart, AtEnd, OnSignal);

  virtual bool CanUnpack() const { return !_unpacked && !_unpacking && IsEnabled(); }
  void Unpack();
  /// Only the first call counts.
  void UnparentContent();
  /// For the timeline to call.
  void UnparentContentFromSignal() { UnparentContent(); }
  virtual void UnparentContentMethod() { GetProp()->UnparentChildren(); }

 protected:
  PackagedComponent() = default;

  void Created() override;
  virtual void OnUnpack() = 0;
  virtual void OnUnparentContent() = 0;

  /// What comes out of a package that is carried, falls or bounces would else stay up there.
  void DropIfInAir(Ref<PropComponent> content) const;

  Ref<PropParent> GetChildrenContainer() const { return _childrenContainer; }
  Ref<TimelineDirector> GetUnpackingTimeline() const { return _unpackingTimeline; }

 private:
  Ref<Component> _triggerComponent;  // an IInteractionTrigger
  bool _fallDownBeforeUnpack = false;
  UnparentTypes _unparentAt = UnparentTypes::AtStart;
  Ref<PropParent> _childrenContainer;
  Ref<TimelineDirector> _unpackingTimeline;  // its object is destroyed when it has played

  bool _unpacking = false;
  bool _unpacked = false;

  FIELDS(PropTag, _triggerComponent, _fallDownBeforeUnpack, _unparentAt, _childrenContainer, _unpackingTimeline)
};

/// A package of real props, which it leaves on the surface on which it stands.
class PackagedContainerComponent : public PackagedComponent {
 public:
  /// Those of the content.
  void EnableMovableComponents() { SetContentMovable(true); }
  void UnparentContentMethod() override;

 protected:
  void Created() override;
  void OnUnpack() override;
  void OnUnparentContent() override { EnableMovableComponents(); }

 private:
  void SetContentMovable(bool isMovable);

  FIELDS(PackagedComponent)
};

/// A package whose content is made of catalog entries, when it is opened or when it is restored.
class PackagedSpawnedComponent : public PackagedComponent {
 public:
  void SpawnContent(bool animated);

 protected:
  void OnPropLoaded() override;
  void OnUnpack() override {}
  void OnUnparentContent() override;

 private:
  void TrySpawn(const List<Ref<PropCatalogEntry>>& oneOf, bool animated);

  bool _spawnAtStart = false;      // of a visit
  bool _spawnUnderParent = false;  // beside the package, not in its container
  bool _disableContent = false;    // the container is hidden afterwards
  bool _spawnOneRandomItemFromList = false;
  float _probabilityOfSpawning = 1;  // of each entry, or of the one
  List<Ref<PropCatalogEntry>> _contentPropEntries;

  bool _isFilled = false;

  FIELDS(PackagedComponent, _spawnAtStart, _spawnUnderParent, _disableContent, _spawnOneRandomItemFromList,
         _probabilityOfSpawning, _contentPropEntries)
};

}  // namespace Corvane::World
