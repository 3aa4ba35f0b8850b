#pragma once

#include <string_view>

#include "engine/assets/AssetCatalog.h"
#include "engine/assets/AssetType.h"

namespace Engine {

/// The shipped assets as built-in ones: loaded by name, and kept until the program closes. What comes and goes with a
/// screen is loaded through the game's asset manager instead.
class Assets {
 public:
  /// `Assets::Load<Sprite>("art/toys/ball")`. A missing asset is reported once; a picture, a sound or a font then has
  /// a stand-in, anything else is none. Throws ArgumentError for an asset of another type.
  template <class T>
  static Ref<T> Load(std::string_view path) {
    return Load(path, AssetType::Of<T>()).template As<T>();
  }
  static Ref<Object> Load(std::string_view path, AssetType type);

  /// Whether such an asset is shipped.
  static bool Has(std::string_view path);

  /// That of the shipped content; empty when there is none.
  static Shared<AssetCatalog> GetCatalog();

  static void Reset();
};

}  // namespace Engine
