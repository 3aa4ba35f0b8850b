#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/timeline/TimelineClip.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A field of a clip that leaves its object to the director.
struct ExposedReferenceInfo {
  int ClipIndex;
  Shared<TimelineClip> Clip;                        // none until a graph has been built
  std::string_view FieldInfo;                       // the field's name
  std::reference_wrapper<const Record> FieldOwner;  // a part of the clip's asset, and gone with that
};

/// For tools: a clip whose exposed references lie in records of their own.
class IExposedPropertiesList {
 public:
  /// Those that are in use, in the order of the fields.
  virtual std::vector<ExposedReferenceInfo> GetExposedProperties(int clipIndex) const = 0;

 protected:
  ~IExposedPropertiesList() = default;
};

}  // namespace Corvane::World
