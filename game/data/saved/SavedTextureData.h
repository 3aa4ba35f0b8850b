#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// A texture that the player drew.
struct SavedTextureData {
  int Width = 0;
  int Height = 0;
  Text Hash;  // names its PNG file: the SHA-256 of the bytes, in lower case

  template <class Json>
  void Members(Json& json) {
    json("w", Width)("h", Height)("b", Hash);
  }
};

}  // namespace Corvane::World
