#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/json/JsonValue.h"

namespace Bake {

/// Works the "from" lines out of JSON assets, so that what is stored stands on its own.
class Inheritance {
 public:
  /// `path` is the asset's path, without ending.
  void Add(const std::string& path, Engine::JsonValue document);

  /// The document with everything that it inherits. Throws BakeError.
  const Engine::JsonValue& Resolve(const std::string& path);

 private:
  Engine::JsonValue Inherit(const Engine::JsonValue& from, const std::string& file, const std::string& place);
  void Merge(Engine::JsonValue& object, const Engine::JsonValue& changes, const std::string& file,
             const std::string& place);
  void MergeChildren(Engine::JsonValue& children, const Engine::JsonValue& changes, const std::string& file,
                     const std::string& place);

  std::map<std::string, Engine::JsonValue> _written;
  std::map<std::string, Engine::JsonValue> _resolved;
  std::set<std::string> _underway;
};

}  // namespace Bake
