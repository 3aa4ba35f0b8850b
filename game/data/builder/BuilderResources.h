/*
 * Keeps, in one asset, the prop, the materials and the timings that painting works with. Nothing
 * here computes or checks a value: a getter hands back its field as it stands, and there are no
 * setters.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Material;
}

namespace Corvane::World {

// Declared only, since the class merely holds a Ref to it; the source file includes the full class
// before it registers this one.
class PropCatalogEntry;

/// What painting in builder mode needs. Times are in seconds.
class BuilderResources : public Asset {
 public:
  Ref<PropCatalogEntry> GetPainterPropEntry() const { return _painterPropEntry; }
  Ref<Material> GetColorMaterial() const { return _colorMaterial; }
  Ref<Material> GetPatternMaterial() const { return _patternMaterial; }
  Ref<Material> GetTransitionMaterial() const { return _transitionMaterial; }
  float GetPreviewTransitionDelay() const { return _previewTransitionDelay; }
  float GetPreviewTransitionDuration() const { return _previewTransitionDuration; }
  float GetApplyTransitionDuration() const { return _applyTransitionDuration; }
  float GetRevertTransitionDuration() const { return _revertTransitionDuration; }
  float GetStartingTransitionProgress() const { return _startingTransitionProgress; }

 private:
  Ref<PropCatalogEntry> _painterPropEntry;  // is dragged onto a surface to paint it
  Ref<Material> _colorMaterial;
  Ref<Material> _patternMaterial;
  Ref<Material> _transitionMaterial;  // while a surface changes from one option to another
  float _previewTransitionDelay = 0;
  float _previewTransitionDuration = 0;
  float _applyTransitionDuration = 0;
  float _revertTransitionDuration = 0;
  // Nothing here holds the value within this range, so the content has to keep to it.
  float _startingTransitionProgress = 0;  // 0 to 1

  // A new field must be named here too, or the macro doesn't know of it.
  FIELDS(Asset, _painterPropEntry, _colorMaterial, _patternMaterial, _transitionMaterial, _previewTransitionDelay,
         _previewTransitionDuration, _applyTransitionDuration, _revertTransitionDuration, _startingTransitionProgress)
};

}  // namespace Corvane::World
