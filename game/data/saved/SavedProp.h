#pragma once

#include "engine/json/JsonRecord.h"
#include "engine/math/Vector.h"
#include "game/data/saved/SavedPropTags.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

struct SavedProp;

/// A node of a saved map: a prop's record, or the id of a character, whose record is stored once for all maps.
struct SavedPropHolder {
  Shared<SavedProp> PersistentSavedProp;
  Text CharacterId;
  Shared<SavedProp> CharacterSavedProp;  // attached in memory from the user data's characters; never written

  Shared<SavedProp> GetSavedProp() const { return CharacterSavedProp ? CharacterSavedProp : PersistentSavedProp; }

  template <class Json>
  void Members(Json& json) {
    json("sP", PersistentSavedProp)("cID", CharacterId);
  }
};

/// One surface of a prop, with what rests on it.
struct SavedPropParent {
  Text TagId;
  List<Shared<SavedPropHolder>> Children = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("ID", TagId)("c", Children);
  }
};

/// One prop or character, with all that rests on it.
struct SavedProp {
  Text PropCatalogEntryId;
  Vector3 LocalPosition;      // on its surface; in the world when it has none
  Text CurrentAttachPointId;  // its own tag by which it rests there
  int SpawnSource = 0;        // the number of a PropSpawnSource
  bool IsMirrored = false;
  List<Shared<SavedPropParent>> PropParents;  // also the surfaces on which nothing rests

  // Of a character.
  Shared<SavedCharacterCustomizationTag> CharacterCustomization;
  int EmojiId = -1;          // index in the catalog, or -1
  int DefaultActionId = -1;  // index in the catalog, or -1

  // Of tags that a prop can have several of, by tag id. A tag with nothing to save has no entry.
  OrderedMap<std::string, Shared<SavedStateMachineTag>> StateMachines;
  OrderedMap<std::string, Shared<SavedPropColorTag>> PropColors;
  OrderedMap<std::string, Shared<SavedPropFoodTypeTag>> PropFoodTypes;
  OrderedMap<std::string, Shared<SavedPaintableSurfaceTag>> PaintableSurfaces;
  OrderedMap<std::string, Shared<SavedVfxHolder>> VfxHolders;
  OrderedMap<std::string, Text> LiquidIds;

  // Of the other tags. Absent: nothing was saved, and the tag starts as it is authored.
  List<Shared<SavedInterSceneTransporterTag>> InterSceneTransporters = nullptr;
  Shared<SavedNumericCounterTag> NumericCounter;
  Shared<SavedWhiteboardTag> Whiteboard;
  Shared<SavedPictureDialTag> PictureDial;
  Shared<SavedRevertableCombinedPropTag> RevertableCombinedProp;
  Shared<SavedLiquidMixerTag> LiquidMixer;
  Shared<SavedVerticalSliderTag> VerticalSlider;
  Shared<SavedFacingDirectionTag> FacingDirection;
  Shared<SavedVfxHolder> VfxHolder;  // of older versions; moved to VfxHolders on loading
  Shared<SavedDiaperTag> Diaper;
  Shared<World::SavedOneTimePerSessionPropSpawner> SavedOneTimePerSessionPropSpawner;
  Shared<World::SavedHairCustomization> SavedHairCustomization;
  List<int> TileLocations = nullptr;  // of a sliding puzzle
  bool RunOnceActionRan = false;
  bool ShowContextualShopBundleSeparately = false;
  bool ZeroGravityActive = false;

  // What the player drew.
  OrderedMap<std::string, Shared<SavedTextureData>> UserGeneratedWardrobeSkinParts;  // of clothing, by rig part
  Shared<SavedTextureData> UserGeneratedTexture;

  // In the order of the saved file, which is not that of the members.
  template <class Json>
  void Members(Json& json) {
    json("ID", PropCatalogEntryId)("lP", LocalPosition)("cAP", CurrentAttachPointId)("sS", SpawnSource);
    json("pP", PropParents)("t", StateMachines)("pC", PropColors)("pF", PropFoodTypes)("cc", CharacterCustomization);
    json("iST", InterSceneTransporters)("nC", NumericCounter)("wB", Whiteboard)("pD", PictureDial);
    json("rC", RevertableCombinedProp)("lM", LiquidMixer)("vS", VerticalSlider)("pS", PaintableSurfaces);
    json("fD", FacingDirection)("sVH", VfxHolder)("sVHS", VfxHolders)("d", Diaper)("lIds", LiquidIds);
    json("otss", SavedOneTimePerSessionPropSpawner)("tLoc", TileLocations)("iM", IsMirrored)("eid", EmojiId);
    json("dAId", DefaultActionId)("r1a", RunOnceActionRan)("sBS", ShowContextualShopBundleSeparately);
    json("sHC", SavedHairCustomization)("uGWSP", UserGeneratedWardrobeSkinParts)("uGT", UserGeneratedTexture);
    json("zGA", ZeroGravityActive);
  }
};

}  // namespace Corvane::World

extern template struct Engine::JsonRecord<Corvane::World::SavedProp>;
