/*
 * Keeps the GUID read for `--signature` until the Game reset, and copies it into every
 * BackendSettings that OfThisStart makes. The option has to be handled first: settings made
 * earlier hold an empty signature and don't follow a later change.
 */
#include "game/platform/backend/BackendSettings.h"

#include "engine/core/Errors.h"
#include "engine/core/Frame.h"
#include "engine/core/Guid.h"
#include "engine/device/Files.h"
#include "engine/device/Paths.h"
#include "engine/run/CommandLine.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {
namespace {

std::string signatureOfThisStart;

ON_RESET(Game, [] { signatureOfThisStart.clear(); })

void ReadSignatureFile(const std::string& file) {
  // 32 digits and 4 hyphens; a GUID written without hyphens has 32 characters and is refused here.
  constexpr size_t GroupedGuidLength = 36;
  const std::string signature(Trim(ReadFile(file)));
  if (signature.size() != GroupedGuidLength || !Guid::Parse(signature)) {
    throw FormatError("the file must hold one GUID, grouped 8-4-4-4-12");
  }
  // Set after the check, so a malformed file leaves the previous value.
  signatureOfThisStart = signature;
}

// A file and not the value, because every process can read another's command line.
const CommandLineOption signatureOption("--signature", "FILE", "holds the GUID that signs requests to the backend",
                                        &ReadSignatureFile);

}  // namespace

BackendSettings BackendSettings::OfThisStart() {
  return {.AppSignatureMagic = signatureOfThisStart,
          .EngineEditorTestJsonPath =
              Paths::GetShipped() / "EditorResources" / "Enterprise" / "Resources" / "grid_sample.json"};
}

}  // namespace Corvane::Enterprise
