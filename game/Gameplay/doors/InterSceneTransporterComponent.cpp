#include "game/Gameplay/doors/InterSceneTransporterComponent.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/saved/SavedPropTags.h"

namespace Corvane::World {

void InterSceneTransporterComponent::Created() {
  using Child = Ref<PropComponent>;
  UntilDespawn(_transporterParent->OnChildAdded.Add(this, [this](Child child) { OnChildAdded.Raise(child); }));
  UntilDespawn(_transporterParent->OnChildLanded.Add(this, [this](Child child) { OnChildLanded.Raise(child); }));
  UntilDespawn(_transporterParent->OnChildRemoved.Add(this, [this](Child child) { OnChildRemoved.Raise(child); }));
}

Text InterSceneTransporterComponent::GetParentTagId() const {
  return _transporterParent ? Text(_transporterParent->GetTagId()) : Text(nullptr);
}

int InterSceneTransporterComponent::GetTransporterChildCount() const {
  return _transporterParent->GetChildren().Count();
}

void InterSceneTransporterComponent::OnSave(Shared<SavedProp> savedProp) {
  auto& ways = savedProp->InterSceneTransporters;
  if (!ways) ways = List<Shared<SavedInterSceneTransporterTag>>();

  for (Shared<SavedInterSceneTransporterTag> way : ways) {
    if (way->SurfaceTagId != GetParentTagId()) continue;
    way->MapId = _destinationMap->GetId();
    return;
  }
  const auto way = MakeShared<SavedInterSceneTransporterTag>();
  way->SurfaceTagId = GetParentTagId();
  way->MapId = _destinationMap->GetId();
  ways.Add(way);
}

void InterSceneTransporterComponent::OnPropLoaded() {
  const List<Ref<PropComponent>> arrived = _transporterParent->GetChildren().Clone();
  if (arrived.IsEmpty()) return _onPropLoadedWithoutChildren.Raise();

  const Ref<PropParent> target =
      _addTransportedPropToTransporterParent ? _transporterParent : GetGameplaySession()->GetGroundSurface();
  for (Ref<PropComponent> child : arrived) {
    _onPropTransported.Raise(child);
    target->ForceAddChild(child, child->GetTransform()->GetPosition(), false);
  }
}

REGISTER(InterSceneTransporterComponent)

}  // namespace Corvane::World
