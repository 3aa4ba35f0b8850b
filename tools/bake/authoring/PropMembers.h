#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonValue.h"
#include "engine/math/Vector.h"

namespace Bake {

/// The components of one prop in a template's document, in the order of the tree, without those of props inside it.
class PropMembers {
 public:
  struct Member {
    Engine::JsonValue* Component;
    Engine::JsonValue* Object;
    std::string Path;       // of the object from the prop's, which has the empty one
    Engine::Vector3 Place;  // of the object from the prop's, as long as nothing is turned or scaled
    std::string FirstPath;  // as it was when it was first shipped, and with the prop's name in front
    std::string Reference;  // from the template's root
    int Number;             // 1 for the object's first component of this class

    bool Is(std::string_view base) const;
    bool IsAtOrBelow(std::string_view objectName) const;
  };

  /// `place` is the path of the prop's object in its template, `name` what its ids begin with.
  PropMembers(Engine::JsonValue& object, const std::string& place, const std::string& name);

  /// Whether the object has a PropComponent.
  static bool IsProp(const Engine::JsonValue& object);

  std::vector<Member> FindAll(std::string_view base) const;
  /// The first of this class or one derived from it, or null.
  const Member* Find(std::string_view base) const;

  /// The path of an object that can't be told from its siblings, or an empty text.
  const std::string& GetAmbiguousPath() const { return _ambiguousPath; }

 private:
  void Add(Engine::JsonValue& object, const std::string& path, Engine::Vector3 at, std::string firstPath);

  std::string _place;
  std::string _name;
  std::vector<Member> _members;
  std::string _ambiguousPath;
};

}  // namespace Bake
