#pragma once

#include "engine/assets/Asset.h"
#include "engine/assets/BundleFile.h"

namespace Engine {

/// Knows what the names in an asset's fields mean: the open bundles at run time, the content folder in the bake.
class AssetLookUp {
 public:
  virtual ~AssetLookUp() = default;

  /// Null when there is none.
  virtual Object* FindAsset(std::string_view path) = 0;
  /// What a field gets for an asset that is not there; may be null. Throws, unless overridden.
  virtual Object* ReplaceMissing(std::string_view path, const Object::Test& isWanted);
  /// Throws when an AssetReference or a DlcReference names nothing.
  virtual void CheckReference(std::string_view /*name*/, bool /*isDlc*/) {}
};

/// Makes one asset out of its stored fields.
class AssetReader : public ContentReader {
 public:
  explicit AssetReader(AssetLookUp& lookUp) : _lookUp(lookUp) {}

  /// `asset` is set before any reference is followed, so that circles find it, and stays set when reading throws.
  /// The caller owns it.
  void Read(const AssetHead& head, Ref<Asset>& asset);

  /// Calls Loaded of the assets that are written inside this one, then its own; each behind a barrier.
  static void TellLoaded(Ref<Asset> asset);

  AssetLookUp& GetLookUp() const { return _lookUp; }

 protected:
  Object* FindAsset(std::string_view path) override;
  Object* ReplaceMissing(const JsonValue& json, const Object::Test& isWanted) override;
  Object* ReadAssetInPlace(const Type& type, const JsonValue& json) override;

 private:
  static Ref<Asset> Make(const Type& type);

  AssetLookUp& _lookUp;
  Ref<Asset> _asset;
};

}  // namespace Engine
