#pragma once

// What the tags of a prop keep in its SavedProp.

#include "engine/json/JsonRecord.h"
#include "engine/math/Color.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// The state that a prop's state machine is in.
struct SavedStateMachineTag {
  Text StateID;

  template <class Json>
  void Members(Json& json) {
    json("sID", StateID);
  }
};

/// The colours of a prop that can be recoloured.
struct SavedPropColorTag {
  Color PrimaryColor = Color::Clear;
  Color SecondaryColor = Color::Clear;
  Text ColorVariation;  // a GUID with hyphens

  template <class Json>
  void Members(Json& json) {
    json("pC", PrimaryColor)("sC", SecondaryColor)("cV", ColorVariation);
  }
};

/// The kind of food that a prop has become.
struct SavedPropFoodTypeTag {
  int FoodType = 0;  // the number of a FoodType

  template <class Json>
  void Members(Json& json) {
    json("f", FoodType);
  }
};

/// A character's look and whereabouts.
struct SavedCharacterCustomizationTag {
  Shared<World::CharacterRecipe> CharacterRecipe;
  Text CurrentMapID;  // absent in the character tray

  template <class Json>
  void Members(Json& json) {
    json("cR", CharacterRecipe)("cMID", CurrentMapID);
  }
};

/// A surface that carries props to another map.
struct SavedInterSceneTransporterTag {
  Text SurfaceTagId;
  Text MapId;

  template <class Json>
  void Members(Json& json) {
    json("sID", SurfaceTagId)("tMID", MapId);
  }
};

/// A count, or the option that a customization browser shows.
struct SavedNumericCounterTag {
  int Value = 0;

  template <class Json>
  void Members(Json& json) {
    json("v", Value);
  }
};

/// The drawing on a whiteboard.
struct SavedWhiteboardTag {
  int TextureWidth = 0;
  int TextureHeight = 0;
  List<uint8_t> TextureBytes = nullptr;  // PNG
  int CurrentColor = 0;                  // index of the chosen button

  template <class Json>
  void Members(Json& json) {
    json("w", TextureWidth)("h", TextureHeight)("tB", TextureBytes)("c", CurrentColor);
  }
};

/// The picture that a dial shows.
struct SavedPictureDialTag {
  int CurrentDialResultIndex = 0;

  template <class Json>
  void Members(Json& json) {
    json("r", CurrentDialResultIndex);
  }
};

/// The props that a combined one was made from, in the order of its slots.
struct SavedRevertableCombinedPropTag {
  List<Text> PropCatalogIds = nullptr;

  template <class Json>
  void Members(Json& json) {
    json("sP", PropCatalogIds);
  }
};

/// The tube of a liquid mixer.
struct SavedLiquidMixerTag {
  int TubeVariationIndex = 0;

  template <class Json>
  void Members(Json& json) {
    json("v", TubeVariationIndex);
  }
};

/// Where a slider stands.
struct SavedVerticalSliderTag {
  float Value = 0;  // 0 to 1

  template <class Json>
  void Members(Json& json) {
    json("v", Value);
  }
};

/// What was painted on a surface in the builder.
struct SavedPaintableSurfaceTag {
  Text SubcategoryId;
  Text OptionId;

  template <class Json>
  void Members(Json& json) {
    json("sID", SubcategoryId)("oID", OptionId);
  }
};

/// Which way a prop faces or moves.
struct SavedFacingDirectionTag {
  int CurrentDirection = 0;  // 1 or -1; 0 for a ropeway at rest

  template <class Json>
  void Members(Json& json) {
    json("fD", CurrentDirection);
  }
};

/// The effect that a holder shows.
struct SavedVfxHolder {
  Text Id;

  template <class Json>
  void Members(Json& json) {
    json("vID", Id);
  }
};

/// Whether a diaper wants changing.
struct SavedDiaperTag {
  bool IsStinky = false;

  template <class Json>
  void Members(Json& json) {
    json("iS", IsStinky);
  }
};

/// How far a spawner has come through its items.
struct SavedOneTimePerSessionPropSpawner {
  bool DidAlreadySpawnFirstSceneEnterItem = false;
  int LastSpawnedIndex = 0;

  template <class Json>
  void Members(Json& json) {
    json("dS", DidAlreadySpawnFirstSceneEnterItem)("lsI", LastSpawnedIndex);
  }
};

/// The hair of a mannequin, or of a prop whose hair is painted.
struct SavedHairCustomization {
  Text HairOptionId;
  int ColorVariationIndex = 0;

  template <class Json>
  void Members(Json& json) {
    json("hOID", HairOptionId)("cVID", ColorVariationIndex);
  }
};

}  // namespace Corvane::World
