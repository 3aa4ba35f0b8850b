#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/assets/StringCanon.h"

namespace Engine {

class ContentReader;
class JsonValue;

/// Names content by its GUID without loading it. It is a small value; one with an empty key names nothing. Two are
/// equal when their keys are, whatever their kinds. In content it is written as the name of what it refers to.
class IAssetReference {
 public:
  IAssetReference() = default;

  /// Canonical, so it outlasts the reference.
  std::string_view GetRuntimeKey() const { return _guid; }
  bool RuntimeKeyIsValid() const { return !_guid.empty(); }
  bool IsDlcReference() const { return _isDlc; }
  std::string ToString() const { return "[" + std::string(_guid) + "]"; }

  bool operator==(const IAssetReference& other) const { return _guid == other._guid; }

 protected:
  IAssetReference(std::string_view guid, bool isDlc) : _guid(StringCanon::Canon(guid)), _isDlc(isDlc) {}

 private:
  std::string_view _guid;
  bool _isDlc = false;
};

/// Of one asset.
class AssetReference : public IAssetReference {
 public:
  AssetReference() = default;
  explicit AssetReference(std::string_view guid) : IAssetReference(guid, false) {}

  /// Of the asset that content names so: "art/toys/ball".
  static AssetReference To(std::string_view path);
};

/// Of bundles that are downloaded together.
class DlcReference : public IAssetReference {
 public:
  DlcReference() : DlcReference("") {}
  explicit DlcReference(std::string_view guid) : IAssetReference(guid, true) {}

  /// By its name in the content's downloads.json.
  static DlcReference To(std::string_view name);
};

void ReadContent(AssetReference& reference, const JsonValue& json, ContentReader& reader);
void ReadContent(DlcReference& reference, const JsonValue& json, ContentReader& reader);

}  // namespace Engine

template <class Reference>
requires std::derived_from<Reference, Engine::IAssetReference>
struct std::hash<Reference> {
  size_t operator()(const Engine::IAssetReference& reference) const {
    return std::hash<std::string_view>()(reference.GetRuntimeKey());
  }
};
