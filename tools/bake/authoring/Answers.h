#pragma once

#include "tools/bake/Source.h"
#include "tools/bake/pictures/Gallery.h"

namespace Bake {

/// Where an object of the document "asks" for values, puts the answers in the place of every "$name" in and below it,
/// and takes questions and answers out. Notes which field got which. content/README.md has the rules. Throws BakeError.
void PutInAnswers(Source& source, Gallery& gallery);

}  // namespace Bake
