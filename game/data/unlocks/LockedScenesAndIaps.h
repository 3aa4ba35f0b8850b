#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Content that is held back.
class LockedScenesAndIaps : public Record {
 public:
  ReadOnlyList<Text> GetLockedIaps() const { return _lockedIaps; }
  ReadOnlyList<Text> GetLockedScenes() const { return _freeLockedScenes; }

 private:
  List<Text> _lockedIaps;        // suffixes of packs
  List<Text> _freeLockedScenes;  // ids of maps that cost nothing

  FIELDS(Record, _lockedIaps, _freeLockedScenes)
};

/// What stays hidden until the remote configuration releases it.
class GradualReleaseLockedContentConfiguration : public Asset {
 public:
  ReadOnlyList<Text> GetLockedIaps() const { return _lockedScenesAndIaps.GetLockedIaps(); }
  ReadOnlyList<Text> GetLockedScenes() const { return _lockedScenesAndIaps.GetLockedScenes(); }

 private:
  LockedScenesAndIaps _lockedScenesAndIaps;

  FIELDS(Asset, _lockedScenesAndIaps)
};

}  // namespace Corvane::World
