#pragma once

#include "engine/types/Fields.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Names an effect of the effect libraries.
class VfxPrefabIdentifier : public Record {
 public:
  VfxPrefabIdentifier() = default;
  explicit VfxPrefabIdentifier(Text id) : _id(std::move(id)) {}

  const Text& GetId() const { return _id; }
  /// False where no effect is wanted.
  bool GetValid() const { return !_id.IsNullOrWhiteSpace(); }

  bool operator==(const VfxPrefabIdentifier& other) const { return _id == other._id; }

 private:
  Text _id;

  FIELDS(Record, _id)
};

}  // namespace Corvane::World
