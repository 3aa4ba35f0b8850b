#pragma once

#include "game/Gameplay/drops/IPotentialDropHandler.h"

namespace Corvane::World {

class TimelineDirectorHelper;

/// Marks where one of the props that a combined one was made of comes back.
class PropCombinationSourceComponent : public PropTag {
 public:
  Ref<PropCatalogEntry> GetSourcePropCatalogEntry() const { return _sourcePropCatalogEntry; }
  void SetSourcePropCatalogEntry(Ref<PropCatalogEntry> entry) { _sourcePropCatalogEntry = entry; }
  void HandleSourcePropSpawned(Ref<PropComponent> prop) { _onSourcePropSpawned.Raise(prop); }

 private:
  AuthoredEvent<Ref<PropComponent>> _onSourcePropSpawned;
  Ref<PropCatalogEntry> _sourcePropCatalogEntry;  // what content says counts for a prop that nobody has combined

  FIELDS(PropTag, _onSourcePropSpawned, _sourcePropCatalogEntry)
};

/// Remembers what its prop was made of, and can fall apart into that again.
class RevertableCombinedPropComponent : public PropTag {
 public:
  /// One for each slot.
  void SetSourceProps(const List<Ref<PropCatalogEntry>>& entries);
  /// Plays the timeline; the prop splits when that pauses. False while it plays, and when a source is unknown.
  bool TryRevertCombination();

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;
  void OnDespawn() override { _splitPaused = {}; }

 private:
  bool KnowsItsSources() const;
  void Split();

  List<Ref<PropCombinationSourceComponent>> _sourcePropSlots;  // in the order of the recipe's pair
  Ref<TimelineDirector> _timelineDirector;

  Connection _splitPaused;

  FIELDS(PropTag, _sourcePropSlots, _timelineDirector)
};

/// A tool that splits the combined prop which it is held over.
class RevertCombinedPropComponent : public PropTag, public IPotentialDropHandler {
 public:
  void HandlePotentialDropStarted(Ref<RaycastSource> source, Ref<RaycastTarget> target) override;
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

 private:
  Ref<TimelineDirectorHelper> _timelineDirectorHelper;  // plays when it has done so

  FIELDS(PropTag, _timelineDirectorHelper)
};

}  // namespace Corvane::World
