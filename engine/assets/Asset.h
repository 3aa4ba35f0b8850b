#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Guid.h"
#include "engine/types/Fields.h"

namespace Engine {

/// Something authored that is shared by all who refer to it, and compared by identity.
///
/// It is loaded on the main thread, in these steps: Outline, Read, Decode, Loaded. Assets refer to one another in
/// circles, so one that is referred to may be no further than outlined until Loaded runs.
class Asset : public Object {
 public:
  const Guid& GetGuid() const { return _guid; }
  /// Its path in the content; empty for one that code has made.
  const std::string& GetName() const { return _name; }
  void SetIdentity(const Guid& guid, std::string name);

  /// Makes what references may point into.
  virtual void Outline(const JsonValue&) {}
  /// Sets fields and references.
  virtual void Read(const JsonValue& json, ContentReader& reader) { reader.ReadFields(*this, json, {"guid"}); }
  /// Runs once all references are set, and after that of the assets it refers to, circles apart.
  virtual void Loaded() {}

  /// Ends the asset and what it has made. A bundle's assets end when it is closed.
  virtual void Unload();

  /// Writes to the log that the asset is damaged, the first time only.
  void ReportDamage(std::string_view reason);

 protected:
  /// Takes the asset's binary data, if it has any. Throws when they are damaged.
  virtual void Decode(std::string /*bytes*/) {}
  /// Becomes a plain, usable thing of its kind, also when no field has been read. False for a class that has none.
  virtual bool UseStandIn() { return false; }
  /// Frees what Decode has made.
  virtual void Discard() {}

  /// An asset that says so may be discarded while it lies unused; it calls UseData before each use of its data.
  virtual bool CanDecodeAgain() const { return false; }
  void UseData();

 private:
  friend class AssetReader;
  friend class AssetStore;

  /// False when the data are damaged and there is no stand-in.
  bool DecodeOrStandIn(const std::function<std::string()>& readBytes);
  void DiscardIfUnused();

  Guid _guid;
  std::string _name;

  std::vector<Ref<Asset>> _assetsInPlace;
  std::function<std::string()> _readBytes;  // empty unless it has data in a bundle
  int _frameOfLastUse = -1;
  bool _isDiscarded = false;
  bool _hasReportedDamage = false;

  FIELDS(Object)
};

/// For MakeAsset.
void KeepMadeAsset(Ref<Asset> asset);

/// An asset that belongs to no bundle. It lasts until it is told to Unload, or the program closes.
template <class T>
Ref<T> MakeAsset() {
  const Ref<T> asset = new T;
  KeepMadeAsset(asset);
  return asset;
}

}  // namespace Engine
