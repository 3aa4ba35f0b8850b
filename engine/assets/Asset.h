#pragma once

#include <string>

#include "engine/core/Guid.h"
#include "engine/types/Fields.h"

namespace Engine {

/// Something authored that is shared by all who refer to it, and compared by identity.
class Asset : public Object {
 public:
  const Guid& GetGuid() const { return _guid; }
  const std::string& GetName() const { return _name; }
  void SetIdentity(const Guid& guid, std::string name);

  // For whoever loads. Assets refer to one another in circles, so all get each step before any gets the next.

  /// Makes what references may point into.
  virtual void Outline(const JsonValue&) {}
  /// Sets fields and references.
  virtual void Read(const JsonValue& json, ContentReader& reader) { reader.ReadFields(*this, json, {"guid"}); }
  /// Runs once all references are set.
  virtual void Loaded() {}

  /// Ends the asset and what it has made.
  virtual void Unload() { Retire(); }

 private:
  Guid _guid;
  std::string _name;

  FIELDS(Object)
};

}  // namespace Engine
