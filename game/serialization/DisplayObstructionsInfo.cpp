/*
 * Gives covered screen areas a text form; the text for a whole orientation lists its obstructions
 * separated by commas and leaves out the safe area.
 */
#include "game/serialization/DisplayObstructionsInfo.h"

#include "game/util/CollectionUtils.h"

namespace Corvane::Enterprise {

std::string DisplayObstruction::ToString() const {
  return Format("Rect: X:{0} Y:{1} Width:{2} Height:{3}, IsTransparent: {4}", X, Y, Width, Height, IsTransparent);
}

std::string DisplayObstructionsInfo::ToString() const {
  return Format("Orientation: {0}, Obstructions: {1}", Orientation,
                CollectionUtils::CollectionToCommaDelimitedString(Obstructions));
}

}  // namespace Corvane::Enterprise
