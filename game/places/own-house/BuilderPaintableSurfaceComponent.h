#pragma once

#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class BuilderPaintableSurfacePresentationComponent;
class BuilderPaintingOption;
class BuilderSubcategory;
struct SavedPaintableSurfaceTag;

/// A wall or a floor that the player repaints in the builder. Its object also has the target that the painter finds.
/// Without paint it is plain white.
class BuilderPaintableSurfaceComponent : public PropTag {
 public:
  Ref<BuilderPaintableSurfacePresentationComponent> GetPresentation() const { return _presentation; }
  Ref<BuilderSubcategory> GetSubcategory() const { return _subcategory; }
  Ref<BuilderPaintingOption> GetOption() const { return _option; }
  /// Its paint from now on, whatever it still looks like.
  void StoreOptionData(Ref<BuilderSubcategory> subcategory, Ref<BuilderPaintingOption> option);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  void Restore(const SavedPaintableSurfaceTag& saved);

  Ref<BuilderPaintableSurfacePresentationComponent> _presentation;  // left out, that of its object
  Ref<BuilderSubcategory> _subcategory;
  Ref<BuilderPaintingOption> _option;

  Shared<SavedPaintableSurfaceTag> _unknownPaint;  // of another version: kept for it, until the player repaints

  FIELDS(PropTag, _presentation, _subcategory, _option)
};

}  // namespace Corvane::World
