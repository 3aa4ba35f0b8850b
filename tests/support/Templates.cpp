#include "tests/support/Templates.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Assets.h"
#include "tools/bake/Authoring.h"

namespace Testing {
namespace {

using namespace Engine;

class ShippedLookUp : public AssetLookUp {
  Object* FindAsset(std::string_view path) override {
    return Assets::Has(path) ? Assets::Load<Asset>(path).Get() : nullptr;
  }
};

}  // namespace

Ref<Asset> ReadAsset(std::string_view json) {
  const AssetHead head = {.Fields = Bake::Authoring("content").Complete(JsonValue::Parse(json), "test").ToText()};
  ShippedLookUp lookUp;
  Ref<Asset> asset;
  try {
    AssetReader(lookUp).Read(head, asset);
  } catch (...) {
    if (asset) asset->Unload();
    throw;
  }

  KeepMadeAsset(asset);
  AssetReader::TellLoaded(asset);
  return asset;
}

Ref<Template> MakeTemplate(std::string_view json) { return ReadAsset<Template>(json); }

Ref<SceneObject> Build(std::string_view json) { return Instantiate(MakeTemplate(json)); }

}  // namespace Testing
