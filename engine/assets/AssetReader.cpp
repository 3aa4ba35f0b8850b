/*
 * Builds one asset from its stored JSON: it makes an object of the named class, gives it its
 * identity, outlines it, then reads its fields. References met on the way go to the AssetLookUp,
 * which may start reading another asset with a reader of its own. Assets written inside this one
 * are made here and listed on it, for TellLoaded to call later.
 */
#include "engine/assets/AssetReader.h"

#include "engine/core/Log.h"

namespace Engine {

Object* AssetLookUp::ReplaceMissing(std::string_view path, const Object::Test&) {
  throw ContentError("There is no \"" + std::string(path) + "\".");
}

void AssetReader::Read(const AssetHead& head, Ref<Asset>& asset) {
  const JsonValue json = JsonValue::Parse(head.Fields);
  asset = _asset = Make(ReadClass(json));
  _asset->SetIdentity(Guid::ParseOrEmpty(head.Guid), head.Path);
  _asset->Outline(json);
  _asset->Read(json, *this);
}

void AssetReader::TellLoaded(Ref<Asset> asset) {
  if (!asset) return;
  // An outer asset is listed before those inside it, so going backwards calls the inner ones
  // first. The loop walks a copy of the list.
  for (const Ref<Asset>& inPlace : std::vector(asset->_assetsInPlace.rbegin(), asset->_assetsInPlace.rend())) {
    Barrier([&] { inPlace->Loaded(); });
  }
  Barrier([&] { asset->Loaded(); });
}

Ref<Asset> AssetReader::Make(const Type& type) {
  std::unique_ptr<Record> record(type.New());
  // Until release, the unique_ptr owns the record and frees it if this throws.
  if (!dynamic_cast<Asset*>(record.get())) throw ContentError(type.GetName() + " is no asset.", "is");
  return static_cast<Asset*>(record.release());
}

Object* AssetReader::FindAsset(std::string_view path) { return _lookUp.FindAsset(path); }

Object* AssetReader::ReplaceMissing(const JsonValue& json, const Object::Test& isWanted) {
  return _lookUp.ReplaceMissing(json.AsString(), isWanted);
}

Object* AssetReader::ReadAssetInPlace(const Type& type, const JsonValue& json) {
  const Ref<Asset> asset = Make(type);
  // It has no GUID, and bears its owner's name so that a damage report leads to the content.
  asset->SetIdentity({}, _asset->GetName());

  // Listed before those that are written inside it.
  _asset->_assetsInPlace.push_back(asset);
  asset->Outline(json);
  asset->Read(json, *this);
  return asset.Get();
}

}  // namespace Engine
