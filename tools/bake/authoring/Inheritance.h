#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

#include "engine/json/JsonValue.h"

namespace Bake {

/// Works the "from" lines out of JSON assets, so that what is stored stands on its own.
class Inheritance {
 public:
  /// `root` is the content folder.
  explicit Inheritance(std::filesystem::path root) : _root(std::move(root)) {}

  /// Makes known an asset that has no file of its own; `file` is what messages call it. Throws BakeError.
  void Add(const std::string& path, Engine::JsonValue written, const std::string& file);

  /// The asset of this path with everything that it inherits; "is" names its class. Both throw BakeError.
  Engine::JsonValue Resolve(const std::string& path);
  Engine::JsonValue Resolve(const Engine::JsonValue& written, const std::string& file);

 private:
  bool Exists(const std::string& path) const;
  Engine::JsonValue Inherit(const Engine::JsonValue& from, const std::string& file, const std::string& place);
  /// Does "from" for the assets that are written inside one that is no template.
  void ResolveInPlace(Engine::JsonValue& value, const std::string& file, const std::string& place);
  /// `inherits` is false for an object that is written from scratch.
  void Merge(Engine::JsonValue& object, const Engine::JsonValue& changes, bool inherits, const std::string& file,
             const std::string& place);
  void MergeChildren(Engine::JsonValue& children, const Engine::JsonValue& changes, bool inherits,
                     const std::string& file, const std::string& place);

  std::filesystem::path _root;
  std::map<std::string, std::pair<Engine::JsonValue, std::string>> _rows;
  std::map<std::string, Engine::JsonValue> _inherited;  // what others inherit, worked out once
  std::set<std::string> _underway;
};

}  // namespace Bake
