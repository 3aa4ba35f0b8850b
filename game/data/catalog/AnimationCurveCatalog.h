#pragma once

#include "engine/math/Curve.h"
#include "game/data/catalog/Catalog.h"
#include "game/data/catalog/CatalogEntry.h"

namespace Corvane::World {

/// A curve that many buttons or buildings share.
class AnimationCurveCatalogEntry : public CatalogEntry {
 public:
  float Evaluate(float time) const { return _animationCurve.Evaluate(time); }

 private:
  Curve _animationCurve;

  FIELDS(CatalogEntry, _animationCurve)
};

/// Holds "button-press-down", "button-release", "building-press-down" and "building-release".
class AnimationCurveCatalog : public Catalog<AnimationCurveCatalogEntry> {
  FIELDS(Catalog<AnimationCurveCatalogEntry>)
};

}  // namespace Corvane::World
