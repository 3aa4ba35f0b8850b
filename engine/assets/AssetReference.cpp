/*
 * Turns the names written in content into GUID references, without loading what they name. Both
 * ReadContent functions share one template, which also has the name checked when an AssetReader is
 * reading.
 */
#include "engine/assets/AssetReference.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"

namespace Engine {
namespace {

template <class Reference>
void ReadAssetReference(Reference& reference, const JsonValue& json, ContentReader& reader) {
  // Null resets the reference to its empty form, and there is then no name to check.
  reference = json.IsNull() ? Reference() : Reference::To(json.AsString());
  if (json.IsNull()) return;
  // Other kinds of reader have no look-up, so with them an unknown name passes unnoticed.
  if (const auto* assetReader = dynamic_cast<const AssetReader*>(&reader)) {
    assetReader->GetLookUp().CheckReference(json.AsString(), reference.IsDlcReference());
  }
}

}  // namespace

AssetReference AssetReference::To(std::string_view path) {
  return AssetReference(Assets::GetCatalog()->GetGuidForPath(path));
}

// Computed from the name alone; the catalog's fixed GUIDs play no part here.
DlcReference DlcReference::To(std::string_view name) { return DlcReference(Guid::FromName(name).ToDigits()); }

void ReadContent(AssetReference& reference, const JsonValue& json, ContentReader& reader) {
  ReadAssetReference(reference, json, reader);
}

void ReadContent(DlcReference& reference, const JsonValue& json, ContentReader& reader) {
  ReadAssetReference(reference, json, reader);
}

}  // namespace Engine
