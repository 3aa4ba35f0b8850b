#include "game/Gameplay/combining/RevertableCombinedPropComponent.h"

#include "game/Gameplay/combining/PropCombinerComponent.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/SurfaceAttachPointComponent.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/SavedProp.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void RevertableCombinedPropComponent::SetSourceProps(const List<Ref<PropCatalogEntry>>& entries) {
  for (int i = 0; i < std::min(entries.Count(), _sourcePropSlots.Count()); ++i) {
    _sourcePropSlots[i]->SetSourcePropCatalogEntry(entries[i]);
  }
}

// A record that no longer fits leaves the sources as content has them.
void RevertableCombinedPropComponent::OnInit(Shared<SavedProp> savedProp) {
  if (!savedProp || !savedProp->RevertableCombinedProp) return;
  const List<Text> ids = savedProp->RevertableCombinedProp->PropCatalogIds;
  if (!ids || ids.Count() != _sourcePropSlots.Count()) return;

  const Ref<PropCatalog> catalog = CatalogIndex::Instance()->GetPropCatalog();
  List<Ref<PropCatalogEntry>> entries;
  for (const Text& id : ids) {
    entries.Add(catalog->FindEntry(id));
    if (!entries.Last()) return;
  }
  SetSourceProps(entries);
}

void RevertableCombinedPropComponent::OnSave(Shared<SavedProp> savedProp) {
  List<Text> ids;
  for (Ref<PropCombinationSourceComponent> slot : _sourcePropSlots) {
    const Ref<PropCatalogEntry> entry = slot->GetSourcePropCatalogEntry();
    ids.Add(entry ? entry->GetId() : Text());
  }
  savedProp->RevertableCombinedProp = MakeShared<SavedRevertableCombinedPropTag>(ids);
}

bool RevertableCombinedPropComponent::TryRevertCombination() {
  if (!KnowsItsSources()) return false;
  const Shared<ITimelineDirector> player = _timelineDirector->GetPlayer();
  if (player->GetState() != GraphPlaybackState::Stopped) return false;

  _splitPaused = player->Paused.Add(this, [this](const Shared<ITimelineDirector>&) { Split(); });
  player->PlayFromStart();
  return true;
}

bool RevertableCombinedPropComponent::KnowsItsSources() const {
  for (Ref<PropCombinationSourceComponent> slot : _sourcePropSlots) {
    if (!slot->GetSourcePropCatalogEntry()) return false;
  }
  return !_sourcePropSlots.IsEmpty();
}

void RevertableCombinedPropComponent::Split() {
  GetPropLifeTimeUtils()->Despawn(GetProp());

  const auto wouldNotCombine = [](Ref<PropComponent> below) { return !below->HasTag<PropCombinerComponent>(); };
  for (Ref<PropCombinationSourceComponent> slot : _sourcePropSlots.Backwards()) {
    const Ref<PropComponent> source = GetPropLifeTimeUtils()->Spawn(
        slot->GetSourcePropCatalogEntry(), /*animated=*/false, nullptr, GetProp()->GetSpawnSource());
    const Vector3 pivot = source->GetAttachPoint()->GetAttachPivotLocalPosition();
    source->GetTransform()->SetPosition(slot->GetTransform()->GetPosition() - pivot);
    source->GetGravityComponent()->FallToSurfaceFromPoint(true, wouldNotCombine);
    slot->HandleSourcePropSpawned(source);
  }
}

void RevertCombinedPropComponent::HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget> target) {
  const auto combined = target->GetProp()->GetTag<RevertableCombinedPropComponent>();
  if (combined && combined->TryRevertCombination() && _timelineDirectorHelper) _timelineDirectorHelper->PlayFromStart();
}

REGISTER(PropCombinationSourceComponent)
REGISTER(RevertableCombinedPropComponent, &RevertableCombinedPropComponent::TryRevertCombination)
REGISTER(RevertCombinedPropComponent)

}  // namespace Corvane::World
