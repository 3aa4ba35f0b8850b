/*
 * Picks one of a prop's two label lists by its type.
 */
#include "game/data/props/PropLabels.h"

#include "engine/core/Format.h"

namespace Corvane::World {

List<PropLabel> PropLabels::GetLabels(LabelsListType listType) const {
  switch (listType) {
    case LabelsListType::All:
      return _allLabels;
    case LabelsListType::BuilderSorting:
      return _builderSortingLabels;
  }
  // Reached only by a value outside the enum. Count and Contains go through this method, so they
  // throw for it too.
  throw ArgumentError(Format("Labels list for list type {0} doesn't exist", listType));
}

REGISTER(PropLabels)

}  // namespace Corvane::World
