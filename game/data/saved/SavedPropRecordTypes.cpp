// What is saved about props, by name, and the one place where their large tree is compiled.

#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/SavedProp.h"
#include "game/data/saved/SavedPropTags.h"
#include "game/data/saved/SavedTextureData.h"
#include "game/serialization/RecordType.h"

template struct Engine::JsonRecord<Corvane::World::SavedProp>;

namespace Corvane::World {

RECORD_TYPES(CharacterCustomizationSlot, CharacterRecipe, SavedPropHolder, SavedPropParent, SavedProp,
             SavedStateMachineTag, SavedPropColorTag, SavedPropFoodTypeTag, SavedCharacterCustomizationTag,
             SavedInterSceneTransporterTag, SavedNumericCounterTag, SavedWhiteboardTag, SavedPictureDialTag,
             SavedRevertableCombinedPropTag, SavedLiquidMixerTag, SavedVerticalSliderTag, SavedPaintableSurfaceTag,
             SavedFacingDirectionTag, SavedVfxHolder, SavedDiaperTag, SavedOneTimePerSessionPropSpawner,
             SavedHairCustomization, SavedTextureData)

}  // namespace Corvane::World
