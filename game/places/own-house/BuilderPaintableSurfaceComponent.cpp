/*
 * Holds the paint of a surface as a subcategory and an option, and carries it through saves by
 * their ids. Loading looks both up in the builder's catalog, then prepares the presentation and
 * has it show the option. A saved paint whose restoring throws is set aside and written back as it
 * was, until StoreOptionData gives the surface a new one.
 */
#include "game/places/own-house/BuilderPaintableSurfaceComponent.h"

#include "engine/core/Format.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/saved/SavedProp.h"
#include "game/log/CvLog.h"
#include "game/places/own-house/BuilderPaintableSurfacePresentationComponent.h"

namespace Corvane::World {

namespace {

// Options are found for colour and pattern subcategories; for another kind the error ends up in
// OnInit, which reports it and goes on.
Ref<BuilderPaintingOption> GetPaintingOption(Ref<BuilderSubcategory> subcategory, const Text& id) {
  if (const auto colors = subcategory.As<BuilderColorSubcategory>()) return colors->GetOptions()->GetEntry(id);
  if (const auto patterns = subcategory.As<BuilderPatternSubcategory>()) return patterns->GetOptions()->GetEntry(id);
  throw NotImplementedError(
      Format("Tried to retrieve option with ID {0} from builder subcategory ", id) +
      Format("{0} of type {1}, but it is not ", subcategory->GetId(), std::string(Type::Of(*subcategory).GetName())) +
      "supported.");
}

}  // namespace

void BuilderPaintableSurfaceComponent::OnInit(Shared<SavedProp> savedProp) {
  if (!_presentation) _presentation = RequireComponent<BuilderPaintableSurfacePresentationComponent>();
  if (savedProp && savedProp->PaintableSurfaces) {
    if (const auto saved = savedProp->PaintableSurfaces.GetOrDefault(GetTagId())) {
      try {
        // Restore stores nothing until both lookups are done, so when one throws, the authored
        // paint stays and is shown.
        Restore(*saved);
      } catch (const std::exception&) {
        CvLog::Report.NotifyException(std::current_exception());
        _unknownPaint = saved;
      }
    }
  }
  // The presentation needs the asset loader before it can show a pattern.
  _presentation->Initialize(GetGameplaySession()->GetAssetLoader());
  _presentation->ApplySynchronous(_option);
}

void BuilderPaintableSurfaceComponent::Restore(const SavedPaintableSurfaceTag& saved) {
  const auto& catalogs = CatalogIndex::Instance()->GetBuilder();
  const Ref<BuilderSubcategory> subcategory =
      catalogs.GetPaintingCategory()->GetSubcategories()->GetEntry(saved.SubcategoryId);
  const Ref<BuilderPaintingOption> option = GetPaintingOption(subcategory, saved.OptionId);
  StoreOptionData(subcategory, option);
}

void BuilderPaintableSurfaceComponent::OnSave(Shared<SavedProp> savedProp) {
  // The paint that was set aside goes first, or the authored one would replace it in the save.
  if (_unknownPaint) {
    savedProp->PaintableSurfaces.Set(GetTagId(), _unknownPaint);
  } else if (_subcategory && _option) {
    const auto saved = MakeShared<SavedPaintableSurfaceTag>(_subcategory->GetId(), _option->GetId());
    savedProp->PaintableSurfaces.Set(GetTagId(), saved);
  }
}

void BuilderPaintableSurfaceComponent::StoreOptionData(Ref<BuilderSubcategory> subcategory,
                                                       Ref<BuilderPaintingOption> option) {
  _subcategory = subcategory;
  _option = option;
  _unknownPaint = nullptr;
}

REGISTER(BuilderPaintableSurfaceComponent)

}  // namespace Corvane::World
