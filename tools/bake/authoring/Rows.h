#pragma once

#include <string>

#include "engine/json/JsonValue.h"
#include "tools/bake/pictures/Gallery.h"

namespace Bake {

/// The changes to a kind that lay the loose parts of a picture on the object "Picture"; null when it has none.
Engine::JsonValue DescribeLooseParts(const Measures& picture);

/// Whether a row, or anything in it, shows a picture by itself.
bool ShowsPicture(const Engine::JsonValue& written, const std::string& path);

/// Takes the "entry" out of a prop's template, and gives it a thumbnail of what the object "Picture" shows.
Engine::JsonValue TakeCatalogEntry(Engine::JsonValue& prop, Gallery& gallery);

/// Turns "pictures", "rigs" and "hiddenBy" of a garment or hair style into its variants and its thumbnail.
/// Throws BakeError.
void DressRigs(Engine::JsonValue& option, const std::string& file, Gallery& gallery);

}  // namespace Bake
