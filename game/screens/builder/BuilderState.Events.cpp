// What the builder tells the analytics.

#include "game/screens/builder/BuilderState.h"

#include "engine/graphics/Renderer.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/analytics/events/BuilderEvents.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/PlayTime.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/places/own-house/BuilderPaintableSurfaceComponent.h"
#include "game/places/own-house/BuilderPaintableSurfacePresentationComponent.h"
#include "game/places/own-house/BuilderPainterComponent.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/builder/BuilderIapTab.h"
#include "game/screens/builder/BuilderOptionElement.h"
#include "game/screens/builder/BuilderOptionsTab.h"
#include "game/screens/builder/BuilderPanel.h"
#include "game/screens/builder/DisplayableDataStorage.h"

namespace Corvane::World {

// Must run before the other events are sent: the time, the map's id and the map's prop kept here
// are what they read later.
void BuilderState::HandleStateEntered() {
  _timeStateEntered = GetTimeSinceFirstStartAppMs();
  _mapID = GetGameplaySession()->GetMapID();
  _mapProp = GetGameplaySession()->GetMap()->GetProp();
  BuilderEnter::Create(_timeStateEntered, _mapID).Post();
}

// The first value is the length of the stay: entered at 5000 ms and left at 65000 ms, it is 60000.
// The props are read from the live tree, so this has to run while the map still holds them.
void BuilderState::SendExitEvent() {
  List<Ref<PropComponent>> props;
  CollectChildrenPropsRecursive(_mapProp, props);

  const auto data = MakeShared<BuilderModeExitData>();
  data->EquippedItems = List<Shared<EquippedBuilderItemsData>>();
  for (Ref<PropComponent> prop : props) {
    // A prop that the storage doesn't list has no option. It is still reported, with an empty
    // category.
    const auto option =
        _dataStorage->GetOptionDefinitionIdToOption().GetOrDefault(prop->GetPropCatalogEntry()->GetId());
    const Vector2 place = prop->GetTransform()->GetPosition();
    const auto item = MakeShared<EquippedBuilderItemsData>();
    item->ItemId = prop->GetId();
    // An option may stand in several sections; the first one counts.
    item->CategoryId = option ? option->GetSubcategories().First()->GetDefinition()->GetId() : Text("");
    item->Position = MakeShared<BuildItemCoordinatesData>(place.x, place.y);
    data->EquippedItems.Add(item);
  }
  BuilderExit::Create(GetTimeSinceFirstStartAppMs() - _timeStateEntered, _mapID, data).Post();
}

// Depth first, each prop before what is on it; the prop passed in is not listed itself. A
// character is skipped together with all that it carries, because the check comes before the
// descent.
void BuilderState::CollectChildrenPropsRecursive(Ref<PropComponent> prop, List<Ref<PropComponent>>& list) {
  for (Ref<PropComponent> child : prop->GetChildren()) {
    if (child->GetCharacterPropComponent()) continue;
    list.Add(child);
    CollectChildrenPropsRecursive(child, list);
  }
}

// The panel

Text BuilderState::GetActiveTabId() const {
  // Without an active tab the id is an empty text, so callers needn't check for null.
  const Shared<BuilderTab> tab = _panel->GetActiveTab();
  return tab ? tab->GetId() : Text("");
}

// The previous tab may be null, and is then sent as an empty id. The new one must be set. A new
// class of tab needs a branch here, or switching to it throws.
void BuilderState::SendTabSwitchEvent(Shared<BuilderTab> previous, Shared<BuilderTab> tab) {
  if (tab.As<BuilderIapTab>()) {
    const bool hasPaid = ManagerSystem::Instance()->GetGamePurchaseManager()->IsPaidUser();
    BuilderListStoreEnter::Create(GetTimeSinceFirstStartAppMs(), previous ? previous->GetId() : Text(""),
                                  hasPaid ? "paying" : "non-paying")
        .Post();
  } else if (tab.As<BuilderOptionsTab>()) {
    BuilderListSelectCategory::Create(tab->GetId(), GetGameplaySession()->GetMapID(), _panel->GetTabs().IndexOf(tab))
        .Post();
  } else {
    // Through a reference to the object, typeid gives its runtime class instead of the declared
    // one.
    const BuilderTab& unknown = *tab;
    throw ArgumentError("Tab of type " + ShortNameOf(typeid(unknown)) + " is not supported!");
  }
}

void BuilderState::SendPanelVisibilityEvent() {
  // A panel that is still on its way in counts as shown, so the event needn't wait for the
  // movement to end.
  if (_panel->GetAnimatedStateManager()->GetIsActiveOrSwitchingToActive()) {
    BuilderListShow::Create(GetGameplaySession()->GetMapID()).Post();
  } else {
    BuilderListHide::Create(GetGameplaySession()->GetMapID()).Post();
  }
}

void BuilderState::SendOptionTapEvent(Ref<BuilderOptionElement> element) {
  const Ref<BuilderSubcategoryElement> place = element->GetSubcategoryElement();
  const Shared<Builder::DisplayableSubcategory> section = place->GetSubcategory();
  const auto position = MakeShared<PositionInBuilderListData>();
  position->SubcategoryId = section->GetDefinition()->GetId();
  // The index is made to count through the whole category, not just the section: with sections of
  // 5 and 8 options before this one, entry 2 is sent as 5 + 8 + 2 = 15.
  position->Index = place->GetSubcategoryEntryIndex();
  for (const auto before : section->GetCategory()->GetSubcategories()) {
    // Stops at the prop's own section, whose options are already covered by the entry index.
    if (before == section) break;
    position->Index += before->GetOptions().Count();
  }

  const auto data = MakeShared<BuilderObjectData>();
  data->ItemPosition = position;
  BuilderObjectTap::Create(GetTimeSinceFirstStartAppMs(), element->GetDefinition()->GetId(),
                           GetGameplaySession()->GetMapID(), position->SubcategoryId, data)
      .Post();
}

// Props

void BuilderState::SendDropEvent(Ref<PropComponent> prop) {
  // The tab is the one open at the moment of the drop, not one looked up from the prop.
  BuilderObjectDrop::Create(GetTimeSinceFirstStartAppMs(), prop->GetId(), _mapID, GetActiveTabId()).Post();
}

// Has to come before the prop is despawned, since its children are read here, and after the things
// worth keeping were taken off, or they would be reported as deleted. Characters are left out.
void BuilderState::SendDeleteEvent(Ref<PropComponent> prop, PropDeleteSource source) {
  List<Ref<PropComponent>> children;
  CollectChildrenPropsRecursive(prop, children);
  const auto data = MakeShared<DeleteBuilderObjectData>();
  data->DeletedChildrenItems = List<Text>();
  for (Ref<PropComponent> child : children) data->DeletedChildrenItems.Add(child->GetId());
  BuilderObjectDelete::Create(GetTimeSinceFirstStartAppMs(), prop->GetId(), _mapID, ToString(source), data).Post();
}

void BuilderState::SendMirrorEvent(Ref<PropComponent> prop) {
  BuilderObjectMirror::Create(GetTimeSinceFirstStartAppMs(), prop->GetId(), _mapID).Post();
}

void BuilderState::SendPaintPreviewEvent(Ref<BuilderPainterComponent> painter,
                                         Ref<BuilderPaintableSurfaceComponent> surface) {
  // The surface gives only the name and type of its renderer; the position sent is that of the
  // painter.
  const Ref<Renderer> renderer = surface->GetPresentation()->GetRenderer();
  const Vector2 place = painter->GetTransform()->GetPosition();
  const auto data = MakeShared<PreviewInfoData>();
  data->MeshId = renderer->GetName() + " (" + renderer->GetType().GetName() + ")";
  data->PreviewPosition = MakeShared<PreviewCoordinatesData>(place.x, place.y);
  BuilderObjectPreview::Create(GetTimeSinceFirstStartAppMs(), painter->GetOption()->GetId(), _mapID,
                               painter->GetSubcategory()->GetId(), data)
      .Post();
}

}  // namespace Corvane::World
