#include "engine/graphics/SpriteRenderer.h"
#include "game/Gameplay/looks/ThumbnailDataDisplay.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"
#include "game/data/colors/ColorVariationSet.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/places/harbour/FishManager.h"

namespace Corvane::World {

/// Beside a tank: chooses a fish and its colour, and lets it swim in. Such a fish isn't saved.
class FishSpawnerPanelComponent : public PropTag {
 public:
  void HandleCycleSpeciesButtonPressed() {
    _selectedFishIndex = (_selectedFishIndex + 1) % _fishPropCatalogEntries.Count();
    UpdateFishPreview();
  }

  void HandlePreviousColorButtonPressed() { TurnColors(-1); }
  void HandleNextColorButtonPressed() { TurnColors(1); }

  void HandleSpawnButtonPressed() {
    if (!_fishManager) {
      _fishManager =
          GetGameplaySession()->GetGlobalPropTagCollection()->GetSinglePropTagById<FishManager>(_fishManagerId);
    }
    const Ref<PropComponent> fish = _fishManager->Spawn(_fishPropCatalogEntries[_selectedFishIndex],
                                                        GetColorVariation()->GetGuid(), PropSpawnSource::PropSpawner);
    fish->SetSaveEnabled(false);
  }

 protected:
  void OnInit(Shared<SavedProp>) override {
    UpdateFishPreview();
    UpdateColorPreview();
  }

 private:
  Shared<ColorVariation> GetColorVariation() const { return _colorVariationSet->GetVariations()[_colorVariationIndex]; }

  void TurnColors(int steps) {
    const int count = _colorVariationSet->GetVariations().Count();
    _colorVariationIndex = (_colorVariationIndex + steps + count) % count;
    _fishPreview->SetColorData(_colorVariationSet, _colorVariationIndex);
    UpdateColorPreview();
  }

  void UpdateFishPreview() {
    _fishPreview->Show(GetThumbnailData(_fishPropCatalogEntries[_selectedFishIndex]), _colorVariationSet,
                       _colorVariationIndex);
  }

  void UpdateColorPreview() { _colorPreview->SetColor(GetColorVariation()->GetDisplayColor()); }

  List<Ref<PropCatalogEntry>> _fishPropCatalogEntries;
  Ref<ColorVariationSet> _colorVariationSet;
  Ref<ThumbnailDataDisplayTag> _fishPreview;
  Ref<SpriteRenderer> _colorPreview;
  Text _fishManagerId;  // of the tank's tag

  int _selectedFishIndex = 0;
  int _colorVariationIndex = 0;
  Ref<FishManager> _fishManager;

  FIELDS(PropTag, _fishPropCatalogEntries, _colorVariationSet, _fishPreview, _colorPreview, _fishManagerId)
};

REGISTER(FishSpawnerPanelComponent, &FishSpawnerPanelComponent::HandleCycleSpeciesButtonPressed,
         &FishSpawnerPanelComponent::HandlePreviousColorButtonPressed,
         &FishSpawnerPanelComponent::HandleNextColorButtonPressed, &FishSpawnerPanelComponent::HandleSpawnButtonPressed)

}  // namespace Corvane::World
