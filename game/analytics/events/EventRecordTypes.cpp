// The custom data of the game's events. An event finds the JSON form of its record here.

#include "game/analytics/events/BuilderEvents.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/analytics/events/CreatorEvents.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/analytics/events/ShopRecords.h"
#include "game/analytics/events/VideoOfferEvents.h"
#include "game/serialization/RecordType.h"

namespace Corvane::World {

// Records inside other records are listed as well as those an event carries directly:
// BuilderModeExitData holds EquippedBuilderItemsData, which holds BuildItemCoordinatesData, and
// all three are here. The coordinate types of the builder take their members from CoordinatesData,
// yet each is named by itself and the base is not. The two types called IapDescriptionData are
// told apart by the scopes IapItem and ShopItem, so the scope has to stay. A new record type
// belongs in this list, along with any new record types it holds.
RECORD_TYPES(BuildItemCoordinatesData, PreviewCoordinatesData, EquippedBuilderItemsData, BuilderModeExitData,
             PositionInBuilderListData, BuilderObjectData, DeleteBuilderObjectData, PreviewInfoData, PositionInTrayData,
             CharacterTrayData, ActionTrayData, ToolListData, MinigameFinishData, EquippedItemsData,
             CharacterDescriptionData, ItemPositionData, GridDimensionData, CharacterCreatorItemData, CharacterListData,
             CharacterSelectorDescriptionData, DragStartCoordinatesData, DragEndCoordinatesData,
             DragLandCoordinatesData, HoverStartCoordinatesData, HoverEndCoordinatesData, TapEndCoordinatesData,
             DragCoordinatesData, HoverCoordinatesData, TappingCoordinatesData, ObjectStructureData,
             DropDescriptionData, HoverDescriptionData, TappingDescriptionData, StateListData, SceneStateListData,
             MapTapEndCoordinatesData, MapTappingCoordinatesData, MapTapDescriptionData, CharacterPositionsData,
             PositionData, IapListPositionData, IapItem::IapDescriptionData, ShopItem::IapDescriptionData, IapListData,
             IapInteractionsData, VideoErrorData, MainShopTapCoordinatesData, ShopTapCoordinatesData,
             ShopTapHeatmapData, VideoDescriptionData, FailVideoOffersData)

}  // namespace Corvane::World
