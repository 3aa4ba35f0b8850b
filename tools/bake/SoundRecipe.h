#pragma once

#include <filesystem>
#include <string>

namespace Bake {

/// Has sox make an Ogg file from a chain of its effects that begins with `synth`; `#` starts a comment.
/// `scratch` is a file that may be used meanwhile. Throws BakeError.
std::string CookSoundRecipe(const std::string& file, const std::string& recipe, const std::filesystem::path& scratch);

}  // namespace Bake
