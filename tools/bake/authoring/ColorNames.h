#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "engine/json/JsonValue.h"

namespace Bake {

/// The colours by which content calls them, each with its set: "things/Leaf". What is stored has their GUIDs in place
/// of that, as saved worlds do.
class ColorNames {
 public:
  /// `root` is the content folder, whose `catalogs/colors` holds the sets. Throws BakeError.
  explicit ColorNames(const std::filesystem::path& root);

  /// An unknown name stays: the field that it is for won't take it.
  void Replace(Engine::JsonValue& value) const;

 private:
  std::map<std::string, std::string> _guids;
};

}  // namespace Bake
