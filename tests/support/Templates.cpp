/*
 * Makes assets and scene objects from JSON written in a test. The text is completed by the same
 * authoring code that the bake tool has, then read like a shipped asset, with references resolved
 * among the shipped ones.
 */
#include "tests/support/Templates.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"
#include "tools/bake/authoring/Authoring.h"

namespace Testing {
namespace {

using namespace Engine;

class ShippedLookUp : public AssetLookUp {
  Object* FindAsset(std::string_view path) override {
    // A path that isn't shipped gives null, and the reader decides what that means.
    return Assets::Has(path) ? Assets::Load<Asset>(path).Get() : nullptr;
  }
};

JsonValue Complete(std::string_view json) {
  Bake::Workshop workshop("build/bake-cache");
  return Bake::Authoring("content", workshop).Complete(JsonValue::Parse(json), "test");
}

}  // namespace

Ref<Asset> ReadAsset(std::string_view json) {
  const AssetHead head = {.Fields = Complete(json).ToText()};
  ShippedLookUp lookUp;
  Ref<Asset> asset;
  try {
    AssetReader(lookUp).Read(head, asset);
  } catch (...) {
    // Reading may fail after the asset was created, so the partly read one is unloaded before the
    // error goes on.
    if (asset) asset->Unload();
    throw;
  }

  // The asset is handed over for keeping before it is told that it has loaded, which happens only
  // after a complete read.
  KeepMadeAsset(asset);
  AssetReader::TellLoaded(asset);
  return asset;
}

Ref<Template> MakeTemplate(std::string_view json) { return ReadAsset<Template>(json); }

Ref<SceneObject> Build(std::string_view json) { return Instantiate(MakeTemplate(json)); }

}  // namespace Testing
